/*
 * Shows a single armament and collects what the player does to it, leaving most server calls to
 * the frame's closing steps. Open packs the armament and its flags into the frame's option, and
 * OnFrameStart unpacks them, draws, and clears the "unopened" mark. A tap on the lock changes the
 * records at once, but the request goes out in OnFrameDeactivate. Emptying a slot is only noted by
 * RemoveAbility, carried out in OnFrameFinish, and followed by a new frame for the changed
 * armament. `item` may be swapped for the account's record on activation, while `given_` stays the
 * opener's.
 */
#include "home/armaments/box/ArmamentInfoManager.h"

#include <algorithm>

#include "account/Armament.h"
#include "contentstore/ResourceCache.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/Json.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/ElementLook.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

constexpr std::string_view kInfoModeNames[] = {"Normal"};

}  // namespace

WindowManager::Step ArmamentInfoManager::Open(armoury::Arm item, bool withEffect, bool viewonly,
                                              bool nolockedit) {
  const auto option = WindowManager::GetDefaultOption();
  option->Param = std::move(item);
  // Each optional flag brings its own "&", so the last part must always be there: without the
  // effect, "d=1" closes the query, as in "ArmamentInfo?viewonly=1&d=1".
  const std::string url = std::string("ArmamentInfo?") + (viewonly ? "viewonly=1&" : "") +
                          (nolockedit ? "nolockedit=1&" : "") + (withEffect ? "effect=1" : "d=1");
  return WindowManager::ShowModalFrame(url, option).As<engine::Unit>();
}

WindowManager::Step ArmamentInfoManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->HeaderTitle = StringManager::T("System:FRIEND_INFO_TITLE");
  opt->HeaderDesc = "";
  largeIconSprite->SetAtlas(nullptr);
  mode = Mode(armoury::IndexOfName(kInfoModeNames, armoury::Query(*opt, "mode", "normal")));
  viewonly = opt->urlParam->contains("viewonly");
  nolockedit = opt->urlParam->contains("nolockedit");
  TakeItem(*opt);
  // Kept apart from `item`, which OnFrameActivate may replace, so that a change of the lock still
  // reaches the record that the opener holds.
  given_ = item;
  if (!item) return engine::Done();

  Redraw();
  ShowAura();
  // The exchange reads the mark and clears it in one go, so reopening the same record sends no
  // second request. The account's record may be another object and is cleared separately; an
  // armament that the player doesn't own is not reported at all.
  if (std::exchange(item->Unopen, false)) {
    if (const armoury::Arm owned = armoury::Owned(item->Id)) {
      owned->Unopen = false;
      WebApiManager::Request("armament/open", Json{{"id", item->Id}}).Subscribe();
    }
  }
  if (opt->urlParam->contains("effect")) {
    Port<ScriptHooks>::Get().ExecuteSafe("Hooks.GetNewArmament", {&Owner(), item->Rarity()});
  }
  return engine::Done();
}

WindowManager::Step ArmamentInfoManager::OnFrameActivate() {
  const armoury::Arm owned = item ? armoury::Owned(item->Id) : nullptr;
  // This compares pointers, not contents: if the account now holds another object for the same id,
  // the frame moves over to it and redraws, or it would go on showing and changing a stale record.
  if (owned && owned != item) {
    item = owned;
    Redraw();
  }
  return engine::Done();
}

WindowManager::Step ArmamentInfoManager::OnFrameDeactivate() {
  // `changed` is raised only where `item` is known to be set, so the test on the left also guards
  // the dereference on the right. Two taps on the lock still send a request, with the value as it
  // ended up.
  if (!changed || !armoury::Owned(item->Id)) return engine::Done();
  const Json body = {{"id", item->Id}, {"value", item->Protected}};
  return WebApiManager::Request("armament/protect", body).As<engine::Unit>();
}

// Only notes the slot and closes the frame; OnFrameFinish makes the request.
void ArmamentInfoManager::RemoveAbility(int32_t slot) {
  slotToEmpty_ = slot;
  WindowManager::PopFrame();
}

// The removal waits until here: its answer then has the lock as it is now, and the opener hears of
// the end only when the account has the gem.
WindowManager::Step ArmamentInfoManager::OnFrameFinish() {
  if (!slotToEmpty_) return engine::Done();
  // The reopened frame is part of the returned step, so whoever waits on Open gets a value only
  // after that frame is over too, however many gems are removed in a row.
  return item->RemoveAbility(*slotToEmpty_).Then([](const armoury::Arm& after) {
    return Open(after, false, false, false);
  });
}

void ArmamentInfoManager::Redraw() {
  if (!DrawItem()) return;
  lockIcon->SetSpriteName(item->Protected ? "btn_monster_locked" : "btn_monster_unlocked");
  if (raritySprite) {
    // Star sprites are asked for from 1 to 6 only: a rarity of 0 shows stars_1, and 8 shows
    // stars_6.
    raritySprite->SetSpriteName("stars_" + std::to_string(std::clamp(item->Rarity(), 1, 6)));
  }
  armoury::LoadLargePicture(largeIconSprite, *item, Owner()).Subscribe().EndWith(this);

  // Redraw also runs on each tap of the lock, so the old rows have to go before new ones are
  // added.
  abilityInfoObjects.Clear();
  const auto slots = item->AbilitiesWithEmpty();
  for (size_t i = 0; i < slots.size(); ++i) CreateAbilityInfo(slots[i], i);
}

void ArmamentInfoManager::CreateAbilityInfo(const Ability& ability, size_t slotIdx) {
  engine::SceneObject& row = AddRow(ability, "Slot:", slotIdx);
  parts::ShowNamed(row, "Label(TapToAppend)", !viewonly);
  if (ability.IsEmpty()) return;
  parts::SetNamedText(row, "EffectLabel", armoury::EffectText(ability));
  parts::SetNamedText(row, "LevelLabel",
                      std::to_string(ability.Level) + "/" + std::to_string(ability.MaxLevel()));
}

void ArmamentInfoManager::ShowAura() {
  for (const auto& aura : effectAuraObjects) aura->Owner().SetActive(false);
  // Rarity 4 and above takes the second aura, 3 and below the first. All of them are switched off
  // beforehand, so just one is left running.
  effectAura = effectAuraObjects.at(item->Rarity() > 3 ? 1 : 0);
  const engine::Colour colour = ElementLook::Of(item->Property()).aura;
  // An element colour with zero alpha counts as none, and the effect keeps its own start colour.
  // Otherwise only red, green and blue are taken over, and alpha is fixed at about one half.
  if (colour.a > 0) effectAura->startColour = {colour.r, colour.g, colour.b, 128.0f / 255};
  effectAura->Owner().SetActive(true);
}

void ArmamentInfoManager::CreateEffect(const std::string& effect_name) {
  ResourceCache::Create(effect_name)
      .Subscribe([self = engine::Ref(this)](const view::Object& effect) {
        // Creation can finish after the frame is gone. The effect then has no parent to go to and
        // is destroyed here, or it would be left behind in the scene.
        if (!self) return effect->Destroy();
        effect->SetParent(&self->Owner(), engine::Keep::LocalValues);
        effect->SetLocalPosition({});
        effect->SetLocalScale({1, 1, 1});
        effect->SetActive(true);
      });
}

void ArmamentInfoManager::OnCloseClick() {
  SoundManager::PlaySE("cancel");
  WindowManager::PopFrame();
}

void ArmamentInfoManager::OnLockClick() {
  if (nolockedit || !item) return;
  SoundManager::PlaySE("button_on");
  changed = true;
  // Assignment runs from right to left: `item` is flipped first and the result copied to `given_`,
  // so both agree even if they differed before. Flipping each by itself would keep such a
  // difference.
  given_->Protected = item->Protected = !item->Protected;
  Redraw();
  // Back to zero first, so that a tap during the last turn doesn't start from a half-turned icon.
  lockIcon->Owner().SetLocalRotation({});
  engine::Tween::Begin<engine::RotationTween>(lockIcon->Owner(), 0.2f, {0, 0, 359});
}

void ArmamentInfoManager::OnSellClick() {
  if (!item) return;
  SoundManager::PlaySE("button_on");
  MessageBox::Ask("System:ARM_SELL_ONE_CONFIRM", this, [] {});
}

void ArmamentInfoManager::Register() {
  using C = ArmamentInfoManager;
  engine::Registry::Class<C, ArmamentSlotsFrame>("ArmamentInfoManager")
      .Fields<&C::lockIcon, &C::largeIconSprite, &C::raritySprite, &C::effectAuraObjects>()
      .Operations<&C::Redraw, &C::CreateEffect, &C::OnCloseClick, &C::OnLockClick, &C::OnSellClick,
                  &C::SellArmament>();
}
