#pragma once

#include <string>

#include "engine/object/Component.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

// Shows what lies under the hero, and acts on it with one press.
class FootOnButtonManager : public engine::Component {
 public:
  bool IsDropItem = false;
  engine::Ref<engine::Sprite> spriteButton;
  engine::Ref<engine::Label> caption;

  void SetGoalButton();
  void SetTrapButton();
  void SetItemButton(bool is_full);
  void OnClick();

  // Whether the hero can take the item on his cell: gold, arrows and goods for home need no place
  // in the bag. False when nothing lies there.
  static bool HasRoomForItemUnderfoot();

  static void Register();

 private:
  void Show(const std::string& sprite, const std::string& word, bool isItem);
};
