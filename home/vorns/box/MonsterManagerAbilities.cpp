// Picking vorns that raise the abilities of an armament or give it a new one, and what that would
// do.

#include <algorithm>
#include <utility>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/scene/Util.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/merge/MonsterMergeManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/lists/PoolBehavior.h"

// The number asked for picks the job. Exactly kVornsOfAbilityMerge (5) raises abilities: it drops
// SelectAbilityUid and builds one row per filled slot. Another number offers a new ability and
// keeps SelectAbilityUid, which ShowAbilityOffer puts before the vorns given here. The borrower
// must set mergeBaseArm first, because both the sort target and the rows are taken from it.
void MonsterManager::SetArmamentMergeMode(const view::Vorns& vorns, int num) {
  SortOption::target_arm = mergeBaseArm;
  multiSelectNum = num;
  SelectedVornList.clear();
  for (const view::Vorn& vorn : vorns) {
    if (vorn) SelectedVornList.push_back(vorn->Id);
  }
  const bool raises = num == kVornsOfAbilityMerge;
  if (raises) {
    SelectAbilityUid = view::kNoVorn;
    MakeAbilityRows();
  }
  Enter(Mode::ARMAMENT_MERGE, "System:MONSTER_BOX_MERGE_ABILITY_TITLE",
        "System:VORN_SELECT_MERGE_MATERIAL_BUTTON", raises ? panelAbilityUp : panelAbilityAdd);
  // Has to follow Enter: it looks at which panel is active, and Enter is what gets the panel for
  // this mode.
  PreviewAbilities();
}

void MonsterManager::SetAddAbilityMode() {
  _mergeManager->Reset();
  // SelectedVornList may still hold vorns from an earlier merge. ShowAbilityOffer leaves them out
  // in this mode, so only this id has to be cleared.
  SelectAbilityUid = view::kNoVorn;
  Enter(Mode::ADD_ABILITY, "System:ABILITY_ADD", "System:VORN_SELECT_MERGE_MATERIAL_BUTTON",
        panelAbilityAdd);
  PreviewAbilities();
}

// A toggle: an id that was in the list is taken out, another is added if there is room. With
// multiSelectNum 5 and five picked, a sixth only sounds "cancel", while a tap on one of the five
// frees its place.
void MonsterManager::AddArmamentMergeList(int64_t id) {
  if (std::erase(SelectedVornList, id) == 0) {
    if (int(SelectedVornList.size()) >= multiSelectNum) return SoundManager::PlaySE("cancel");
    SelectedVornList.push_back(id);
  }
  SoundManager::PlaySE("systemCursor");
  PreviewAbilities();
}

void MonsterManager::PreviewAbilities() {
  RefreshMarks();
  if (!mergeBaseArm) return;
  // ARMAMENT_MERGE serves both jobs, so the mode cannot tell them apart and the active panel
  // decides.
  panelAbilityUp->IsActive() ? ShowAbilityRates() : ShowAbilityOffer();
}

std::vector<float> MonsterManager::AbilityRates() const {
  view::Vorns vorns = UserData::Instance().FindVornsById(SelectedVornList);
  std::erase(vorns, nullptr);
  std::vector<float> rates = Armament::GetMergeAbilityInfo(mergeBaseArm, vorns);
  // Gives one rate for each slot, empty ones included, so that callers can index by slot. Slots
  // without a rate get 0.
  rates.resize(mergeBaseArm->AbilitiesWithEmpty().size());
  return rates;
}

engine::SceneObject& MonsterManager::CreateAbilityInfo(const Ability& ability, int idx,
                                                       float rate) {
  if (ability.IsEmpty()) return BlankAbilityBase->Create();
  // Here idx counts the rows made so far, not the slots, so the first filled slot gets the native
  // layout. The caller still has to set the parent and activate the row.
  engine::SceneObject& row = (idx == 0 ? NativeAbilityBase : AbilityBase)->Create();
  const bool isAtTop = ability.Level >= ability.MaxLevel();
  const std::string level =
      isAtTop ? StringManager::T("System:ABILITY_LEVEL_MAX") : std::to_string(ability.Level);
  parts::SetText(Util::FindByName<engine::Label>(row, "NameLabel"),
                 ability.Name() + (isAtTop ? std::string(11, ' ') + level : ""));
  parts::SetText(Util::FindByName<engine::Label>(row, "LevelLabel"),
                 level + "/" + std::to_string(ability.MaxLevel()));
  UpdateAbilityInfo(row, rate);
  return row;
}

void MonsterManager::UpdateAbilityInfo(engine::SceneObject& row, float rate) {
  parts::SetNumber(Util::FindByName<engine::Label>(row, "LevelUpLabel"),
                   parts::PercentOfChance(rate));
  // Tests the percentage as it is shown, not the raw rate, so the balloon goes whenever its number
  // would be 0.
  parts::Show(Util::FindByName(row, "Sprite(BalloonProbability)"),
              parts::PercentOfChance(rate) != 0);
}

void MonsterManager::MakeAbilityRows() {
  // The member is emptied before the rows are destroyed, so it holds no dead rows and the new ones
  // count from 0 again. Without an armament it stays empty.
  for (const view::Object& row : std::exchange(abilityInfoObjects, {})) row->DestroyNow();
  if (!mergeBaseArm) return;
  const view::Object holder = Util::FindByName(*panelAbilityUp, "Sprite(AbilityUpManager)");
  for (const Ability& ability : mergeBaseArm->AbilitiesWithEmpty()) {
    if (ability.IsEmpty()) continue;
    engine::SceneObject& row = CreateAbilityInfo(ability, int(abilityInfoObjects.size()), 0);
    row.SetParent(holder.Get(), engine::Keep::LocalValues);
    row.SetActive(true);
    abilityInfoObjects.push_back(&row);
  }
}

void MonsterManager::ShowAbilityRates() {
  const std::vector<float> rates = AbilityRates();
  const auto slots = mergeBaseArm->AbilitiesWithEmpty();
  size_t row = 0;
  for (size_t slot = 0; slot < slots.size() && row < abilityInfoObjects.size(); ++slot) {
    // Rows skip empty slots but rates do not, so the two are counted apart. With slots filled,
    // empty, filled, row 0 takes rates[0] and row 1 takes rates[2].
    if (!slots[slot].IsEmpty()) UpdateAbilityInfo(*abilityInfoObjects[row++], rates[slot]);
  }
}

void MonsterManager::ShowAbilityOffer() {
  // The chosen vorn goes first, so the front of the result tells whether it was found. That has to
  // be read before the nulls are erased, or another vorn could move to the front and pass for the
  // choice.
  std::vector<int64_t> ids{SelectAbilityUid};
  if (mode == Mode::ARMAMENT_MERGE)
    ids.insert(ids.end(), SelectedVornList.begin(), SelectedVornList.end());
  view::Vorns vorns = UserData::Instance().FindVornsById(ids);
  const bool isPicked = vorns.front() != nullptr;
  std::erase(vorns, nullptr);
  const auto offer = isPicked ? Armament::GetAppendAbilityInfo(mergeBaseArm, vorns)
                              : Armament::AppendAbilityInfo();
  // A picked vorn without an ability shows one notice, an ability of an invalid kind the other.
  // The button works only when there is an ability and its kind is valid.
  const bool isPossible = offer.Ability && !offer.InvalidKind;

  parts::Show(abilityInfoObj, offer.Ability != nullptr);
  view::SetAbility(abilityNameLabel, abilityDescLabel, offer.Ability.get());
  parts::SetNumber(successRateLabel, parts::PercentOfChance(offer.TotalProbability));
  parts::ShowHolder(successRateLabel, isPossible);
  parts::Show(*panelAbilityAdd, "Sprite(AddAbilityManager)/Container(NoAbillity)",
              isPicked && !offer.Ability);
  parts::Show(*panelAbilityAdd, "Sprite(AddAbilityManager)/Container(NotAvailable)",
              offer.Ability && offer.InvalidKind);
  parts::SetUsable(
      parts::Find<engine::Button>(*panelAbilityAdd, "Sprite(AddAbilityManager)/Button(Decide)"),
      isPossible);
}

void MonsterManager::DecideUpAbilityVorn() {
  SoundManager::PlaySE("button_on");
  // Calls a copy, so a callback may replace or clear onDecide while it runs. The frame is popped
  // only after it returns.
  if (const auto decided = onDecide) decided(UserData::Instance().FindVornById(SelectAbilityUid));
  WindowManager::PopFrame();
}

void MonsterManager::DecideAddAbilityVorn() {
  // A negative id means no pick: the button sounds and the frame stays. DecideUpAbilityVorn plays
  // the sound itself, so it is not played here as well.
  SelectAbilityUid < 0 ? SoundManager::PlaySE("button_on") : DecideUpAbilityVorn();
}
