// The whole start of the game, from the first frame to the title.

#include <csignal>

#include <sys/resource.h>

#include "contentstore/Cfs.h"
#include "engine/device/Devices.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/log/Debug.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/SystemPrefs.h"
#include "services/developer/DebugPanel.h"
#include "services/dialogs/CommonDialog.h"
#include "startup/boot/Customize.h"
#include "startup/boot/InitializeManager.h"
#include "startup/flow/Managers.h"
#include "startup/flow/SceneChanger.h"
#include "startup/title/TitleManager.h"
#include "tests/app/startup/GameTest.h"
#include "tests/support/Expect.h"

using engine::Frame;
using engine::Input;
using engine::Preferences;
using engine::Scenes;
using Marlox::Qs::Debug;
using MarloxLib::Qs::PlayerPrefs;
using MarloxLib::Qs::SystemPrefs;
using testing::Contains;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::Not;
using testing::StartsWith;

namespace {

// What the outside services hear of a player's first start, in this order.
const std::vector<std::string> kFirstStart = {
    "app.SetFullScreen false",
    "offers.SetCohort 2, test",
    "installTracking.Start {app=7, key=INSTALL-KEY}",
    "appEvents.Start {}",
    "appEvents.Track activate, {}",
    "attribution.Start {key=ATTRIBUTION-KEY, app=game.of.test}",
    "attribution.Track launch, {}",
    "secondAdverts.Start adverts-8",
    // From here on the player is logged in.
    "analytics.SetUser 1001",
    "analytics.SetProperty scale, 3",
    "analytics.SetProperty gold, 400",
    "analytics.SetProperty emerald, 50",
    "analytics.SetProperty level, 6",
    "analytics.SetProperty area_no, 2",
    "analytics.SetProperty dungeon_no, 4",
    "betaDistribution.Start {}",
    "offers.Request Home",
    "offers.Request Clear",
    "offers.TrackEvent firststart, boot, , , 1",
    "app.SetCacheLimit 209715200",
    // And here the title is open.
    "offers.TrackEvent firststart, title, , , 1",
};

// The same of a developer who has played before, records the play, and sees adverts of the network
// that needs no start.
const std::vector<std::string> kDevelopersStart = {
    "app.SetFullScreen false",
    "offers.SetCohort 2, test",
    "crashReporter appears",
    "crashReports.SetUser 1234",
    "crashReports.Start {}",
    "installTracking.Start {app=7, key=INSTALL-KEY}",
    "app.SetNeverSleeps true",
    "appEvents.Start {}",
    "appEvents.Track activate, {}",
    "attribution.Start {key=ATTRIBUTION-KEY, app=game.of.test}",
    "attribution.Track launch, {}",
    "analytics.SetUser 1001",
    "analytics.SetProperty scale, 3",
    "analytics.SetProperty gold, 400",
    "analytics.SetProperty emerald, 50",
    "analytics.SetProperty level, 6",
    "analytics.SetProperty area_no, 2",
    "analytics.SetProperty dungeon_no, 4",
    "betaDistribution.Start {}",
    "playRecorder appears",
    "offers.Request Home",
    "offers.Request Clear",
    "app.SetCacheLimit 134217728",
};

// Stands in the scene for an outside service that works as soon as its object is there.
class ServiceObject : public engine::Component {
 public:
  void OnEnable() override { devices->Note(name + " appears"); }

  RecordedDevices* devices = nullptr;
  std::string name;
};

class StartTest : public GameTest {
 protected:
  StartTest() {
    [[maybe_unused]] static const auto registered =
        engine::Registry::Class<ServiceObject, engine::Component>("ServiceObject");
    Configure::Parse("AdReward.RewardVideoType=AdMob\nAdMob.AppId=adverts-8");
    Configure::Parse("MaxCache=plenty");  // no number: it counts as absent
  }

  // To the logo, with services that stand in the scene.
  void StartWithServiceObjects() {
    Start();
    ASSERT_TRUE(PlayUntil([] { return Scenes::CurrentName() == "00_Initialize"; }));
    InitializeManager& manager = *InitializeManager::Instance();
    manager.crashReporter = ObjectOf("crashReporter");
    manager.playRecorder = ObjectOf("playRecorder");
  }

 private:
  engine::SceneObject* ObjectOf(const std::string& service) {
    engine::SceneObject* object = engine::SceneObject::Create(service);
    object->SetActive(false);
    auto& component = object->Add<ServiceObject>();
    component.devices = &devices;
    component.name = service;
    return object;
  }
};

TEST_F(StartTest, TellsTheServicesInOrderAndOpensTheTitle) {
  StartWithServiceObjects();
  ASSERT_TRUE(
      PlayUntil([] { return SceneChanger::Instance() && SceneChanger::Instance()->Option(); }));
  EXPECT_TRUE(_G::Cfs->Exists("content-item.pb"));  // the first script has asked for the tables
  ASSERT_TRUE(PlayToTitle());
  EXPECT_THAT(Calls(), ElementsAreArray(kFirstStart));
  SavePicture("title");
}

// After the terms are accepted, a reboot asks nothing and goes all the way again. Of this player
// the server wants crash reports by now.
TEST_F(StartTest, StartsAgainForAPlayerWhomItKnows) {
  PlayerPrefs::SetInt("area_info_20100", 3);  // stored by an old version
  Start();
  ASSERT_TRUE(PlayToTitle());
  EXPECT_EQ(PlayerPrefs::GetInt("area_info_20100"), 0);
  TitleManager::Instance()->GotoTutorial();
  ASSERT_TRUE(PlayTo("02_Home"));
  SavePicture("home");

  devices.Forget();
  PlayerPrefs::SetBool("firstStarting", false);  // as home does in the end
  PlayerPrefs::SetInt("smart_beat_enable", 1);
  PlayerPrefs::SetInt("area_info_20100", 3);
  Start();
  ASSERT_TRUE(PlayToTitle());
  std::vector<std::string> expected = kFirstStart;
  std::erase_if(expected, [](const std::string& call) {
    return call == "appEvents.Start {}" || call.find("firststart") != call.npos;
  });
  const std::string user = std::to_string(server.Profile().UserCode);
  expected.insert(expected.begin() + 2, {"crashReports.SetUser " + user, "crashReports.Start {}"});
  expected.insert(expected.begin(), "location.Stop");  // as home is left
  EXPECT_THAT(Calls(), ElementsAreArray(expected));
  EXPECT_EQ(PlayerPrefs::GetInt("area_info_20100"), 3);
}

TEST_F(StartTest, TellsTheServicesMoreOfADeveloper) {
  Configure::Parse("Lobi.Rec=true\nMaxCache=128\nAdReward.RewardVideoType=ChartBoost");
  Preferences::SetString("SecretMode", "On");
  PlayerPrefs::SetBool("first_boot", true);
  PlayerPrefs::SetString("user_no_text", "1234");
  StartWithServiceObjects();
  ASSERT_TRUE(PlayToTitle());
  EXPECT_THAT(Calls(), ElementsAreArray(kDevelopersStart));
}

// A listed device is in developer mode from its first start on, until the developer leaves it. The
// start waits while the developers' menu is open.
TEST_F(StartTest, KnowsDevelopersByTheirDevices) {
  Configure::Parse("DebugDevices=someone, " + std::string(kDevice));
  Start();
  ASSERT_TRUE(PlayUntil([this] { return Calls().size() > 1; }));
  InitializeManager::Instance()->OnDevelopMenuButtonPushed();
  Frame::Run(kFrame, 150);
  SavePicture("developers");
  EXPECT_TRUE(Pelquin::Customize::ServerSettings.empty());
  Scenes::FindFirst<DebugPanel>()->Close();
  ASSERT_TRUE(PlayToTitle());
  EXPECT_EQ(Preferences::GetString("FirstBoot"), "No");
  EXPECT_EQ(Preferences::GetString("SecretMode"), "On");

  Preferences::SetString("SecretMode", "");
  Configure::Parse("Dev=false");  // as in a new process
  devices.Forget();
  Start();
  ASSERT_TRUE(PlayToTitle());
  EXPECT_THAT(Calls(), Not(Contains(StartsWith("crashReports"))));
}

// Nor is one that cannot tell its id, while no device is listed.
TEST_F(StartTest, TakesNoOtherDeviceForADevelopers) {
  Configure::Parse("DebugDevices=");
  devices.deviceId = "";
  Start();
  Frame::Run(kFrame, 2);
  EXPECT_EQ(Preferences::GetString("SecretMode"), "");
}

TEST_F(StartTest, HearsPushMessagesFromItsFirstFrameOn) {
  if (!Debug::IsEnable()) GTEST_SKIP() << "only a debug build tells of them";
  std::vector<std::string> lines;
  const int listener = engine::Log::AddListener(
      [&](std::string_view text, std::string_view, engine::LogKind) { lines.emplace_back(text); });
  Start();
  Frame::Run(kFrame, 2);  // the scene opens after the first
  const engine::PushService& push = *engine::Devices::Get().push;
  push.tokenReceived.Raise("a-secret-token");
  push.messageReceived.Raise({"the-makers", "Come back!"});
  Frame::Run(kFrame, 2);
  engine::Log::RemoveListener(listener);
  EXPECT_THAT(lines, ElementsAre("Received a registration token",
                                 "Received a new message from: the-makers"));
}

TEST_F(StartTest, WaitsTenSecondsForALogoThatNeverStops) {
  Start();
  Frame::Run(kFrame, 2);
  InitializeManager::Instance()->logoAnimation->SetSpeed(0);
  const double start = engine::Clock::RealtimeSinceStartup();
  ASSERT_TRUE(PlayUntil([this] { return Calls().size() > 1; }));
  EXPECT_NEAR(engine::Clock::RealtimeSinceStartup() - start, 10, 0.2);
}

// Three fingers on the opening keep the title from going on with the last run by itself.
TEST_F(StartTest, ThreeFingersKeepTheLastRunFromComingBack) {
  struct Case {
    double seconds;
    bool resumes;
  };
  for (const auto& [seconds, resumes] : {Case{2.8, true}, Case{3.2, false}}) {
    SCOPED_TRACE(seconds);
    Start();
    Frame::Run(kFrame, 2);
    for (int finger = 0; finger < 3; ++finger) Input::Press({100.f + 90 * finger, 300}, finger);
    Frame::Run(kFrame, static_cast<int>(seconds / kFrame));
    Input::Release(1);
    Frame::Run(kFrame, 2);
    EXPECT_EQ(Managers::AutoLoadFlag(), resumes);
    Input::Release(0);
    Input::Release(2);
    Frame::Run(kFrame, 2);
    EXPECT_EQ(Managers::AutoLoadFlag(), resumes);
  }
}

// Such a disk still takes small files.
TEST_F(StartTest, SaysWhenTheDiskIsFull) {
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  const auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
  const rlimit full{1 << 14, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  const ExpectErrors errors;
  Start();
  const bool isTold = PlayUntil([] { return Scenes::FindFirst<CommonDialog>() != nullptr; });
  setrlimit(RLIMIT_FSIZE, &before);
  std::signal(SIGXFSZ, oldHandler);
  ASSERT_TRUE(isTold);
  EXPECT_THAT(CommonDialog::Instance().MessageLabel->Text(), testing::HasSubstr("make room"));
  EXPECT_FALSE(engine::Files::Exists(engine::Files::CacheFolder() / "trial"));
}

TEST_F(StartTest, LeavesSavesAloneThatItCannotOpen) {
  const engine::Path login = engine::Files::PersistentFolder() / "system.dat";
  engine::Files::Write(login, "written with other secrets");
  SystemPrefs::Reset();
  PlayerPrefs::DeleteKey("DeviceId");
  const ExpectErrors errors;
  Start();
  ASSERT_TRUE(PlayUntil([] { return Scenes::FindFirst<CommonDialog>() != nullptr; }));
  EXPECT_THAT(CommonDialog::Instance().MessageLabel->Text(), testing::HasSubstr("secrets back"));
  EXPECT_EQ(engine::Files::Read(login), "written with other secrets");
}

TEST_F(StartTest, DeletesTheFilesOfEarlierContent) {
  const engine::Path earlier = engine::Files::CacheFolder() / "cfs" / std::string(32, 'a');
  engine::Files::Write(earlier, "a picture that nobody shows any more");
  Start();
  ASSERT_TRUE(PlayToTitle());
  EXPECT_FALSE(engine::Files::Exists(earlier));
}

TEST_F(StartTest, TakesNoContentByPlainHttpFromAnotherMachine) {
  Configure::Parse("CfsRoot.test=http://game/content/");  // of this platform: it beats the server's
  Start();
  ASSERT_TRUE(PlayUntil([] { return _G::Cfs != nullptr; }));
  EXPECT_EQ(_G::Cfs->BaseUri, "");
}

// A login that fails is told, and nobody hears of a player who has not come in.
TEST_F(StartTest, AFailedLoginCanBeRepeated) {
  server.failingCall = "login";
  Start();
  ASSERT_TRUE(PlayUntil([] { return Scenes::FindFirst<CommonDialog>() != nullptr; }));
  EXPECT_THAT(Calls(), Not(Contains(StartsWith("analytics"))));
  EXPECT_EQ(Scenes::CurrentName(), "00_Initialize");
  SavePicture("login_failed");
  server.failingCall = "";
  CommonDialog::Instance().Close();
  ASSERT_TRUE(PlayToTitle());
  EXPECT_THAT(Calls(), Contains("analytics.SetUser 1001"));
}

}  // namespace
