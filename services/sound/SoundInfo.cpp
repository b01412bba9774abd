/*
 * Drives one audio source from a row of the sound list. PlayClip notes the row's name before it
 * asks the manager for the clip, because PlayInitialize and the type queries look the row up by
 * soundName_. volume_ holds the level made of row and settings, and OnFrame derives the audible
 * level from it, a fade going before a squeeze. Setup must run first, as it supplies source_.
 */
#include "services/sound/SoundInfo.h"

#include <cmath>

#include "engine/audio/AudioSource.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"
#include "masterdata/tables/meta/SoundList.h"
#include "services/sound/SoundManager.h"

using engine::Clock;
using VOLUME_TYPE = ExcelSoundLists::VOLUME_TYPE;
using OVERLAP_TYPE = ExcelSoundLists::OVERLAP_TYPE;

// Channels stand below their manager and never outlive it.
static SoundManager& Manager() { return *SoundManager::Instance(); }

void SoundInfo::Setup() {
  source_ = &Owner().GetOrAdd<engine::AudioSource>();
  ResetAudioSource();
  ResetParam();
}

void SoundInfo::ResetAudioSource() {
  source_->SetClip(nullptr);
  source_->SetMute(false);
  source_->SetLoop(false);
  source_->SetVolume(1);
  source_->SetPitch(1);
}

// load_ is left alone on purpose: it must keep counting, so that the clip of an abandoned load
// never matches a newer one.
void SoundInfo::ResetParam() {
  isLoading_ = false;
  soundName_.clear();
  fadeTime_ = 0;
  isSqueeze_ = false;
  squeezeVolume_ = 0;
  squeezeFadeTime_ = 0;
  squeezeFadeTimer_ = 0;
}

void SoundInfo::PlayClip(const Sound& soundData) {
  // The last sound may have ended while the music was told to fade or step back.
  fadeTime_ = 0;
  // Other kinds must not inherit the squeeze of music that used this channel before.
  if (ExcelSoundLists::overlayType(soundData->OverlapType) != OVERLAP_TYPE::BGM) isSqueeze_ = false;

  // StopClip clears the name, so on an idle channel a match means that the clip is still set and
  // can start without a load.
  if (soundData->Name == soundName_) {
    PlayInitialize(*soundData);
    source_->Play();
    return;
  }
  isLoading_ = true;
  soundName_ = soundData->Name;
  // The answer may come inside this call or much later, when the channel is gone, stopped or busy
  // with another sound. If load 3 was stopped and load 4 has begun, the clip of 3 finds load_ at 4
  // and is ignored.
  Manager().LoadAudioClipAsync(
      soundData, [self = engine::Ref(this), load = ++load_, soundData](const auto& clip) {
        if (self && self->isLoading_ && self->load_ == load) self->Begin(soundData, clip);
      });
}

void SoundInfo::Begin(const Sound& soundData, const std::shared_ptr<engine::AudioClip>& clip) {
  if (!clip) {
    engine::Log::Write("cant play sound:" + soundData->Name + " (" + soundData->Filename + ")");
    // Also ends the loading state, without which the channel would count as busy for ever.
    StopClip();
    return;
  }
  isLoading_ = false;
  PlayInitialize(*soundData);
  source_->SetClip(clip);
  source_->Play();
}

void SoundInfo::PlayInitialize(const Master::SoundList& soundData) {
  volume_ = FullVolume(soundData);
  // The manager remembers the squeeze, 1 meaning none, so music that starts during one is lowered
  // too.
  if (VolumeType() == VOLUME_TYPE::BGM) {
    squeezeVolume_ = Manager().SqueezeBGMVolume();
    isSqueeze_ = squeezeVolume_ != 1;
  }
  source_->SetVolume(volume_);
  // Pitch is in hundredths: 120 becomes 1.2.
  source_->SetPitch(static_cast<float>(soundData.Pitch) / 100);
  source_->SetLoop(soundData.Loop);
  source_->SetMute(false);
}

float SoundInfo::FullVolume(const Master::SoundList& soundData) const {
  // The row's volume is a percentage: 80 with a setting of 0.5 gives 80 * 0.5 / 100 = 0.4.
  const auto volume = static_cast<float>(soundData.Volume);
  switch (VolumeType()) {
    case VOLUME_TYPE::BGM:
      return volume * Manager().VolumeBgm() / 100;
    case VOLUME_TYPE::SE:
      return volume * Manager().VolumeSe() / 100;
    case VOLUME_TYPE::VOICE:
      return volume * Manager().VolumeVoice() / 100;
    case VOLUME_TYPE::UNKNWON:
      break;
  }
  // A row of unknown kind leaves the channel's volume as it was.
  return volume_;
}

void SoundInfo::Replay() {
  if (!source_ || isLoading_) return;  // it will start anyway
  source_->Play();
}

void SoundInfo::StopClip() {
  source_->SetVolume(0);
  source_->SetClip(nullptr);
  ResetParam();
}

// Only notes the time; OnFrame lowers the volume and stops the channel at the end. It takes 0 for
// no fade, so 0 has to stop the sound here.
void SoundInfo::FadeOut(float fadeTime) {
  fadeTime_ = fadeTime;
  fadeTimder_ = 0;
  if (fadeTime == 0) StopClip();
}

void SoundInfo::Squeeze(float volume, float fadeTime) {
  squeezeVolume_ = volume;
  squeezeFadeTime_ = fadeTime;
  isSqueeze_ = true;
}

void SoundInfo::ResetSqueeze() {
  isSqueeze_ = false;
  squeezeVolume_ = 0;
  squeezeFadeTime_ = 0;
  squeezeFadeTimer_ = 0;
  source_->SetVolume(volume_);
}

// OnFrame passes the new level on to the source. A channel without a name finds no row and stays
// as it is.
void SoundInfo::ChangeVolume() {
  if (const auto soundData = Manager().GetSoundList(soundName_)) volume_ = FullVolume(*soundData);
}

bool SoundInfo::IsPlaying() const { return isLoading_ || (source_ && source_->IsPlaying()); }

VOLUME_TYPE SoundInfo::VolumeType() const {
  const auto soundData = Manager().GetSoundList(soundName_);
  return soundData ? ExcelSoundLists::volumeType(soundData->VolumeType) : VOLUME_TYPE::UNKNWON;
}

OVERLAP_TYPE SoundInfo::OverlapType() const {
  const auto soundData = Manager().GetSoundList(soundName_);
  return soundData ? ExcelSoundLists::overlayType(soundData->OverlapType) : OVERLAP_TYPE::UNKNWON;
}

void SoundInfo::OnFrame() {
  if (!IsPlaying()) return;
  source_->SetMute(Manager().MuteFlag());
  // The timers stand still while muted, so a fade goes on from where it was.
  if (source_->IsMuted()) return;

  if (fadeTime_ != 0) {
    fadeTimder_ += Clock::DeltaTime();
    if (fadeTimder_ < fadeTime_) {
      // One second into a fade of 4, a volume_ of 0.8 gives 0.8 * (1 - 0.25) = 0.6.
      source_->SetVolume(volume_ * (1 - fadeTimder_ / fadeTime_));
    } else {
      StopClip();
    }
  } else if (isSqueeze_) {
    squeezeFadeTimer_ += Clock::DeltaTime();
    // With a fade time of 0 the comparison fails and part is 1, so nothing is divided by zero.
    const float part =
        squeezeFadeTimer_ < squeezeFadeTime_ ? squeezeFadeTimer_ / squeezeFadeTime_ : 1;
    // With volume_ 0.8 and a squeeze to 0.5, half the time gives the middle of 0.8 and 0.4, which
    // is 0.6.
    source_->SetVolume(std::lerp(volume_, volume_ * squeezeVolume_, part));
  } else if (source_->Volume() != volume_) {
    source_->SetVolume(volume_);
  }
}

void SoundInfo::Register() { engine::Registry::Class<SoundInfo, engine::Component>("SoundInfo"); }
