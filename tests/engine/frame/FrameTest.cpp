/*
 * Runs whole frames with made-up lengths and checks the order and number of what happens in them:
 * beats, component hooks, routines, delayed calls, pauses and scene changes. Hooks and routines
 * write words into the shared `steps`, which a test compares with the order it expects. The
 * fixture resets the clock and empties `steps` before each test, and takes services and scene
 * objects away after it. Start runs a routine up to its first wait; after that only Frame::Run
 * moves it on.
 */
#include <gtest/gtest.h>

#include "engine/frame/Beats.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Routine.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Calls.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/Stream.h"
#include "tests/support/Expect.h"

using namespace engine;

namespace {

// Shared by all tests here, since components and routines have no other way to reach the test that
// made them.
std::vector<std::string> steps;

class Newcomer : public Component {
 public:
  void OnStart() override { steps.push_back("start"); }
  void OnFixedStep() override { steps.push_back("fixed"); }
  void OnMotionStep() override { steps.push_back("motion"); }
  void OnFrame() override { steps.push_back("frame"); }
  void OnLateFrame() override { steps.push_back("late"); }
};

// Makes a newcomer in one of its hooks, once.
class Maker : public Component {
 public:
  std::string hook;
  void OnStart() override { Make("start"); }
  void OnFixedStep() override { Make("fixed"); }
  void OnFrame() override { Make("frame"); }
  void OnLateFrame() override { Make("late"); }
  // Called from the hooks above and from services that a test adds, each with its own name; only
  // the one named in `hook` acts. Clearing `hook` keeps later frames from making another newcomer.
  void Make(std::string_view from) {
    if (hook != from) return;
    hook.clear();
    SceneObject::Create("Newcomer")->Add<Newcomer>();
  }
};

// googletest builds a new fixture for each test, so each gets an `object` of its own.
class FrameTest : public testing::Test {
 protected:
  void SetUp() override {
    Clock::Reset();
    steps.clear();
  }
  void TearDown() override {
    Frame::RemoveServices();
    Scenes::Clear();
  }
  SceneObject* object = SceneObject::Create("Object");
};

TEST_F(FrameTest, ThirtyBeatsPassInASecondAtAnyRate) {
  for (const double rate : {10.0, 30.0, 50.0, 59.94, 60.0, 144.0}) {
    int beats = 0, most = 0;
    for (int frame = 0; frame < 10 * rate; ++frame) {
      // Frames are by turns a tenth too short and too long, so the beats must follow the time
      // passed and not the number of frames. Ten seconds give 300.
      Frame::Run((frame % 2 == 0 ? 0.9 : 1.1) / rate);
      beats += Beats::Passed();
      most = std::max(most, Beats::Passed());
    }
    EXPECT_NEAR(beats, 300, 1) << rate;
    // At 10 frames a second a long frame lasts 0.11 * 30 = 3.3 beats, so four can fall into one.
    // At 30 it lasts 1.1 beats and may still give only one.
    EXPECT_EQ(most, rate < 30 ? 4 : 1) << rate;
  }
  Frame::Pause(true);
  Frame::Run(0.1);
  EXPECT_EQ(Beats::Passed(), 0);
  Frame::Pause(false);
}

TEST_F(FrameTest, ANewComponentTakesPartFromItsStartOn) {
  using Steps = std::vector<std::string>;
  // A newcomer made before the fixed step has a whole frame. One made from the fixed step up to
  // the delayed calls starts in time for the late hook only, and one made in the late hook or
  // after it waits for the next frame. No start comes twice.
  const Steps all = {"start", "fixed", "motion", "frame", "late"}, late = {"start", "late"};
  const Steps rest = {"fixed", "motion", "frame", "late"};
  struct Case {
    const char* madeIn;
    Steps first, second;
  };
  for (const Case& c :
       {Case{"results", all, rest}, Case{"events", all, rest}, Case{"start", all, rest},
        Case{"fixed", late, rest}, Case{"motion", late, rest}, Case{"frame", late, rest},
        Case{"delayed call", late, rest}, Case{"late", {}, all}, Case{"drawing", {}, all}}) {
    SCOPED_TRACE(c.madeIn);
    Maker& maker = SceneObject::Create("Maker")->Add<Maker>();
    maker.hook = c.madeIn;
    // All four services are added in every case; those whose name is not asked for do nothing.
    Frame::Add(Frame::Step::Results, [&] { maker.Make("results"); });
    Frame::Add(Frame::Step::UiEvents, [&] { maker.Make("events"); });
    Frame::Add(Frame::Step::Motion, [&] { maker.Make("motion"); });
    Frame::Add(Frame::Step::Drawing, [&] { maker.Make("drawing"); });
    Schedule::Call(maker.Owner(), 0, [&] { maker.Make("delayed call"); });
    Frame::Run(0.02f);
    // The exchange also empties `steps`, so the second frame is judged by itself.
    EXPECT_EQ(std::exchange(steps, {}), c.first);
    Frame::Run(0.02f);
    EXPECT_EQ(std::exchange(steps, {}), c.second);
    // The services hold a reference to the maker of this round, so they must go along with it.
    Frame::RemoveServices();
    Scenes::Clear();
  }
}

// Hides itself and shows itself again, or its neighbours.
class Blinker : public Component {
 public:
  Ref<SceneObject> other;
  int starts = 0, frames = 0;
  void OnStart() override {
    ++starts;
    Blink(Owner());
  }
  void OnFrame() override {
    ++frames;
    if (other) Blink(*other);
  }
  static void Blink(SceneObject& object) {
    object.SetActive(false);
    object.SetActive(true);
  }
};

TEST_F(FrameTest, WhoIsHiddenAndShownAgainStepsOnce) {
  Blinker& first = object->Add<Blinker>();
  Blinker& second = SceneObject::Create("Second")->Add<Blinker>();
  Frame::Run(0.1);
  // Each blinks the other: whoever steps first hides the other before its turn, and is itself
  // hidden after its own. Neither may lose a step or get a second one.
  first.other = &second.Owner();
  second.other = object;
  Frame::Run(0.1, 2);
  for (const Blinker* blinker : {&first, &second}) {
    EXPECT_EQ(blinker->starts, 1);
    // One frame before they knew each other and two after.
    EXPECT_EQ(blinker->frames, 3);
  }
}

// Notes the number of the frame in which the wait ended. `frame` must outlive the routine.
Routine Waiter(float seconds, int* frame) {
  co_await Seconds(seconds);
  *frame = Clock::FrameCount();
}

TEST_F(FrameTest, WaitsFollowGameTimeAtEveryScale) {
  for (float scale : {0.5f, 1.0f, 3.0f}) {
    Clock::SetTimeScale(scale);
    int start = Clock::FrameCount(), end = 0, none = 0;
    Schedule::StartForProcess(Waiter(1, &end));
    Schedule::StartForProcess(Waiter(0, &none));
    // 0.125 has an exact binary form, so the sums carry no rounding and the test can tell "exactly
    // a second" from "past it". At scale 1 that is frame 9, at 0.5 frame 17, and at 3, with 0.375
    // a frame, frame 3.
    Frame::Run(0.125, 30);
    // The first frame whose time is past the second, not the one that is exactly there.
    EXPECT_EQ(end - start, static_cast<int>(8 / scale) + 1) << "scale " << scale;
    EXPECT_EQ(none - start, 1);
  }
  Clock::SetTimeScale(0);
  int start = Clock::FrameCount(), end = 0, none = 0;
  Schedule::StartForProcess(Waiter(0.01f, &end));
  // Even when game time stands still, a wait of zero ends in the next frame, while one of 0.01
  // seconds does not end.
  Schedule::StartForProcess(Waiter(0, &none));
  Frame::Run(0.125, 30);
  EXPECT_EQ(end, 0);
  EXPECT_EQ(none - start, 1);
}

TEST_F(FrameTest, ALongFrameCountsForAThirdOfASecond) {
  float before = Clock::Time();
  Frame::Run(10);
  EXPECT_NEAR(Clock::Time() - before, 1 / 3.0f, 1e-5);
}

// --- routines ---

Routine Target(bool fail) {
  co_await NextFrame();
  if (fail) throw Error("broken routine");
}

Routine Forever() {
  while (true) co_await NextFrame();
}

// Waits for another routine and keeps how it ended.
Routine Follow(RoutineHandle handle, Ending* ending) { *ending = co_await handle; }

TEST_F(FrameTest, ARoutineHandleCompletesHoweverTheRoutineEnds) {
  ExpectErrors errors;
  Ref<SceneObject> hidden = SceneObject::Create("Hidden");
  Ref<SceneObject> destroyed = SceneObject::Create("Destroyed");
  // One routine for each way to end, in the order of `expected`: it returns, throws, is hidden, is
  // destroyed or is stopped.
  const RoutineHandle handles[] = {
      Schedule::Start(*object, Target(false)), Schedule::Start(*object, Target(true)),
      Schedule::Start(*hidden, Forever()), Schedule::Start(*destroyed, Forever()),
      Schedule::Start(*object, Forever())};
  Ending endings[5][2] = {};
  for (int i = 0; i < 5; ++i) {
    // Two followers for each handle, since one that completes must wake everyone who waits for it.
    for (Ending& ending : endings[i]) Schedule::StartForProcess(Follow(handles[i], &ending));
  }
  hidden->SetActive(false);
  hidden->SetActive(true);  // does not bring the routine back
  destroyed->DestroyNow();
  // The handles are const, so a copy is stopped; it stands for the same routine.
  RoutineHandle(handles[4]).Stop();
  Frame::Run(0.1, 3);
  const Ending expected[] = {Ending::Returned, Ending::Failed, Ending::Hidden, Ending::Destroyed,
                             Ending::Stopped};
  for (int i = 0; i < 5; ++i) {
    EXPECT_EQ(endings[i][0], expected[i]);
    EXPECT_EQ(endings[i][1], expected[i]);
  }
  // Only the exception counts as an error; being hidden, destroyed or stopped is a normal end.
  EXPECT_EQ(errors.Count(), 1);
  EXPECT_EQ(Schedule::Count(), 0);
}

// Counts its own destruction, which shows when a routine's locals go.
struct Local {
  int* ended;
  ~Local() { ++*ended; }
};

Routine EndsItsOwner(Ref<SceneObject> owner, int* ended) {
  Local local{ended};
  // The routine is still running while it destroys its owner, so it cannot be taken down at once.
  // That happens at the next wait, and the line after it is never reached.
  owner->DestroyNow();
  EXPECT_EQ(*ended, 0);  // its locals live until it waits or returns
  co_await NextFrame();
  ADD_FAILURE() << "went on after its end";
}

TEST_F(FrameTest, EndingARoutineDestroysItsLocals) {
  int ended = 0;
  Schedule::Start(*object, EndsItsOwner(object, &ended));
  // Already true when Start returns: the routine ran to its first wait within the call and ended
  // there.
  EXPECT_EQ(ended, 1);
  // Its callback goes on and may ask for more.
  EXPECT_EQ(Schedule::Start(*object, Forever()).How(), Ending::Destroyed);
  Schedule::Call(*object, 0, [] { ADD_FAILURE() << "called for a destroyed object"; });
  Frame::Run(0.1, 2);
}

class Restless : public Component {
 public:
  Routine OnStartRoutine() override { return Forever(); }
};

TEST_F(FrameTest, ARoutineEndsWithTheComponentThatStartedIt) {
  Restless& restless = object->Add<Restless>();
  const RoutineHandle own = restless.StartRoutine(Forever());
  const RoutineHandle others = Schedule::Start(*object, Forever());
  Frame::Run(0.1);
  // The one from OnStartRoutine, which the first frame started, and the two started above.
  EXPECT_EQ(Schedule::Count(), 3);
  // Takes away the component but not its object, so the routine that was started on the object
  // goes on.
  SceneObject::DestroyNow(restless);
  EXPECT_EQ(own.How(), Ending::Destroyed);
  EXPECT_EQ(restless.StartRoutine(Forever()).How(), Ending::Destroyed);
  EXPECT_TRUE(others.IsRunning());
  EXPECT_EQ(Schedule::Count(), 1);
}

TEST_F(FrameTest, AHiddenObjectKeepsItsDelayedCallsAndNewRoutines) {
  int calls = 0, end = 0;
  // Hiding ends routines that are already running, but neither delayed calls nor routines started
  // afterwards.
  Schedule::Call(*object, 0.2f, [&] { ++calls; });
  Timer cancelled = Schedule::Call(*object, 0.2f, [&] { ++calls; });
  cancelled.Cancel();
  object->SetActive(false);
  Schedule::Start(*object, Waiter(0.2f, &end));
  // It is hidden already when the one above it goes.
  object->SetParent(SceneObject::Create("Parent"));
  // The object was inactive before, so hiding its parent changes nothing for it and must not end
  // its new routine.
  object->Parent()->SetActive(false);
  Frame::Run(0.125, 3);
  EXPECT_EQ(calls, 1);
  EXPECT_GT(end, 0);
  object->SetActive(true);
  // Destroying, unlike hiding, drops a delayed call even when it was due in the very next frame.
  Schedule::Call(*object, 0, [&] { ++calls; });
  object->DestroyNow();
  Frame::Run(0.125, 2);
  EXPECT_EQ(calls, 1);
}

Routine Loop(int rounds) {
  for (int i = 0; i < rounds; ++i) {
    co_await NextFrame();
    steps.push_back("loop");
  }
}

TEST_F(FrameTest, WhateverWaitsGoesOnInTheOrderOfItsStart) {
  Schedule::StartForProcess(Loop(2));
  Stream<int>::Of(1).Delay(0.1).Subscribe([] { steps.push_back("stream"); });
  Schedule::Call(*object, 0.1f, [] { steps.push_back("call"); });
  Schedule::Start(*object, Loop(2));
  Frame::Run(0.2, 2);
  // The first frame moves all four on in the order in which they were started, whatever their
  // kind. The second has only the two loops left.
  EXPECT_EQ(steps, (std::vector<std::string>{"loop", "stream", "call", "loop", "loop", "loop"}));
}

class SavesOnPause : public Component {
 public:
  void OnPause(bool paused) override { steps.push_back(paused ? "paused" : "resumed"); }
  void OnQuit() override { steps.push_back("quit"); }
};

TEST_F(FrameTest, GameTimeStandsWhilePaused) {
  object->Add<SavesOnPause>();
  Frame::Run(0.1);
  float time = Clock::Time();
  Frame::Pause(false);  // resumed follows only a real pause
  Frame::Pause(true);
  Clock::SetUtcNowTicks(0);
  Frame::Run(60);
  EXPECT_EQ(Clock::Time(), time);
  // 60 seconds at 10,000,000 ticks each.
  EXPECT_EQ(Clock::UtcNowTicks(), 600'000'000);  // the world goes on
  Frame::Pause(false);
  Frame::Quit();
  EXPECT_EQ(steps, (std::vector<std::string>{"paused", "resumed", "quit"}));
}

// --- scenes ---

class StartsSlowly : public Component {
 public:
  Routine OnStartRoutine() override {
    steps.push_back("started");
    co_await NextFrame();
  }
};

Routine ChangeScene() {
  co_await Scenes::Load("02_Home");
  steps.push_back("loaded");
}

TEST_F(FrameTest, ASceneIsLoadedWhenItsStartHooksHaveRun) {
  Scenes::SetSource([](const std::string& name) {
    // By the time the source builds the new scene, the old one must be gone.
    if (Scenes::Find("Old")) steps.push_back("the old scene still stands");
    SceneObject::Create(name)->Add<StartsSlowly>();
  });
  SceneObject::Create("Old");
  object->SurviveSceneLoads();
  SceneObject::Create("Child", object)->SurviveSceneLoads();  // no root: no effect
  // A scene load sets the scale back to 1, which is checked below.
  Clock::SetTimeScale(3);
  Schedule::StartForProcess(ChangeScene());
  Frame::Run(0.1, 3);
  EXPECT_EQ(steps, (std::vector<std::string>{"started", "loaded"}));
  EXPECT_EQ(Clock::TimeScale(), 1);
  EXPECT_EQ(Scenes::CurrentName(), "02_Home");
  // The new scene's object and the one that survived; the latter comes after it.
  ASSERT_EQ(Scenes::Roots().size(), 2u);
  EXPECT_EQ(Scenes::Roots()[1], object);

  steps.clear();
  Scenes::LoadAtOnce("01_Title");
  // Despite its name, LoadAtOnce leaves the change to the next frame.
  EXPECT_EQ(Scenes::CurrentName(), "02_Home");
  Frame::Run(0.1);
  EXPECT_EQ(Scenes::CurrentName(), "01_Title");
}

}  // namespace
