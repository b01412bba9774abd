#pragma once

#include "engine/object/Component.h"
#include "home/vorns/cells/LongPress.h"
#include "home/vorns/cells/View.h"

// On the button of any icon in the home scene: a long press shows its vorn's details.
class MonsterButtonSimple : public engine::Component {
 public:
  view::Vorn Vorn;

  void SetMonster(view::Vorn vorn) { Vorn = std::move(vorn); }
  void OnClick() {}  // a tap belongs to the owner of the icon
  void OnFrame() override;

  static void Register();

 private:
  LongPress press_;
};
