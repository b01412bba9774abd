/*
 * Shows a row for each slot of an armament with the chance that the chosen vorns raise its
 * ability, and spends those vorns when the player agrees. mergeVorns holds the choice: the box
 * fills it through OnAbilityTargetClick, Redraw reckons the chances from it, and Merge sends it
 * and then empties it. A change of item or mergeVorns must be followed by Redraw, since the rows
 * are built only there.
 */
#include "home/armaments/forge/ArmamentMergeManager.h"

#include <algorithm>

#include "account/Armament.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "home/armaments/forge/Forge.h"
#include "home/vorns/box/MonsterManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

WindowManager::Step ArmamentMergeManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  armoury::SetHeader(*opt, "System:ARMAMENT_MERGE_TITLE", "System:ARMAMENT_MERGE_INFO");
  TakeItem(*opt);
  Redraw();
  return engine::Done();
}

void ArmamentMergeManager::Redraw() {
  if (!DrawItem()) return;
  abilityInfoObjects.Clear();
  const auto slots = item->AbilitiesWithEmpty();
  std::vector<float> chances = Armament::GetMergeAbilityInfo(item, mergeVorns);
  // Slots for which no chance was given count as 0: three chances for four slots leave chances[3]
  // at 0, so the loop can index by slot.
  chances.resize(slots.size());
  for (size_t i = 0; i < slots.size(); ++i) CreateAbilityInfo(slots[i], i, chances[i]);
  forge::ShowVorns(mergeIcons, mergeVorns);
}

engine::SceneObject& ArmamentMergeManager::CreateAbilityInfo(const Ability& ability, size_t index,
                                                             float chance) {
  engine::SceneObject& row = AddRow(ability, "Ability:", index);
  if (ability.IsEmpty()) return row;
  const int percent = parts::PercentOfChance(chance);
  parts::SetNamedText(row, "LevelLabel", armoury::LevelText(ability));
  parts::SetNamedText(row, "LevelUpLabel", std::to_string(percent));
  parts::ShowNamed(row, "Sprite(BalloonProbability)", percent != 0);
  return row;
}

void ArmamentMergeManager::OnAbilityTargetClick() {
  if (!item) return;
  SoundManager::PlaySE("button_on");
  MonsterManager& box = view::Box();
  // view::Box() hands the same box to other callers too, so callbacks from an earlier use are
  // cleared before it opens.
  box.onVornSelected = nullptr;
  box.onClose = nullptr;
  // The vorn handed in is ignored; the whole selection is read from the box.
  box.onDecide = [self = engine::Ref(this)](view::Vorn) {
    if (!self) return;
    self->mergeVorns = forge::SelectedInBox();
    self->Redraw();
  };
  box.mergeBaseArm = item;
  box.SetArmamentMergeMode(mergeVorns, MonsterManager::kVornsOfAbilityMerge);
  box.PushAsFrame();
}

void ArmamentMergeManager::OnAbilityMergeClick() {
  if (!item) return;
  SoundManager::PlaySE("button_on");
  if (item->Abilities().empty()) return item->JumpToAppendAbility(0);
  const auto isAtTop = [](const Ability& ability) { return ability.Level >= ability.MaxLevel(); };
  if (std::ranges::all_of(item->Abilities(), isAtTop)) {
    return MessageBox::Tell("System:ABILITY_LEVEL_MAX");
  }
  if (mergeVorns.empty()) return MessageBox::Tell("System:NO_MERGE_VORN_SELECTED");
  const auto isNothing = [](float chance) { return parts::PercentOfChance(chance) == 0; };
  // The same conversion to percent as for the balloons, so chances that would show none are
  // refused here. all_of also holds for an empty list of chances.
  if (std::ranges::all_of(Armament::GetMergeAbilityInfo(item, mergeVorns), isNothing)) {
    return MessageBox::Tell("System:ARM_VORNS_TEACH_NOTHING");
  }
  MessageBox::Ask("System:ARM_MERGE_VORN_CONFIRM", this, [this] { Merge(); });
}

void ArmamentMergeManager::Merge() {
  // MayUseUp has taken the kept vorns out of mergeVorns and told the player. The redraw shows what
  // remains, and it takes a new tap to go on.
  if (!forge::MayUseUp(mergeVorns)) return Redraw();
  const forge::Work work{
      "armament/upgrade_soul", "ArmamentMergeEffect?mode=mergeability", {.Item = item}, mergeVorns};
  const Json body = {{"base_id", item->Id}, {"merge_ids", forge::IdsOf(mergeVorns)}};
  forge::Send(work, body, this, [this](const armoury::Arm& after) {
    // These vorns have left the account, so they must go before Redraw reckons with them again.
    mergeVorns.clear();
    item = after;
    Redraw();
  });
}

void ArmamentMergeManager::RemoveAbility(int32_t slot) {
  item->RemoveAbility(slot).Subscribe([self = engine::Ref(this)](const armoury::Arm& after) {
    if (!self) return;
    // mergeVorns stays as it was, so Redraw reckons its chances for the changed slots.
    self->item = after;
    self->Redraw();
  });
}

void ArmamentMergeManager::Register() {
  using C = ArmamentMergeManager;
  engine::Registry::Class<C, ArmamentSlotsFrame>("ArmamentMergeManager")
      .Fields<&C::mergeIcons>()
      .Operations<&C::Redraw, &C::OnAbilityTargetClick, &C::OnAbilityMergeClick>();
}
