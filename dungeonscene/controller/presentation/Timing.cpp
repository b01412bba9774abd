/*
 * Controls the pace of the scene and the window for its log. SpeedSuffix turns a pace into part of
 * a key, so the clock's speed and the player's move time both follow movePlayerMode. MessageWait
 * and NextMessage pause and resume the engine as a pair. A new message opens the window, and a
 * close that comes too early is left pending for checkMessageWindow to try again.
 */
#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/hud/MessageWindow.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// What the names in the table of speeds have after "TimeScale.Game" and "TimeWait.Game".
std::string SpeedSuffix(GameManager::MOVE_PLAYER_MODE mode) {
  using enum GameManager::MOVE_PLAYER_MODE;
  return mode == SHORT  ? ".MoveShort"
         : mode == LONG ? ".MoveLong"
         : mode == AUTO ? ".MoveAuto"
                        : "";
}

}  // namespace

void GameManager::SetTimeScale(MOVE_PLAYER_MODE playerMode) {
  // The new mode is stored even as it is compared, and setting the same mode again skips the
  // look-up.
  if (std::exchange(movePlayerMode, playerMode) == playerMode) return;
  const float scale =
      GameManagerParam::Instance().Speed("TimeScale.Game" + SpeedSuffix(playerMode));
  engine::Clock::SetTimeScale(playerMode == MOVE_PLAYER_MODE::STOP ? 0 : scale);
}

float GameManager::CalcModeDemoDurationTime(bool isNaname) const {
  const GameManagerParam& speeds = GameManagerParam::Instance();
  const std::string name = "TimeWait.Game" + SpeedSuffix(movePlayerMode) + ".playerMoveTime";
  // The "Ex" entry is a factor, not a time: 0.2 with an "Ex" of 1.5 gives 0.3.
  return isNaname ? speeds.Speed(name) * speeds.Speed(name + "Ex") : speeds.Speed(name);
}

void GameManager::MessageWait(float wait_time) {
  // A second wait does not extend the first, which keeps its start and duration.
  if (is_message_wait) return;
  run::Engine().Pause();
  is_message_wait = true;
  messageWaitStartTime = engine::Clock::Time();
  messageWaitDurationTime = wait_time;
}

void GameManager::NextMessage() {
  if (std::exchange(is_message_wait, false)) run::Engine().Run();
}

// The name is taken by value, because the caller's string may be gone when the wait is over.
engine::Routine GameManager::playSoundWait(float wait, std::string target) {
  co_await engine::Seconds(wait);
  SoundManager::PlaySE(target);
  co_await engine::NextFrame();
}

void GameManager::AddMessage(const std::string& message) {
  logBuffer.add(message);
  openMessageWindow();
  SetMessageText(logBuffer.getViewLog(3));
}

void GameManager::SetMessageText(const std::string& text) {
  if (auto* window = parts::Find<MessageWindow>(messageWindow)) window->SetMessageText(text);
}

void GameManager::openMessageWindow() {
  parts::Show(messageWindow, !isDispMap);  // the full map needs the place
  // Opening the window again cancels a pending close.
  is_close_message_window = false;
  messageDispStartTime = engine::Clock::Time();
}

void GameManager::closeMessageWindow(bool immediate) {
  const bool hasBeenRead = engine::Clock::Time() > messageDispStartTime + messageDispDurationTime;
  // With the window opened at 10 and a duration of 3, a call at 12 only marks the close as
  // pending, and one at 13.5 hides the window. An immediate close ignores the time.
  is_close_message_window = !immediate && !hasBeenRead;
  if (!is_close_message_window) parts::Show(messageWindow, false);
}

void GameManager::checkMessageWindow() {
  if (is_close_message_window) closeMessageWindow(false);
}
