#pragma once

#include <memory>

#include "engine/object/Component.h"
#include "engine/ui/TouchTarget.h"

namespace engine {

class AudioClip;

// Sounds when its object is clicked. The sound outlasts the object: buttons often close their own
// window.
class ClickSound : public Component, public TouchTarget {
 public:
  std::shared_ptr<AudioClip> clip;
  float volume = 1;

  void OnClick() override;

  static void Register();
};

}  // namespace engine
