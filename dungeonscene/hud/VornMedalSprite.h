#pragma once

#include "engine/object/Component.h"

namespace engine {
class Label;
class ProgressBar;
class Sprite;
}  // namespace engine

// The parts of one medal. Its object has the vorn's picture and a button, and a child
// "Sprite(Back)".
class VornMedalSprite : public engine::Component {
 public:
  engine::Ref<engine::ProgressBar> gauge;
  engine::Ref<engine::Sprite> burstEffect, spriteSkillReady;
  engine::Ref<engine::SceneObject> restSkillTurnObject;
  engine::Ref<engine::Label> labelRestSkillTurn;
  engine::Ref<engine::SceneObject> objAssistSkillPower;  // in party battles

  static void Register();
};
