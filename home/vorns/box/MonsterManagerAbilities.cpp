// Picking vorns that raise the abilities of an armament or give it a new one, and what that would
// do.

#include <cmath>
#include <utility>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "engine/layout/Copy.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/scene/Util.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "masterdata/formats/StringManager.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"

namespace {

int PercentOfChance(float chance) {
  return int(std::nearbyint(chance * 100));
}  // halves go to even

void FillAbilityRow(engine::SceneObject& row, const Ability& ability, float chance) {
  const auto label = [&row](std::string_view name) {
    return Util::FindByName<engine::Label>(row, name);
  };
  const bool isAtTop = ability.Level >= ability.MaxLevel();
  const std::string level =
      isAtTop ? StringManager::T("System:ABILITY_LEVEL_MAX") : std::to_string(ability.Level);
  view::SetText(label("NameLabel"), ability.Name());
  view::SetText(label("LevelLabel"), level + "/" + std::to_string(ability.MaxLevel()));
  view::SetNumber(label("LevelUpLabel"), PercentOfChance(chance));
  view::Show(Util::FindByName(row, "Sprite(BalloonProbability)"), PercentOfChance(chance) != 0);
}

}  // namespace

void MonsterManager::SetArmamentMergeMode(const view::Vorns& vorns, int num) {
  SortOption::target_arm = mergeBaseArm;
  multiSelectNum = num;
  SelectedVornList.clear();
  for (const view::Vorn& vorn : vorns) {
    if (vorn) SelectedVornList.push_back(vorn->Id);
  }
  const bool raises = num == kVornsOfAbilityMerge;
  if (raises) SelectAbilityUid = view::kNoVorn;
  Enter(Mode::ARMAMENT_MERGE, "System:MONSTER_BOX_MERGE_ABILITY_TITLE",
        "System:VORN_SELECT_MERGE_MATERIAL_BUTTON", raises ? panelAbilityUp : panelAbilityAdd);
  PreviewAbilities();
}

void MonsterManager::SetAddAbilityMode() {
  SelectAbilityUid = view::kNoVorn;
  Enter(Mode::ADD_ABILITY, "System:ABILITY_ADD", "System:VORN_SELECT_MERGE_MATERIAL_BUTTON",
        panelAbilityAdd);
  PreviewAbilities();
}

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
  panelAbilityUp->IsActive() ? ShowAbilityRates() : ShowAbilityOffer();
}

void MonsterManager::ShowAbilityRates() {
  for (const view::Object& row : std::exchange(abilityInfoObjects, {})) row->DestroyNow();
  view::Vorns vorns = UserData::Instance().FindVornsById(SelectedVornList);
  std::erase(vorns, nullptr);
  const std::vector<float> chances = Armament::GetMergeAbilityInfo(mergeBaseArm, vorns);
  const auto slots = mergeBaseArm->AbilitiesWithEmpty();
  for (size_t slot = 0; slot < slots.size(); ++slot) {
    if (slots[slot].IsEmpty()) continue;
    const view::Object& model = abilityInfoObjects.empty() ? NativeAbilityBase : AbilityBase;
    engine::SceneObject& row = engine::Copy(*model, model->Parent());
    FillAbilityRow(row, slots[slot], slot < chances.size() ? chances[slot] : 0);
    row.SetActive(true);
    abilityInfoObjects.push_back(&row);
  }
}

void MonsterManager::ShowAbilityOffer() {
  std::vector<int64_t> ids{SelectAbilityUid};
  if (mode == Mode::ARMAMENT_MERGE)
    ids.insert(ids.end(), SelectedVornList.begin(), SelectedVornList.end());
  view::Vorns vorns = UserData::Instance().FindVornsById(ids);
  const bool isPicked = vorns.front() != nullptr;
  std::erase(vorns, nullptr);
  const auto offer = isPicked ? Armament::GetAppendAbilityInfo(mergeBaseArm, vorns)
                              : Armament::AppendAbilityInfo();
  const bool isPossible = offer.Ability && !offer.InvalidKind;

  view::Show(abilityInfoObj, offer.Ability != nullptr);
  view::SetAbility(abilityNameLabel, abilityDescLabel, offer.Ability.get());
  view::SetNumber(successRateLabel, PercentOfChance(offer.TotalProbability));
  view::Show(successRateLabel->Owner().Parent(), isPossible);
  view::Show(Util::FindByName(*panelAbilityAdd, "Container(NoAbillity)"),
             isPicked && !offer.Ability);
  view::Show(Util::FindByName(*panelAbilityAdd, "Container(NotAvailable)"),
             offer.Ability && offer.InvalidKind);
  view::Button(Util::FindByName<engine::Button>(*panelAbilityAdd, "Button(Decide)"))
      ->SetEnabled(isPossible);
}

void MonsterManager::DecideUpAbilityVorn() {
  SoundManager::PlaySE("button_on");
  if (const auto decided = onDecide) decided(UserData::Instance().FindVornById(SelectAbilityUid));
  WindowManager::PopFrame();
}

void MonsterManager::DecideAddAbilityVorn() {
  SelectAbilityUid < 0 ? SoundManager::PlaySE("button_on") : DecideUpAbilityVorn();
}
