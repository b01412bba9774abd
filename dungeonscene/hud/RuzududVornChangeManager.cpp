/*
 * Leads the player from a slot to a vorn for it, then lets the script carry out the change. A
 * click opens the list at once for an empty slot, and after a question for a bursted vorn. The
 * pick goes through Confirm to Choose, which stores it in ChangeIndex and ChangeVorn and pops the
 * top frame. OnFrameActivate then finds the stored pick and starts SacrificeVorn, whose end clears
 * it and redraws.
 */
#include "dungeonscene/hud/RuzududVornChangeManager.h"

#include <utility>

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeonscene/hud/HomeWindows.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/scripted/LuaBehavihour.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

engine::Stream<engine::Unit> RuzududVornChangeManager::OnFrameStart(
    std::shared_ptr<FrameOption> opt) {
  opt->Background = "default";
  Redraw();
  return LuaFrameWindow::OnFrameStart(std::move(opt));
}

engine::Stream<engine::Unit> RuzududVornChangeManager::OnFrameActivate() {
  // ChangeVorn is null until a choice is made, so an activation without one starts no script.
  if (ChangeVorn) SacrificeVorn(ChangeIndex, ChangeVorn);
  return LuaFrameWindow::OnFrameActivate();
}

void RuzududVornChangeManager::Redraw() {
  for (int i = 0; i < std::ssize(vornButtons); ++i) {
    const auto* slot = Hud::VornSlot(i);
    auto& picture = parts::Part<engine::Sprite>(*vornButtons[i], "Picture");
    picture.Owner().SetActive(slot != nullptr);
    if (slot)
      Hud::ShowVorn(picture, parts::Part<engine::Sprite>(picture.Owner(), "Sprite(Back)"),
                    *slot->vorn);
    parts::Part<engine::Label>(*vornButtons[i], "Label(Name)")
        .SetText(slot ? slot->vorn->Name() : "—");
    // There must be at least as many gauges as buttons, since at() throws for a missing one.
    gauges.at(i)->SetValue(slot ? Hud::BurstShare(slot->burstPoint, *slot) : 0);
  }

  const auto show = [](engine::Label& total, engine::Label& bonus, int value, int added) {
    total.SetText(std::to_string(value));
    bonus.SetText("(+" + std::to_string(added) + ")");
  };
  const auto& hero = run::Player();
  const int attack = hero.adjust.WholeAttack(), defense = hero.adjust.WholeDefense();
  // Hit points are shown as they stand, while attack and defense get their additions here: 50 with
  // 8 added reads 58 and (+8).
  show(*hpLabel, *hpAdjustLabel, hero.maxHitPoint, hero.adjust.maxHP2);
  show(*attackLabel, *attackAdjustLabel, hero.attack + attack, attack);
  show(*defenseLabel, *defenseAdjustLabel, hero.defense + defense, defense);
}

void RuzududVornChangeManager::OnVornClick() {
  engine::Button* button = engine::Button::GetCurrent();
  // While a pick waits for its script, clicks are dropped, so that no second choice can begin.
  if (!button || ChangeVorn) return;
  SoundManager::PlaySE("button_on");
  // The ids of the buttons count from 1 and the slots from 0, so button 2 stands for slot 1.
  const int index = Util::GetId(*button) - 1;
  const auto* slot = Hud::VornSlot(index);
  if (!slot) return OpenList(index);
  if (!slot->bursted) return MessageBox::Tell("System:CANNOT_SACRIFICE_NOT_BURSTED");
  MessageBox::Ask({"System:CONFIRM_SACRIFICE", {slot->vorn->Name()}}, this,
                  [this, index] { OpenList(index); });
}

void RuzududVornChangeManager::OpenList(int slot) {
  WindowManager::PushFrame("WindowVornList?mode=ruzudud")
      .Subscribe([self = engine::Ref(this), slot](const engine::Ref<engine::SceneObject>& list) {
        Port<HomeWindows>::Get().PickedVorns(*list).Subscribe([self, slot](const Vorn& picked) {
          // By the time of the pick this window may be gone, and the pick may be null. One that
          // comes while another is waiting is dropped too.
          if (self && picked && !self->ChangeVorn) self->Confirm(slot, picked);
        });
      });
}

void RuzududVornChangeManager::Confirm(int slot, const Vorn& picked) {
  RogueLib::PLAYER::VORN* leaving = Hud::VornSlot(slot);
  // An empty slot gives nothing up, so the pick is taken without a question.
  if (!leaving) return Choose(slot, picked);
  // The script words the warning from the slot, the vorn that leaves and the pick. If it returns
  // no string, the question is still asked, with an empty text.
  const engine::Value change = Port<ScriptHooks>::Get().Execute(
      "ChangeStatusMessage", {slot, engine::ToValue(engine::ReferTo(leaving)), picked});
  MessageBox::Ask(MessageBox::Ready(StringManager::T("System:SELECT_SACRIFICE_VORN_TITLE"),
                                    change.To<std::optional<std::string>>().value_or("")),
                  this, [this, slot, picked] { Choose(slot, picked); });
}

void RuzududVornChangeManager::Choose(int slot, const Vorn& picked) {
  // The pick has to be stored before the frame is popped, because OnFrameActivate acts on it.
  SacrificeDone = true;
  ChangeIndex = slot;
  ChangeVorn = picked;
  WindowManager::PopFrame();
}

void RuzududVornChangeManager::SacrificeVorn(int num, Vorn vorn) {
  // Tests and sets the flag in one step, so a call during a running sacrifice does nothing.
  if (std::exchange(isSacrificing_, true)) return;
  // Clearing ChangeVorn lets clicks through again and keeps the next activation from running the
  // same sacrifice twice. It must come after the script's end, when the slot can be drawn anew.
  const auto done = [self = engine::Ref(this)] {
    if (!self) return;
    self->isSacrificing_ = false;
    self->ChangeVorn = nullptr;
    self->Redraw();
  };
  GetLuaBehaviour()
      .CallMethodThread("SacrificeVorn", {engine::Ref(&run::Player()), num, vorn})
      .Holding([done] { return done; })  // also when the script fails
      .Subscribe();
}

void RuzududVornChangeManager::Register() {
  using C = RuzududVornChangeManager;
  engine::Registry::Class<C, LuaFrameWindow>("RuzududVornChangeManager")
      .ForScripts()
      .Fields<&C::vornButtons, &C::gauges, &C::hpLabel, &C::attackLabel, &C::defenseLabel,
              &C::hpAdjustLabel, &C::attackAdjustLabel, &C::defenseAdjustLabel, &C::messageLabel,
              &C::titleLabel, &C::titleShadowLabel, &C::SacrificeDone, &C::ChangeIndex,
              &C::ChangeVorn>()
      .Operations<&C::OnVornClick, &C::SacrificeVorn, &C::OnCloseClick, &C::Redraw>();
}
