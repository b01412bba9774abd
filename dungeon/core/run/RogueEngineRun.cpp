// Runs and floors: how they are set up, started, continued and restored.

#include <vector>

#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/random/RandomUtility.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/core/run/RunPort.h"
#include "dungeon/enemy/EnemyManager.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"
#include "engine/system/Clock.h"
#include "engine/system/Error.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/DebugBuild.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib {

using COMMAND::ACTION;
using COMMAND::Helper;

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
  if (ExcelDataManager* tables = ExcelDataManager::Instance()) tables->ShuffleSetDummyItemNo();
  playerManager->Reset();
  Port<ScriptHooks>::Get().Execute("Hooks.OnInitPlayer");
  Helper::Add(ACTION::RESET);
}

void RogueEngine::ResetDungeon() {
  constexpr int64_t kTicksPerMillisecond = 10000;
  if (systemData_.gameSeed == 0) {
    systemData_.gameSeed = static_cast<int>(engine::Clock::UtcNowTicks() / kTicksPerMillisecond);
  }
  if (systemData_.stageDropVorns.empty()) {
    systemData_.stageDropVorns = Port<RunPort>::Get().StageDropVorns();
  }
}

bool RogueEngine::LoadStageRow(int stageId, const char* operation) {
  if (mapManager->LoadExcelStage(stageId)) return true;
  const std::string line =
      std::string("not found StageData\t") + operation + "\t" + std::to_string(stageId);
  Port<RunPort>::Get().SendLog(line);
  if (kDebugBuild) engine::Log::Warning(line);
  return false;
}

bool RogueEngine::StageLoad(int stageId) {
  stageData_.dungeonId = stageData_.stageId = 0;
  if (stageId == 0 || !LoadStageRow(stageId, "StageLoad")) return false;
  stageData_.dungeonId = mapManager->stageData->DungeonId;
  stageData_.stageId = mapManager->loadedStageId;
  stageData_.seed = stageData_.randomCounter = 0;
  return true;
}

int RogueEngine::GetStageSeed(int stageId, int seed) {
  if (seed != 0) return seed;
  if (!LoadStageRow(stageId, "GetStageSeed")) return 0;

  const std::vector<int32_t> seeds = Master::ParseSeeds(StageRow().Seeds);
  if (seeds.empty()) return Random::Utility::NewSeed();
  return seeds[engine::GeneralRandom::Range(0, static_cast<int>(seeds.size()))];
}

bool RogueEngine::CreateStage(STRUCT::STAGE stage) {
  Reset();
  const bool isDeveloper = Configure::GetBool("Dev");
  if (isDeveloper) {
    stage.dungeonId = Configure::GetInt("Game.Dungeon.dungeonId", stage.dungeonId);
    stage.stageId = Configure::GetInt("Game.Dungeon.stageId", stage.stageId);
    stage.seed = Configure::GetInt("Game.Dungeon.seed", stage.seed);
    engine::Log::Write("DungeonId:" + std::to_string(stage.dungeonId) + " StageId:" +
                       std::to_string(stage.stageId) + " Seed:" + std::to_string(stage.seed));
  }
  stageData_.dungeonId = stage.dungeonId;
  stageData_.stageId = stage.stageId;
  stageData_.seed = stage.seed;
  stageData_.randomCounter = stage.randCounter;

  if (!LoadStageRow(stage.stageId, "CreateStage")) return false;
  RogueDataManager::InitializeRandom(stage.seed, stage.randCounter);
  if (!mapManager->CreateStage()) return false;

  systemData_.ResetFloorStepCount();
  if (!enemyManager->IsSpawnBoss()) mapManager->EventCommandSetValue("NotSpawnBoss=1");
  if (!playerManager->IsCheckMoveReady()) return false;
  mapManager->UpdatePlayer();
  return true;
}

const Master::StageData& RogueEngine::StageRow() const {
  if (!mapManager->stageData) throw engine::Error("No stage has been loaded");
  return *mapManager->stageData;
}

std::string RogueEngine::StageMusic() const {
  return systemData_.bgmAfterContinue.empty() ? StageRow().BgmName : systemData_.bgmAfterContinue;
}

void RogueEngine::StartStage() {
  playerManager->turnFirst();
  enemyManager->TurnFirst();
  Helper::AddBGMFade(StageMusic());
  Helper::Add(ACTION::NONE, Message::None, Params(""));
  systemData_.SetIsStart(true);
  isBootFirst_ = true;
  phase = PHASE::TURN_START;
}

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
  systemData_ = run;
  systemData_.isStartBit = 0;  // until the floor stands and StartStage runs
  if (run.playGuid.empty()) systemData_.playGuid = currentGuid;
  ResetDungeon();
  stageData_ = stage;
  RogueDataManager::InitializeRandom(stage.seed, stage.randomCounter);
}

bool RogueEngine::IsFirstStage() const {
  return stageData_.stageId == GetFirstStageId(stageData_.dungeonId);
}

std::string RogueEngine::GetStageTitle() const {
  const Master::StageData& row = StageRow();
  return pqMasterDataPatch::FilledTextIn(
      row, pqLocalization::CurrentLocaleInfo().StageTitleTableField, row.StageTitle);
}

int RogueEngine::GetFloorNo() const { return StageRow().FloorNo; }
int RogueEngine::GetMapMaskType() const { return StageRow().MaskType; }

STRUCT::STAGE RogueEngine::GetStageData() const {
  return {stageData_.dungeonId, stageData_.stageId, stageData_.seed, stageData_.randomCounter};
}

}  // namespace RogueLib
