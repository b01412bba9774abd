/*
 * Spends one gem to put its ability into a slot of an armament. The list opened by
 * OnAbilityBaseClick hands the gem to a callback that keeps it in mergeBall, and Redraw derives
 * the preview, the labels and the button from it. OnAbilityMergeClick then sends the armament, the
 * gem and the slot to the server.
 */
#include "home/armaments/forge/ArmamentAddAbilityByMaterialManager.h"

#include <algorithm>

#include "account/Armament.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "home/armaments/box/ArmamentListManager.h"
#include "home/armaments/forge/Forge.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Only the first ability of a gem counts. A gem without one yields an empty Ability, which
// IsAvailable turns down.
Ability AbilityInGem(const Armament& gem) {
  const std::vector<Ability> abilities = gem.Abilities();
  return abilities.empty() ? Ability() : abilities.front();
}

}  // namespace

WindowManager::Step ArmamentAddAbilityByMaterialManager::OnFrameStart(
    std::shared_ptr<FrameOption> opt) {
  Begin(*opt, "System:ARMAMENT_ADD_ABILITY_BY_METERIAL_INFO");
  Redraw();
  return engine::Done();
}

bool ArmamentAddAbilityByMaterialManager::IsAvailable(const Armament& gem) const {
  const Ability offered = AbilityInGem(gem);
  // Compared by type, so a different ability of a type already present is refused too.
  const auto isAlike = [&](const Ability& present) { return present.Type() == offered.Type(); };
  return item && !offered.IsEmpty() && std::ranges::none_of(item->Abilities(), isAlike);
}

void ArmamentAddAbilityByMaterialManager::Redraw() {
  if (!DrawItem()) return;
  // No gem also means that nothing fits, which keeps the merge button disabled until one is
  // chosen.
  const bool fits = mergeBall && IsAvailable(*mergeBall);
  DrawOffer(mergeBall ? AbilityInGem(*mergeBall) : Ability(), fits);
  parts::Show(successRateLabel, fits);
  parts::Show(invalidLabel, !fits);
  mergeIcon->SetItem(mergeBall);
}

void ArmamentAddAbilityByMaterialManager::OnAbilityBaseClick() {
  if (!item) return;
  SoundManager::PlaySE("button_on");
  ArmamentListManager::Choose(
      "ArmamentList?mode=appendability&type=M&ability_type=" + item->Template()->Kind,
      [self = engine::Ref(this)](const armoury::Arm& gem) {
        // The gem is stored before Redraw, which reads it. The list is closed here by the callback
        // itself.
        self->mergeBall = gem;
        WindowManager::PopFrame();
        self->Redraw();
      });
}

void ArmamentAddAbilityByMaterialManager::OnAbilityMergeClick() {
  SoundManager::PlaySE("button_on");
  if (!mergeBall) return MessageBox::TellError("System:SELECT_ABILITY_GEM");
  if (!forge::MayUseUp(*mergeBall)) return;
  // The gem travels as MergeItem, which lets the effect frame load its picture as well. The last
  // member, for vorns, stays empty.
  const forge::Work work{"armament/append_soul_by_material",
                         "ArmamentMergeEffect?mode=appendability",
                         {.Item = item, .MergeItem = mergeBall, .AppendAbilityIndex = slotIdx},
                         {}};
  const Json body = {{"base_id", item->Id}, {"add_id", mergeBall->Id}, {"slot_idx", slotIdx}};
  forge::Send(work, body, this, [](const armoury::Arm&) { WindowManager::PopFrame(); });
}

void ArmamentAddAbilityByMaterialManager::Register() {
  using C = ArmamentAddAbilityByMaterialManager;
  engine::Registry::Class<C, AddAbilityFrame>("ArmamentAddAbilityByMaterialManager")
      .Fields<&C::mergeIcon, &C::successRateLabel, &C::invalidLabel>()
      .Operations<&C::Redraw, &C::OnAbilityBaseClick, &C::OnAbilityMergeClick>();
}
