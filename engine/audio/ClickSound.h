#pragma once

#include <memory>

#include "engine/audio/AudioClip.h"
#include "engine/object/Component.h"
#include "engine/ui/TouchTarget.h"

namespace engine {

// Sounds when its object, which needs a BoxCollider, is clicked. It is heard to its end even when
// the click hides the object; to hear of such a click at all, it stands before the button in the
// layout.
class ClickSound : public Component, public TouchTarget {
 public:
  std::shared_ptr<AudioClip> clip;
  float volume = 1;
  float pitch = 1;

  void OnClick() override;

  static void Register();
};

}  // namespace engine
