// Runs and floors: how they are set up, started, continued and restored.

#include <vector>

#include "dungeon/Run.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/save/LoadSaveManager.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "services/ports/TutorialState.h"

namespace RogueLib {

using COMMAND::ACTION;
using COMMAND::DATA;
using COMMAND::Helper;

// Clears what belongs to a single floor, along with the queued commands and steps. The run's seed,
// counters, play time and playGuid in systemData_ stay, which is why CreateStage can call this for
// each new floor.
void RogueEngine::Reset() {
  phase = PHASE::NONE;
  systemData_.isStartBit = systemData_.isClearBit = 0;
  systemData_.bgmAfterContinue.clear();
  stageData_.Reset();
  CommandQueueManager::Instance().ClearCommandQueue();
  DropStepsAfterUpdate();
  IsPlayLuaEventFlag = false;
}

void RogueEngine::ResetGame() {
  Reset();
  mapManager->Reset();
  enemyManager->Reset();
  // Instance may give null, and the shuffle is then skipped.
  if (ExcelDataManager* tables = ExcelDataManager::Instance()) tables->ShuffleSetDummyItemNo();
  playerManager->Reset();
  Port<ScriptHooks>::Get().Execute("Hooks.OnInitPlayer");
  // Has to come after Reset, which empties the command queue and would take this command with it.
  DATA(ACTION::RESET).Queue();
}

void RogueEngine::ResetDungeon() {
  SeedGame();
  // Fills the list just when it is empty, so one restored by StateLoadReset survives. The silent
  // port's "[]" is not an empty string and is kept as well.
  if (systemData_.stageDropVorns.empty()) {
    systemData_.stageDropVorns = run::Scene().StageDropVorns();
  }
}

// A false return undoes nothing: by then the old floor's state is cleared, and stageData_ may
// already name the new stage.
bool RogueEngine::CreateStage(STRUCT::STAGE stage) {
  Reset();
  const bool isDeveloper = Configure::GetBool("Dev");
  if (isDeveloper) {
    // The caller's own values are passed as the fallbacks for these settings.
    stage.dungeonId = Configure::GetInt("Game.Dungeon.dungeonId", stage.dungeonId);
    stage.stageId = Configure::GetInt("Game.Dungeon.stageId", stage.stageId);
    stage.seed = Configure::GetInt("Game.Dungeon.seed", stage.seed);
    engine::Log::Write("DungeonId:" + std::to_string(stage.dungeonId) + " StageId:" +
                       std::to_string(stage.stageId) + " Seed:" + std::to_string(stage.seed));
  }
  // Recorded after the developer settings, so that a floor built again from stageData_ uses the
  // seed that was really played.
  stageData_.dungeonId = stage.dungeonId;
  stageData_.stageId = stage.stageId;
  stageData_.seed = stage.seed;
  stageData_.randomCounter = stage.randCounter;

  if (!LoadStageRow(stage.stageId, "CreateStage")) return false;
  // Must come before the map is built, because the floor follows from seed and counter; a random
  // draw in between would shift the result.
  RogueDataManager::InitializeRandom(stage.seed, stage.randCounter);
  if (!mapManager->CreateStage()) return false;

  // Starts the floor's count at zero, while stageStepCount runs on.
  systemData_.ResetFloorStepCount();
  if (!enemyManager->IsSpawnBoss()) mapManager->EventCommandSetValue("NotSpawnBoss=1");
  if (!playerManager->IsCheckMoveReady()) return false;
  mapManager->UpdatePlayer();
  return true;
}

// The override wins over the stage's own music. Reset clears it, so it does not carry over to the
// next floor that CreateStage builds.
std::string RogueEngine::StageMusic() const {
  return systemData_.bgmAfterContinue.empty() ? StageRow().BgmName : systemData_.bgmAfterContinue;
}

void RogueEngine::StartStage() {
  playerManager->turnFirst();
  enemyManager->TurnFirst();
  Helper::AddBGMFade(StageMusic());
  DATA(ACTION::NONE, Message::None, Params("")).Queue();
  systemData_.SetIsStart(true);
  isBootFirst_ = true;
  phase = PHASE::TURN_START;
}

// Takes the run up again on the same floor: both sides drop their decisions and a new turn starts.
// Unlike StartStage, it makes no first-turn calls.
void RogueEngine::ContinueGame() {
  systemData_.ContinueCountUp();
  playerManager->ResetDecision();
  enemyManager->ResetDecision();
  Helper::ClearContinueBuffer();
  Helper::AddBGMContinue(StageMusic());
  phase = PHASE::TURN_START;
}

void RogueEngine::StateLoadReset(const SYSTEM::Data& run, const MAP::STAGE::Data& stage) {
  Reset();
  const std::string currentGuid = systemData_.playGuid;
  // Copied after Reset, which would otherwise wipe the restored music and clear bit.
  systemData_ = run;
  systemData_.isStartBit = 0;  // until the floor stands and StartStage runs
  // A save without an id keeps the one the engine had before the copy.
  if (run.playGuid.empty()) systemData_.playGuid = currentGuid;
  // Needs the restored data in place, since it looks at whether stageDropVorns is empty.
  ResetDungeon();
  stageData_ = stage;
  RogueDataManager::InitializeRandom(stage.seed, stage.randomCounter);
}

bool RogueEngine::StateCheck() { return loadsaveManager->Check(); }
bool RogueEngine::StateLoad() { return loadsaveManager->Load(); }
void RogueEngine::StateSave() {
  // A tutorial writes no save through here or StateSaveWaitTimes; checking, loading and deleting
  // have no such condition.
  if (!TutorialState::isTutorial) loadsaveManager->Save();
}
void RogueEngine::StateSaveWaitTimes() {
  if (!TutorialState::isTutorial) loadsaveManager->StateSaveWaitTimes();
}
void RogueEngine::StateDelete() { loadsaveManager->Delete(); }
void RogueEngine::StateSaveEnable() { loadsaveManager->isEnableSaveFlag = true; }
void RogueEngine::StateSaveDisable() { loadsaveManager->isEnableSaveFlag = false; }

bool RogueEngine::IsFirstStage() const {
  return stageData_.stageId == GetFirstStageId(stageData_.dungeonId);
}

}  // namespace RogueLib
