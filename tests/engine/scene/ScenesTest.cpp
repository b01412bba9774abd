/*
 * Loads scenes from layout files and steps the frames by hand to see when the old objects go and
 * the new ones wake. Visitor writes its hooks to the shared history, together with whether its
 * partner was shown at that moment. Scenes::Load returns a handle at once and the work is done in
 * later frames; Wait shows when that handle ends. The fixture empties the history and moves the
 * program folder to one of its own.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Files.h"
#include "tests/support/Expect.h"

using namespace engine;

namespace {

std::string history;

// Looks at the whole scene from its waking hook.
class Visitor : public Component {
 public:
  Ref<SceneObject> other;
  void OnAwake() override { Note("awake"); }
  void OnEnable() override { Note("enable"); }
  void OnStart() override { Note("start"); }
  // Does not use Note, because the partner may have been destroyed already and asking it would
  // throw.
  void OnDestroy() override { history += "destroy "; }

 private:
  void Note(const char* hook) {
    // Needs other to be set. "(alone)" would betray a hook that ran before the rest of the scene
    // was there.
    history += Owner().name + ":" + hook + (other->IsShown() ? " " : "(alone) ");
  }
};

const bool registered = [] {
  RegisterEngine();
  Registry::Class<Visitor, Component>("Scenes.Visitor").Fields<&Visitor::other>();
  return true;
}();

class ScenesTest : public testing::Test {
 protected:
  void SetUp() override {
    Clock::Reset();
    Files::SetFolders(Files::PersistentFolder(), Files::CacheFolder(), folder);
    history.clear();
  }
  void TearDown() override { Scenes::Clear(); }

  void Write(const std::string& name, std::string_view text) {
    Files::Write(folder / "Scenes" / (name + ".layout"), text);
  }
  static int CountObjects() {
    int count = 0;
    // The count is above zero after each step, so the callback's answer is true and the walk goes
    // on. Inactive objects are counted too.
    for (SceneObject* root : Scenes::Roots()) root->Visit([&](SceneObject&) { return ++count; });
    return count;
  }

  const Path folder = Files::PersistentFolder() / "program";
};

Routine Wait(RoutineHandle loading) {
  co_await loading;
  history += "loaded ";
}

TEST_F(ScenesTest, AWholeSceneWakesAfterTheOldOneHasGone) {
  Write("01_Title",
        "object A\n  Scenes.Visitor\n    other: B\nobject B\n  Scenes.Visitor\n    other: A\n");
  Write("99_Dummy", "");
  Schedule::StartForProcess(Wait(Scenes::Load("01_Title")));
  EXPECT_EQ(Scenes::Progress(), 0);
  Frame::Run(0.1);
  EXPECT_EQ(Scenes::Progress(), 1);
  // The file is read completely after one frame, but the objects wake in the next.
  EXPECT_EQ(history, "");
  Frame::Run(0.1);
  EXPECT_EQ(Scenes::Progress(), 1);
  // A and B refer to each other and neither is alone, so the whole scene existed before its first
  // hook.
  EXPECT_EQ(history, "A:awake B:awake A:enable B:enable A:start B:start loaded ");
  EXPECT_NEAR(Scenes::SecondsSinceLoad(), 0, 1e-6);

  history.clear();
  Scenes::Reload();
  Frame::Run(0.1);
  // Both old objects are destroyed before the first new one wakes, within a single frame. Starting
  // is left to the next one.
  EXPECT_EQ(history, "destroy destroy A:awake B:awake A:enable B:enable ");
}

TEST_F(ScenesTest, ALargeSceneIsReadWhileTheFramesGoOn) {
  std::string text;
  for (int i = 0; i < 1000; ++i) text += "object Row\n  Scenes.Visitor\n    other: this\n";
  Write("02_Home", text);
  const RoutineHandle loading = Scenes::Load("02_Home");
  float progress = 0;
  int steps = 0;
  // Runs until the load ends by itself. Progress may stand still from frame to frame but must not
  // fall, and needing more than 4 frames shows that the reading is spread out.
  for (; loading.IsRunning(); ++steps) {
    Frame::Run(0.01);
    EXPECT_GE(Scenes::Progress(), progress);
    progress = Scenes::Progress();
  }
  EXPECT_GT(steps, 4);
  EXPECT_EQ(CountObjects(), 1000);

  Scenes::Load("02_Home");  // and given up half-way
  Frame::Run(0.01, 2);
  EXPECT_GT(Scenes::Progress(), 0.2f);
  EXPECT_LT(Scenes::Progress(), 0.8f);
}

class LeavesOneBehind : public Component {
 public:
  // Creates an object in the middle of the clearing, which the change of scene has to remove as
  // well.
  void OnDestroy() override { SceneObject::Create("Late"); }
};

TEST_F(ScenesTest, AllScenesInTurnLeaveNothingBehind) {
  const char* names[] = {"00_Initialize", "01_Title", "02_Home", "03_Game",
                         "04_Result",     "05_Pvp",   "99_Dummy"};
  for (const char* name : names) {
    Write(name, "object Root\n  object Child\n  object Template\n    active: no\n");
  }
  std::string loaded;
  Scenes::AddLoadedListener([&](const std::string& name) { loaded += name; });
  SceneObject::Create("Immortal")->SurviveSceneLoads();
  std::string expected;
  for (int round = 0; round < 2; ++round) {
    for (const char* name : names) {
      Scenes::Load(name);
      Frame::Run(0.1, 3);
      EXPECT_EQ(Scenes::CurrentName(), name);
      // The four are Root, Child, the inactive Template and Immortal. Last and the Late it leaves
      // behind would raise the number.
      EXPECT_EQ(CountObjects(), 4);
      SceneObject::Create("Last")->Add<LeavesOneBehind>();
      expected += name;
    }
  }
  EXPECT_EQ(loaded, expected);
  EXPECT_EQ(Schedule::Count(), 0);
}

TEST_F(ScenesTest, ASceneThatCannotBeReadLeavesThePresentOne) {
  Write("02_Home", "object A\n  Scenes.Visitr\n");
  Scenes::SetCurrentName("01_Title");
  SceneObject::Create("Title");
  ExpectErrors errors;
  Schedule::StartForProcess(Wait(Scenes::Load("02_Home")));
  Frame::Run(0.1, 3);
  // Whoever waits for a load is woken when it fails, too.
  EXPECT_EQ(history, "loaded ");
  // A missing file is logged and, like the unreadable one, leaves name and objects of the present
  // scene as they were.
  Scenes::LoadAtOnce("03_Game");
  Frame::Run(0.1);
  EXPECT_EQ(Scenes::CurrentName(), "01_Title");
  EXPECT_EQ(CountObjects(), 1);
  EXPECT_EQ(errors.Lines(),
            (std::vector<std::string>{"Scenes/02_Home.layout:2: unknown class \"Scenes.Visitr\"",
                                      "there is no scene 03_Game"}));
}

}  // namespace
