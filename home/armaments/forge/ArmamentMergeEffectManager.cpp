/*
 * Plays the outcome of a merge as a chain of clips. OnFrameStart takes the armament before and
 * after from the parameter or from Sample, loads the pictures and lets Redraw build a row for each
 * slot. OnFrameActivate starts Animate, which locks the screen, runs the routine for the mode and
 * then shows the close button. Success or failure is read by comparing the two armaments, and the
 * routines find a row by its slot index.
 */
#include "home/armaments/forge/ArmamentMergeEffectManager.h"

#include "account/Armament.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/ObservableExtension.h"
#include "services/edition/pqSceneModifier.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/AnimationExtension.h"
#include "services/widgets/Parts.h"

namespace {

// The position of a name is cast to Mode, so the order must follow that enum.
constexpr std::string_view kEffectModeNames[] = {"MergeAbility", "Powerup", "AppendAbility"};
constexpr float kPauseBeforeSlots = 0.5f;

// Locks the screen while it lives; a tap on it hurries the game until then.
class HurriedLock {
 public:
  HurriedLock() {
    if (!windows_) return;
    const auto option = std::make_shared<WindowManager::LockScreenOption>();
    option->OnClick = [] { engine::Clock::SetTimeScale(2.5f); };
    option->OnUnlock = [] { engine::Clock::SetTimeScale(1); };
    windows_->DoLockScreen(option);
  }
  // A copy would unlock the screen and reset the time scale when it ended, while the first lock
  // was still in use.
  HurriedLock(const HurriedLock&) = delete;
  ~HurriedLock() {
    // The lock may already have been released elsewhere. The time scale is reset below in either
    // case, so a tap's 2.5 does not outlast the animation.
    if (windows_ && WindowManager::IsScreenLocked()) windows_->DoUnlockScreen();
    engine::Clock::SetTimeScale(1);
  }

 private:
  engine::Ref<WindowManager> windows_ = WindowManager::Instance();
};

// A clip that is missing counts as played.
engine::StreamWait<engine::Unit> Played(engine::SceneObject& object, std::string_view clip) {
  auto* player = object.Get<engine::ClipPlayer>();
  auto* ending = object.Get<AnimationExtension>();
  // Without a player, an ending to listen to or a visible object, the wait ends at once, so that
  // the routine goes on to its next step.
  if (!player || !ending || !object.IsShown()) return engine::EndOf(engine::Done());
  player->Play(clip);
  return engine::FirstOf(ending->Finished());
}

// Keeps a clip from starting by itself; the routines start each one in its turn.
void HoldClips(engine::SceneObject& object) {
  if (auto* player = object.Get<engine::ClipPlayer>()) player->playAutomatically = false;
}

}  // namespace

void ArmamentMergeEffectManager::OnAwake() { pqSceneModifier::LocalizeChildSprite(&Owner()); }

ArmamentMergeEffectManager::Option ArmamentMergeEffectManager::Sample() const {
  Armament before;
  before.ArmId = 11;
  before.SlotNum = before.Level = 2;
  before.FixedAttack = 10;
  before.SoulId0 = 101, before.SoulLevel0 = 3;
  before.SoulId1 = 102, before.SoulLevel1 = 4;
  before.SoulId2 = 111, before.SoulLevel2 = 5;
  // Copied before the changes below, so the two differ only where stated. Slots 0 and 1 gain a
  // level and slot 2 stays at 5.
  Armament after = before;
  after.SoulLevel0 = 4;
  after.SoulLevel1 = 5;
  Armament used;
  used.ArmId = 303;

  if (mode == Mode::AppendAbility) {
    // Slot 2 is emptied before the merge and, on a failure, after it too. This is the slot that
    // the index 2 at the end points to.
    before.SoulId2 = 0;
    if (isFail) after.SoulId2 = 0;
  }
  // Rises straight to the maximum, which also lets the sample reach the unsealing step. On a
  // failure both levels stay at 2, which AnimatePowerup takes as the failed case.
  if (mode == Mode::Powerup && !isFail) after.Level = after.MaxLevel();
  return {std::make_shared<Armament>(before), std::make_shared<Armament>(after),
          std::make_shared<Armament>(used), 2};
}

WindowManager::Step ArmamentMergeEffectManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  mode = Mode(armoury::IndexOfName(kEffectModeNames, armoury::Query(*opt, "mode", "mergeability")));
  isDebug = opt->urlParam->contains("debug");
  isFail = opt->urlParam->contains("fail");
  const auto given =
      isDebug ? std::make_shared<Option>(Sample()) : opt->Param.To<std::shared_ptr<Option>>();
  // Both states are needed for the comparison. MergeItem may be null, as it is when vorns were
  // used up.
  if (!given || !given->Item || !given->AfterItem)
    throw engine::Error("there is no result to show");
  item = given->Item;
  afterItem = given->AfterItem;
  mergeItem = given->MergeItem;
  appendAbilityIndex = size_t(given->AppendAbilityIndex);
  HoldClips(armDesc->Owner());

  const engine::Ref self(this);
  const Step drawn =
      armoury::LoadLargePicture(largeIcon, *item, Owner())
          .Then([self](engine::Unit) {
            // With no armament used up there is no second picture, and the chain goes straight on
            // to Redraw.
            if (!self->mergeItem) return engine::Done();
            return armoury::LoadLargePicture(self->mergeLargeIcon, *self->mergeItem, self->Owner());
          })
          .Map([self](engine::Unit done) {
            self->Redraw();
            return done;
          });
  // The opener still shows what has been used up.
  return ObservableExtension::ScreenLock(drawn);
}

WindowManager::Step ArmamentMergeEffectManager::OnFrameActivate() {
  // The routines look rows up by slot, so nothing is started before Redraw has made them.
  if (!abilityInfoObjects.empty()) StartRoutine(Animate());
  return engine::Done();
}

void ArmamentMergeEffectManager::Redraw() {
  if (!item) return;
  armDesc->SetItem(item);
  afterName->SetText(afterItem->GetNameWithLevel());
  afterStatus->SetText(afterItem->StatusStr());
  // The vector is emptied before new rows are added; otherwise the index of a row would no longer
  // be its slot.
  for (const view::Object& row : std::exchange(abilityInfoObjects, {})) row->DestroyNow();

  // The loop runs over the slots before the merge and reads the same index after it, so both lists
  // must be equally long.
  const auto before = item->AbilitiesWithEmpty(), after = afterItem->AbilitiesWithEmpty();
  for (size_t i = 0; i < before.size(); ++i) {
    engine::SceneObject& row = CreateAbilityInfo(before[i], after[i]);
    abilityInfoObjects.push_back(&row);
    row.name = "Slot:" + std::to_string(i);
    row.SetParent(background.Get(), engine::Keep::LocalValues);
    // Shown last, once its clips are held back and it has its parent.
    row.SetActive(true);
  }
}

engine::SceneObject& ArmamentMergeEffectManager::CreateAbilityInfo(const Ability& ability,
                                                                   const Ability& after) {
  // Indexed by the number of Ability::Status, so the order must be none, blank, normal, native,
  // sealed.
  const engine::Ref<PoolBehavior> byStatus[] = {
      noneAbilityBase, blankAbilityBase, normalAbilityBase, nativeAbilityBase, sealedAbilityBase};
  engine::SceneObject& row = byStatus[size_t(ability.Status)]->Create();
  HoldClips(row);
  // An empty slot shows the ability it is about to receive, so its texts are ready when the clip
  // reveals them. If it stays empty, the row keeps its texts untouched.
  const Ability& shown = ability.IsEmpty() ? after : ability;
  if (shown.IsEmpty()) return row;

  parts::SetNamedText(row, "NameLabel", shown.Name());
  parts::SetNamedText(row, "LevelLabel", armoury::LevelText(shown));
  parts::SetNamedText(row, "Label(LevelBefore)", std::to_string(shown.Level));
  parts::SetNamedText(row, "Label(LevelAfter)", std::to_string(after.Level));
  parts::SetNamedText(row, "Label(LevelMax)", std::to_string(after.MaxLevel()));
  return row;
}

engine::Routine ArmamentMergeEffectManager::Animate() {
  co_await engine::NextFrame();
  // A local of the coroutine, so it lives across the waits below and lets go only after the close
  // button is shown.
  const HurriedLock lock;
  const engine::RoutineHandle playing =
      StartRoutine(mode == Mode::MergeAbility ? AnimateMergeAbility()
                   : mode == Mode::Powerup    ? AnimatePowerup()
                                              : AnimateAppendAbility());
  co_await playing;
  parts::Show(closeButton, true);
}

engine::Routine ArmamentMergeEffectManager::AnimateMergeAbility() {
  co_await Played(Owner(), "Animation(ArmamentMergeAbility)");
  co_await engine::Seconds(kPauseBeforeSlots);
  const auto before = item->AbilitiesWithEmpty(), after = afterItem->AbilitiesWithEmpty();
  for (size_t i = 0; i < before.size(); ++i) {
    if (before[i].IsEmpty() || before[i].Level > before[i].MaxLevel()) continue;
    // Levels 3 and 4 play the level-up clip, 4 and 4 the failed one.
    const char* clip = before[i].Level == after[i].Level ? "Animation(ArmAbilityLevelupFail)"
                                                         : "Animation(ArmAbilityLevelup)";
    co_await Played(*abilityInfoObjects.at(i), clip);
  }
  // Switched last, so that the old values stay in view while the clips play.
  armDesc->SetItem(afterItem);
}

engine::Routine ArmamentMergeEffectManager::AnimateAppendAbility() {
  co_await Played(Owner(), "Animation(ArmamentMergeAbilityAppend)");
  co_await engine::Seconds(kPauseBeforeSlots);
  // The append succeeded if the slot is no longer empty afterwards. An index beyond the slots
  // makes at() throw.
  const char* clip = afterItem->AbilitiesWithEmpty().at(appendAbilityIndex).IsEmpty()
                         ? "Animation(ArmAbilityAppendFail)"
                         : "Animation(ArmAbilityAppend)";
  co_await Played(*abilityInfoObjects.at(appendAbilityIndex), clip);
  armDesc->SetItem(afterItem);
}

engine::Routine ArmamentMergeEffectManager::AnimatePowerup() {
  co_await Played(Owner(), "Animation(ArmamentMerge)");
  const char* clip =
      item->Level == afterItem->Level ? "Animation(ArmPowerupFail)" : "Animation(ArmPowerup)";
  co_await Played(armDesc->Owner(), clip);
  // Goes on only when this power-up has reached the maximum. If that is 10, going from 8 to 10
  // continues, while 8 to 9 and 10 to 10 stop here.
  if (item->Level >= item->MaxLevel() || afterItem->Level < item->MaxLevel()) co_return;
  // Sealed slots are looked up in the armament as it was before, which is also what the rows were
  // built from.
  const auto slots = item->AbilitiesWithEmpty();
  for (size_t i = 0; i < slots.size(); ++i) {
    if (!slots[i].IsSealed()) continue;
    co_await Played(*abilityInfoObjects.at(i), "Animation(ArmAbilityUnseal)");
  }
}

void ArmamentMergeEffectManager::OnCloseClick() {
  SoundManager::PlaySE("cancel");
  WindowManager::PopFrame();
}

void ArmamentMergeEffectManager::Register() {
  using C = ArmamentMergeEffectManager;
  engine::Registry::Class<Option>("ArmamentMergeEffectManager+Option");
  engine::Registry::Class<C, FrameWindowBase>("ArmamentMergeEffectManager")
      .Fields<&C::background, &C::afterName, &C::afterStatus, &C::largeIcon, &C::mergeLargeIcon,
              &C::armDesc, &C::normalAbilityBase, &C::nativeAbilityBase, &C::noneAbilityBase,
              &C::blankAbilityBase, &C::sealedAbilityBase, &C::closeButton>()
      .Operations<&C::OnCloseClick>();
}
