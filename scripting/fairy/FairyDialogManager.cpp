// From the first line to closing: the frame step, its waits, and the player's input.

#include "scripting/fairy/FairyDialogManager.h"

#include <algorithm>
#include <utility>

#include "engine/layout/Copy.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "scripting/fairy/FairyDialogManagerSelect.h"
#include "scripting/fairy/tips/TipsDialogManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/DialogShade.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"
#include "services/text/QwidTEXT.h"
#include "services/widgets/Parts.h"

using engine::Clock;

namespace {

// While there is the button, the back key does what it does, and reaches nothing behind the fairy.
void ShowSkip(FairyDialogManager& fairy, bool shown) {
  fairy.closeButtonObject->SetActive(shown);
  // The old entry goes first in either case, so repeated calls do not pile up entries for the same
  // fairy.
  AndroidBackKeyManager::PopForce(fairy.Owner());
  if (shown) AndroidBackKeyManager::PushForce(fairy.Owner(), "OnPressClose");
}

std::vector<std::string> MusicIn(const std::vector<FairyDialogManager::Data>& commands) {
  std::vector<std::string> names;
  for (const FairyDialogManager::Data& data : commands) {
    // The names keep the order of the script, so a caller that sets them one by one ends with the
    // last.
    if (data.target == "SE" && data.command == "BGM") names.push_back(data.param);
  }
  return names;
}

// A story's last background clears over what comes into sight behind it, and her shade stays for
// what may follow her words.
void LeaveToFade(const FairyDialogManager& fairy) {
  constexpr float kSeconds = 0.4f;
  const engine::SceneObject* dialogue = fairy.Owner().Parent();
  // What remains visible is hung above the dialogue's parent, because SetShown hides that parent
  // too. Without such a place nothing is left to fade.
  if (!dialogue || !dialogue->Parent()) return;
  if (fairy.sceneBackImageObject->IsShown() && !fairy.sceneBackImageObject->Children().empty()) {
    // A copy fades out and destroys itself after 0.4 s, while the original can be hidden at once.
    // The background goes before the shade: if one is showing, no dusk is left.
    engine::SceneObject& rest = engine::Copy(*fairy.Panel_BG, dialogue->Parent());
    engine::Tween::Begin<engine::AlphaTween>(rest, kSeconds, 0);
    rest.DestroyAfter(kSeconds);
  } else if (fairy.fadeBackObject->IsShown()) {
    DialogShade::LeaveDusk(parts::Part<engine::Widget>(*fairy.fadeBackObject),
                           parts::Part<engine::Panel>(*fairy.Panel_Back), *dialogue->Parent());
  }
}

}  // namespace

void FairyDialogManager::ClearMessage() {
  fairyDialogText.Clear();
  textEngineObject->SetText("");
  // A script can refuse the default message for itself, so the permission is renewed for the next
  // one.
  useDefaultMessage = true;
  SetLoginBonusLayout(false);
  if (rewardObject) rewardObject->SetActive(false);
}

void FairyDialogManager::ResetMessage() {
  ClearMessage();
  fairyDialogMacro.Clear();
  fairyDialogStage.Clear();
  ClearStage();
  serifSoundFlag = true;
  messageSpeed = 3;
  scriptWaitTime = 0;
  scriptWaitSoundName.clear();
}

void FairyDialogManager::AddMessage(std::string_view message) {
  // The comment still counts as a line here, unlike in the overload with a line count, which drops
  // it before it gets this far.
  if (FairyDialogTextData::IsComment(message)) return fairyDialogText.NextLine();
  PreLoadAsset(fairyDialogText.Add(FairyDialogTextData::Cleaned(message)));
}

void FairyDialogManager::AddMessage(int /*lineCount*/, std::string_view message) {
  if (!FairyDialogTextData::IsComment(message)) AddMessage(message);
}

// Registers the assets while the script is being filled, so that OnFrame can load them and hold
// the script until the required ones are there.
void FairyDialogManager::PreLoadAsset(const MessageData& messageData) {
  for (const Data& data : messageData.data) {
    if (data.command == "ASSET") fairyDialogResource.Add(data.target, data.param);
  }
}

void FairyDialogManager::PreBuildCommand() {
  const bool allowsPrologue = fairyDialogScript.Build(fairyDialogText, fairyDialogMacro);
  if (!allowsPrologue || !useDefaultMessage || defalutMessage.empty()) return;
  // Added only after Build has taken the script itself, and then put in front by Prepend. Added
  // earlier, it would be built in as the script's last line.
  AddMessage(0, defalutMessage);
  fairyDialogScript.Prepend(fairyDialogText);
}

void FairyDialogManager::SetMode(bool is_auto_close, bool is_close_button, bool is_touch,
                                 bool is_turbo, bool is_auto_skip) {
  IsAutoCloseMode = is_auto_close;
  IsCloseButtonMode = is_close_button;
  IsTouchMode = is_touch;
  IsTurboMode = is_turbo;
  IsAutoSkipMode = is_auto_skip;
}

void FairyDialogManager::Play(bool is_auto_close, bool is_close_button, bool is_touch,
                              bool is_turbo, bool is_auto_skip, bool is_fade) {
  SetMode(is_auto_close, is_close_button, is_touch, is_turbo, is_auto_skip);
  Play(is_fade);
}

void FairyDialogManager::PlayAs(const Manner& manner) {
  // Taps are always allowed this way, and switching by a drag is always off, whatever the modes
  // were before.
  Play(manner.closesItself, manner.hasCloseButton, true, manner.canBeHurried, false, manner.fades);
}

void FairyDialogManager::Play(bool is_fade) {
  // An empty script goes through the full closing, so the home scene is told of its end like that
  // of any other.
  if (fairyDialogText.IsEnpty()) return ForceClose();
  inputObject->SetActive(true);
  serifObject->SetActive(true);
  fadeBackObject->SetActive(is_fade);
  labelSkipGuide->Owner().SetActive(IsTurboMode);
  ShowSkip(*this, IsCloseButtonMode);
  nextCursorObject->SetActive(false);
  arrowObject->SetActive(false);
  dialogObject->Close();
  PreBuildCommand();

  // Waits left over from an earlier script are dropped, or the new one would start out held.
  finishEventTime = scriptWaitTime = 0;
  scriptWaitSoundName.clear();
  // No balloon has been set yet, so the first text does not take over the look of the last script.
  ballonLineNo = -1;
  pauseFlag = commandWaitFlag = false;
  IsRunning = true;
  SetShown(true);
}

void FairyDialogManager::Say(const std::vector<std::string>& messages, bool isFade) {
  ClearMessage();
  for (const std::string& message : messages) AddMessage(message);
  PlayAs({.fades = isFade});
}

// To be called once the dialogue is shown, since OnEnable clears autoSkipFlag. IsAutoCloseMode is
// a mode and remains for later scripts.
void FairyDialogManager::AdvanceByItself() {
  IsAutoCloseMode = autoSkipFlag = true;
  autoSkipMarkObject->SetActive(true);
}

void FairyDialogManager::SetShown(bool shown) {
  Owner().SetActive(shown);
  // The parent is switched as well, which is why LeaveToFade hangs its remains one level higher.
  if (Owner().Parent()) Owner().Parent()->SetActive(shown);
}

void FairyDialogManager::OnEnable() {
  commandWaitFlag = commandWaitThroughFlag = pressLockFlag = autoSkipFlag = false;
  CancelInput();
  autoSkipMarkObject->SetActive(false);

  const auto* parent = Owner().Parent() ? Owner().Parent()->Get<engine::Panel>() : nullptr;
  if (!parent) return engine::Log::Write("FairyDialogManager Parent UIPanel Not Found !");
  // The four panels are stacked relative to the parent: at a depth of 540 they get 541, 543, 545
  // and 577, with the front panel well above the portraits.
  basePanelDepth = parent->Depth();
  const std::pair<Object, int> panels[] = {
      {Panel_Back, 1}, {Panel_BG, 3}, {Panel_Chara, 5}, {Panel_Front, 37}};
  for (const auto& [panel, above] : panels) {
    panel->GetOrAdd<engine::Panel>().SetDepth(basePanelDepth + above);
  }
}

void FairyDialogManager::OnFrame() {
  // The tap is used up in every frame, even one that is spent waiting or loading. It is not saved
  // for the text that comes afterwards.
  const bool tapped = std::exchange(touchFlag, false) && IsTouchMode;
  fairyDialogResource.StepLoading();
  // IsWaiting stands last because it counts time down. While a download is due or nothing is
  // running, the waits do not advance.
  if (fairyDialogResource.IsMustDownload() || !IsRunning || IsWaiting()) return;

  const bool forced = FastForward();
  // The flag holds for one pass: the text standing there is not waited for, and the next one is
  // again.
  if (!std::exchange(commandWaitThroughFlag, false) && IsTextHolding(tapped, forced)) return;
  if (IsEndScript()) {
    // The last text stays until a tap, unless the script closes by itself.
    if (IsAutoCloseMode || tapped) ForceClose();
    return;
  }
  // A loop that shows nothing gets one round per frame, so that the player can still close it.
  for (size_t left = fairyDialogScript.Commands().size(); left > 0; --left) {
    const Data* next = fairyDialogScript.Get();
    // Works on a copy, because a command may close or change the script that the pointer leads
    // into.
    if (!next || Execute(Data(*next), forced) == Next::Frame) return;
  }
  // The whole round has passed without a command that ends the frame, so the script may be
  // looping. The button gives the player a way out even if the script was started without one.
  if (!fairyDialogScript.IsEnd()) ShowSkip(*this, true);
}

// Checks every reason to hold the script apart from the text itself. A wait that has run out also
// sets commandWaitThroughFlag, so that the player need not tap for a text that has already stood
// for that time.
bool FairyDialogManager::IsWaiting() {
  if (scriptWaitTime > 0) {
    scriptWaitTime -= Clock::DeltaTime();
    if (scriptWaitTime > 0) return true;
    pauseFlag = false;
    commandWaitThroughFlag = true;
  }
  // Unlike scriptWaitTime, which is the time remaining, this is a moment on the clock, with 0 for
  // none.
  if (finishEventTime != 0 && finishEventTime < Clock::Time()) {
    finishEventTime = 0;
    commandWaitFlag = false;
    commandWaitThroughFlag = true;
  }
  if (commandWaitFlag || IsChoosing() || commandFadeWaitFlag) return true;
  if (!scriptWaitSoundName.empty() && SoundManager::IsPlay(scriptWaitSoundName)) return true;
  // The name is forgotten once the sound has ended, so playing it again later does not hold the
  // script.
  scriptWaitSoundName.clear();
  return false;
}

bool FairyDialogManager::FastForward() {
  // OnPress has put pressStartTime into the future, so a press counts as long only after
  // LongPressTime.
  if (!pressFlag || !IsTurboMode || Clock::Time() <= pressStartTime) return false;
  if (!IsTextComplete()) {
    pressLockFlag = true;
    textEngineObject->ViewAll();
    // Gives the revealed text half of AutoSkipTime to be read. With the default times, a press at
    // 10.0 s reveals the text just after 10.3 s and goes on just after 10.8 s.
    pressStartTime = Clock::Time() + AutoSkipTime * 0.5f;
  }
  return true;
}

// A text is revealed, and then stands there until the player, or the time, goes on.
bool FairyDialogManager::IsTextHolding(bool tapped, bool forced) {
  if (!textEngineObject->Text().empty()) {
    if (!IsTextComplete()) {
      // A tap during the reveal just completes the text. Because pauseFlag is cleared, the check
      // below still holds for this frame, so the same tap does not also advance.
      if (!tapped) return true;
      textEngineObject->ViewAll();
      pauseFlag = false;
    }
    if (IsAutoCloseMode) nextCursorObject->SetActive(true);
    // The first frame with the whole text starts the timer and holds. After a long press the timer
    // is 0, so with automatic advance the text goes on in the next frame.
    if (!std::exchange(pauseFlag, true)) {
      pauseEndTimer = forced ? 0 : AutoSkipTime;
      return true;
    }
  } else if (!pauseFlag) {
    return false;
  }
  // With automatic advance the timer alone decides, and a tap does not shorten it. The comparison
  // is true as long as time remains.
  if (autoSkipFlag) return (pauseEndTimer -= Clock::DeltaTime()) > 0;
  // A long press advances only where taps are allowed too.
  return !tapped && !(forced && IsTouchMode);
}

bool FairyDialogManager::IsTextComplete() const {
  // No text counts as complete, so a script that ends without one can still close.
  return textEngineObject->Text().empty() || textEngineObject->IsEnded();
}

bool FairyDialogManager::IsEndScript() const {
  return IsTextComplete() && fairyDialogScript.IsEnd();
}

bool FairyDialogManager::IsChoosing() const { return dialogObject->IsActive(); }

void FairyDialogManager::FinishEventTime(float time) {
  // The latest moment wins: after 12.0, a call with 11.5 changes nothing, and the script waits for
  // the longest of several moves.
  finishEventTime = std::max(finishEventTime, time);
}

void FairyDialogManager::ForceClose() {
  CloseSerifBalloon();
  CloseScript();
  // Must come before SetShown, since it looks at what is still shown.
  LeaveToFade(*this);
  SetShown(false);
  IsRunning = false;

  // The home scene is told last, when the dialogue is hidden and no longer running, so that
  // nothing here undoes what it starts in answer.
  HomeController& home = Port<HomeController>::Get();
  if (!IsTutorial) {
    home.SetFairyEndStory();
  } else if (IsOpenTutorial) {
    home.OpenTutorialSelect(true);
  }
}

// Cleans up when the object is switched off by other means than ForceClose. After ForceClose the
// rest of the script has been taken already, so no music is set a second time.
void FairyDialogManager::OnDisable() {
  AndroidBackKeyManager::PopForce(Owner());
  CloseScript();
  fairyDialogResource.KeepFairy();
  ClearStage();
  IsRunning = false;
}

// The music is left as the whole script would have left it.
void FairyDialogManager::CloseScript() {
  // Every remaining piece is started in turn, and the last one stays. SetBGM also records it for a
  // continued run in the dungeon.
  for (const std::string& music : MusicIn(fairyDialogScript.TakeRest())) SetBGM(music);
  SoundManager::ResetSqueeze();
  CloseFade();
}

void FairyDialogManager::StateSaveCloseing() {
  // TakeRest uses up the script it is called on, so it gets a copy. The music is recorded without
  // being played.
  FairyDialogScriptData ahead = fairyDialogScript;  // the player may come back and hear the rest
  for (const std::string& music : MusicIn(ahead.TakeRest())) KeepMusicForContinue(music);
}

void FairyDialogManager::OnPress() {
  pressLockFlag = touchFlag = false;
  // A press made while a choice is open belongs to the choice, and neither advances nor hurries
  // the text.
  pressFlag = !IsChoosing();
  pressStartTime = Clock::Time() + LongPressTime;
}

void FairyDialogManager::OnRelease() {
  // The release is a tap only if its press was not cancelled and has not already hurried a text.
  // OnFrame picks it up from touchFlag.
  if (pressFlag && !pressLockFlag && !IsChoosing()) touchFlag = true;
  pressFlag = false;
}

// Without pressFlag, the release that still follows is no tap.
void FairyDialogManager::CancelInput() { pressFlag = touchFlag = false; }

void FairyDialogManager::OnDrag() {
  // A drag is told for every move of the finger, and switches only once.
  if (!IsAutoSkipMode || !pressFlag) return;
  // Clears pressFlag, so the further drag calls of this press return above.
  CancelInput();
  autoSkipFlag = !autoSkipFlag;
  autoSkipMarkObject->SetActive(autoSkipFlag);
}

void FairyDialogManager::OnPressClose() {
  CancelInput();
  // An open choice has to be answered before the dialogue can be closed this way.
  if (!IsChoosing()) ForceClose();
}

void FairyDialogManager::OnButton(int buttonNo) {
  if (!IsChoosing() || !fairyDialogSelect.IsData(buttonNo)) return;
  CancelInput();
  dialogObject->Close();
  fairyDialogScript.Jump(fairyDialogSelect.GetLabel(buttonNo));
  // The text that stood above the choice needs no further tap, and the script goes on from the
  // label.
  commandWaitThroughFlag = true;
}

// Makes the fields known to layouts and the operations to scripts by name. AddMessage and Play
// have overloads, so each of theirs is picked by its parameter types.
void FairyDialogManager::Register() {
  using engine::Taking;
  using Self = FairyDialogManager;
  engine::Registry::Class<Self, Component>("FairyDialogManager")
      .ForScripts()
      .Fields<&Self::tipsDialog, &Self::inputObject, &Self::serifObject, &Self::rewardObject,
              &Self::avatorContainerObject, &Self::textEngineObject, &Self::fadeBackObject,
              &Self::fadeObject, &Self::sceneBackImageObject, &Self::serifBackImageObject,
              &Self::serifBackImageSprite, &Self::nextCursorObject, &Self::autoSkipMarkObject,
              &Self::labelSkipGuide, &Self::closeButtonObject, &Self::arrowObject,
              &Self::dialogObject, &Self::LongPressTime, &Self::AutoSkipTime, &Self::TransitionTime,
              &Self::defalutMessage, &Self::Panel_Back, &Self::Panel_BG, &Self::Panel_Chara,
              &Self::Panel_Front, &Self::IsTouchMode, &Self::IsTurboMode, &Self::IsAutoSkipMode,
              &Self::IsCloseButtonMode, &Self::IsAutoCloseMode, &Self::IsTutorial,
              &Self::IsOpenTutorial, &Self::IsRunning>()
      .Property<&Self::NowStringNo>("NowStringNo")
      .Property<&Self::IsEndScript>("IsEndScript")
      .Operations<&Self::ClearMessage, &Self::ResetMessage>()
      .Operation<Taking<std::string_view>(&Self::AddMessage)>("AddMessage")
      .Operation<Taking<int, std::string_view>(&Self::AddMessage)>("AddMessage")
      .Operations<&Self::SetAvatorAnimation, &Self::SetBGTransition, &Self::SetDefaltParam>()
      .Operation<Taking<bool>(&Self::Play)>("Play")
      .Operation<Taking<bool, bool, bool, bool, bool, bool>(&Self::Play)>("Play")
      .Operations<&Self::SetMode, &Self::ForceClose, &Self::OnPress, &Self::OnRelease, &Self::OnTap,
                  &Self::OnDrag, &Self::CancelInput, &Self::OnPressClose, &Self::OnButton>();
}
