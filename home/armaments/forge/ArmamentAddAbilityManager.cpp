/*
 * Spends vorns to add an ability to a slot of an armament: the first gives it and the others raise
 * the chance. The choice lives in mergeVorns, giver at the front, and the callbacks set on the
 * vorn box replace it through SetVorns, which redraws. A giver has to be chosen before helpers can
 * be. Merging sends giver and helpers to the server as separate fields.
 */
#include "home/armaments/forge/ArmamentAddAbilityManager.h"

#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "foundation/json/Json.h"
#include "home/armaments/forge/Forge.h"
#include "home/vorns/box/MonsterManager.h"
#include "masterdata/ElementLook.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int kMostHelpingVorns = 4;

}  // namespace

WindowManager::Step ArmamentAddAbilityManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  Begin(*opt, "System:ARMAMENT_ADD_ABILITY_INFO");
  // Redraw returns before it reaches the gauges while no vorn is chosen, so they are emptied here.
  DrawGauges({});
  Redraw();
  return engine::Done();
}

void ArmamentAddAbilityManager::Redraw() {
  if (!DrawItem()) return;
  forge::ShowVorns(mergeIcons, mergeVorns);
  if (mergeVorns.empty()) return DrawOffer({}, false);
  const auto info = Armament::GetAppendAbilityInfo(item, mergeVorns);
  DrawOffer({.AbilityId = info.Ability ? info.Ability->Id : 0, .Level = 1}, true);
  parts::SetNumber(successRateLabel, parts::PercentOfChance(info.TotalProbability));
  DrawGauges(info.Probabilities);
}

void ArmamentAddAbilityManager::DrawGauges(const std::vector<float>& chances) {
  float sum = 0;
  for (size_t i = 0; i < successRateGauge.size(); ++i) {
    engine::ProgressBar& gauge = *successRateGauge[i];
    if (i >= std::min(chances.size(), mergeVorns.size())) {
      gauge.SetValue(0);
      continue;
    }
    sum += chances[i];
    gauge.SetValue(sum);
    const engine::Colour colour = ElementLook::Of(mergeVorns[i]->Property()).gauge;
    // A colour with no alpha leaves the bar as it is.
    if (colour.a > 0) gauge.foreground->SetColour(colour);
  }
}

void ArmamentAddAbilityManager::SetVorns(view::Vorns vorns) {
  // Drops the null that closing the box hands over, so closing it while choosing a giver leaves
  // the list empty.
  std::erase(vorns, nullptr);
  mergeVorns = std::move(vorns);
  Redraw();
}

void ArmamentAddAbilityManager::OnAbilityBaseClick() {
  if (!item) return;
  SoundManager::PlaySE("button_on");
  const auto takeGiver = [self = engine::Ref(this)](view::Vorn giver) {
    if (self) self->SetVorns({giver});
  };
  MonsterManager& box = view::Box();
  // Both click methods use the same box, so each sets all three callbacks; one left from the other
  // choice would otherwise still be called.
  box.onVornSelected = nullptr;
  box.onDecide = takeGiver;
  box.onClose = [takeGiver] { takeGiver(nullptr); };
  box.mergeBaseArm = item;
  box.SetAddAbilityMode();
  box.PushAsFrame();
}

void ArmamentAddAbilityManager::OnAbilityTargetClick() {
  if (mergeVorns.empty()) {
    SoundManager::PlaySE("cancel");
    return MessageBox::TellError("System:ARMAMENT_ADD_NO_MAIN_VORN");
  }
  SoundManager::PlaySE("button_on");
  const view::Vorn giver = mergeVorns.front();
  MonsterManager& box = view::Box();
  box.onVornSelected = nullptr;
  // With no callback for closing, leaving the box keeps the present giver and helpers.
  box.onClose = nullptr;
  box.onDecide = [self = engine::Ref(this), giver](view::Vorn) {
    view::Vorns vorns = forge::SelectedInBox();
    // The box selection is taken as the helpers alone, so the giver is put back in front, where
    // Helpers() and the merge expect it.
    vorns.insert(vorns.begin(), giver);
    if (self) self->SetVorns(vorns);
  };
  box.SelectAbilityUid = giver->Id;
  box.SetArmamentMergeMode(Helpers(), kMostHelpingVorns);
  box.PushAsFrame();
}

void ArmamentAddAbilityManager::OnAbilityMergeClick() {
  SoundManager::PlaySE("button_on");
  if (mergeVorns.empty()) return MessageBox::TellError("System:ARMAMENT_ADD_NO_SUB_VORN");
  // Remembered before MayUseUp, after which the list may have another vorn in front or be empty.
  const view::Vorn giver = mergeVorns.front();
  if (!forge::MayUseUp(mergeVorns)) {
    // A helper must not move up into the giver's place.
    if (!mergeVorns.empty() && mergeVorns.front() != giver) mergeVorns.clear();
    return Redraw();
  }
  const forge::Work work{"armament/append_soul_by_vorn",
                         "ArmamentMergeEffect?mode=appendability",
                         {.Item = item, .AppendAbilityIndex = slotIdx},
                         mergeVorns};
  // For vorns 7, 8 and 9, add_id is 7 and merge_ids holds 8 and 9. Helpers() begins at the second
  // entry and so needs a giver, hence the early return on an empty list.
  const Json body = {{"base_id", item->Id},
                     {"add_id", giver->Id},
                     {"merge_ids", forge::IdsOf(Helpers())},
                     {"slot_idx", slotIdx}};
  forge::Send(work, body, this, [](const armoury::Arm&) {
    // Clears the box's selection and its marked giver, so that neither carries over to its next
    // use.
    view::Box().SelectedVornList.clear();
    view::Box().SelectAbilityUid = view::kNoVorn;
    WindowManager::PopFrame();
  });
}

void ArmamentAddAbilityManager::Register() {
  using C = ArmamentAddAbilityManager;
  engine::Registry::Class<C, AddAbilityFrame>("ArmamentAddAbilityManager")
      .Fields<&C::mergeIcons, &C::successRateGauge, &C::successRateLabel>()
      .Operations<&C::Redraw, &C::OnAbilityBaseClick, &C::OnAbilityTargetClick,
                  &C::OnAbilityMergeClick>();
}
