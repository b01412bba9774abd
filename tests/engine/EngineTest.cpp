/*
 * Wires each kind of step a frame knows to write one word into a shared list, runs a single frame,
 * and compares the list with the expected order. Components, a coroutine, a delayed call, a pool
 * result, a press, a device event and a scene change all take part. The whole is done twice, with
 * and without an image, and the engine is started and stopped anew each time. Whoever changes the
 * order of the frame has to change the expected list with it.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/device/DeviceEvent.h"
#include "engine/frame/Frame.h"
#include "engine/frame/Schedule.h"
#include "engine/input/Input.h"
#include "engine/object/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Drawable.h"
#include "engine/screen/Gui.h"
#include "engine/stream/Pool.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/TouchTarget.h"

using namespace engine;

namespace {

std::vector<std::string> steps;

void Log(const char* step) { steps.push_back(step); }

// Added by EveryStep in the middle of the frame: its start is expected in that same frame, after
// the delayed calls and before the late step.
class Newcomer : public Component {
 public:
  void OnStart() override { Log("start of a newcomer"); }
};

class EveryStep : public Drawable, public TouchTarget {
 public:
  void OnPress(const Touch&) override { Log("touch"); }
  void OnStart() override { Log("start"); }
  void OnFixedStep() override { Log("fixed"); }
  void OnMotionStep() override { Log("motion"); }
  void OnFrame() override {
    Log("frame");
    Owner().Add<Newcomer>();
  }
  void OnLateFrame() override { Log("late"); }
  void Draw(DrawList&, const View&) override { Log("drawing"); }
};

class Window : public GuiWindow {
 public:
  void OnGui() override { Log("developer window"); }
};

class Ending : public Component {
 public:
  void OnDestroy() override { Log("destroyed"); }
};

// The coroutine is started before the frame runs, but its word is written only when the wait ends,
// so it must come after drawing and windows.
Routine WaitForTheEnd() {
  co_await EndOfFrame();
  Log("end of frame");
}

TEST(EngineTest, AllStepsOfAFrameRunInOneFixedOrder) {
  for (const Engine::Display display : {Engine::Display::Image, Engine::Display::None}) {
    // The list outlives a pass of the loop, so words of the first pass would spoil the second.
    steps.clear();
    Engine::Start(display);
    // Only one frame is run, so the result below must not depend on a thread finishing in time.
    Pool::UseThreads(false);
    SceneObject* object = SceneObject::Create("Object");
    object->Add<Camera>();
    object->Add<BoxCollider>();
    object->Add<EveryStep>();
    object->Add<Window>();
    // Destroyed before its first frame, yet its OnDestroy is expected only after the late step.
    SceneObject::Create("Short-lived")->Add<Ending>().Owner().Destroy();

    // In no particular order.
    Scenes::SetSource([](const std::string&) { Log("next scene"); });
    Scenes::LoadAtOnce("02_Home");
    Schedule::StartForProcess(WaitForTheEnd());
    Schedule::Call(*object, 0, [] { Log("delayed call"); });
    Input::Press({320, 568});
    Pool::Run([] {}, [](std::exception_ptr) { Log("result"); });
    DeviceEvents::Post([] { Log("device event"); });
    Frame::Run(0.02f);

    std::vector<std::string> expected = {"device event",
                                         "result",
                                         "touch",
                                         "start",
                                         "fixed",
                                         "motion",
                                         "frame",
                                         "delayed call",
                                         "start of a newcomer",
                                         "late",
                                         "destroyed",
                                         "drawing",
                                         "developer window",
                                         "end of frame",
                                         "next scene"};
    // Without an image only the drawing falls away; the developer window still gets its OnGui.
    if (display == Engine::Display::None) std::erase(expected, "drawing");
    EXPECT_EQ(steps, expected);
    Engine::Stop();
  }
}

}  // namespace
