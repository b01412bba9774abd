#pragma once

// Music, effects and voices. Whoever wants to hear something names it:
//
//   SoundManager::PlaySE("button_on");
//   SoundManager::PlayBGM("bgm_home");
//
// The sound's row in the sound list decides everything else: its file, its kind and volume, whether
// it stops others, how long it stays loaded. Nothing here throws for a sound that is missing.
//
// One manager lives from the first scene on. The static calls do nothing while there is none, as in
// tests and tools. All but Bind belongs to the main thread.

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/frame/Routine.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/scene/Singletons.h"
#include "services/sound/ExcelSoundLists.h"

namespace engine {
class AudioClip;
}

class SoundInfo;

class SoundManager : public SoleComponent<SoundManager> {
 public:
  using Sound = std::shared_ptr<Master::SoundList>;
  using Clip = std::shared_ptr<engine::AudioClip>;
  using Listener = std::function<void(const Clip&)>;

  // --- playing; `delayTime` is in seconds of game time ---
  static void Play(std::string_view soundName, float delayTime = 0);
  static void PlaySE(std::string_view s) { Play(s); }
  static void PlayBGM(std::string_view s) { Play(s); }
  static void PlaySEdeley(std::string_view s, float f) { Play(s, f); }
  static void PlayBGMdeley(std::string_view s, float f) { Play(s, f); }
  // Later in this frame, unless another sound is asked for until then.
  static void PlayUnlessOther(std::string_view soundName);
  static bool IsPlay(std::string_view soundName);  // or it will, after its delay
  static bool IsPlayBGM(std::string_view s) { return IsPlay(s); }

  // --- stopping ---
  static void Stop(std::string_view soundName);  // all sounds for an empty name
  static void StopSE(std::string_view s) { Stop(s); }
  static void StopBGM(int32_t param = 0);
  static void StopVOICE(int32_t param = 0);
  static void FadeOut(float fadeTime);  // the music, then it stops
  static void FadeoutBGM(int32_t /*i*/ = 0) { FadeOut(0.5f); }

  // --- music in the background: softer, or silent, while it runs on ---
  static void Squeeze(float volume, float fadeTime);
  static void ResetSqueeze();
  static void PauseBGM(bool b);
  static void PauseBGM(bool /*b*/, std::string_view /*s*/) { ResetSqueeze(); }

  // While locked, no sound starts, of any kind. What plays goes on.
  static void LockBGM() { SetLocked(true); }
  static void UnlockBGM() { SetLocked(false); }

  // --- volumes, from 0 to 1; others are ignored ---
  static void SetVolumeBGM(float volume);
  static void SetVolumeSE(float volume);
  static void SetVolumeVOICE(float volume);
  static void FlipMute();

  // Called on every change of scene: drops what waits, and the sounds that belong to the old one.
  static void ChangeScene(std::string_view sceneName);

  static int32_t MaxChannel();

  // --- the sound list ---
  void Bind();                                      // may run on a worker while others play
  Sound GetSoundList(std::string_view name) const;  // none when it has no such row
  Sound GetSoundListForFileName(std::string_view fileName) const;

  // --- for those who know the rows; none, as GetSoundList gives it, is a missing sound ---
  void PlayData(const Sound& soundData);  // does nothing when all channels are busy
  void StopData(ExcelSoundLists::OVERLAP_TYPE type);
  // Loads what the list marks for that scene. Does not wait for it, but for the next frame.
  engine::RoutineHandle PreloadAsync(std::string sceneName) {
    return PreloadAsync(std::move(sceneName), nullptr);
  }
  engine::RoutineHandle PreloadAsync(std::string sceneName, std::function<void()> callback);
  // Tells the clip, or none when there is no such file or it is damaged; that may be at once.
  void LoadAudioClipAsync(const Sound& soundData) { LoadAudioClipAsync(soundData, nullptr); }
  void LoadAudioClipAsync(const Sound& soundData, Listener callback);

  int32_t PlayingCount() const;
  int32_t CacheCount() const { return static_cast<int32_t>(soundClips_.size()); }
  bool IsLock() const { return isLock_; }
  void SetLock(bool isLock) { isLock_ = isLock; }
  bool MuteFlag() const { return soundMuteFlag_; }
  float VolumeBgm() const { return bgmMasterVolume_; }
  float VolumeSe() const { return seMasterVolume_; }
  float VolumeVoice() const { return voiceMasterVolume_; }
  float SqueezeBGMVolume() const { return squeezeBGMVolume_; }  // 1: not softer

  // --- the developers' sound test ---
  OrderedMap<std::string, std::string> GetTestSoundListAll() const;
  void ChangeTestSoundVolue(std::string_view name, int32_t addvolume);

  void OnAwake() override;
  void OnFrame() override;

  static void Register();

 private:
  struct SoundTask {
    std::string soundName;
    float startTime;  // seconds that are left
  };
  using Rows = std::vector<Sound>;

  void Request(std::string_view soundName, float delayTime);
  void PlayCompound(const Master::SoundList& sound);
  static void SetLocked(bool isLock);
  std::shared_ptr<const Rows> soundList() const;
  std::vector<SoundInfo*> Channels() const;
  std::vector<SoundInfo*> Channels(ExcelSoundLists::OVERLAP_TYPE type) const;
  SoundInfo* BusyWith(std::string_view soundName) const;
  ExcelSoundLists::OVERLAP_TYPE TypeOf(std::string_view soundName) const;
  static void StopKind(ExcelSoundLists::OVERLAP_TYPE type);
  void DropTasks(ExcelSoundLists::OVERLAP_TYPE type);
  static void SetVolume(float SoundManager::*masterVolume, float volume,
                        ExcelSoundLists::OVERLAP_TYPE type);
  Clip LoadFile(const std::string& fileName, const std::string& ending);
  void LoadFromBundle(const std::string& fileName, Listener callback);
  Clip FindClip(std::string_view fileName) const;
  engine::Routine Preload(std::string sceneName, std::function<void()> callback);

  mutable std::mutex mutex_;  // of the list alone
  std::shared_ptr<const Rows> soundList_ = std::make_shared<Rows>();
  std::vector<engine::Ref<SoundInfo>> soundInfos_;
  std::vector<Clip> soundClips_;
  std::vector<SoundTask> soundTaskList_;
  std::vector<const Master::SoundList*> compounds_;  // that are being played, one out of the other
  std::string unlessOther_;
  bool soundMuteFlag_ = false;
  bool isLock_ = false;
  float bgmMasterVolume_ = 1;
  float seMasterVolume_ = 1;
  float voiceMasterVolume_ = 1;
  float squeezeBGMVolume_ = 1;
};
