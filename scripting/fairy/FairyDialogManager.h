#pragma once

// The fairy's dialogues: scripts of text lines with bracketed tags (content/DIALOGUES.md), played
// over the present screen with a balloon, portraits, choices, sounds and fades.
//
//   fairy->ClearMessage();
//   fairy->AddMessage("[PTN:2]Welcome back!");
//   fairy->PlayAs({});
//   co_await Until([&] { return !fairy->IsRunning; });
//
// A scene has one, from `object Panel(12_Fairy) from FairyDialog/FairyPanel`. Its object is shown
// exactly while it plays. `script/` reads the lines, `stage/` knows the portraits.

#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Routine.h"
#include "foundation/scene/Singletons.h"
#include "scripting/fairy/script/FairyDialogMacroData.h"
#include "scripting/fairy/script/FairyDialogScriptData.h"
#include "scripting/fairy/script/FairyDialogSelectData.h"
#include "scripting/fairy/stage/FairyDialogResourceData.h"
#include "scripting/fairy/stage/FairyDialogStageData.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

class FairyDialogManagerSelect;
class QwidTEXT;
class TipsDialogManager;
enum class FairyCommand;

class FairyDialogManager : public ScnSingletonByName<FairyDialogManager> {
 public:
  using Data = FairyDialogTextData::Data;
  using MessageData = FairyDialogTextData::MessageData;
  using Object = engine::Ref<engine::SceneObject>;

  // --- set by the layout ---
  engine::Ref<TipsDialogManager> tipsDialog;  // none: that of the scene
  Object inputObject, serifObject, rewardObject, avatorContainerObject;
  engine::Ref<QwidTEXT> textEngineObject;
  Object fadeBackObject, fadeObject, sceneBackImageObject, serifBackImageObject;
  engine::Ref<engine::Sprite> serifBackImageSprite;
  Object nextCursorObject, autoSkipMarkObject;
  engine::Ref<engine::Label> labelSkipGuide;
  Object closeButtonObject, arrowObject;
  engine::Ref<FairyDialogManagerSelect> dialogObject;
  float LongPressTime = 0.3f;
  float AutoSkipTime = 1;
  float TransitionTime = 0.5f;
  std::string defalutMessage;  // runs before every script that does not say [NOUSEDEFAULT]
  Object Panel_Back, Panel_BG, Panel_Chara, Panel_Front;

  // --- modes; they stay from one script to the next ---
  bool IsTouchMode = true;      // a tap advances
  bool IsTurboMode = true;      // a long press runs fast
  bool IsAutoSkipMode = false;  // a drag switches the texts to advance by themselves
  bool IsCloseButtonMode = false;
  bool IsAutoCloseMode = false;  // the end of the script needs no further tap
  bool IsTutorial = true;        // otherwise closing tells the home scene that a story has ended
  bool IsOpenTutorial = false;   // closing opens the list of tutorials
  bool IsRunning = false;

  // --- filling ---
  void ClearMessage();  // before each script
  void ResetMessage();  // forgets macros, places and speed as well
  void AddMessage(std::string_view message);
  void AddMessage(int lineCount, std::string_view message);  // a comment takes no line number
  void PreLoadAsset(const MessageData& messageData);
  void SetDefaltParam(const std::string& message) { defalutMessage = message; }
  // Replaces the script and plays it in the usual way.
  void Say(const std::vector<std::string>& messages, bool isFade = true);

  // --- playing; without a line it closes at once ---
  struct Manner {  // taps go on in any case
    bool closesItself = true;
    bool hasCloseButton = true;
    bool canBeHurried = true;  // by a long press
    bool fades = true;
  };
  void PlayAs(const Manner& manner);
  void Play(bool is_auto_close, bool is_close_button, bool is_touch, bool is_turbo,
            bool is_auto_skip, bool is_fade);
  void Play(bool is_fade);
  void SetMode(bool is_auto_close, bool is_close_button, bool is_touch, bool is_turbo,
               bool is_auto_skip);
  void AdvanceByItself();  // from now on, and at the end it closes
  void ForceClose();
  // Before a run is saved: records the music that the script will have left.
  void StateSaveCloseing();
  int NowStringNo() const { return fairyDialogScript.LineNo(); }
  bool IsEndScript() const;

  // --- input ---
  void OnPress();
  void OnRelease();
  void OnTap() { OnRelease(); }
  void OnDrag();
  void CancelInput();
  void OnPressClose();
  void OnButton(int buttonNo);

  // --- text, balloon and sound ---
  void SetMessageSpeed(std::string_view param);
  void SetSerifBalloon(std::string_view param);
  void SetSerifBalloonEx(std::string_view command, std::string_view param);
  void CloseSerifBalloon();
  void SetSoundSqueeze(std::string_view param);
  void SetBGM(std::string_view param);
  void SetSoundStop();
  void SetWaitSound(const std::string& param) { scriptWaitSoundName = param; }
  void SetSerifSound(std::string_view param);
  bool SetSoundEffect(std::string_view command, std::string_view param);

  // --- portraits; with `forceNextFlag` a move is over at once, and true means that one began ---
  void SetAvator(const std::string& key);
  void ActiveAvator(const std::string& key, const std::string& param, std::string_view truefalse);
  void SetAvatorShader(const std::string& key, std::string_view param);
  void SetAvatorDepth(const std::string& key);
  void AvatorMoveEx(const std::string& key, std::string_view param);
  int SetAvatorOut(const std::string& key);  // returns the layer that it stood on
  bool ResetAvatorPosition(int layer, bool forceNextFlag);
  bool ResetAvatorPosition(const std::string& leavingKey, bool forceNextFlag);
  bool SetCutIn(const std::string& key, std::string_view direction, bool forceNextFlag);
  bool SetCutOut(const std::string& key, std::string_view direction, bool forceNextFlag);
  bool SetAvatorTransition(const std::string& key, const std::string& name, bool forceNextFlag);
  // Accepted from scripts, and without effect.
  bool SetAvatorAnimation(const std::string&, const std::string&, bool) { return false; }
  bool SetBGTransition(const std::string&, const std::string&, bool) { return false; }
  void OnFinishTransition() {}
  void FinishEventTime(float time);

  // --- fades and backgrounds ---
  void SetFade(std::string_view colour, std::string_view alpha);
  void CloseFade();
  void SetBG(const std::string& key);
  void ActiveBG(const std::string& key, std::string_view truefalse);

  static std::string GetScenelingPath(engine::SceneObject& obj) { return "/" + obj.PathName(); }

  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

  static void Register();

 private:
  enum class Next { Command, Frame };  // what comes after a command
  struct Balloon;

  void PreBuildCommand();
  bool IsWaiting();
  bool FastForward();
  bool IsTextHolding(bool tapped, bool forced);
  bool IsTextComplete() const;
  bool IsChoosing() const;
  void SetShown(bool shown);
  void CloseScript();
  static void KeepMusicForContinue(std::string_view name);

  Next Execute(const Data& data, bool forced);
  Next ExecuteOnStage(FairyCommand command, const Data& data, bool forced);
  Next CutIn(const Data& data, bool forced);
  Next CutOut(const Data& data, bool forced);
  void Switch(const std::string& key, bool on);
  Next WaitIf(bool moving);
  void ShowText(const Data& data);
  void OpenTips(std::string_view text);
  bool OpenChoice(const Data& header);
  void ExecuteSound(const Data& data);
  void ShowArrow(std::string_view place);
  void SetLoginBonusLayout(bool on);
  void ShowBalloon(const Balloon& balloon);

  void ClearStage();
  engine::SceneObject* Avatar(const std::string& key) const;
  engine::Vector3 PlaceOf(const std::string& key) const;
  void MoveAvatar(engine::SceneObject& avatar, engine::Vector3 to, float seconds);
  bool ResetAvatorPosition(const FairyDialogStageData::Positions& positions, int layer,
                           bool forceNextFlag);
  engine::Routine TransFade(float fromAlpha, float toAlpha, float interval);

  FairyDialogResourceData fairyDialogResource;
  FairyDialogTextData fairyDialogText;
  FairyDialogMacroData fairyDialogMacro;
  FairyDialogScriptData fairyDialogScript;
  FairyDialogSelectData fairyDialogSelect;
  FairyDialogStageData fairyDialogStage;

  bool useDefaultMessage = false;
  int messageSpeed = 2;
  int ballonLineNo = -1;
  int basePanelDepth = 540;
  bool serifSoundFlag = true;

  float pressStartTime = 0;  // when the press becomes a long one
  bool pressFlag = false;
  bool pressLockFlag = false;  // it has run fast, so its end is no tap
  bool touchFlag = false;
  bool autoSkipFlag = false;

  bool pauseFlag = false;  // the whole text stands there
  float pauseEndTimer = 0;
  float scriptWaitTime = 0;
  float finishEventTime = 0;
  bool commandWaitFlag = false;
  bool commandWaitThroughFlag = false;  // the next pause of a text is passed over
  bool commandFadeWaitFlag = false;
  std::string scriptWaitSoundName;
  engine::RoutineHandle fading_;
};
