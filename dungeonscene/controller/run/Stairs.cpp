/*
 * Takes the player off a floor, to the next one or to the result. StairDown, StairReset and
 * FallDown stop the floor, which saves it and then blocks saving, and go on through
 * StairDownDirect to nextFloor. StairDown and FallDown first advance the engine's stage, where a
 * stageId of 0 means that none is left. nextFloor waits for floorResetCoroutine1 and allows saving
 * again only once the new floor is in the engine.
 */
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/BraveCharge.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "engine/frame/Callback.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Keeps a second call from leaving the floor twice. StairDownDirect asks again after its callers
// have, so floorChange must not be set before it.
bool IsLeavingFloor(const GameManager& gm) {
  return gm.floorChange.IsRunning() || gm.isClearing || gm.is_retired;
}

// Nothing is saved from here on: a save would have the next stage with this floor. So whoever
// closes the game on the way comes back to the floor as he has left it.
void StopFloor(GameManager& gm) {
  if (gm.MaySave()) run::Engine().StateSave();
  run::Engine().StateSaveDisable();
  gm.isFloorStartWait = true;
  gm.SetTimeScale(GameManager::MOVE_PLAYER_MODE::RESET);
  gm.HideBraveCursor();
  scenery::CloseWindows(gm);
  scenery::ShowControls(gm, false);
}

void ClearHud(GameManager& gm) {
  AndroidBackKeyManager::Clear();
  SoundManager::StopSE("pinch");
  gm._playerManager->UnsetSweat();
  gm.miniMapManager->SetActive(false);
  gm.closeMessageWindow(true);
  parts::Show(gm.footonButton, false);
  scenery::ShowBossGauge(gm, false);
}

void AdvanceStage() {
  run::Engine().GoalForDungeonClear();
  run::Engine().UpdateNextStage();
}

void Descend(GameManager& gm) {
  SoundManager::PlaySE("floorNew");
  gm.makeEffectFadeOut();
  gm.StairDownDirect();
}

// The save of a cleared run is what keeps its result until the server has it.
void SaveClear(int lastStageId) {
  run::Engine().Stage().stageId = lastStageId;  // a save is restored on its stage
  run::Engine().SystemData().SetIsClear(true);
  // StopFloor has turned saving off, so it is turned on for this one save and off again.
  run::Engine().StateSaveEnable();
  run::Engine().StateSave();
  run::Engine().StateSaveDisable();
}

void ClearDungeon(GameManager& gm, int lastStageId) {
  SaveClear(lastStageId);
  SoundManager::StopBGM();
  gm._playerManager->SetGet("", 1, 300);
  gm.m_effectCreator->MakeDungeonOut();
  gm.StartRoutine(gm.nextSceneResult());
}

}  // namespace

void GameManager::StairDown() {
  if (IsLeavingFloor(*this)) return;
  StopFloor(*this);
  ClearHud(*this);
  // Kept because AdvanceStage overwrites it, and ClearDungeon has to save under the last real
  // stage.
  const int stageId = run::Engine().Stage().stageId;
  AdvanceStage();
  run::Engine().Stage().stageId != 0 ? Descend(*this) : ClearDungeon(*this, stageId);
}

void GameManager::StairDownDirect() {
  if (IsLeavingFloor(*this)) return;
  run::Engine().GoalForStageClear();
  run::Engine().PlayerDirection(RogueLib::DIRECTION::SOUTH, false);
  _playerManager->SetDirection(RogueLib::DIRECTION::SOUTH);
  floorChange = StartRoutine(nextFloor());
}

// Does not advance the stage, so nextFloor loads the same stageId and builds that floor anew.
void GameManager::StairReset() {
  if (IsLeavingFloor(*this)) return;
  StopFloor(*this);
  ClearHud(*this);
  Descend(*this);
}

void GameManager::FallDown() {
  if (IsLeavingFloor(*this)) return;
  if (run::Player().IsDead()) return eventReady();
  makeEffectFadeOut();
  StopFloor(*this);
  // A reference, so it shows what AdvanceStage has put there, while lastStageId keeps the old
  // value.
  int& stageId = run::Engine().Stage().stageId;
  const int lastStageId = stageId;
  AdvanceStage();
  if (stageId == 0) {
    SaveClear(lastStageId);
    // SaveClear has put the last stage back for its save. The 0 must return, so that LoadStage
    // finds the run past its end and turns to the result.
    stageId = 0;
  }
  StairDownDirect();
  _playerManager->SetFall();
}

engine::Routine GameManager::nextFloor() {
  co_await engine::Seconds(2.5f);
  // What is left to be shown speaks of cells and enemies that are about to go.
  std::erase_if(viewCommandList, [](const RogueLib::COMMAND::DATA& command) {
    return command.message() != RogueLib::Message::ItemObtained;
  });
  isWarp = false;
  StartRoutine(floorResetCoroutine1());
  while (IsPrepareGame) co_await engine::NextFrame();

  const auto showFloor = [this] {
    // Undoes the block from StopFloor, now that the engine holds the whole new floor.
    run::Engine().StateSaveEnable();
    run::Engine().StateSave();
    BraveCharge::ShowChain(*this, 0, 0);
    SetProgressNumber(80);
    prepareGame();
    SetProgressNumber(100);
  };
  if (IsPrepareGameError || !engine::Guarded("nextFloor", &Owner(), showFloor)) {
    // The number tells how far the set-up came: 71 is a save that could not be restored, 72 a
    // stage that could not be built, and 80 a failure while showing the floor.
    ShowErrorDialog("ERR:" + std::to_string(progressNumber()));
  }
}

engine::Routine GameManager::nextScene() {
  isFloorStartWait = true;
  scenery::ShowControls(*this, false);
  co_await engine::Seconds(0.5f);
  run::DiscardSave();
  MarloxLib::Qs::PlayerPrefs::SetBool("is_view_tips", true);
  MarloxLib::Qs::PlayerPrefs::TryFlush();
  SetTimeScale(MOVE_PLAYER_MODE::RESET);
  scenery::LeaveFor(scenes::kHome);
}
