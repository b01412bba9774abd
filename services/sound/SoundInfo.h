#pragma once

// One channel of the sound manager: plays one row of the sound list at a time, at the volume that
// the row and the player's settings make, and moves that volume when the music fades or steps back.

#include <cstdint>
#include <memory>
#include <string>

#include "engine/object/Component.h"
#include "services/sound/ExcelSoundLists.h"

namespace engine {
class AudioClip;
class AudioSource;
}  // namespace engine

class SoundInfo : public engine::Component {
 public:
  using Sound = std::shared_ptr<Master::SoundList>;

  void Setup();
  void ResetAudioSource();
  void ResetParam();

  void PlayClip(const Sound& soundData);  // as soon as it has loaded
  void PlayInitialize(const Master::SoundList& soundData);
  void Replay();    // from the start
  void StopClip();  // also gives up a sound that is still loading
  void FadeOut(float fadeTime);
  void Squeeze(float volume, float fadeTime);
  void ResetSqueeze();
  void ChangeVolume();  // the player has changed a setting

  bool IsPlaying() const;  // or loading
  // Keeps its name when it has ended by itself, until it is stopped or another one plays.
  const std::string& soundName() const { return soundName_; }
  ExcelSoundLists::VOLUME_TYPE VolumeType() const;
  ExcelSoundLists::OVERLAP_TYPE OverlapType() const;

  void OnFrame() override;

  static void Register();

 private:
  void Begin(const Sound& soundData, const std::shared_ptr<engine::AudioClip>& clip);
  float FullVolume(const Master::SoundList& soundData) const;

  engine::Ref<engine::AudioSource> source_;
  std::string soundName_;
  float volume_ = 0;  // without fading and squeezing
  float fadeTime_ = 0;
  float fadeTimder_ = 0;
  bool isSqueeze_ = false;
  float squeezeVolume_ = 0;
  float squeezeFadeTime_ = 0;
  float squeezeFadeTimer_ = 0;
  bool isLoading_ = false;
  uint32_t load_ = 0;  // number of the last load that is still wanted
};
