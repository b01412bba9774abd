/*
 * Decides which sounds play, when and on which channel. Request is the gate: it checks the lock,
 * finds the row, unpacks rows that stand for several sounds, applies the overlap rules, and then
 * queues a delayed sound or gives it to a free SoundInfo through PlayData. OnFrame sends the
 * fallback click and the queued sounds through the same gate. The static calls that play or stop
 * work on Instance() and do nothing without one. The sound list is replaced as a whole by Bind,
 * under mutex_, while readers keep the list they hold.
 */
#include "services/sound/SoundManager.h"

#include <algorithm>
#include <utility>

#include "engine/audio/AudioClip.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/text/Text.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/PbFile.h"
#include "masterdata/tables/meta/SoundList.h"
#include "scripting/host/ScriptMachine.h"
#include "services/ports/DungeonController.h"
#include "services/sound/SoundInfo.h"

using engine::Log;
using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;
using Master::SoundList;
using DESTROY_TYPE = ExcelSoundLists::DESTROY_TYPE;
using OVERLAP_TYPE = ExcelSoundLists::OVERLAP_TYPE;

namespace {

// Names come from texts that people write.
std::string WithoutLineBreaks(std::string_view text) {
  std::string line(text);
  std::erase_if(line, [](char c) { return c == '\r' || c == '\n'; });
  return line;
}

// Finds the first row whose column equals the text exactly, letter case included.
SoundManager::Sound Find(const std::vector<SoundManager::Sound>& rows,
                         std::string SoundList::*column, std::string_view text) {
  const std::string wanted = WithoutLineBreaks(text);
  // An empty text finds nothing, even if a row's column is empty. Channels that have no sound rely
  // on this when they ask for their row.
  if (wanted.empty()) return nullptr;
  const auto found =
      std::ranges::find_if(rows, [&](const auto& row) { return (*row).*column == wanted; });
  return found == rows.end() ? nullptr : *found;
}

}  // namespace

// --- life ---

void SoundManager::OnAwake() {
  SoleComponent::OnAwake();
  // A second manager stops here, so only the one instance builds channels.
  if (Instance() != this) return;
  if (!Owner().Parent()) Owner().SurviveSceneLoads();
  const int32_t count = MaxChannel();
  for (int32_t i = 0; i < count; ++i) {
    auto* object = engine::SceneObject::Create("AudioData Ch" + std::to_string(i), &Owner());
    auto& channel = object->Add<SoundInfo>();
    // Supplies the audio source that the channel's other methods use without a test, so it comes
    // before the channel is listed.
    channel.Setup();
    soundInfos_.push_back(&channel);
  }
}

void SoundManager::OnFrame() {
  // The name is taken out of the slot first, because Request clears unlessOther_ and would
  // otherwise empty the very text it was given. This goes before the queue, so a delayed sound
  // that falls due in the same frame does not displace the click.
  Request(std::exchange(unlessOther_, {}), 0);
  // Backwards: what a sound asks for in turn is added behind and begins to count in the next frame.
  for (size_t i = soundTaskList_.size(); i-- > 0;) {
    soundTaskList_[i].startTime -= engine::Clock::DeltaTime();
    if (soundTaskList_[i].startTime > 0) continue;
    // The name is moved out and the task erased before the request, because Request may append to
    // the list and so move its elements.
    const std::string soundName = std::move(soundTaskList_[i].soundName);
    soundTaskList_.erase(soundTaskList_.begin() + static_cast<ptrdiff_t>(i));
    Request(soundName, 0);
  }
}

void SoundManager::ChangeScene(std::string_view /*sceneName*/) {
  SoundManager* self = Instance();
  if (!self) return;
  // Sounds that still wait for their delay do not carry over into the next scene.
  self->soundTaskList_.clear();
  // A clip stays only if its row says NONE; one without a row goes too. If several rows name the
  // same file, the first of them decides.
  std::erase_if(self->soundClips_, [&](const Clip& clip) {
    const Sound sound = self->GetSoundListForFileName(clip->name);
    return !sound || ExcelSoundLists::destroyType(sound->DestroyType) != DESTROY_TYPE::NONE;
  });
  // A lock that was never released would otherwise silence the next scene as well.
  self->isLock_ = false;
}

// --- the sound list ---

void SoundManager::Bind() {
  // The files are read before the mutex is taken, so readers wait only for the exchange of the
  // pointer.
  auto rows = std::make_shared<const Rows>(PbFile::ReadPbListFiles<SoundList>("sound_list"));
  const std::lock_guard lock(mutex_);
  soundList_ = std::move(rows);
}

// The caller gets a share of the list and may walk it after the mutex is released, even if Bind
// replaces it meanwhile.
std::shared_ptr<const SoundManager::Rows> SoundManager::soundList() const {
  const std::lock_guard lock(mutex_);
  return soundList_;
}

SoundManager::Sound SoundManager::GetSoundList(std::string_view name) const {
  // The list lives until Find has returned, and the row is shared, so it outlasts a later Bind.
  return Find(*soundList(), &SoundList::Name, name);
}

SoundManager::Sound SoundManager::GetSoundListForFileName(std::string_view fileName) const {
  return Find(*soundList(), &SoundList::Filename, fileName);
}

OVERLAP_TYPE SoundManager::TypeOf(std::string_view soundName) const {
  const Sound sound = GetSoundList(soundName);
  return sound ? ExcelSoundLists::overlayType(sound->OverlapType) : OVERLAP_TYPE::UNKNWON;
}

// --- channels ---

int32_t SoundManager::MaxChannel() { return Configure::GetInt("SoundManager.MaxChannel", 12); }

// The setting is read again on each call. Lowering it takes the last channels out of use; raising
// it above the number built in OnAwake adds none. Channels that no longer exist are passed over
// without being counted.
std::vector<SoundInfo*> SoundManager::Channels() const {
  std::vector<SoundInfo*> channels;
  const auto count = static_cast<size_t>(std::max(MaxChannel(), 0));
  for (const auto& channel : soundInfos_) {
    if (channels.size() < count && channel) channels.push_back(channel.Get());
  }
  return channels;
}

// A channel keeps its name after its sound has ended by itself, so the result may hold channels
// that are silent.
std::vector<SoundInfo*> SoundManager::Channels(OVERLAP_TYPE type) const {
  std::vector<SoundInfo*> channels = Channels();
  std::erase_if(channels, [&](SoundInfo* channel) { return channel->OverlapType() != type; });
  return channels;
}

// A sound that is still loading counts as busy, so two quick requests do not load it on two
// channels.
SoundInfo* SoundManager::BusyWith(std::string_view soundName) const {
  for (SoundInfo* channel : Channels()) {
    if (channel->IsPlaying() && channel->soundName() == soundName) return channel;
  }
  return nullptr;
}

// Sounds that are still loading are counted as well.
int32_t SoundManager::PlayingCount() const {
  return static_cast<int32_t>(std::ranges::count_if(Channels(), &SoundInfo::IsPlaying));
}

// --- playing ---

void SoundManager::Play(std::string_view soundName, float delayTime) {
  if (SoundManager* self = Instance()) self->Request(soundName, delayTime);
}

void SoundManager::PlayUnlessOther(std::string_view soundName) {
  // There is room for one name: a second call before the next frame replaces the first.
  if (SoundManager* self = Instance()) self->unlessOther_ = soundName;
}

void SoundManager::Request(std::string_view soundName, float delayTime) {
  if (soundName.empty()) return;
  // This happens before the checks below, so even a request that is locked out or unknown
  // displaces the fallback click.
  unlessOther_.clear();
  // A request under the lock is lost, not postponed. That includes a queued sound whose delay runs
  // out meanwhile.
  if (isLock_) {
    Log::Write("[sound] ロック中なのでplayできない");
    return;
  }
  const Sound sound = GetSoundList(soundName);
  if (!sound) {
    Log::Warning("<color=yellow><b>[sound] excel未定義:" + std::string(soundName) + "</b></color>");
    return;
  }
  // Such a Filename is no file but JSON that names other sounds. The delay given here is not
  // applied to it; its parts bring their own.
  if (sound->Filename.starts_with('{')) {
    PlayCompound(*sound);
    return;
  }
  const OVERLAP_TYPE type = ExcelSoundLists::overlayType(sound->OverlapType);
  // NONE lets a sound overlap itself. With the other kinds, one that is under way is not started a
  // second time: SE begins again, whatever the delay, and the rest play on undisturbed.
  if (type != OVERLAP_TYPE::NONE) {
    if (SoundInfo* channel = BusyWith(sound->Name)) {
      if (type == OVERLAP_TYPE::SE) channel->Replay();
      return;
    }
  }
  // OnFrame sends the name back here with a delay of 0 when the time is up, so the lock and the
  // overlap rules are checked again at that moment.
  if (delayTime != 0) {
    soundTaskList_.push_back({std::string(soundName), delayTime});
    return;
  }
  // Music and voices replace their own kind. Stopping comes first, so that PlayData can use the
  // freed channel even if all the others are busy.
  if (type == OVERLAP_TYPE::BGM || type == OVERLAP_TYPE::VOICE) StopData(type);
  PlayData(sound);
}

void SoundManager::PlayCompound(const SoundList& sound) {
  // One that plays itself, by whatever detour, would never come to an end.
  if (std::ranges::count(compounds_, &sound) > 0) {
    Log::Warning("[sound] plays itself: " + sound.Name);
    return;
  }
  // Holds the rows being unpacked, outermost first: if A plays B and B plays A, the second A is
  // found here and refused. The caller holds the row, so the pointer stays valid.
  compounds_.push_back(&sound);
  try {
    // With {"PLAY": ["click", "0.5, bell"], "BGM": "theme"}, click is requested at once and bell
    // with a delay of 0.5, while theme goes to the dungeon.
    const Json parts = JsonUtil::Deserialize(sound.Filename);
    if (const Json* plays = JsonExtension::Find(parts, "PLAY")) {
      for (const Json& play : *plays) {
        const std::string text = JsonUtil::Deserialize<std::string>(play);
        const auto words = Split(text, ",");
        // One word is a name, two are a delay and a name; other counts are passed over. A delay
        // that is not a number counts as 0.
        if (words.size() == 1) Request(Trim(words[0]), 0);
        if (words.size() == 2) Request(Trim(words[1]), ToFloat(words[0]).value_or(0));
      }
    }
    const Json* music = JsonExtension::Find(parts, "BGM");
    DungeonController* dungeon = Port<DungeonController>::Find();
    // The music is not played here. It is handed to the dungeon, and only while its scene is the
    // current one; elsewhere this part has no effect.
    if (music && dungeon && TavrolinUtil::GetSceneName() == scenes::kDungeon) {
      dungeon->SetMusicAfterContinue(Trim(JsonUtil::Deserialize<std::string>(*music)));
    }
  } catch (const engine::Error&) {
    // Parts that were requested before the error stay requested.
    Log::Exception(sound.Name);
  }
  // Reached after an engine::Error too. A row left behind would be refused from then on as one
  // that plays itself.
  compounds_.pop_back();
}

void SoundManager::PlayData(const Sound& soundData) {
  if (!soundData) return;
  // The first free channel takes the sound. If none is free it is dropped, since nothing here
  // waits for a channel.
  for (SoundInfo* channel : Channels()) {
    if (channel->IsPlaying()) continue;
    channel->PlayClip(soundData);
    return;
  }
}

bool SoundManager::IsPlay(std::string_view soundName) {
  const SoundManager* self = Instance();
  if (!self) return false;
  // A sound that still waits for its delay counts as playing.
  return self->BusyWith(soundName) ||
         std::ranges::any_of(self->soundTaskList_, [&](const SoundTask& task) {
           // The task keeps the text as it was requested, perhaps with line breaks, so the name to
           // compare is the one in the row.
           const Sound sound = self->GetSoundList(task.soundName);
           return sound && sound->Name == soundName;
         });
}

// --- stopping ---

void SoundManager::Stop(std::string_view soundName) {
  SoundManager* self = Instance();
  if (!self) return;
  for (SoundInfo* channel : self->Channels()) {
    // An empty name stands for all channels.
    if (soundName.empty() || channel->soundName() == soundName) channel->StopClip();
  }
  if (soundName.empty()) {
    // Otherwise a delayed sound would start after everything was stopped.
    self->soundTaskList_.clear();
  } else if (self->TypeOf(soundName) == OVERLAP_TYPE::BGM) {
    // Stopping one piece of music drops all the music that waits, whatever its name. Waiting
    // sounds of other kinds stay in the queue when one is stopped by name.
    self->DropTasks(OVERLAP_TYPE::BGM);
  }
}

// NONE means all channels here, not those whose own kind is NONE. The queue is left alone, so
// Request can replace the music that plays without losing music that is still to come.
void SoundManager::StopData(OVERLAP_TYPE type) {
  for (SoundInfo* channel : type == OVERLAP_TYPE::NONE ? Channels() : Channels(type)) {
    channel->StopClip();
  }
}

void SoundManager::DropTasks(OVERLAP_TYPE type) {
  std::erase_if(soundTaskList_,
                [&](const SoundTask& task) { return TypeOf(task.soundName) == type; });
}

// Stops what plays and also what waits, so that no delayed sound of this kind starts afterwards.
void SoundManager::StopKind(OVERLAP_TYPE type) {
  SoundManager* self = Instance();
  if (!self) return;
  self->StopData(type);
  self->DropTasks(type);
}

void SoundManager::StopBGM(int32_t /*param*/) { StopKind(OVERLAP_TYPE::BGM); }
void SoundManager::StopVOICE(int32_t /*param*/) { StopKind(OVERLAP_TYPE::VOICE); }

// --- the music and its surroundings ---

void SoundManager::FadeOut(float fadeTime) {
  SoundManager* self = Instance();
  if (!self) return;
  // The channels do the fading in their own OnFrame. Music that still waits in the queue is not
  // touched.
  for (SoundInfo* channel : self->Channels(OVERLAP_TYPE::BGM)) channel->FadeOut(fadeTime);
}

void SoundManager::Squeeze(float volume, float fadeTime) {
  SoundManager* self = Instance();
  if (!self) return;
  // Kept here besides the channels' own value, because new music asks for it when it starts during
  // the squeeze.
  self->squeezeBGMVolume_ = volume;
  for (SoundInfo* channel : self->Channels(OVERLAP_TYPE::BGM)) channel->Squeeze(volume, fadeTime);
}

void SoundManager::ResetSqueeze() {
  SoundManager* self = Instance();
  if (!self) return;
  self->squeezeBGMVolume_ = 1;
  for (SoundInfo* channel : self->Channels(OVERLAP_TYPE::BGM)) channel->ResetSqueeze();
}

// A pause is a squeeze to silence with no fade: the music runs on unheard, so it comes back at a
// later place than where it was paused.
void SoundManager::PauseBGM(bool b) { b ? Squeeze(0, 0) : ResetSqueeze(); }

void SoundManager::SetLocked(bool isLock) {
  if (SoundManager* self = Instance()) self->isLock_ = isLock;
}

// --- volumes ---

void SoundManager::SetVolume(float SoundManager::*masterVolume, float volume, OVERLAP_TYPE type) {
  SoundManager* self = Instance();
  const bool isVolume = volume >= 0 && volume <= 1;  // false for what is no number
  if (!self || !isVolume) return;
  // Must be set before the channels are told, because ChangeVolume reads it back through the
  // manager.
  self->*masterVolume = volume;
  for (SoundInfo* channel : self->Channels(type)) channel->ChangeVolume();
}

void SoundManager::SetVolumeBGM(float volume) {
  SetVolume(&SoundManager::bgmMasterVolume_, volume, OVERLAP_TYPE::BGM);
}
void SoundManager::SetVolumeSE(float volume) {
  SetVolume(&SoundManager::seMasterVolume_, volume, OVERLAP_TYPE::SE);
}
void SoundManager::SetVolumeVOICE(float volume) {
  SetVolume(&SoundManager::voiceMasterVolume_, volume, OVERLAP_TYPE::VOICE);
}

void SoundManager::FlipMute() {
  // No channel has to be told, as each asks for the mute in OnFrame.
  if (SoundManager* self = Instance()) self->soundMuteFlag_ = !self->soundMuteFlag_;
}

// --- the sound test ---

OrderedMap<std::string, std::string> SoundManager::GetTestSoundListAll() const {
  OrderedMap<std::string, std::string> names;
  for (const Sound& sound : *soundList()) {
    // The key is for display, such as "click (80)", and the value is the name to play. Rows with
    // the same name and volume share one entry.
    names[sound->Name + " (" + std::to_string(sound->Volume) + ")"] = sound->Name;
  }
  return names;
}

void SoundManager::ChangeTestSoundVolue(std::string_view name, int32_t addvolume) {
  const auto rows = soundList();
  const auto found = std::ranges::find(*rows, name, [](const Sound& sound) { return sound->Name; });
  if (found == rows->end()) return;
  // The list is const but its rows are not, so the change reaches everyone who shares the row and
  // lasts until Bind reads the list again. A sound that plays already keeps its level until its
  // volume is next worked out.
  SoundList& sound = **found;
  // A row at 95 raised by 10 ends at 100.
  const int32_t volume = std::clamp(sound.Volume + addvolume, 0, 100);
  Log::Write("<color=yellow><b>change volume " + sound.Name + " " + std::to_string(sound.Volume) +
             " -> " + std::to_string(volume) + "</b></color>");
  sound.SetVolume(volume);
}

namespace {

// Calls whose last argument scripts may leave out.
void PlayOnce(std::string_view soundName) { SoundManager::Play(soundName); }
void StopMusic() { SoundManager::StopBGM(); }
void StopVoice() { SoundManager::StopVOICE(); }
void FadeMusicOut() { SoundManager::FadeoutBGM(); }

}  // namespace

void SoundManager::Register() {
  using Text = std::string_view;
  // Some names are registered twice: a small wrapper serves the call without the last argument and
  // the member itself the full call. Taking spells out the argument types of each form. A new
  // default argument needs such a pair as well if scripts are to leave it out.
  engine::Registry::Class<SoundManager, engine::Component>("SoundManager")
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
      .Operation<&PlayOnce>("Play")
      .Operations<&SoundManager::Play, &SoundManager::PlaySE, &SoundManager::PlayBGM,
                  &SoundManager::PlaySEdeley, &SoundManager::PlayBGMdeley, &SoundManager::IsPlay,
                  &SoundManager::IsPlayBGM, &SoundManager::Stop, &SoundManager::StopSE>()
      .Operation<&StopMusic>("StopBGM")
      .Operations<&SoundManager::StopBGM>()
      .Operation<&StopVoice>("StopVOICE")
      .Operations<&SoundManager::StopVOICE, &SoundManager::FadeOut>()
      .Operation<&FadeMusicOut>("FadeoutBGM")
      .Operations<&SoundManager::FadeoutBGM, &SoundManager::Squeeze, &SoundManager::ResetSqueeze>()
      .Operation<engine::Taking<bool>(&SoundManager::PauseBGM)>("PauseBGM")
      .Operation<engine::Taking<bool, Text>(&SoundManager::PauseBGM)>("PauseBGM")
      .Operations<&SoundManager::LockBGM, &SoundManager::UnlockBGM, &SoundManager::SetVolumeBGM,
                  &SoundManager::SetVolumeSE, &SoundManager::SetVolumeVOICE,
                  &SoundManager::FlipMute, &SoundManager::ChangeScene, &SoundManager::Bind,
                  &SoundManager::GetSoundList, &SoundManager::GetSoundListForFileName,
                  &SoundManager::PlayData, &SoundManager::StopData>()
      .Operation<engine::Taking<std::string>(&SoundManager::PreloadAsync)>("PreloadAsync")
      .Operation<engine::Taking<std::string, std::function<void()>>(&SoundManager::PreloadAsync)>(
          "PreloadAsync")
      .Operation<engine::Taking<const Sound&>(&SoundManager::LoadAudioClipAsync)>(
          "LoadAudioClipAsync")
      .Operation<engine::Taking<const Sound&, SoundManager::Listener>(
          &SoundManager::LoadAudioClipAsync)>("LoadAudioClipAsync")
      .Operations<&SoundManager::GetTestSoundListAll, &SoundManager::ChangeTestSoundVolue>();
  // These calls are offered a second time among the script machine's services, where StopBGM
  // exists only in the form without an argument.
  ScriptMachine::Services()
      .Operations<&SoundManager::PlayBGM, &SoundManager::PlaySE>()
      .Operation<&StopMusic>("StopBGM");
}
