/*
 * Draws one vorn in a cell and holds the basic operations that the box's marks build on.
 * SetMonster blanks the cell, copies the vorn's values into the param fields and sets the pictures
 * and labels from them and from the vorn. Marks then change the signs and the usable state, some
 * outright and some only by disabling, so their order matters. A click opens the vorn through the
 * surrounding box, and a long press opens its details.
 */
#include "home/vorns/cells/MonsterButton.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int32_t kLeastShiningRarity = 5;

}  // namespace

void MonsterButton::SetMonster(int no, view::Vorn vorn, bool notButton, bool isNew) {
  // Clearing first keeps signs of the previous vorn from staying on. With a null vorn the cell
  // simply remains blank, though its number and name are already set.
  ClearMonster();
  isNotButton = notButton;
  button_no = no;
  if (!notButton) Owner().name = Composed("monster{0:D5}", no);
  if (!vorn) return;
  Vorn = vorn;
  TakeParams(*vorn);
  view::SetIcon(spriteMonster, spriteMonsterBack, vorn);
  parts::Show(spriteMonsterCircle, false);
  parts::Show(spriteMonster->Owner().Find("Sprite(Kira)"), vorn->Rarity() >= kLeastShiningRarity);
  parts::Show(spriteProtect, vorn->Protected);
  // A cell that is no button takes the sign from the caller's isNew; a button takes it from the
  // vorn itself.
  parts::Show(spriteVorn, notButton ? isNew : vorn->Unopen);
  SetSpecial(vorn->SpecialLabel(), false);
  // Such a cell goes without rarity icon, plus badge and level text, which stay as ClearMonster
  // left them.
  if (notButton) return;
  parts::Show(spritePlus, true);
  parts::ShowIconOrBlank(spritePlus, "vorn_icon_rare_" + std::to_string(vorn->Rarity()));
  parts::SetPlusBadge(labelPlus, vorn->PlusTotal());
  SetParamLevel();
}

// Resets what is drawn, not whether the button is enabled.
void MonsterButton::ClearMonster() {
  Vorn = nullptr;
  view::SetIcon(spriteMonster, spriteMonsterBack, nullptr);
  parts::Show(spriteMonsterCircle, true);
  parts::Show(spriteMonster->Owner().Find("Sprite(Kira)"), false);
  for (const view::Sprite& mark : {spriteVorn, spriteProtect, spriteMark, spritePlus, spriteEquip,
                                   spritePVPEquip, spriteAttribute}) {
    parts::Show(mark, false);
  }
  parts::SetText(labelLevel, "");
  parts::SetText(labelSpecial, "");
  parts::SetPlusBadge(labelPlus, 0);
}

void MonsterButton::TakeParams(const MonsterVorn& vorn) {
  // A vorn at or above its highest level gets maxLevelNumber instead of its level, and
  // SetParamLevel recognises that value to write the text for the maximum. TakeParams therefore
  // has to run before it.
  paramLevel = vorn.Level >= vorn.MaxLevel ? maxLevelNumber : vorn.Level;
  paramCost = vorn.Cost();
  paramAttack = vorn.Attack;
  paramDefense = vorn.Defense;
  paramRarity = vorn.Rarity();
  paramHp = vorn.Hp;
  paramGold = vorn.Gold();
  paramPlus = vorn.PlusTotal();
  paramLimitBreak = vorn.LimitBreakCount;
}

void MonsterButton::SetParamLevel() {
  parts::SetText(labelLevel, paramLevel == maxLevelNumber
                                 ? StringManager::T("System:VORN_LEVEL_MAX")
                                 : "Lv." + std::to_string(paramLevel));
}

void MonsterButton::SetSpecial(const std::string& text, bool isRising) {
  // Empty text leaves the label untouched, which is why ClearMonster empties it directly.
  if (!labelSpecial || text.empty()) return;
  labelSpecial->SetText(text);
  labelSpecial->SetColour(isRising ? engine::Colour{0, 1, 0, 1} : engine::Colour{});
  // The two tweens exclude each other: a rising label hops in green, an ordinary one pulses in the
  // default colour.
  if (auto* pulse = labelSpecial->Owner().Get<engine::AlphaTween>()) pulse->SetEnabled(!isRising);
  if (auto* hop = labelSpecial->Owner().Get<engine::PositionTween>()) hop->SetEnabled(isRising);
}

void MonsterButton::SetUsable(bool usable) {
  if (auto* button = Owner().Get<engine::Button>()) button->SetEnabled(usable);
}

bool MonsterButton::IsUsable() const {
  const auto* button = Owner().Get<engine::Button>();
  return button && button->IsEnabled();
}

// Can only take usability away, so several such conditions add up in any order. SetUsable
// overwrites what earlier marks decided.
void MonsterButton::KeepOnlyIf(bool usable) {
  if (!usable) SetDisable();
}

void MonsterButton::SetMark(const std::string& name, bool usable) {
  parts::ShowIconOrBlank(spriteMark, name);
  parts::Show(spriteMark, true);
  SetUsable(usable);
}

void MonsterButton::SetSelected(int mark_no, bool selectable) {
  // Marks count from 0 and pictures from 1, so 0 gives select_mark1. The sum is made in 64 bits,
  // so the largest int does not overflow.
  SetMark("select_mark" + std::to_string(int64_t(mark_no) + 1), selectable);
}

void MonsterButton::UnsetSelected() {
  parts::Show(spriteMark, false);
  SetEnable();
}

void MonsterButton::SetBusy() {
  SetDisable();
  SetEquip();
}

void MonsterButton::SetPVPBusy() {
  SetDisable();
  SetPVPEquip();
}

// Sets the state both ways, so conditions that narrow the choice have to come after it.
void MonsterButton::SetProtect() { SetUsable(Vorn && !Vorn->Protected); }

void MonsterButton::SetLimitBreakAvailable() { KeepOnlyIf(Vorn && Vorn->LimitBreakReady()); }

void MonsterButton::SetLimitBreakFeeds(const MonsterVorn& target_vorn) {
  SetUsable(Vorn && target_vorn.IsPartner(Vorn.get()) && !Vorn->Protected);
}

// Keeps vorns whose LimitBreakItem is 0, that is, those that are no such item.
void MonsterButton::SetLimitBreakItem() { KeepOnlyIf(Vorn && Vorn->LimitBreakItem() == 0); }

// Changes the label only; whether the cell can be picked stays as it was.
void MonsterButton::SetAbilityUpMark(const Armament& base_anim) {
  if (Vorn && base_anim.LearnsFrom(*Vorn)) SetSpecial(StringManager::T("System:PROB_UP"), true);
}

std::string MonsterButton::make_recovery_text() {
  constexpr int64_t kTicksPerSecond = 10'000'000;
  // The clock's ticks are cut to whole seconds first. A death at second 1000 with 60 to recover
  // leaves 15 at second 1045.
  lastDispRecoverTime =
      deadAtSecond + life_recovery_time - engine::Clock::LocalNowTicks() / kTicksPerSecond;
  return StringManager::T("System:REST_SECOND", {lastDispRecoverTime});
}

void MonsterButton::OnClick() {
  auto* box = Owner().GetInParents<MonsterManager>();
  if (isNotButton || !Vorn || !box) return;
  parts::Show(spriteVorn, false);
  box->OpenDetail(button_no, Vorn->Id);
}

void MonsterButton::OnFrame() {
  // Step comes last because it advances the timer; an empty cell or one that is no button does not
  // reach it.
  if (!Vorn || isNotButton || !press_.Step(Owner())) return;
  MonsterManager& box = view::Box();
  box._detailManager->Open(
      Vorn, box.IsListMode() ? MonsterDetailManager::kInList : MonsterDetailManager::kOwn);
}

void MonsterButton::Register() {
  using C = MonsterButton;
  engine::Registry::Class<C, engine::Component>("MonsterButton")
      .Fields<&C::spriteMonster, &C::spriteProtect, &C::spriteVorn, &C::spriteMark, &C::spritePlus,
              &C::spriteEquip, &C::spritePVPEquip, &C::spriteAttribute, &C::labelLevel,
              &C::labelPlus, &C::labelSpecial>()
      .Operations<&C::OnClick>()
      .Fields<&C::spriteMonsterBack, &C::spriteMonsterCircle>();
}
