#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

// One slot of the belt.
class MonsterMenuBeltManagerVornObject : public engine::Component {
 public:
  view::Sprite spriteMonster;
  view::Sprite spriteVorn;  // its element
};

// The pictures of the belt above it.
class MonsterMenuBeltManagerVorn : public engine::Component {
 public:
  std::vector<engine::Ref<MonsterMenuBeltManagerVornObject>> objects;

  static view::Vorn VornOfSlot(size_t slot);  // of the current party; none when it is empty
  static std::string getVornKindName(std::string_view element);
  void UpdateVorn();

  void OnEnable() override { UpdateVorn(); }

  static void Register();
};
