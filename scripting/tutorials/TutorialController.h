#pragma once

// Runs a tutorial or a story: the steps (`steps/`) that stand on its own object, one after the
// other. Its object outlives scenes, so a tutorial can lead from home into a dungeon and back.
//
//   TutorialController::Start(2);   // plays "Tutorial#TutorialObject02"
//
// What it needs of the scenes it asks through DungeonController and HomeController. Both scenes
// have `object FilterTutorial from Tutorial/Filter` and an object "Anchor(02_Center)".

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vector.h"
#include "engine/object/SceneObject.h"
#include "foundation/json/JsonFwd.h"
#include "services/ports/TutorialState.h"

class FairyDialogManager;
class TipsDialogManager;
class TutorialBehavior;

class TutorialController : public engine::Component {
 public:
  enum class ShowCursorPosition { None = 0, Left = 1, Right = 2, Top = 3, Bottom = 4 };

  static inline const bool& isTutorial = TutorialState::isTutorial;
  static inline int32_t& tutorialNo = TutorialState::tutorialNo;
  static inline bool tutorialEvent = false;  // from one step to another that still runs
  static inline engine::Ref<engine::SceneObject> selectObject;  // the last target on the map

  // A story ends without leaving the scene: only this is called, and its object goes.
  bool isStory = false;
  std::function<void()> onStoryEnded;
  // A step has switched buttons off: all below the three anchors come back when the object goes.
  bool hasSwitchedButtons = false;

  static void Start(int32_t no);  // it runs in later frames; nothing happens while one runs
  static void StartAfterLesson(int32_t no);  // which may be at its last step
  static bool IsLessonOn();                  // until its object has gone, and cleared the screen
  static void Abandon();  // ends the lesson where it stands, since its run is over
  // Who takes a lesson at home for another time may leave it wherever he is to touch something.
  static bool MayLeave();
  static void Leave();
  static void ExitTutorial();  // ends the state; steps that still run are not stopped

  static FairyDialogManager* fairyDialog();
  static TipsDialogManager* tipsDialog();
  static engine::SceneObject* screenBarrier();
  static engine::SceneObject* dialogImage();
  static engine::SceneObject* screenFilter();

  // The barrier takes all touches. Steps nest their changes to it.
  static void PushScreenBarrierActive(bool flag);
  static void PopScreenBarrierActive();

  // Darkens and blocks all but one object, or one rectangle of the filter.
  static void ShowScreenFilter(engine::SceneObject& obj, bool hierarchySize, float sizeOffset,
                               ShowCursorPosition showCursor, ShowCursorPosition showBalloon,
                               float balloonWidth, const std::string& balloonString,
                               bool showCircle, bool touchWait);
  static void SetScreenFilterRect(engine::Rect r, engine::Vector2 ballonOffset,
                                  ShowCursorPosition cp, ShowCursorPosition bp, float stringWidth,
                                  const std::string& bString, bool sc, bool tw);
  static engine::Rect RectInFilter(engine::SceneObject& obj, bool hierarchySize, float sizeOffset);
  static void HideScreenFilter();

  // --- steps as JSON: {"tutorialBehaviors": [{"type": "TutorialWaitTime", "waitTime": 1}]} ---
  std::string json;
  // Replaces the steps by those in the text of a message code. False when it has no text.
  bool LoadJsonFromStringData(std::string_view messageCode);
  void DeserializeJson();  // adds the steps of `json`; throws when that is malformed
  void SerializeJson();
  void ClearTutorial();

  void OnAwake() override;
  engine::Routine OnStartRoutine() override;
  void OnFrame() override;
  void OnDestroy() override;

  static void Register();

 private:
  std::vector<engine::Ref<TutorialBehavior>> Steps() const;
  void AddStep(const Json& entry);
  void PlaceDevices();
  void End();

  engine::Ref<engine::SceneObject> screenBarrierOrigin, dialogImageOrigin;
  size_t tutolialCount = 0;  // the index of the present step
  bool isRunning_ = false;
};
