// Where the sound manager gets its clips from.

#include <algorithm>
#include <utility>

#include "contentstore/Cfs.h"
#include "contentstore/ResourceCache.h"
#include "engine/audio/AudioClip.h"
#include "engine/frame/Callback.h"
#include "engine/system/Log.h"
#include "foundation/scene/SceneNames.h"
#include "masterdata/tables/meta/SoundList.h"
#include "services/sound/SoundLoader.h"
#include "services/sound/SoundManager.h"

using engine::Log;
using Master::SoundList;

namespace {

// Whether the list marks a sound for a scene. Before any scene, the empty name stands for all.
bool IsPreloadedIn(const SoundList& sound, std::string_view sceneName) {
  // Pairs a scene's name with the column that marks sounds for it. A scene that is not in this
  // table preloads nothing.
  static constexpr std::pair<std::string_view, bool SoundList::*> kMarks[] = {
      {"", &SoundList::Preload},
      {scenes::kTitle, &SoundList::PreloadSceneTitle},
      {scenes::kHome, &SoundList::PreloadSceneHome},
      {scenes::kDungeon, &SoundList::PreloadSceneGame},
      {scenes::kResult, &SoundList::PreloadSceneResult},
      {scenes::kBattle, &SoundList::PreloadScenePvp},
  };
  return std::ranges::any_of(
      kMarks, [&](const auto& mark) { return mark.first == sceneName && sound.*mark.second; });
}

}  // namespace

// Tries the clips already held, then a .wav, a .ogg and at last a bundle. Except for a bundle, the
// callback runs before this returns, so a caller must have its own state ready before the call.
void SoundManager::LoadAudioClipAsync(const Sound& soundData, Listener callback) {
  // Gives the branches below something to call, so none has to test for a missing listener.
  if (!callback) callback = [](const Clip&) {};
  if (!soundData) return callback(nullptr);
  const std::string& fileName = soundData->Filename;
  if (const Clip clip = FindClip(fileName)) {
    callback(clip);
  } else if (_G::Cfs && _G::Cfs->Exists(fileName + ".wav")) {
    callback(LoadFile(fileName, ".wav"));
  } else if (_G::Cfs && _G::Cfs->Exists(fileName + ".ogg")) {
    callback(LoadFile(fileName, ".ogg"));
  } else if (_G::Cfs && ResourceCache::HasInstance() &&
             _G::Cfs->Exists(ResourceCache::BundleFile(fileName))) {
    LoadFromBundle(fileName, std::move(callback));
  } else {
    Log::Write("サウンドファイル '" + fileName + "' が見つかりません");
    callback(nullptr);
  }
}

SoundManager::Clip SoundManager::LoadFile(const std::string& fileName, const std::string& ending) {
  try {
    const std::string bytes = _G::Cfs->GetBytes(fileName + ending);
    Clip clip = ending == ".wav" ? SoundLoader::CreateFromWav(fileName, bytes)
                                 : engine::AudioClip::FromFile(bytes);
    // The bare name, without the ending, is the key that FindClip and ChangeScene use.
    clip->name = fileName;
    soundClips_.push_back(clip);
    return clip;
  } catch (const engine::Error&) {
    // Nothing was added to soundClips_, so the next request looks for the file again.
    Log::Exception(fileName + ending);
    _G::Cfs->Forget(fileName + ending);
    return nullptr;
  }
}

void SoundManager::LoadFromBundle(const std::string& fileName, Listener callback) {
  // The lambdas copy fileName, because they may run after the caller's string is gone.
  const auto find = [fileName](const std::shared_ptr<ResourceCache::Resource>& bundle) -> Clip {
    return bundle->FindObject<engine::AudioClip>(fileName);
  };
  // A null clip is passed on to the listener but not kept.
  const auto loaded = [this, fileName, callback](const Clip& clip) {
    // Somebody else may have waited for the same file.
    if (clip && !FindClip(fileName)) soundClips_.push_back(clip);
    callback(clip);
  };
  const auto failed = [fileName, callback](const std::exception_ptr& error) {
    engine::ReportError(error, fileName);
    callback(nullptr);
  };
  // The loaded step writes to soundClips_ through this, hence the tie to the manager.
  ResourceCache::LoadBundleAcrossScenes(fileName).Map(find).Subscribe(loaded, failed).EndWith(this);
}

// Searches by clip name; null means that the clip is not held yet.
SoundManager::Clip SoundManager::FindClip(std::string_view fileName) const {
  const auto found = std::ranges::find(soundClips_, fileName, &engine::AudioClip::name);
  return found == soundClips_.end() ? nullptr : *found;
}

engine::RoutineHandle SoundManager::PreloadAsync(std::string sceneName,
                                                 std::function<void()> callback) {
  return StartRoutine(Preload(std::move(sceneName), std::move(callback)));
}

// The callback is taken by value because it is still needed after the suspension, when the
// caller's argument may be gone.
engine::Routine SoundManager::Preload(std::string sceneName, std::function<void()> callback) {
  // Held in a variable because Bind may replace the list; these rows then live on until the
  // routine ends.
  const auto rows = soundList();
  for (const Sound& sound : *rows) {
    if (IsPreloadedIn(*sound, sceneName)) LoadAudioClipAsync(sound);
  }
  // The callback comes one frame after the loads were started. It does not wait for bundles that
  // are still on their way.
  co_await engine::NextFrame();
  if (callback) callback();
}
