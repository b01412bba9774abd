#pragma once

#include "engine/audio/Voice.h"
#include "engine/object/Component.h"

namespace engine {

// Lets a scene object sound. It stops when the object is hidden or the component disabled; a sound
// that must last belongs to an object that stays.
class AudioSource : public Component, public Voice {
 public:
  void OnDisable() override { Stop(); }

  // Registers clips as well.
  static void Register();
};

}  // namespace engine
