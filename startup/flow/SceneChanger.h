#pragma once

// The way from one scene to the next: covers the screen, leaves the old scene, shows how far the
// next one is, waits for all that it has to prepare, and uncovers the screen.
//
//   SceneChanger::Instance()->ChangeScene("02_Home").Subscribe();
//
// A scene that needs time to prepare says so while it starts:
//
//   SceneChanger::Instance()->AddSceneChangeWaiting(progress);   // 0 to 100, until it completes
//
// One component of the first scene, which outlives all changes. Earlier libraries
// ask through Port<SceneFlow>.

#include <memory>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/stream/Stream.h"
#include "engine/ui/Panel.h"
#include "foundation/scene/Singletons.h"
#include "startup/flow/SceneChangerOption.h"
#include "startup/flow/SceneLoadingManager.h"

enum class SceneChangerState { NONE = 0, PROCESSING = 1 };

class SceneChanger : public ScnImortalSingleton<SceneChanger> {
 public:
  using OptionPointer = std::shared_ptr<SceneChangerOption>;
  using Unit = engine::Unit;

  // Set in the scene.
  engine::Ref<engine::Panel> Panel;         // over everything else
  engine::Ref<engine::SceneObject> Camera;  // shown while there is no scene with one

  // The change starts when the stream is subscribed to, which every caller does at once. The stream
  // gives one value at its end. While another change or a reboot runs, nothing is started, and the
  // value comes at once.
  engine::Stream<Unit> ChangeScene(std::string sceneName, OptionPointer sceneChangeOption = {});
  void AddSceneChangeWaiting(engine::Stream<int> waiting);

  engine::Stream<OptionPointer> OnUnloadScene() const { return unloadSceneSubject_; }
  // Of the present change: its option, once. Scenes begin their own work then.
  engine::Stream<OptionPointer> OnFinishChangeScene() const { return finishChangeSceneSubject_; }

  SceneChangerState State() const { return state_; }
  const OptionPointer& Option() const { return option_; }  // of the present or last change

  void Reboot();  // starts the game anew from its first scene; a run is saved, as when it closes

  // The halves of the effect. Each gives one value when its animation has ended.
  engine::Stream<Unit> Fadeout(const OptionPointer& opt);
  engine::Stream<Unit> Fadein(const OptionPointer& opt);

  void OnAwake() override;

  static void Register();

 private:
  // The steps of a change, in their order.
  engine::Routine Change(engine::Observer<Unit> listener);
  engine::Routine Cover();
  engine::Routine ShowLoading();
  engine::Routine LeaveScene();
  engine::Routine EnterScene();
  engine::Routine WaitFor(engine::Stream<int> waiting);
  engine::Routine RunEndHook();
  engine::Routine HideEyeCatch();
  engine::Routine Uncover();
  void Finish();

  engine::RoutineHandle Step(engine::Routine step);
  engine::Routine LoadFirstScene();
  void ShowProgress(int percent);

  engine::Subject<OptionPointer> unloadSceneSubject_;
  engine::Subject<OptionPointer> finishChangeSceneSubject_;
  std::vector<engine::Stream<int>> sceneChangeWaitingList_;  // the last one is waited for first
  SceneChangerState state_ = SceneChangerState::NONE;
  engine::RoutineHandle step_;  // the one that the change is at
  bool isCutShort_ = false;     // by a reboot
  bool isRebooting_ = false;    // until the first scene is loaded
  OptionPointer option_;
  engine::Ref<engine::SceneObject> subPanel_;  // holds the next two
  engine::Ref<SceneLoadingManager> loading_;
  float eyeCatchStart_ = 0;
};
