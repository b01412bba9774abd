#include "services/sound/RegisterSound.h"

#include "engine/audio/AudioClip.h"
#include "engine/object/Registry.h"
#include "masterdata/tables/meta/SoundList.h"
#include "scripting/host/ScriptMachine.h"
#include "services/sound/MarloxVoice.h"
#include "services/sound/SoundInfo.h"
#include "services/sound/SoundManager.h"
#include "services/sound/UIPlaySoundVolume.h"
#include "services/widgets/AnimationExtension.h"
#include "services/widgets/MoveEndClose.h"

using engine::Component;
using engine::Registry;
using engine::Taking;
using Text = std::string_view;
using Sound = const SoundManager::Sound&;

namespace {

// Calls whose last argument scripts may leave out.
void Play(Text soundName) { SoundManager::Play(soundName); }
void StopBGM() { SoundManager::StopBGM(); }
void StopVOICE() { SoundManager::StopVOICE(); }
void FadeoutBGM() { SoundManager::FadeoutBGM(); }

void RegisterManager() {
  Registry::Class<SoundInfo, Component>("SoundInfo");
  Registry::Class<SoundManager, Component>("SoundManager")
      .ForScripts()
      .Property<&SoundManager::Instance>("Instance")
      .Property<&SoundManager::MaxChannel>("MaxChannel")
      .Property<&SoundManager::IsLock, &SoundManager::SetLock>("IsLock")
      .Property<&SoundManager::MuteFlag>("MuteFlag")
      .Property<&SoundManager::VolumeBgm>("VolumeBgm")
      .Property<&SoundManager::VolumeSe>("VolumeSe")
      .Property<&SoundManager::VolumeVoice>("VolumeVoice")
      .Property<&SoundManager::PlayingCount>("PlayingCount")
      .Property<&SoundManager::CacheCount>("CacheCount")
      .Operation<&Play>("Play")
      .Operation<&SoundManager::Play>("Play")
      .Operation<&SoundManager::PlaySE>("PlaySE")
      .Operation<&SoundManager::PlayBGM>("PlayBGM")
      .Operation<&SoundManager::PlaySEdeley>("PlaySEdeley")
      .Operation<&SoundManager::PlayBGMdeley>("PlayBGMdeley")
      .Operation<&SoundManager::IsPlay>("IsPlay")
      .Operation<&SoundManager::IsPlayBGM>("IsPlayBGM")
      .Operation<&SoundManager::Stop>("Stop")
      .Operation<&SoundManager::StopSE>("StopSE")
      .Operation<&StopBGM>("StopBGM")
      .Operation<&SoundManager::StopBGM>("StopBGM")
      .Operation<&StopVOICE>("StopVOICE")
      .Operation<&SoundManager::StopVOICE>("StopVOICE")
      .Operation<&SoundManager::FadeOut>("FadeOut")
      .Operation<&FadeoutBGM>("FadeoutBGM")
      .Operation<&SoundManager::FadeoutBGM>("FadeoutBGM")
      .Operation<&SoundManager::Squeeze>("Squeeze")
      .Operation<&SoundManager::ResetSqueeze>("ResetSqueeze")
      .Operation<Taking<bool>(&SoundManager::PauseBGM)>("PauseBGM")
      .Operation<Taking<bool, Text>(&SoundManager::PauseBGM)>("PauseBGM")
      .Operation<&SoundManager::LockBGM>("LockBGM")
      .Operation<&SoundManager::UnlockBGM>("UnlockBGM")
      .Operation<&SoundManager::SetVolumeBGM>("SetVolumeBGM")
      .Operation<&SoundManager::SetVolumeSE>("SetVolumeSE")
      .Operation<&SoundManager::SetVolumeVOICE>("SetVolumeVOICE")
      .Operation<&SoundManager::FlipMute>("FlipMute")
      .Operation<&SoundManager::ChangeScene>("ChangeScene")
      .Operation<&SoundManager::Bind>("Bind")
      .Operation<&SoundManager::GetSoundList>("GetSoundList")
      .Operation<&SoundManager::GetSoundListForFileName>("GetSoundListForFileName")
      .Operation<&SoundManager::PlayData>("PlayData")
      .Operation<&SoundManager::StopData>("StopData")
      .Operation<Taking<std::string>(&SoundManager::PreloadAsync)>("PreloadAsync")
      .Operation<Taking<std::string, std::function<void()>>(&SoundManager::PreloadAsync)>(
          "PreloadAsync")
      .Operation<Taking<Sound>(&SoundManager::LoadAudioClipAsync)>("LoadAudioClipAsync")
      .Operation<Taking<Sound, SoundManager::Listener>(&SoundManager::LoadAudioClipAsync)>(
          "LoadAudioClipAsync")
      .Operation<&SoundManager::GetTestSoundListAll>("GetTestSoundListAll")
      .Operation<&SoundManager::ChangeTestSoundVolue>("ChangeTestSoundVolue");
  ScriptMachine::Services()
      .Operation<&SoundManager::PlayBGM>("PlayBGM")
      .Operation<&SoundManager::PlaySE>("PlaySE")
      .Operation<&StopBGM>("StopBGM");
}

void RegisterComponents() {
  Registry::Class<AnimationExtension, Component>("AnimationExtension")
      .Field("SoundNames", &AnimationExtension::SoundNames)
      .Field("playing", &AnimationExtension::playing)
      .Field("OnFinished", &AnimationExtension::OnFinished)
      .Operation<&AnimationExtension::Finished>("Finished")
      .Operation<&AnimationExtension::PlaySound>("PlaySound")
      .Operation<&AnimationExtension::PlaySound0>("PlaySound0")
      .Operation<&AnimationExtension::PlaySound1>("PlaySound1")
      .Operation<&AnimationExtension::PlaySound2>("PlaySound2")
      .Operation<&AnimationExtension::PlaySound3>("PlaySound3")
      .Operation<&AnimationExtension::PlaySound4>("PlaySound4")
      .Operation<&AnimationExtension::PlaySound5>("PlaySound5")
      .Operation<&AnimationExtension::FinishEvent>("FinishEvent");
  Registry::Class<MoveEndClose, Component>("MoveEndClose")
      .Field("isClose", &MoveEndClose::isClose)
      .Field("autoActiveObject", &MoveEndClose::autoActiveObject)
      .Operation<&MoveEndClose::OnMoveEnd>("OnMoveEnd");
  using TargetType = UIPlaySoundVolume::TargetType;
  Registry::Enumeration<TargetType>("UIPlaySoundVolume.TargetType")
      .Entry("NONE", TargetType::NONE)
      .Entry("BGM", TargetType::BGM)
      .Entry("SE", TargetType::SE)
      .Entry("VOICE", TargetType::VOICE);
  Registry::Class<UIPlaySoundVolume, Component>("UIPlaySoundVolume")
      .Field("targetType", &UIPlaySoundVolume::targetType);
  Registry::Class<MarloxVoice, Component>("MarloxVoice");
}

}  // namespace

void RegisterSound() {
  RegisterManager();
  RegisterComponents();
}
