/*
 * Drives the sound manager through its static calls and reads the result from its twelve channels.
 * The fixture writes a sound list and the files it names into a test store, then starts the
 * manager on them. From there a test plays names, runs frames and compares which channel plays
 * what. Sounds last either 0.5 s, to end within a few frames, or 60 s, to outlast the test.
 * Delays, fades and bundle loading move on only with Frame::Run, so the number and length of the
 * frames are part of each expectation.
 */
#include <gmock/gmock.h>

#include "contentstore/ResourceCache.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/resource/BundleFile.h"
#include "engine/script/LuaState.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "masterdata/tables/meta/SoundList.h"
#include "services/ports/DungeonController.h"
#include "services/sound/SoundInfo.h"
#include "services/sound/SoundManager.h"
#include "tests/contentstore/TestStore.h"
#include "tests/masterdata/TestRows.h"
#include "tests/services/dialogs/SmallScreen.h"
#include "tests/services/sound/TestWav.h"
#include "tests/support/Expect.h"

namespace {

using namespace engine;
using testing::ElementsAre;
using testing::FloatEq;
using testing::HasSubstr;

// It is a DungeonController itself, so that a test can offer the fixture as that port and see
// which music the manager hands over.
class SoundManagerTest : public SmallScreen, public DungeonController {
 protected:
  SoundManagerTest() {
    // Kinds are those of the volume and of the overlap.
    Add("hit", "se", "se", 80, 0.5f);
    // With the overlap "none" the same sound may run on several channels at once; a second "hit"
    // restarts the first instead.
    Add("coin", "se", "none", 100, 0.5f);
    Add("theme", "bgm", "bgm", 80, 60);
    Add("boss", "bgm", "bgm", 60, 60);
    Add("jingle", "bgm", "bgm", 100, 0.5f);
    Add("hello", "voice", "voice", 100, 60);
    Add("bye", "voice", "voice", 100, 60);
    // Two ways to fail: "lost" names a file that does not exist, "torn" one that holds nothing but
    // the four letters RIFF.
    rows.push_back({{"name", "lost"}, {"filename", "nowhere"}, {"overlap_type", "se"}});
    rows.push_back({{"name", "torn"}, {"filename", "torn"}, {"overlap_type", "se"}});
    for (const char* name : {"Roar", "Empty"}) {
      rows.push_back(
          {{"name", name}, {"filename", name}, {"overlap_type", "se"}, {"pitch", "100"}});
    }
    const std::string wav = TestWav::OfLength(0.5f);
    // The bundle is named in lower case while the list and the sound inside keep "Roar". The
    // second bundle loads but has no sound called "Empty".
    files.Add("Android/roar.ab", PackBundle({{"Roar.wav", wav}}));
    files.Add("Android/empty.ab", PackBundle({{"Other.wav", wav}}));
    // The file name may hold JSON instead: sounds to play, each with an optional delay in front,
    // and a music. "1,2,3" and the row's own name are there to be passed over; the latter would
    // otherwise call itself without end.
    rows.push_back({{"name", "scene"},
                    {"filename", R"({"PLAY": ["0, hit", "0.5,coin", "hello", "1,2,3", "scene"],)"
                                 R"( "BGM": " boss "})"}});
    files.Add("torn.wav", "RIFF");
    files.Add("a-sound_list.pb", ListOf<Master::SoundList>(rows));
    // The rows and files must be complete by now, as the cache and the manager created next work
    // from the installed store.
    files.Install();
    SceneObject::Create("ResourceCache")->Add<ResourceCache>();
    manager = &SceneObject::Create("SoundManager")->Add<SoundManager>();
    manager->Bind();
    listener = Log::AddListener(
        [this](std::string_view text, std::string_view, LogKind) { lines.emplace_back(text); });
  }
  // The listener holds a pointer to this fixture and must not outlive it.
  ~SoundManagerTest() override { Log::RemoveListener(listener); }

  // Of the volume types used here only "se" begins with an s. Effects are thus preloaded for the
  // home scene and survive a change of scene, while music and voices are dropped with it.
  void Add(const char* name, const char* volumeType, const char* overlap, int volume,
           float seconds) {
    rows.push_back({{"name", name},
                    {"filename", name},
                    {"volume_type", volumeType},
                    {"overlap_type", overlap},
                    {"volume", std::to_string(volume)},
                    {"pitch", "100"},
                    {"preload_scene_home", volumeType[0] == 's' ? "true" : "false"},
                    {"destroy_type", volumeType[0] == 's' ? "None" : "scene"}});
    files.Add(std::string(name) + ".wav", TestWav::OfLength(seconds));
  }

  // The channel must be one of 0 to 11, since the object found is used without a check.
  AudioSource& Source(int channel) {
    return *manager->Owner().Find("AudioData Ch" + std::to_string(channel))->Get<AudioSource>();
  }
  // What plays, by channel.
  std::string Playing() {
    // Channels come in rising order with a blank after each, as in "0hit 1coin ".
    std::string names;
    for (int i = 0; i < 12; ++i) {
      if (Source(i).IsPlaying()) names += std::to_string(i) + Source(i).Clip()->name + " ";
    }
    return names;
  }
  static void Play(std::initializer_list<const char*> names) {
    for (const char* name : names) SoundManager::Play(name);
  }
  void SetMusicAfterContinue(std::string_view soundName) override {
    musicAfterContinue = soundName;
  }

  std::vector<Columns> rows;
  TestStore files;
  Ref<SoundManager> manager;
  int listener = 0;
  std::vector<std::string> lines;
  std::string musicAfterContinue;
};

TEST_F(SoundManagerTest, TheListSaysWhatASoundDoesToOthers) {
  // The second coin takes a channel of its own. The line end after "hit" is ignored, and the
  // repeated hit, theme and hello take no further channels.
  Play({"hit", "coin", "coin", "theme", "hello", "hit\r\n", "theme", "hello"});
  EXPECT_EQ(Playing(), "0hit 1coin 2coin 3theme 4hello ");
  // Music replaces music and a voice replaces a voice, each on the channel of the one before.
  Play({"boss", "bye"});
  EXPECT_EQ(Playing(), "0hit 1coin 2coin 3boss 4bye ");
  Frame::Run(0.25);
  // After 0.55 s in all the coins are over, but hit, begun again at 0.25 s, has played only 0.3 s
  // of its 0.5.
  Play({"hit"});  // from its start
  Frame::Run(0.25);
  Frame::Run(0.05);
  EXPECT_EQ(Playing(), "0hit 3boss 4bye ");

  // More than the channels can hold, so the count stops at 12.
  for (int i = 0; i < 20; ++i) Play({"coin"});
  EXPECT_EQ(manager->PlayingCount(), 12);
  Play({"theme"});  // takes the place of the other music
  EXPECT_THAT(Playing(), HasSubstr("3theme"));
  // An empty name is passed over without a message. A blank in front counts as part of the name,
  // unlike the line end above, so " hit" is unknown.
  Play({"", " hit", "unknown"});
  Log::Deliver();
  EXPECT_THAT(lines, ElementsAre("<color=yellow><b>[sound] excel未定義: hit</b></color>",
                                 "<color=yellow><b>[sound] excel未定義:unknown</b></color>"));
  // An empty name stops everything.
  SoundManager::Stop("");
  EXPECT_EQ(manager->PlayingCount(), 0);
}

TEST_F(SoundManagerTest, DelayedSoundsWaitUntilTheyAreStoppedOrTheSceneChanges) {
  SoundManager::PlayBGMdeley("theme", 0.3f);
  // A waiting sound has no channel yet but already counts for IsPlay. Channels are given out at
  // the start, which is why hit gets 0 although theme was asked for first.
  SoundManager::PlaySEdeley("hit", 0.3f);
  EXPECT_TRUE(SoundManager::IsPlay("theme"));
  Frame::Run(0.25);
  EXPECT_EQ(Playing(), "");
  Frame::Run(0.25);
  EXPECT_EQ(Playing(), "0hit 1theme ");

  SoundManager::PlaySEdeley("coin", 1);
  SoundManager::PlayBGMdeley("boss", 1);
  SoundManager::StopSE("coin");  // what waits stays
  // The jingle neither plays nor waits, yet the call removes the waiting boss. The theme that is
  // playing and the waiting effect are left alone.
  SoundManager::Stop("jingle");  // any music: all that waits goes
  EXPECT_TRUE(SoundManager::IsPlay("coin"));
  EXPECT_FALSE(SoundManager::IsPlay("boss"));
  EXPECT_EQ(Playing(), "0hit 1theme ");
  SoundManager::PlayBGMdeley("boss", 1);
  SoundManager::StopBGM();
  EXPECT_FALSE(SoundManager::IsPlay("boss"));

  // The lock holds back voices too, until the change of scene lifts it.
  SoundManager::LockBGM();
  Play({"hello"});
  EXPECT_FALSE(SoundManager::IsPlay("hello"));
  SoundManager::ChangeScene("02_Home");
  EXPECT_FALSE(SoundManager::IsPlay("coin"));
  // The theme goes with its scene. The coin would have stayed like hit, but it was still waiting
  // and had not been loaded.
  EXPECT_EQ(manager->CacheCount(), 1);  // hit
  Play({"hello"});
  EXPECT_TRUE(SoundManager::IsPlay("hello"));
}

TEST_F(SoundManagerTest, AClickGivesWayToTheSoundThatItLeadsTo) {
  SoundManager::PlayUnlessOther("coin");
  // Asked for in the same frame as the coin, so the coin is dropped. Further down hit is already
  // sounding from before, which does not hold the coin back.
  Play({"hit"});
  Frame::Run(0.01);
  EXPECT_EQ(Playing(), "0hit ");
  SoundManager::PlayUnlessOther("coin");
  Frame::Run(0.01);
  Frame::Run(0.01);
  EXPECT_EQ(Playing(), "0hit 1coin ");
}

TEST_F(SoundManagerTest, OneNameCanStandForSeveral) {
  // Offers the fixture as the dungeon's port until the end of the test.
  const Port<DungeonController> dungeonPort(*this);
  Scenes::SetCurrentName("02_Home");
  Play({"scene"});
  // The coin still waits for its 0.5 s. Outside 03_Game the music entry is not handed to the
  // dungeon.
  EXPECT_EQ(Playing(), "0hit 1hello ");
  EXPECT_EQ(musicAfterContinue, "");
  Scenes::SetCurrentName("03_Game");
  Play({"scene"});
  EXPECT_EQ(musicAfterContinue, "boss");
  Frame::Run(0.25);
  Frame::Run(0.25);
  EXPECT_THAT(Playing(), HasSubstr("coin"));
}

TEST_F(SoundManagerTest, VolumesFollowTheSettingsAndFadeOrStepBack) {
  SoundManager::SetVolumeSE(0.5f);
  // Values outside 0 to 1, and NAN, leave the setting at 0.5. The hit then has 0.8 from the list
  // times 0.5, which is 0.4.
  for (float wrong : {1.5f, -0.1f, NAN}) SoundManager::SetVolumeSE(wrong);
  Play({"theme", "hit"});
  EXPECT_THAT(Source(1).Volume(), FloatEq(0.4f));
  SoundManager::SetVolumeBGM(0.5f);
  Frame::Run(0.01);
  EXPECT_THAT(Source(0).Volume(), FloatEq(0.4f));

  // Brings the music down to half within 0.5 s: from 0.4 to 0.3 at half the time and 0.2 at the
  // end.
  SoundManager::Squeeze(0.5f, 0.5f);
  Frame::Run(0.25);
  EXPECT_THAT(Source(0).Volume(), FloatEq(0.3f));
  Frame::Run(0.25);
  EXPECT_THAT(Source(0).Volume(), FloatEq(0.2f));
  // New music starts under the same squeeze: 0.6 from the list, times 0.5 from the setting, times
  // 0.5.
  Play({"boss"});
  Frame::Run(0.01);
  EXPECT_THAT(Source(0).Volume(), FloatEq(0.15f));
  // Lifts the squeeze at once, without waiting for a frame.
  SoundManager::PauseBGM(false, "boss");
  EXPECT_THAT(Source(0).Volume(), FloatEq(0.3f));

  // The fade stands still while the sound is muted: 0.3 remains after the first 0.25 s, and only
  // the next 0.25 s halve it. Another 0.25 s end the music.
  SoundManager::FadeOut(0.5f);
  SoundManager::FlipMute();
  Frame::Run(0.25);
  EXPECT_TRUE(Source(0).IsMuted());
  EXPECT_THAT(Source(0).Volume(), FloatEq(0.3f));
  SoundManager::FlipMute();
  Frame::Run(0.25);
  EXPECT_THAT(Source(0).Volume(), FloatEq(0.15f));
  Frame::Run(0.25);
  EXPECT_FALSE(SoundManager::IsPlay("boss"));
}

// A channel remembers its last sound; what the music is told meanwhile is not for the next one.
TEST_F(SoundManagerTest, AChannelStartsAfreshWithEachSound) {
  Play({"jingle"});
  for (int i = 0; i < 3; ++i) Frame::Run(0.25);
  EXPECT_EQ(Playing(), "");
  SoundManager::PauseBGM(true);
  SoundManager::FadeOut(0.1f);
  Play({"hit"});
  // Longer than the fade of 0.1 s, so a fade left over from the jingle would have silenced hit by
  // now.
  Frame::Run(0.25);
  EXPECT_EQ(Playing(), "0hit ");
  EXPECT_THAT(Source(0).Volume(), FloatEq(0.8f));
}

TEST_F(SoundManagerTest, AMissingSoundKeepsNoChannel) {
  ExpectErrors errors;
  Play({"hit"});
  for (int i = 0; i < 3; ++i) Frame::Run(0.25);
  Play({"lost", "lost", "torn", "torn"});  // the channel still had the sound of "hit"
  EXPECT_EQ(manager->PlayingCount(), 0);
  Log::Deliver();
  EXPECT_THAT(lines, testing::Contains("サウンドファイル 'nowhere' が見つかりません"));
  EXPECT_THAT(lines, testing::Contains("cant play sound:torn (torn)"));
  EXPECT_EQ(errors.Count(), 1);  // a damaged file is forgotten at once
}

// A channel is taken while its sound comes out of a bundle, and free again when nobody waits for
// it.
TEST_F(SoundManagerTest, SoundsInBundlesPlayWhenTheyHaveLoaded) {
  const auto load = [this] {
    // Frames of no length let the loading go on without moving any sound forward. The limit keeps
    // a load that does not finish from hanging the test.
    for (int i = 0; i < 1000 && manager->CacheCount() == 0; ++i) Frame::Run(0);
  };
  Play({"Roar", "Roar"});
  EXPECT_EQ(manager->PlayingCount(), 1);
  EXPECT_EQ(Playing(), "");
  // Stopping frees the channel but does not cancel the load: the sound still reaches the cache and
  // is not heard.
  SoundManager::Stop("Roar");
  EXPECT_EQ(manager->PlayingCount(), 0);
  ResourceCache::ReleaseAll(0);  // the scene changes meanwhile
  load();
  EXPECT_EQ(Playing(), "");
  EXPECT_EQ(manager->CacheCount(), 1);
  Play({"Roar"});
  EXPECT_EQ(Playing(), "0Roar ");

  ExpectErrors errors;
  Play({"Empty"});
  // While the bundle loads, Empty holds a second channel beside Roar; the failure must give it
  // back and report one error.
  for (int i = 0; i < 1000 && manager->PlayingCount() == 2; ++i) Frame::Run(0);
  EXPECT_EQ(manager->PlayingCount(), 1);
  EXPECT_EQ(errors.Count(), 1);
}

TEST_F(SoundManagerTest, ScriptsLoadSoundsBeforeTheyAreHeard) {
  LuaState lua;
  // The script keeps the cache count after each step in globals, which are compared below. No row
  // is preloaded for 05_Pvp, 02_Home brings the two effects, and theme makes three.
  lua.Run(R"(
    local manager = SoundManager.Instance
    manager:PreloadAsync("05_Pvp")
    none = manager.CacheCount
    manager:PreloadAsync("02_Home", function() ready = true end)
    effects = manager.CacheCount
    manager:LoadAudioClipAsync(manager:GetSoundList("theme"))
    all = manager.CacheCount
    manager:LoadAudioClipAsync(manager:GetSoundList("theme"), function(clip) theme = clip end)
    missing = 0
    for _, name in ipairs({"lost", "unknown"}) do
      local sound = manager:GetSoundList(name)
      manager:PlayData(sound)
      manager:LoadAudioClipAsync(sound, function(clip) if not clip then missing = missing + 1 end end)
    end
  )",
          "test");
  EXPECT_EQ(lua.Find("none").To<int>(), 0);
  EXPECT_EQ(lua.Find("effects").To<int>(), 2);  // hit and coin
  EXPECT_EQ(lua.Find("all").To<int>(), 3);
  EXPECT_EQ(lua.Find("theme").To<std::shared_ptr<AudioClip>>()->name, "theme");
  // A sound without a file and a name without a row both call back with nil, and playing them
  // raises no error in the script.
  EXPECT_EQ(lua.Find("missing").To<int>(), 2);
  // The callback of a preload comes with the next frame, even though the sounds are in the cache
  // already.
  EXPECT_TRUE(lua.Find("ready").IsNone());
  Frame::Run(0.01);
  EXPECT_TRUE(lua.Find("ready").To<bool>());
}

TEST_F(SoundManagerTest, ThereIsOneManager) {
  SceneObject* second = SceneObject::Create("Second");
  second->Add<SoundManager>();
  EXPECT_TRUE(second->IsDestroyed());
  EXPECT_EQ(SoundManager::Instance(), manager.Get());
  manager->Owner().DestroyNow();
  // With the manager gone the static calls must do nothing instead of reaching for it.
  Play({"hit"});
  SoundManager::Stop("");
}

}  // namespace
