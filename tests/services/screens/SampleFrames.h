/*
 * Gives each test a newly started engine, the scene below and the layouts A, B and C, which hold a
 * SampleFrame each. Frame steps and script hooks write into one static list in the order in which
 * they happen, and Events hands that list over and empties it. A test puts its own steps into the
 * static map before it opens a frame, then moves time on with Run.
 */
#pragma once

// A scene with a window manager, and small frames that write down what happens to them:
//
//   WindowManager::PushFrame("A?mode=sell");
//   EXPECT_THAT(Events(), ElementsAre("A start", ...));

#include <cstdlib>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include <gmock/gmock.h>

#include "contentstore/ResourceCache.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/Pool.h"
#include "engine/system/Files.h"
#include "engine/ui/Panel.h"
#include "foundation/ports/ScriptHooks.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/screens/DialogManager.h"
#include "services/screens/FrameWindowBase.h"
#include "tests/services/screens/GameServices.h"
#include "tests/support/Expect.h"

class SampleFrame : public FrameWindowBase {
 public:
  using Step = WindowManager::Step;

  static inline std::vector<std::string> events;
  // What steps such as "A start" do; the others are over at once.
  static inline std::map<std::string, std::function<Step()>> steps;

  Step OnFrameStart(std::shared_ptr<FrameOption> opt) override {
    option = opt;
    return Note("start");
  }
  Step OnFrameActivate() override { return Note("activate"); }
  Step OnFrameDeactivate() override { return Note("deactivate"); }
  Step OnFrameFinish() override { return Note("finish"); }
  // This and the next one override nothing, so Register lists them as operations for calls by
  // name. What Note returns is dropped here, so a step set for them cannot hold anything up.
  void BeforeFrameFinish() { Note("BeforeFrameFinish"); }
  void BeforeFrameDeactive() { Note("BeforeFrameDeactive"); }

  std::shared_ptr<FrameOption> option;

  static void Register() {
    if (engine::Registry::Find("SampleFrame")) return;
    engine::Registry::Class<SampleFrame, FrameWindowBase>("SampleFrame")
        .Operations<&SampleFrame::BeforeFrameFinish, &SampleFrame::BeforeFrameDeactive>();
  }

 private:
  // Cuts the name at the bracket, so A(Clone) and start give "A start", which is both the line
  // written and the key into steps. The line is written before the step runs, so a step that
  // throws is still seen.
  Step Note(const std::string& what) {
    events.push_back(Owner().name.substr(0, Owner().name.find('(')) + " " + what);
    const auto found = steps.find(events.back());
    return found == steps.end() ? engine::Done() : found->second();
  }
};

class SampleFrames : public testing::Test {
 protected:
  static constexpr const char* kScene = R"(
object Screen
  ScreenRoot
  object Camera
    Camera
      isForWidgets: yes
  object AndroidBackKeyManager
    AndroidBackKeyManager
  object WindowManager
    object Window
      Panel
      object Main
        Widget
      object Picture:home
        active: no
        Widget
      object Picture:armament
        active: no
        Widget
      object Border
        position: 0 20
        Widget
          width: 600
          height: 901
      object Back
        active: no
        Button
    object Frames
      Panel
    WindowManager
      rootWindow: Frames
      mainBg: Main
      backgrounds:
        - Picture:home
        - Picture:armament
      ScreenBorder: Border
      backButton: Back
)";

  class Hooks : public ScriptHooks {
   public:
    engine::Value ExecuteSafe(std::string_view name,
                              std::span<const engine::Value> arguments) override {
      // The hooks used in these tests have the frame as their first argument.
      const auto frame = arguments[0].To<WindowManager::Frame>();
      SampleFrame::events.push_back(frame->Option->Name + " " + std::string(name));
      return {};
    }
  };

  // The order matters: classes have to be registered before the scene that uses them is loaded,
  // layouts written before they are read, and the manager exists once the scene is there. Loading
  // the bundles now lets a later push find its panel within the same call. The last line drops
  // what the setup has written.
  SampleFrames() {
    const bool forPeople = std::getenv("TAVROLIN_PICTURES");
    using Display = engine::Engine::Display;
    engine::Engine::Start(forPeople ? Display::Image : Display::None);
    RegisterServicesOnce();
    SampleFrame::Register();
    hooksPort.Open(hooks);
    for (const char* name : {"A", "B", "C"}) {
      Write(name, std::string("object ") + name + "\n  Panel\n  SampleFrame\n");
    }
    Write("Scenes/Sample", kScene);
    engine::Scenes::LoadAtOnce("Sample");
    Run(0);
    engine::Pool::UseThreads(false);
    engine::SceneObject::Create("Cache")->Add<ResourceCache>();
    for (const char* name : {"A", "B", "C"})
      ResourceCache::LoadBundle(name);  // there at once later
    Run(0);
    manager = WindowManager::Instance();
    Events();
  }
  ~SampleFrames() override {
    // The map is static and its steps may refer to locals of the test, so it must not outlive it.
    SampleFrame::steps.clear();
    engine::Pool::UseThreads(true);
    engine::Engine::Stop();
  }

  static void Write(const std::string& name, const std::string& layout) {
    engine::Files::Write(engine::Files::ProgramFolder() / (name + ".layout"), layout);
  }
  // Whole frames, until that much time has passed.
  static void Run(double seconds) {
    // Time starts at 0 and the limit is included, so Run(0) is exactly one frame and Run(1) about
    // 61.
    for (double time = 0; time <= seconds; time += 1 / 60.0) engine::Frame::Run(1 / 60.0);
  }
  static std::vector<std::string> Events() { return std::exchange(SampleFrame::events, {}); }
  static engine::SceneObject* Find(const char* name) { return engine::Scenes::Find(name); }

  WindowManager* manager = nullptr;
  // Declared before the port, so the port that uses it is destroyed first.
  Hooks hooks;
  Port<ScriptHooks> hooksPort;
};
