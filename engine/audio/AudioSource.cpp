/*
 * Makes clips and sources known to the registry under their names. Both are registered in one
 * call, and a source's properties and operations lead to the playing functions it has from Voice.
 */
#include "engine/audio/AudioSource.h"

#include "engine/object/Registry.h"

namespace engine {

void AudioSource::Register() {
  // The length has no setter, as it follows from frame count and rate.
  Registry::Class<AudioClip>("AudioClip")
      .Fields<&AudioClip::name>()
      .Property<&AudioClip::Length>("length");
  Registry::Class<AudioSource, Component>("AudioSource")
      .Property<&AudioSource::Clip, &AudioSource::SetClip>("clip")
      .Property<&AudioSource::Volume, &AudioSource::SetVolume>("volume")
      .Property<&AudioSource::Pitch, &AudioSource::SetPitch>("pitch")
      .Property<&AudioSource::Loops, &AudioSource::SetLoop>("loop")
      .Property<&AudioSource::IsMuted, &AudioSource::SetMute>("mute")
      .Property<&AudioSource::IsPlaying>("isPlaying")
      .Operations<&AudioSource::Play, &AudioSource::Stop>();
}

}  // namespace engine
