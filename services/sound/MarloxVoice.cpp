/*
 * Starts the neighbouring audio source directly, so the sound manager's channels, lock and mute
 * have no part in it.
 */
#include "services/sound/MarloxVoice.h"

#include "engine/audio/AudioSource.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "foundation/store/PlayerPrefs.h"

void MarloxVoice::OnStart() {
  // Only exactly 0 silences; other settings do not scale the volume here.
  if (MarloxLib::Qs::PlayerPrefs::GetFloat("volumeVOICE", 1) == 0) return;
  if (auto* source = Owner().Get<engine::AudioSource>()) source->Play();
}

void MarloxVoice::Register() {
  engine::Registry::Class<MarloxVoice, engine::Component>("MarloxVoice");
}
