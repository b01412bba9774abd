#pragma once

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

class Armament;

// One slot of a party set.
class MonsterEquipManagerVorn : public engine::Component {
 public:
  view::Object vornObject, emptyObject;  // one of them is shown
  view::Sprite spriteMonster, spriteVorn;
  view::Sprite spriteVornSkill;  // repeats the icon, where a layout wants that
  view::Label labelMonsterName, labelMonsterLevel, labelMonsterHP, labelMonsterAttack;
  view::Label labelMonsterDefense, labelMonsterCost, labelMonsterBrave;
  view::Object iconAttackUp, iconDefenseUp;  // the weapon, the shield is of its element

  void Show(const view::Vorn& vorn, const Armament* weapon, const Armament* shield);

  static void Register();
};
