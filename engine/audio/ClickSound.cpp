#include "engine/audio/ClickSound.h"

#include "engine/audio/Audio.h"
#include "engine/object/Registry.h"

namespace engine {

void ClickSound::OnClick() { Audio::PlayOnce(clip, volume, pitch); }

void ClickSound::Register() {
  Registry::Class<ClickSound, Component>("ClickSound")
      .Field("clip", &ClickSound::clip)
      .Field("volume", &ClickSound::volume)
      .Field("pitch", &ClickSound::pitch);
}

}  // namespace engine
