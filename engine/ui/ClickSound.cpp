/*
 * Plays the clip of a clicked object at its own volume.
 */
#include "engine/ui/ClickSound.h"

#include "engine/audio/Voice.h"
#include "engine/object/Registry.h"

namespace engine {

void ClickSound::OnClick() {
  // Static, so all click sounds share one voice, which does not end with the object.
  static Voice voice;
  if (!clip) return;
  voice.SetClip(clip);
  voice.SetVolume(volume);
  voice.Play();
}

void ClickSound::Register() {
  Registry::Class<ClickSound, Component>("ClickSound")
      .ForScripts()
      .Field("clip", &ClickSound::clip)
      .Field("volume", &ClickSound::volume);
}

}  // namespace engine
