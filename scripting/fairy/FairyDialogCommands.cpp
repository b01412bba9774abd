// What the commands of a script do, apart from those on the stage.

#include <algorithm>

#include "engine/draw/TextLayout.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Sprite.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/text/Text.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/fairy/FairyDialogManagerSelect.h"
#include "scripting/fairy/script/FairyCommand.h"
#include "scripting/fairy/script/Numbers.h"
#include "scripting/fairy/tips/TipsDialogManager.h"
#include "services/movies/MoviePlayerManager.h"
#include "services/ports/DungeonController.h"
#include "services/sound/SoundManager.h"
#include "services/text/QwidTEXT.h"

// Carries out the commands of a playing script. OnFrame hands them over one at a time, and the
// answer of Execute says whether the next may follow in the same frame; what is not handled here
// goes on to ExecuteOnStage. Texts, choices and waits leave their state in the manager, where the
// frame step reads it to decide how long to hold. Both kinds of balloon command are turned into a
// Balloon value, and the line number noted with it tells ShowText whether to keep that look or
// return to a plain one.
struct FairyDialogManager::Balloon {
  static constexpr engine::Colour kEnemy{146 / 255.f, 80 / 255.f, 1, 1};
  static constexpr engine::Colour kGuest{1, 1, 128 / 255.f, 1};

  engine::Colour colour = {};
  bool isRight = false;     // its tail
  bool isUp = false;        // it stands higher
  bool isReversed = false;  // its tail points upward
};

FairyDialogManager::Next FairyDialogManager::Execute(const Data& data, bool forced) {
  switch (const FairyCommand command = CommandOf(data)) {
    case FairyCommand::Tips:
      // The first five characters are a prefix and not part of the tip. A shorter parameter would
      // make substr throw, so the command must not be chosen for one.
      OpenTips(std::string_view(data.param).substr(5));
      return Next::Frame;
    case FairyCommand::Text:
      ShowText(data);
      return Next::Frame;
    case FairyCommand::Choice:
      // If the choice could not be registered, nothing was opened to wait for, and the script
      // simply goes on.
      return OpenChoice(data) ? Next::Frame : Next::Command;
    case FairyCommand::Balloon:
      SetSerifBalloon(data.param);
      // Noted so that a text on the same line keeps this balloon.
      ballonLineNo = data.lineCount;
      break;
    case FairyCommand::BalloonByFlags:
      SetSerifBalloonEx(data.command, data.param);
      ballonLineNo = data.lineCount;
      break;
    case FairyCommand::TextSetting:
      if (data.command == "CLEAR") textEngineObject->SetText("");
      if (data.command == "SPEED") SetMessageSpeed(data.param);
      break;
    case FairyCommand::Movie:
      MoviePlayerManager::PlayMovie(data.param, false);
      break;
    case FairyCommand::Arrow:
      ShowArrow(data.param);
      break;
    case FairyCommand::Sound:
      ExecuteSound(data);
      break;
    case FairyCommand::Wait:
      // The wait takes hold in the next frame, through IsWaiting. Commands that follow are still
      // carried out now, up to one that ends the frame, so a text after the wait appears at once
      // and stands for that time.
      scriptWaitTime = NumberOrZero(data.param);
      break;
    case FairyCommand::Reward:
      if (rewardObject) rewardObject->SetActive(data.param == "ON");
      break;
    case FairyCommand::LoginBonus:
      SetLoginBonusLayout(data.param == "ON");
      break;
    default:
      return ExecuteOnStage(command, data, forced);
  }
  return Next::Command;
}

// The balloon itself breaks Japanese anywhere. Whoever has set line ends knows better.
static std::string BrokenBetweenPhrases(const std::string& text, const QwidTEXT& balloon) {
  constexpr const char* kLineEnd = "[br]";
  // Text with its own line ends is passed through untouched, as is text in a language setting that
  // skips hyphenation.
  if (pqLocalization::SkipHyphenation() || text.find(kLineEnd) != std::string::npos) return text;
  // The style and the limits are the balloon's own, so that the measured widths fit what it will
  // draw.
  const engine::TextStyle style{
      .font = balloon.defaultFont, .size = balloon.defaultFontSize, .markup = true};
  std::string broken;
  engine::TextLayout::Wrap(text, style, balloon.maxLineWidth, balloon.maxHeight, broken);
  ReplaceAll(broken, " \n", "\n");  // a blank may stand beyond the width there, but not here
  // This must follow the removal of blanks, which looks for the plain line end. "ab \ncd" becomes
  // "ab\ncd" and then "ab[br]cd".
  ReplaceAll(broken, "\n", kLineEnd);
  return broken;
}

void FairyDialogManager::ShowText(const Data& data) {
  if (!serifBackImageObject->IsActive() || NowStringNo() != ballonLineNo) {
    ShowBalloon({});
    ballonLineNo = data.lineCount;
  }
  if (serifSoundFlag) SoundManager::PlaySE("fairySerif");
  textEngineObject->SetSpeed(static_cast<float>(messageSpeed));
  textEngineObject->SetText("[431C00]" + BrokenBetweenPhrases(data.param, *textEngineObject));
  nextCursorObject->SetActive(false);
  // The new text has not been paused on yet. If the flag stayed set, IsTextHolding would not start
  // its timer afresh.
  pauseFlag = false;
}

void FairyDialogManager::OpenTips(std::string_view text) {
  // The dialog from the layout goes before that of the scene. With neither, the dialogue closes,
  // as there is nothing to show the tip.
  TipsDialogManager* tips = tipsDialog ? tipsDialog.Get() : TipsDialogManager::Instance();
  if (!tips) return ForceClose();
  tips->ClearMessage();
  tips->AddMessage(text);
  tips->isBackFairy = true;
  // The tips dialog gets its way back to this dialogue before it is displayed and the fairy's own
  // object is switched off.
  tips->dialogFairy = this;
  tips->DispMessage();
  Owner().SetActive(false);
}

// Opens the answers found for this header. While that dialog is active, IsChoosing holds the
// script, until OnButton closes it and jumps to a label.
bool FairyDialogManager::OpenChoice(const Data& header) {
  if (!fairyDialogSelect.Register(header, fairyDialogScript)) return false;
  nextCursorObject->SetActive(false);
  dialogObject->Open(fairyDialogSelect);
  return true;
}

void FairyDialogManager::SetMessageSpeed(std::string_view param) {
  // Any other word, an empty one included, gives 2.
  messageSpeed = param == "SLOW" ? 6 : param == "HIGH" ? 1 : param == "FLASH" ? 0 : 2;
}

void FairyDialogManager::SetSerifBalloon(std::string_view param) {
  static constexpr std::pair<int, Balloon> kStyles[] = {
      {0, {}},
      {1, {.isReversed = true}},
      {5, {.colour = Balloon::kEnemy, .isUp = true}},
      {6, {.colour = Balloon::kEnemy, .isReversed = true}},
      {10, {.colour = Balloon::kGuest, .isRight = true}},
      {11, {.colour = Balloon::kGuest, .isRight = true, .isReversed = true}},
  };
  // A number outside the table, such as 7, leaves the balloon as it was, whereas a parameter that
  // is no number counts as 0 and brings the plain one.
  for (const auto& [number, balloon] : kStyles) {
    if (number == ToInt32(param).value_or(0)) ShowBalloon(balloon);
  }
}

// Combines words in any order: "GUEST/RIGHT/REVERSE" gives the same balloon as style 11. Of two
// colours the later one wins, and unknown words are passed over. CLEAR is recognised only when it
// is the whole command.
void FairyDialogManager::SetSerifBalloonEx(std::string_view command, std::string_view /*param*/) {
  if (command == "CLEAR") return CloseSerifBalloon();
  Balloon balloon;
  for (std::string_view word : Split(command, "/")) {
    balloon.isRight |= word == "RIGHT";
    balloon.isUp |= word == "UP";
    balloon.isReversed |= word == "REVERSE";
    if (word == "ENEMY") balloon.colour = Balloon::kEnemy;
    if (word == "GUEST") balloon.colour = Balloon::kGuest;
  }
  ShowBalloon(balloon);
}

void FairyDialogManager::ShowBalloon(const Balloon& balloon) {
  engine::SceneObject& picture = serifBackImageSprite->Owner();
  // The raise goes to the parent and the flip to the picture. A reversed balloon is not raised,
  // even if UP was asked for.
  picture.Parent()->SetLocalPosition({0, balloon.isUp && !balloon.isReversed ? 110.f : 0, 0});
  picture.SetLocalPosition({0, balloon.isReversed ? 100.f : 0, 0});
  // A half turn about z takes a point (x, y) to (-x, -y), so it swaps the sides as well. Together
  // with the half turn about y the result is (x, -y), upside down with the sides kept.
  picture.SetLocalRotation(
      engine::Quaternion::Euler({0, balloon.isRight ? 180.f : 0, balloon.isReversed ? 180.f : 0}));
  serifBackImageSprite->SetColour(balloon.colour);
  serifBackImageObject->SetActive(true);
}

// The next text finds the balloon inactive and brings up a plain one, even on the same line.
void FairyDialogManager::CloseSerifBalloon() { serifBackImageObject->SetActive(false); }

void FairyDialogManager::ShowArrow(std::string_view place) {
  const std::vector<std::string_view> parts = Split(place, ",");
  // Expects "x,y". If either number is missing or unreadable, the arrow and the shade stay as they
  // were; parts after the second are ignored.
  if (parts.size() < 2 || !ToFloat(parts[0]) || !ToFloat(parts[1])) return;
  arrowObject->SetLocalPosition({NumberOrZero(parts[0]), NumberOrZero(parts[1]), 0});
  arrowObject->SetActive(true);
  fadeBackObject->SetActive(false);
}

// Sets absolute places, so repeated calls do not add up. ClearMessage calls it with false to
// return to the usual layout, in which the serif stands at 240 and not at 0.
void FairyDialogManager::SetLoginBonusLayout(bool on) {
  Panel_Back->SetLocalPosition({0, on ? -640.f : 0, 0});
  Panel_Chara->SetLocalPosition({0, on ? -320.f : 0, 0});
  serifObject->SetLocalPosition({0, on ? -140.f : 240, 0});
  if (rewardObject) rewardObject->SetLocalPosition({110, on ? -350.f : 20, 0});
}

void FairyDialogManager::ExecuteSound(const Data& data) {
  if (data.command == "SQUEEZE") return SetSoundSqueeze(data.param);
  if (data.command == "STOP") return SetSoundStop();
  if (data.command == "BGM") return SetBGM(data.param);
  if (data.command == "PLAYWAIT") return SetWaitSound(data.param);
  if (data.command == "SERIF") return SetSerifSound(data.param);
  // Whatever is none of the words above is taken as the name of a sound effect.
  SetSoundEffect(data.command, data.param);
}

void FairyDialogManager::SetSoundSqueeze(std::string_view param) {
  if (param == "OFF") return SoundManager::ResetSqueeze();
  // ON stands for 0.3, and a number is used as given. Anything unreadable leaves the volume alone.
  const std::optional<float> volume = param == "ON" ? 0.3f : ToFloat(param);
  if (volume) SoundManager::Squeeze(*volume, 0.3f);
}

void FairyDialogManager::SetBGM(std::string_view param) {
  KeepMusicForContinue(param);
  SoundManager::PlayBGM(param);
}

void FairyDialogManager::KeepMusicForContinue(std::string_view name) {
  // The dungeon's controller is asked for only while its scene is the current one; elsewhere the
  // name is not recorded.
  if (engine::Scenes::CurrentName() != scenes::kDungeon) return;
  Port<DungeonController>::Get().SetMusicAfterContinue(name);
}

void FairyDialogManager::SetSoundStop() { SoundManager::StopVOICE(); }

void FairyDialogManager::SetSerifSound(std::string_view param) {
  // Other words leave the setting unchanged.
  if (param == "ON" || param == "OFF") serifSoundFlag = param == "ON";
}

bool FairyDialogManager::SetSoundEffect(std::string_view command, std::string_view /*param*/) {
  SoundManager::PlaySE(command);
  return false;
}
