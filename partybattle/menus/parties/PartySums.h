#pragma once

#include <vector>

#include "account/Records.h"
#include "engine/ui/Label.h"
#include "home/vorns/cells/VornButtonManager.h"

// Button i shows vorn i; those beyond the party's end are empty.
void ShowOnButtons(const std::vector<engine::Ref<VornButtonManager>>& buttons,
                   const Records<MonsterVorn>& party);

// The widgets with which a screen shows one party: its vorns, its number and what they add up to.
// The screen's class derives from this as well, and lists the fields by AddFields.
struct PartySums {
  using Label = engine::Ref<engine::Label>;

  std::vector<engine::Ref<VornButtonManager>> vornButtons;
  Label partyNoLabel, hpLabel, attackLabel, defenseLabel, braveLabel, costLabel;

  void ShowParty(const Records<MonsterVorn>& party) const;
  void ShowPartyNo(int partyNo) const;  // from 0

  template <class Builder>
  static Builder AddFields(Builder members) {
    return members
        .template Fields<&PartySums::vornButtons, &PartySums::partyNoLabel, &PartySums::hpLabel,
                         &PartySums::attackLabel, &PartySums::defenseLabel, &PartySums::braveLabel,
                         &PartySums::costLabel>();
  }
};
