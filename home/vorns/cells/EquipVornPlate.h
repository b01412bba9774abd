#pragma once

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

class VornButtonManager;

// One slot of a party for party battles: a small button with its vorn's name and numbers.
class EquipVornPlate : public engine::Component {
 public:
  engine::Ref<VornButtonManager> vornButton;
  view::Label nameLabel, costLabel, levelLabel, braveLabel, hpLabel, attackLabel, defenseLabel;
  view::Object filledObject, emptyObject;  // one of them is shown
  int index = 0;                           // for its owner

  view::Vorn vorn() const { return _vorn; }
  void SetVorn(view::Vorn vorn);

  void OnStart() override { SetVorn(_vorn); }

  static void Register();

 private:
  view::Vorn _vorn;
};
