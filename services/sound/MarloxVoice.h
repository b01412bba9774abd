#pragma once

#include "engine/object/Component.h"

// Plays the voice of the audio source beside it when the object starts, unless the player has
// silenced the voices.
class MarloxVoice : public engine::Component {
 public:
  void OnStart() override;

  static void Register();
};
