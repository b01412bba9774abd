#pragma once

#include "engine/object/Component.h"

// Gives the click sound beside it one of the player's volumes, as that is when the object starts.
class UIPlaySoundVolume : public engine::Component {
 public:
  enum class TargetType { NONE = 0, BGM = 1, SE = 2, VOICE = 3 };

  TargetType targetType = TargetType::NONE;

  void OnStart() override;

  static void Register();
};
