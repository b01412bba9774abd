/*
 * Takes a SceneChanger frame by frame from one scene to the next and compares what it does with
 * the list in events. The scenes' source notes the name of a scene and calls onEnter, where a test
 * can add streams that the change has to wait for. A change goes through 99_Dummy to the wanted
 * scene, waits for those streams, the script's hook and the picture's shortest time, and then
 * returns to the state NONE. A reboot uses the same path to 00_Initialize and replaces a change
 * that is under way.
 */
#include <cstdlib>

#include <gmock/gmock.h>

#include "app/RegisterGame.h"
#include "contentstore/Cfs.h"
#include "contentstore/ResourceCache.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/Pool.h"
#include "engine/system/Files.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/SceneFlow.h"
#include "masterdata/packing/ContentPacker.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "scripting/host/ScriptMachine.h"
#include "startup/flow/SceneChanger.h"
#include "tests/support/Expect.h"
#include "tests/support/SourceFolder.h"

using engine::Frame;
using engine::SceneObject;
using engine::Scenes;
using testing::ElementsAre;

namespace {

// Twenty frames make one second.
constexpr double kFrame = 0.05;

// The changer as the first scene has it, and scenes that only write down that they were entered.
class SceneChangerTest : public testing::Test {
 protected:
  SceneChangerTest() {
    RegisterGame();
    engine::Pool::UseThreads(false);  // a test's frames do not wait for them
    using Display = engine::Engine::Display;
    engine::Engine::Start(std::getenv("TAVROLIN_PICTURES") ? Display::Image : Display::None);
    // No shortest time for the picture, so a change takes as long as its own steps do. Tests that
    // need the picture set a longer one.
    Configure::Parse("MinEyecatchWait=0");
    Scenes::SetCurrentName("01_Title");
    Scenes::SetSource([this](const std::string& name) {
      events.push_back(name);
      if (onEnter) onEnter(name);
    });
    Make("Cache")->Add<ResourceCache>();
    host = &Make("Scripts")->Add<ScriptMachine>();
    // As in a running game. The changer takes it away during a change and has to give it back at
    // the end.
    host->IsUpdateReady = true;
    host->DoExecute(*engine::Files::Read(SourceFolder() / "content/scripts/all.lua"), "all.lua");
    changer = engine::Resources::Create("Common/SceneChanger")->Get<SceneChanger>();
  }
  ~SceneChangerTest() override {
    engine::Engine::Stop();
    engine::Pool::UseThreads(true);
    // The source holds this fixture and must not be called after it is gone.
    Scenes::SetSource(nullptr);
    _G::Cfs = nullptr;
  }

  // A change loads two scenes, and objects that did not survive that would be missing in the
  // middle of it.
  static SceneObject* Make(const char* name) {
    SceneObject* object = SceneObject::Create(name);
    object->SurviveSceneLoads();
    return object;
  }

  void Start(bool eyeCatch = true) {
    auto option = std::make_shared<SceneChangerOption>();
    option->NoEyeCatch = !eyeCatch;
    changer->ChangeScene("02_Home", option).Subscribe([this] { events.push_back("ended"); });
  }
  // How many seconds it took.
  double RunToEnd() {
    int frames = 0;
    while (changer->State() != SceneChangerState::NONE && frames < 400) {
      Frame::Run(kFrame);
      ++frames;
    }
    return frames * kFrame;
  }
  // What scripts choose for the eye-catch, with the game's own pictures.
  void OfferVorn(int enemyNo) {
    const engine::Path store = engine::Files::ProgramFolder() / "store";
    _G::Cfs = std::make_shared<Cfs::Cfs>(store, "", "");
    _G::Cfs->LoadIndex(Packing::PackedIndex(store));
    pqLocalization::SetLocale("en");
    auto vorn = std::make_shared<Master::VornTemplate>();
    vorn->EnemyNo = enemyNo;
    vorn->NameEn = "Ruu";
    host->DoExecute(R"(
      asked = 0
      function Offer(vorn)
        function GetEyeCatchVorn() asked = asked + 1 return vorn end
      end
    )",
                    "test");
    // The vorn is an object of the program and cannot be written into the script's text, so it
    // goes in as an argument. The function that returns it also counts how often it is asked.
    host->Execute("Offer", {vorn});
  }
  std::string Percent() const {
    const SceneObject* label = Scenes::Find("SceneLoading(Clone)/Progress/Percent");
    return label ? label->Get<engine::Label>()->Text() : "";
  }

  std::vector<std::string> events;
  std::function<void(const std::string&)> onEnter;
  ScriptMachine* host;
  SceneChanger* changer;
};

TEST_F(SceneChangerTest, GoesThroughAnEmptySceneAndWaitsForAllThatTheNextOnePrepares) {
  host->DoExecute(R"(
    Hooks = {}
    function Hooks.EndSceneChange(changer, option)
      coroutine.yield()
      ended = changer.Option == option and option.NextSceneName
    end
  )",
                  "test");
  engine::Subject<int> first, second;
  onEnter = [&](const std::string& name) {
    // The source is called for 99_Dummy too, and the streams belong to the scene after it.
    if (name != "02_Home") return;
    changer->AddSceneChangeWaiting(first);
    changer->AddSceneChangeWaiting(second);
    changer->OnFinishChangeScene().Subscribe([this](const SceneChanger::OptionPointer& option) {
      events.push_back("from " + option->PrevSceneName + " to " + option->NextSceneName);
    });
  };
  Start();
  EXPECT_FALSE(host->IsUpdateReady);
  EXPECT_TRUE(Port<SceneFlow>::Get().IsChanging());
  // A change during another one is not queued: its stream ends at once, which makes "dropped" the
  // first event, and 03_Game is not entered.
  changer->ChangeScene("03_Game").Subscribe([this] { events.push_back("dropped"); });
  Frame::Run(kFrame, 40);
  // A number reports progress and does not end the wait; for that the stream has to complete.
  second.Emit(50);
  Frame::Run(kFrame);
  EXPECT_EQ(Percent(), "75%");
  first.Complete();
  Frame::Run(kFrame, 10);
  EXPECT_FALSE(host->HasFunction("ended"));
  EXPECT_EQ(changer->State(), SceneChangerState::PROCESSING) << "the last one is waited for first";
  second.Complete();
  RunToEnd();
  EXPECT_THAT(events,
              ElementsAre("dropped", "99_Dummy", "02_Home", "from 01_Title to 02_Home", "ended"));
  EXPECT_EQ(host->GetLua().Find("ended"), engine::Value("02_Home"));
  EXPECT_TRUE(host->IsUpdateReady);
  EXPECT_FALSE(changer->Camera->IsActive());
  EXPECT_TRUE(changer->Panel->Owner().Children().empty()) << "nothing is left on the screen";
}

TEST_F(SceneChangerTest, KeepsThePictureAsLongAsTheSettingSays) {
  Start();
  const double without = RunToEnd();
  Configure::Parse("MinEyecatchWait=3");
  Start();
  // The wait is not the whole change: the steps before and after it take time of their own.
  EXPECT_GT(RunToEnd(), 3 + 0.3);
  // The setting is still 3 here, so the change is short because it has no picture.
  Start(false);
  EXPECT_LT(RunToEnd(), without) << "a change without the picture does not wait for it";
}

TEST_F(SceneChangerTest, ShowsAVornWhosePicturesAreThere) {
  // The number, how often the script is asked, and the name shown. For 9999 there are no pictures:
  // after the first question it is asked 100 times more, then the change goes on without a vorn.
  const std::tuple<int, int, std::string> cases[] = {{1011, 1, "Ruu"}, {9999, 101, ""}};
  for (const auto& [enemyNo, asked, shown] : cases) {
    OfferVorn(enemyNo);
    Configure::Parse("MinEyecatchWait=1");
    Start();
    // 1.25 seconds, at which point the picture still stands.
    Frame::Run(kFrame, 25);
    const SceneObject* name = Scenes::Find("EyeCatchVorn(Clone)/Container/Name");
    EXPECT_EQ(name ? name->Get<engine::Label>()->Text() : "", shown);
    EXPECT_EQ(host->GetLua().Find("asked"), engine::Value(asked));
    if (const char* folder = std::getenv("TAVROLIN_PICTURES")) {
      const std::string file = "scene_change_" + std::to_string(enemyNo) + ".png";
      engine::Files::Write(engine::Path(folder) / file, engine::Engine::Picture().EncodePng());
    }
    // The change has to end before the next case, whose own would be dropped otherwise.
    RunToEnd();
  }
}

TEST_F(SceneChangerTest, GetsToTheNextSceneWhateverFails) {
  host->DoExecute("Hooks = {EndSceneChange = function() error('broken') end}", "test");
  onEnter = [&](const std::string& name) {
    if (name != "02_Home") return;
    changer->AddSceneChangeWaiting(engine::Stream<int>::Failed(
        std::make_exception_ptr(engine::Error("the scene has a problem"))));
  };
  Configure::Parse("MinEyecatchWait=3");
  for (const char* effect : {"NoSuchEffect", "SceneLoading"}) {  // the other has no animation
    events.clear();
    ExpectErrors errors;
    auto option = std::make_shared<SceneChangerOption>();
    option->EffectName = effect;
    changer->ChangeScene("02_Home", option).Subscribe([this] { events.push_back("ended"); });
    EXPECT_GT(RunToEnd(), 3) << "the picture stays though the hook has failed";
    EXPECT_THAT(events, ElementsAre("99_Dummy", "02_Home", "ended"));
    // One error from the scene's stream and one from the hook; an effect may add its own.
    EXPECT_GE(errors.Count(), 2);
    EXPECT_TRUE(changer->Panel->Owner().Children().empty()) << effect;
  }
}

TEST_F(SceneChangerTest, ARebootLoadsTheFirstSceneAnew) {
  Port<SceneFlow>::Get().Reboot();
  changer->ChangeScene("02_Home").Subscribe();  // by an answer that arrives in the same frame
  Frame::Run(kFrame, 2);
  // The reboot has begun by now, so the change asked for after it is dropped and 02_Home does not
  // appear in the list.
  EXPECT_THAT(events, ElementsAre("99_Dummy"));
  Frame::Run(kFrame);
  EXPECT_THAT(events, ElementsAre("99_Dummy", "00_Initialize"));
}

TEST_F(SceneChangerTest, ARebootCutsAChangeShort) {
  onEnter = [&](const std::string& name) {
    // Does not complete, so nothing but the reboot can end this change.
    const engine::Subject<int> endless;
    if (name == "02_Home") changer->AddSceneChangeWaiting(endless);
  };
  // Before the first frame, on the way, and after 3 seconds, when the change hangs on the endless
  // stream.
  for (const int framesBefore : {0, 2, 60}) {
    Start();
    Frame::Run(kFrame, framesBefore);
    changer->Reboot();
    EXPECT_EQ(changer->State(), SceneChangerState::PROCESSING);
    RunToEnd();
    // More frames than the reboot needs, so that anything left of the old change would still show
    // in the state, the scene or the panel.
    Frame::Run(kFrame, 10);
    EXPECT_EQ(changer->State(), SceneChangerState::NONE) << "the game could not log in again";
    EXPECT_EQ(Scenes::CurrentName(), "00_Initialize") << framesBefore;
    EXPECT_TRUE(changer->Panel->Owner().Children().empty());
  }
}

}  // namespace
