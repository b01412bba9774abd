/*
 * Holds what the frames for adding an ability share: Begin reads the armament and the slot, and
 * DrawOffer swaps between a preview and a hint. A derived frame calls Begin before its first
 * drawing.
 */
#include "home/armaments/forge/AddAbilityFrame.h"

#include "account/Ability.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/text/Text.h"
#include "services/widgets/Parts.h"

void AddAbilityFrame::Begin(FrameOption& opt, std::string_view infoCode) {
  armoury::SetHeader(opt, "System:ABILITY_ADD", infoCode);
  TakeItem(opt);
  // The address counts only when no parameter was passed; a missing or unreadable slot becomes 0.
  if (opt.Param.IsNone()) slotIdx = ToInt32(armoury::Query(opt, "slot")).value_or(0);
}

void AddAbilityFrame::DrawOffer(const Ability& ability, bool isPossible) {
  parts::Show(abilityInfoObj, !ability.IsEmpty());
  parts::Show(hintObj, ability.IsEmpty());
  // Separate from the preview, since an ability can be shown that may not be added.
  mergeButton->SetEnabled(isPossible);
  parts::SetText(abilityNameLabel, ability.IsEmpty() ? "" : ability.Name());
  parts::SetText(abilityDescLabel, armoury::EffectText(ability));
}

void AddAbilityFrame::Register() {
  using C = AddAbilityFrame;
  engine::Registry::Class<C, ArmamentFrame>("AddAbilityFrame")
      .Fields<&C::abilityInfoObj, &C::hintObj, &C::abilityNameLabel, &C::abilityDescLabel,
              &C::mergeButton>();
}
