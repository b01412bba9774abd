/*
 * Lets the game play for the player: it switches the mode on and off, keeps the button in step
 * with it and paces the automatic actions. IsAutoPlayFlag holds the mode, and a step is due once
 * autoPlayDurationTime has passed since autoPlayStartTime. Whoever wants to hold the steps back
 * moves that start time on. What a step does is left to the script "ActionAutoPlay", except for
 * the plain attack in SetAutoAttack.
 */
#include "dungeon/Run.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/input/ActiveSkillDialogManager.h"
#include "dungeonscene/input/AisleAutoMoveManager.h"
#include "dungeonscene/input/PlayConfigManager.h"
#include "dungeonscene/input/UIController.h"
#include "engine/input/Input.h"
#include "engine/system/Clock.h"
#include "engine/ui/Button.h"
#include "scripting/host/ScriptMachine.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Why the player is not fit to be played for, as the texts are named; empty when he is.
std::string Trouble() {
  const RogueLib::PlayerClass& player = run::Player();
  // Hunger is named first if both apply. Health is trouble from a fifth downwards: with a maximum
  // of 100, 20 is too low and 21 will do.
  if (player.satiety == 0) return "NO_SATIETY";
  return player.hitPoint <= player.maxHitPoint / 5 ? "NO_HP" : "";
}

void Explain(const std::string& reason, const std::string& message) {
  // For "NO_HP" and "STOP_NO_HP" the text is "System:AUTOPLAY_STOP_NO_HP" and the title
  // "System:AUTOPLAY_NO_HP_TITLE", so both have to exist in the string table.
  MessageBox::Tell({"System:AUTOPLAY_" + message, {}, "System:AUTOPLAY_" + reason + "_TITLE"});
}

// A true answer also uses the step up, since it restarts the wait. Starting at 10 with a duration
// of 0.5, the next one comes after 10.5.
bool TakeAutoStep(GameManager& gm) {
  const float now = engine::Clock::Time();
  if (ScriptMachine::IsScreenLock || now <= gm.autoPlayStartTime + gm.autoPlayDurationTime)
    return false;
  gm.autoPlayStartTime = now;
  return true;
}

}  // namespace

void GameManager::OnAutoButton() {
  SoundManager::PlaySE("button_on");
  // Switching off comes before the refusals, so these cannot keep the mode running.
  if (IsAutoPlayFlag) return DisableAuto();
  if (is_not_clear_autobutton) return Explain("NOT_CLEAR", "NOT_CLEAR");
  if (const std::string trouble = Trouble(); !trouble.empty())
    return Explain(trouble, "STOP_" + trouble);
  IsAutoPlayFlag = true;
  // PutOffAutoAttack may have moved the start into the future; this drops that delay but leaves an
  // earlier start alone.
  autoPlayStartTime = std::min(autoPlayStartTime, engine::Clock::Time());
  _uiController->unsetChangeDirectionMode();
  if (parts::IsOpen(dialogActiveSKill)) {
    engine::Ref(dialogActiveSKill->Get<ActiveSkillDialogManager>())->OnDeactive();
    dialogActiveSKill->SetActive(false);
  }
  updateAutoButton();
}

void GameManager::updateAutoButton() {
  parts::Show(objAutoPlayDisp, IsAutoPlayFlag);
  parts::Show(objAutoPlayFilter, IsAutoPlayFlag);
  if (!buttonAuto) return;
  const std::string sprite = IsAutoPlayFlag ? "button_autostop" : "button_autoplay";
  buttonAuto->SetNormalSprite(sprite);
  buttonAuto->SetSprite(engine::Button::State::Pressed, sprite + "_press");
  // While the mode runs the button can still stop it, so it is not greyed then.
  const bool isRefused = is_not_clear_autobutton && !IsAutoPlayFlag;
  buttonAuto->SetNormalColour(isRefused ? engine::Colour{0.55f, 0.5f, 0.5f, 1} : engine::Colour());
}

void GameManager::SetAutoPlay() {
  if (TakeAutoStep(*this)) ActionAutoPlay();
}

void GameManager::SetAutoAttack() {
  // The step is used up even if trouble then prevents the attack.
  if (!TakeAutoStep(*this) || !Trouble().empty()) return;
  const RogueLib::PlayerClass& player = run::Player();
  const POINT ahead = RogueLib::DirectionHelper::CalcAddDirection(
      player.position.x, player.position.y, player.direction);
  // Hits only if an enemy stands in the cell ahead and the map allows an attack that way.
  if (run::Cell(ahead).enemyNo != 0 && GetMapDataAttackBitByPlayer())
    run::Engine().PlayerAutoAttack(player.direction);
}

void GameManager::PutOffAutoAttack() {
  constexpr float kSecondsToAct = 1;
  const bool isPlayerBusy = !engine::Input::Touches().empty() ||
                            _uiController->isChangeDirectionMode ||
                            AndroidBackKeyManager::HasSomethingToClose();
  // The wish to act lasts through a running demo, even after the finger is lifted, and ends with
  // it.
  wantsToAct = isPlayerBusy || (wantsToAct && isDemo);
  if (!wantsToAct && !isDemo) return;
  const float from = engine::Clock::Time() + (wantsToAct ? kSecondsToAct : 0);
  // Can lengthen the wait but not shorten it. A touch at 20 moves the start to 21 at least, and
  // the duration is added to that; a demo alone moves it just to now.
  autoPlayStartTime = std::max(autoPlayStartTime, from);
}

void GameManager::ActionAutoPlay() {
  // Checked again, because this is also called without TakeAutoStep.
  if (ScriptMachine::IsScreenLock) return;
  const Ref<PlayConfigManager> settings = PlayConfigManager::Instance();
  // Copied before the script runs, so a changed setting counts from the next step.
  IsGameAutoPlayConfigEnemy = settings->game_autoplay_config_enemy;
  IsGameAutoPlayConfigItem = settings->game_autoplay_config_item;
  IsGameAutoPlayConfigStair = settings->game_autoplay_config_autostair;
  if (ScriptMachine* scripts = ScriptMachine::Instance()) scripts->Execute("ActionAutoPlay");
}

void GameManager::OnActionAutoPlay() {
  _uiController->unsetChangeDirectionMode();
  if (auto* guide = parts::Find<engine::Button>(buttonFairyGuide)) guide->SetEnabled(false);
  ActionAutoPlay();
}

void GameManager::StopAutoPlay() {
  const std::string trouble = Trouble();
  // Stops only for a reason; DisableAuto is the way to stop without one.
  if (trouble.empty() || !IsAutoPlayFlag) return;
  DisableAuto();
  Explain(trouble, trouble);
}

void GameManager::DisableAuto() {
  // The button is redrawn just when the mode really changes.
  if (std::exchange(IsAutoPlayFlag, false)) updateAutoButton();
}

void GameManager::PushAttack() { _uiController->pushAttack = true; }

bool GameManager::CheckAndPushAutoAisleButton() {
  const ObjectRef button = _playerManager->buttonAutoMove;
  if (!parts::IsOpen(button)) return false;
  engine::Ref(button->Get<AisleAutoMoveManager>())->SetAutoMove();
  return true;
}
