/*
 * Plays its clip through Audio's one-shots, so the sound does not depend on this component staying
 * enabled.
 */
#include "engine/audio/ClickSound.h"

#include "engine/audio/Audio.h"
#include "engine/object/Registry.h"

namespace engine {

void ClickSound::OnClick() { Audio::PlayOnce(clip, volume, pitch); }

void ClickSound::Register() {
  Registry::Class<ClickSound, Component>("ClickSound")
      .Fields<&ClickSound::clip, &ClickSound::volume, &ClickSound::pitch>();
}

}  // namespace engine
