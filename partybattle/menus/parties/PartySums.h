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
    return members.Field("vornButtons", &PartySums::vornButtons)
        .Field("partyNoLabel", &PartySums::partyNoLabel)
        .Field("hpLabel", &PartySums::hpLabel)
        .Field("attackLabel", &PartySums::attackLabel)
        .Field("defenseLabel", &PartySums::defenseLabel)
        .Field("braveLabel", &PartySums::braveLabel)
        .Field("costLabel", &PartySums::costLabel);
  }
};
