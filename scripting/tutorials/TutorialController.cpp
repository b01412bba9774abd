/*
 * Plays lessons and stories. Start loads a lesson's object; its start routine then enables the
 * steps on it one by one, in the order of the components, and End leads home or calls back the
 * story. Barrier, dialog image and filter belong to the scene and are shared by all controllers,
 * as are the barrier's stack and the count of running tutorials. However a run ends, OnDestroy
 * clears the screen. Steps from JSON must be added before the start routine runs, since it
 * collects them once.
 */
#include "scripting/tutorials/TutorialController.h"

#include <optional>
#include <utility>

#include "contentstore/ResourceCache.h"
#include "engine/frame/Routine.h"
#include "engine/frame/Schedule.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/fairy/tips/TipsDialogManager.h"
#include "scripting/tutorials/FilterTutorial.h"
#include "scripting/tutorials/TutorialProgress.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"
#include "services/dialogs/DialogShade.h"
#include "services/offers/FiveRocks.h"
#include "services/ports/DungeonController.h"
#include "services/ports/HomeController.h"
#include "services/ports/TitleController.h"

using engine::Ref;
using engine::SceneObject;

namespace {

// These stand in the scene, and go with it.
Ref<SceneObject> liveBarrier, liveDialogImage, liveFilter;
// Whether the barrier was active before each push that is still open, the latest at the back.
std::vector<bool> screenBarrierLIFO;
// Controllers between the beginning of their start routine and OnDestroy, stories included.
int runningTutorials = 0;
// Covers the time in which neither `lesson` nor the count shows yet that a lesson is coming.
bool isLessonLoading = false;
Ref<SceneObject> lesson;  // the last one that was started

// Adds the component if the filter's object has none; null when the scene has no such object.
FilterTutorial* Spotlight() {
  SceneObject* filter = TutorialController::screenFilter();
  return filter ? &filter->GetOrAdd<FilterTutorial>() : nullptr;
}

engine::Routine AwaitLessonAndStart(int32_t no) {
  co_await engine::Until([] { return !TutorialController::IsLessonOn(); });
  TutorialController::Start(no);
}

// The result is in the object's own coordinates. Without the hierarchy a widget goes before a
// collider, and an object with neither gives default bounds.
engine::Bounds BoundsToHighlight(SceneObject& obj, bool hierarchySize) {
  if (hierarchySize) return engine::Widget::BoundsOf(obj, obj);
  if (const auto* widget = obj.Get<engine::Widget>()) return widget->BoundsIn(obj);
  const auto* box = obj.Get<engine::BoxCollider>();
  if (!box) return {};
  return {box->centre - box->size * 0.5f, box->centre + box->size * 0.5f};
}

}  // namespace

void TutorialController::Start(int32_t no) {
  if (IsLessonOn()) return;
  // Pads a single digit as the asset names need it: 2 becomes "02", 12 stays "12".
  const std::string number = (no >= 0 && no < 10 ? "0" : "") + std::to_string(no);
  // Sets the flag and hands back the function that clears it, so that it can span the load. A
  // second Start in the meantime returns at once.
  const auto load = [] {
    isLessonLoading = true;
    return [] { isLessonLoading = false; };
  };
  const auto lessons = ResourceCache::Create("Tutorial#TutorialObject" + number).Holding(load);
  lessons.Subscribe([no](Ref<SceneObject> made) {
    // The reference and the number are set before the object is activated, so whatever runs on
    // activation already sees the new lesson.
    lesson = made;
    tutorialNo = no;
    made->SetActive(true);
    // Events count lessons from one, so lesson 2 is reported as "3". The wider type keeps the
    // addition from overflowing.
    const std::string counted = std::to_string(int64_t{no} + 1);
    FiveRocks::TrackEvent("tutorial", "start", counted, "", 1);
    if (MarloxLib::Qs::PlayerPrefs::GetBool("firstStarting", false)) {
      FiveRocks::TrackEvent("firststart", "start", counted, "", 1);
    }
  });
}

void TutorialController::StartAfterLesson(int32_t no) {
  engine::Schedule::StartForScene(AwaitLessonAndStart(no));
}

// The three parts follow each other: loading, the object that exists but may not have started, and
// a run in progress. A running story also counts, and so holds back a lesson.
bool TutorialController::IsLessonOn() { return isLessonLoading || lesson || runningTutorials > 0; }

void TutorialController::Abandon() {
  if (lesson) lesson->Destroy();
}

bool TutorialController::MayLeave() {
  // Only a lesson finished before can be left: with 3 finished, lesson 2 may be left and lesson 4
  // not. Unknown progress counts as -1, which permits none from 0 upwards.
  return lesson && Port<HomeController>::Find() &&
         Port<TutorialProgress>::Get().FinishedNo().value_or(-1) >= tutorialNo;
}

void TutorialController::Leave() {
  if (!MayLeave()) return;
  // Destroyed at once rather than later, so that OnDestroy has cleared the screen before home
  // closes its dialogs.
  lesson->DestroyNow();
  Port<HomeController>::Get().CloseDialog(true);
}

void TutorialController::ExitTutorial() {
  // If a step still follows, PlaceDevices makes a new barrier for it.
  if (liveBarrier) liveBarrier->DestroyNow();
  TutorialState::isTutorial = false;
}

void TutorialController::OnAwake() {
  // States saved by an earlier run say nothing about the barrier of this one.
  screenBarrierLIFO.clear();
  if (!Owner().Parent()) Owner().SurviveSceneLoads();
  // These two stay hidden as patterns; PlaceDevices puts copies of them into the scene.
  screenBarrierOrigin = Owner().Find("ScreenBarrier");
  dialogImageOrigin = Owner().Find("DialogImage");
  if (screenBarrierOrigin) screenBarrierOrigin->SetActive(false);
  if (dialogImageOrigin) dialogImageOrigin->SetActive(false);
}

engine::Routine TutorialController::OnStartRoutine() {
  // `isRunning_` records that this controller has raised the count, so that OnDestroy lowers it
  // exactly once.
  TutorialState::isTutorial = isRunning_ = true;
  ++runningTutorials;
  const std::vector<Ref<TutorialBehavior>> tutorialBehaviors = Steps();
  // All steps go off first, since a step that is enabled counts as the one at work. The loop below
  // switches each on in its turn.
  for (const Ref<TutorialBehavior>& step : tutorialBehaviors) step->SetEnabled(false);

  // Steps that are done at once lead on to what the player sees next.
  std::optional<DialogShade::NextAwaited> next;
  for (tutolialCount = 0; tutolialCount < tutorialBehaviors.size(); ++tutolialCount) {
    const Ref<TutorialBehavior> step = tutorialBehaviors[tutolialCount];
    // Skipped before the barrier is pushed, so that pushes and pops stay paired.
    if (!step || !step->alive) continue;
    // Repeated for each step, because a change of scene may have taken the copies with it.
    PlaceDevices();
    PushScreenBarrierActive(true);
    // A signal meant for an earlier step must not release this one.
    tutorialEvent = false;
    step->SetEnabled(true);
    // Made before the step starts and dropped if its work is still running afterwards. When the
    // work is already done, it stays until the next step replaces it, which bridges the gap
    // between the two.
    next.emplace();
    const engine::RoutineHandle work = step->StartRoutine(step->Run());
    if (work.IsRunning()) next.reset();
    // A step ends when it is destroyed, switches itself off or its routine finishes. One that only
    // switches itself off may have work that goes on beside the next step.
    co_await engine::Until([&] { return !step || !step->IsEnabled() || !work.IsRunning(); });
    if (work.How() == engine::Ending::Failed) {
      screenBarrierLIFO.clear();  // whatever it has left on the screen must not lock it
      HideScreenFilter();
    }
    // After a failure the stack is empty, and this turns the barrier off.
    PopScreenBarrierActive();
  }
  End();
}

// A game that starts anew, as after a lost connection, leaves its tutorial behind.
void TutorialController::OnFrame() {
  if (Port<TitleController>::Find()) Owner().Destroy();
}

void TutorialController::End() {
  // A lesson may end in a dungeon and has to lead back home; a story leaves the player where he
  // is.
  if (!isStory) {
    Port<DungeonController>::Get().GoToHome();
    Port<HomeController>::Get().CloseDialog(true);
  }
  ExitTutorial();
  Owner().Destroy();
  if (isStory && onStoryEnded) onStoryEnded();
}

void TutorialController::OnDestroy() {
  for (const char* anchor : {"Anchor(01_Top)", "Anchor(02_Center)", "Anchor(03_Bottom)"}) {
    if (hasSwitchedButtons)
      Util::SetComponentsEnable<engine::Button>(Util::UIFindName(anchor), true);
  }
  // A controller that never started leaves the count alone. With two running, the first to go
  // lowers it to 1 and returns here; the last brings it to 0 and clears the screen.
  if (!std::exchange(isRunning_, false) || --runningTutorials > 0) return;
  ExitTutorial();
  // Uses the reference as it is, without screenFilter(), so that no search through the scene
  // starts during destruction.
  if (liveFilter) liveFilter->SetActive(false);
  if (liveDialogImage) liveDialogImage->SetActive(false);
}

std::vector<Ref<TutorialBehavior>> TutorialController::Steps() const {
  std::vector<Ref<TutorialBehavior>> steps;
  // The order of the components is the order of play, and steps from JSON are added through the
  // same owner.
  for (Component* component : Owner().Components()) {
    if (auto* step = dynamic_cast<TutorialBehavior*>(component)) steps.emplace_back(step);
  }
  return steps;
}

// --- what the steps put on the screen ---

void TutorialController::PlaceDevices() {
  const auto place = [](Ref<SceneObject>& live, Ref<SceneObject> origin, std::string_view below) {
    // Does nothing while the copy lives or the pattern is lacking. If the parent is not in the
    // scene yet, the next step tries again.
    SceneObject* parent = live || !origin ? nullptr : Util::UIFindName(below);
    if (!parent) return;
    live = &engine::Copy(*origin, parent);
    Util::setLayer(*live, parent->layer);
  };
  place(liveBarrier, screenBarrierOrigin, "Anchor(02_Center)");
  place(liveDialogImage, dialogImageOrigin, "Panel(12_Fairy)/FairyDialogManager/Panel(Special)");
  // Set for every step, so a move made by one step does not carry over to the next.
  if (liveDialogImage) liveDialogImage->SetLocalPosition({100, -164, 0});
}

FairyDialogManager* TutorialController::fairyDialog() { return FairyDialogManager::Instance(); }
TipsDialogManager* TutorialController::tipsDialog() { return TipsDialogManager::Instance(); }
SceneObject* TutorialController::screenBarrier() { return liveBarrier.Get(); }
SceneObject* TutorialController::dialogImage() { return liveDialogImage.Get(); }

SceneObject* TutorialController::screenFilter() {
  // The reference becomes empty when its scene goes, and the filter of the new scene is then
  // looked up.
  if (!liveFilter) liveFilter = Util::UIFindName("FilterTutorial");
  return liveFilter.Get();
}

void TutorialController::PushScreenBarrierActive(bool flag) {
  if (!liveBarrier) return;
  // From a barrier that is off, pushing true and then false stores off and on; the first pop turns
  // it on again and the second off.
  screenBarrierLIFO.push_back(liveBarrier->IsActive());
  liveBarrier->SetActive(flag);
}

void TutorialController::PopScreenBarrierActive() {
  // Without a barrier the saved states belong to one that has gone, so all of them are dropped,
  // not just the last.
  if (!liveBarrier) return screenBarrierLIFO.clear();
  liveBarrier->SetActive(!screenBarrierLIFO.empty() && screenBarrierLIFO.back());
  if (!screenBarrierLIFO.empty()) screenBarrierLIFO.pop_back();
}

engine::Rect TutorialController::RectInFilter(SceneObject& obj, bool hierarchySize,
                                              float sizeOffset) {
  const SceneObject* filter = screenFilter();
  if (!filter) return {};
  const engine::Bounds own = BoundsToHighlight(obj, hierarchySize);
  // Two opposite corners go through world space into the filter, and Include puts them in order
  // even if an axis is mirrored. Corners at (10, 20) and (110, 60) with an offset of 5 give {5,
  // 15, 110, 50}.
  const engine::Vector3 corner = filter->ToLocal(obj.ToWorld(own.min));
  engine::Bounds seen{corner, corner};
  seen.Include(filter->ToLocal(obj.ToWorld(own.max)));
  return {seen.min.x - sizeOffset, seen.min.y - sizeOffset, seen.Size().x + 2 * sizeOffset,
          seen.Size().y + 2 * sizeOffset};
}

void TutorialController::ShowScreenFilter(SceneObject& obj, bool hierarchySize, float sizeOffset,
                                          ShowCursorPosition showCursor,
                                          ShowCursorPosition showBalloon, float balloonWidth,
                                          const std::string& balloonString, bool showCircle,
                                          bool touchWait) {
  SetScreenFilterRect(RectInFilter(obj, hierarchySize, sizeOffset), {}, showCursor, showBalloon,
                      balloonWidth, balloonString, showCircle, touchWait);
}

void TutorialController::SetScreenFilterRect(engine::Rect r, engine::Vector2 ballonOffset,
                                             ShowCursorPosition cp, ShowCursorPosition bp,
                                             float stringWidth, const std::string& bString, bool sc,
                                             bool tw) {
  FilterTutorial* filter = Spotlight();
  if (!filter) return;
  filter->Owner().SetActive(true);
  filter->SetHole(r, sc);
  filter->SetPointer(r, cp);
  filter->SetBalloon(r, bp, ballonOffset, stringWidth, bString, tw);
  // The skip button shows only where Leave would act, since both ask MayLeave.
  filter->SetSkip(r, MayLeave());
}

void TutorialController::HideScreenFilter() {
  if (SceneObject* filter = screenFilter()) filter->SetActive(false);
}

// --- steps as JSON ---

bool TutorialController::LoadJsonFromStringData(std::string_view messageCode) {
  std::string text = StringManager::GetString(messageCode);
  // Checked before anything is cleared, so a code without text leaves the steps and `json` as they
  // were.
  if (text.empty()) return false;
  ClearTutorial();
  json = std::move(text);
  DeserializeJson();
  return true;
}

void TutorialController::ClearTutorial() {
  // Destroyed at once, so that steps added right afterwards do not stand behind the old ones.
  // Steps() returns its own list, which the removal does not disturb.
  for (const Ref<TutorialBehavior>& step : Steps()) SceneObject::DestroyNow(*step);
}

void TutorialController::DeserializeJson() {
  // Goes by the shape and not by the key: each array at the top level is read as a list of steps,
  // and other members are skipped.
  for (const Json& list : ReadJson(json)) {
    if (!list.is_array()) continue;
    for (const Json& entry : list) AddStep(entry);
  }
}

void TutorialController::AddStep(const Json& entry) {
  const std::string type = entry.is_object() ? entry.value("type", "") : "";
  const engine::ClassInfo* kind = engine::Registry::Find(type);
  // The cast below relies on this check of the base class. An unknown type is logged and left out,
  // and the remaining entries are still added.
  if (!kind || !kind->createComponent || !kind->IsA(engine::ClassOf<TutorialBehavior>())) {
    return engine::Log::Error("There is no tutorial step of the type \"" + type + "\"");
  }
  static_cast<TutorialBehavior&>(Owner().Add(*kind)).Deserialize(entry);
}

void TutorialController::SerializeJson() {
  json = "{\"tutorialBehaviors\" : [\n";
  const std::vector<Ref<TutorialBehavior>> steps = Steps();
  for (const Ref<TutorialBehavior>& step : steps) {
    // Serialize supplies what stands between the braces. The last step goes without a comma, and
    // an empty list never gets to back().
    json += "{\n" + step->Serialize() + (step == steps.back() ? "}\n" : "},\n");
  }
  json += "]}\n";
}

void TutorialController::Register() {
  using Self = TutorialController;
  engine::Registry::Enumeration<ShowCursorPosition>("TutorialController+ShowCursorPosition")
      .Entry("None", ShowCursorPosition::None)
      .Entry("Left", ShowCursorPosition::Left)
      .Entry("Right", ShowCursorPosition::Right)
      .Entry("Top", ShowCursorPosition::Top)
      .Entry("Bottom", ShowCursorPosition::Bottom);
  // Waiting for a lesson, leaving and abandoning it are not registered here; they remain calls for
  // C++ code.
  engine::Registry::Class<Self, Component>("TutorialController")
      .ForScripts()
      .Fields<&Self::isStory, &Self::json, &Self::isTutorial, &Self::tutorialNo>()
      .Property<&Self::fairyDialog>("fairyDialog")
      .Property<&Self::tipsDialog>("tipsDialog")
      .Operations<&Self::Start, &Self::ExitTutorial, &Self::LoadJsonFromStringData,
                  &Self::ClearTutorial, &Self::DeserializeJson, &Self::SerializeJson>();
}
