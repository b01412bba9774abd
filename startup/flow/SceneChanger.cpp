/*
 * Runs a scene change as a chain of routines: cover the screen, show the loading panel, pass
 * through an empty scene, load the next one, wait for its preparations, run the script hook and
 * uncover. ChangeScene sets up the shared option and state, and Change then starts the stages
 * through Step, which remembers the running one so that Reboot can stop it. After such a stop the
 * later stages are skipped, but the screen is still uncovered and the change still finishes. The
 * progress bar gives its first half to loading and its second to the preparations.
 */
#include "startup/flow/SceneChanger.h"

#include <cmath>

#include "contentstore/Cfs.h"
#include "contentstore/ResourceCache.h"
#include "engine/frame/Callback.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Widget.h"
#include "foundation/Configure.h"
#include "foundation/scene/SceneNames.h"
#include "scripting/host/ScriptMachine.h"
#include "services/ports/DungeonController.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/AnimationExtension.h"
#include "webapi/WebApiManager.h"

using engine::Clock;
using engine::Keep;
using engine::NextFrame;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Scenes;
using engine::Stream;
using engine::Unit;

namespace {

constexpr const char* kEmptyScene = "99_Dummy";
constexpr float kFadeSeconds = 0.3f;

void LetHooksRun(bool run) {
  if (ScriptMachine* host = ScriptMachine::Instance()) host->IsUpdateReady = run;
}

// An effect without such an animation ends at once.
Stream<Unit> Play(SceneObject& effect, const char* clip) {
  effect.GetOrAdd<engine::ClipPlayer>().Play(clip);
  return effect.GetOrAdd<AnimationExtension>().Finished();
}

Stream<engine::Value> EndHook(SceneChanger* changer, const SceneChanger::OptionPointer& option) {
  return ScriptMachine::ExecuteThreadWithFunctionName("Hooks.EndSceneChange", {changer, option});
}

}  // namespace

void SceneChanger::OnAwake() {
  ScnImortalSingleton::OnAwake();
  if (Instance() == this) Owner().SurviveSceneLoads();
}

Stream<Unit> SceneChanger::ChangeScene(std::string sceneName, OptionPointer sceneChangeOption) {
  if (state_ != SceneChangerState::NONE || isRebooting_) return engine::Done();
  // Finish completes the subject, so each change needs a fresh one; whoever took
  // OnFinishChangeScene before this call still holds the old one.
  finishChangeSceneSubject_ = {};
  state_ = SceneChangerState::PROCESSING;
  isCutShort_ = false;
  option_ = sceneChangeOption ? sceneChangeOption : std::make_shared<SceneChangerOption>();
  option_->NextSceneName = std::move(sceneName);
  option_->PrevSceneName = Scenes::CurrentName();
  // The state is already PROCESSING here, but only a subscription starts the routine that sets it
  // back, so the stream must be subscribed to, and just once.
  return Stream<Unit>::From([self = Ref(this)](const engine::Observer<Unit>& listener) {
    self->StartRoutine(self->Change(listener));
  });
}

void SceneChanger::AddSceneChangeWaiting(Stream<int> waiting) {
  sceneChangeWaitingList_.push_back(std::move(waiting));
}

// Each step is a routine of its own. One that fails is logged and ends alone: the player must get
// to the next scene in any case.
Routine SceneChanger::Change(engine::Observer<Unit> listener) {
  const bool hasEyeCatch = !option_->NoEyeCatch;
  LetHooksRun(false);
  co_await Step(Cover());
  if (hasEyeCatch) co_await Step(ShowLoading());
  co_await Step(LeaveScene());
  co_await Step(EnterScene());
  // Checked anew after each wait, so streams added meanwhile are waited for as well. After a
  // reboot the loop still empties the list, as Step then starts nothing.
  while (!sceneChangeWaitingList_.empty()) {
    const Stream<int> last = sceneChangeWaitingList_.back();
    sceneChangeWaitingList_.pop_back();
    co_await Step(WaitFor(last));
  }
  if (hasEyeCatch) co_await Step(RunEndHook());
  if (hasEyeCatch) co_await Step(HideEyeCatch());
  if (subPanel_) subPanel_->Destroy();
  // Not a Step, so it also runs after a reboot has cut the change short; otherwise the cover would
  // stay on the screen.
  co_await StartRoutine(Uncover());
  Finish();
  // Told after Finish has set the state to NONE, so a subscriber can start the next change right
  // here.
  listener.Next({});
  listener.Complete();
}

engine::RoutineHandle SceneChanger::Step(Routine step) {
  // Once cut short, the new routine is dropped unstarted and the caller gets the handle that
  // Reboot stopped, so Change runs on to its end.
  if (!isCutShort_) step_ = StartRoutine(std::move(step));
  return step_;
}

Routine SceneChanger::Cover() {
  subPanel_ = SceneObject::Create("SceneChangerSubPanel", &Panel->Owner());
  subPanel_->Add<engine::Widget>().SetAlpha(0);
  co_await engine::EndOf(Fadeout(option_));
}

// The cache gives nothing when it is emptied meanwhile.
Routine SceneChanger::ShowLoading() {
  const auto panel = co_await engine::FirstOf(ResourceCache::Create("SceneLoading"));
  panel.value()->SetParent(subPanel_.Get(), Keep::LocalValues);
  loading_ = panel.value()->Get<SceneLoadingManager>();
  engine::Tween::Begin<engine::AlphaTween>(*subPanel_, kFadeSeconds, 1);
}

Routine SceneChanger::LeaveScene() {
  // Emitted before the empty scene replaces the old one, so listeners can still reach the old
  // scene's objects.
  unloadSceneSubject_.Emit(option_);
  SoundManager::ChangeScene(option_->NextSceneName);
  Scenes::LoadAtOnce(kEmptyScene);
  Camera->SetActive(true);
  co_await NextFrame();
  ResourceCache::ReleaseAll(0);
  eyeCatchStart_ = Clock::Time();
  if (option_->NoEyeCatch) co_return;
  const auto eyeCatch = co_await engine::FirstOf(ResourceCache::Create("EyeCatchVorn"));
  eyeCatch.value()->SetParent(subPanel_.Get(), Keep::LocalValues);
}

Routine SceneChanger::EnterScene() {
  const engine::RoutineHandle load = Scenes::Load(option_->NextSceneName);
  while (load.IsRunning()) {
    // Loading fills the first half of the bar: a progress of 0.5 shows 25.
    ShowProgress(static_cast<int>(std::nearbyint(Scenes::Progress() * 50)));
    co_await NextFrame();
  }
}

Routine SceneChanger::WaitFor(Stream<int> waiting) {
  const auto show = [this](int percent) {
    // Preparations fill the second half: 0 shows 50, 40 shows 70 and 100 shows 100.
    ShowProgress(percent / 2 + 50);
    return percent;
  };
  co_await engine::EndOf(waiting.Map(show));
}

Routine SceneChanger::RunEndHook() {
  ShowProgress(100);
  co_await engine::EndOf(EndHook(this, option_));
}

Routine SceneChanger::HideEyeCatch() {
  // Counted from the departure, not from the end of loading. With a start at 10 and a minimum of
  // 2, a load that ends at 11 waits until 12, and one that ends at 15 does not wait at all.
  const float end = eyeCatchStart_ + Configure::GetFloat("MinEyecatchWait", 0);
  while (Clock::Time() < end) co_await NextFrame();
  engine::Tween::Begin<engine::AlphaTween>(*subPanel_, kFadeSeconds, 0);
  co_await engine::Seconds(kFadeSeconds);
}

Routine SceneChanger::Uncover() {
  Camera->SetActive(false);
  if (option_->EffectObject) co_await engine::EndOf(Fadein(option_));
}

void SceneChanger::Finish() {
  // The state is still PROCESSING for these listeners, so a ChangeScene from one of them starts
  // nothing.
  finishChangeSceneSubject_.Emit(option_);
  finishChangeSceneSubject_.Complete();
  LetHooksRun(true);
  state_ = SceneChangerState::NONE;
}

void SceneChanger::ShowProgress(int percent) {
  if (loading_) loading_->Progress = percent;
}

Stream<Unit> SceneChanger::Fadeout(const OptionPointer& opt) {
  const auto play = [panel = Panel, opt](Ref<SceneObject> effect) {
    opt->EffectObject = effect;
    effect->SetParent(&panel->Owner(), Keep::LocalValues);
    return Play(*effect, "Fadeout");
  };
  return ResourceCache::Create(opt->EffectName).Then(play);
}

Stream<Unit> SceneChanger::Fadein(const OptionPointer& opt) {
  return Play(*opt->EffectObject, "Fadein").Map([opt](Unit ended) {
    opt->EffectObject->Destroy();
    return ended;
  });
}

// A change that is under way only uncovers the screen: it must neither lead away from the first
// scene nor wait for what the scene that is gone was preparing.
void SceneChanger::Reboot() {
  // Set before anything else: isRebooting_ holds off new changes until LoadFirstScene clears it,
  // and isCutShort_ keeps Change from starting further steps once the present one is stopped.
  isRebooting_ = isCutShort_ = true;
  engine::Guarded("leaving a run", &Owner(),
                  [] { Port<DungeonController>::Get().ExitApplication(); });
  step_.Stop();
  SoundManager::ChangeScene(scenes::kStart);
  WebApiManager::Clear();
  SoundManager::StopBGM(0);
  Scenes::LoadAtOnce(kEmptyScene);
  if (_G::Cfs) _G::Cfs->CancelDownload();
  StartRoutine(LoadFirstScene());
}

Routine SceneChanger::LoadFirstScene() {
  for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
  // Cleared before the load, so that this flag does not block a change that the first scene asks
  // for while it starts.
  isRebooting_ = false;
  Scenes::LoadAtOnce(scenes::kStart);
}

// The hook at the end of a change hands these to the scripts.
void SceneChanger::Register() {
  engine::Registry::Class<SceneChangerOption>("SceneChangerOption")
      .ForScripts()
      .Constructor<>()
      .Fields<&SceneChangerOption::EffectName, &SceneChangerOption::NoEyeCatch,
              &SceneChangerOption::PrevSceneName, &SceneChangerOption::NextSceneName,
              &SceneChangerOption::EffectObject>();
  engine::Registry::Enumeration<SceneChangerState>("SceneChangerState")
      .ForScripts()
      .Entry("NONE", SceneChangerState::NONE)
      .Entry("PROCESSING", SceneChangerState::PROCESSING);
  engine::Registry::Class<SceneChanger, engine::Component>("SceneChanger")
      .ForScripts()
      .Fields<&SceneChanger::Panel, &SceneChanger::Camera>()
      .Property<&SceneChanger::Instance>("Instance")
      .Property<&SceneChanger::State>("State")
      .Property<&SceneChanger::Option>("Option")
      .Property<&SceneChanger::OnUnloadScene>("OnUnloadScene")
      .Property<&SceneChanger::OnFinishChangeScene>("OnFinishChangeScene")
      .Operations<&SceneChanger::ChangeScene, &SceneChanger::AddSceneChangeWaiting,
                  &SceneChanger::Reboot>();
}
