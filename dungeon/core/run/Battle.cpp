/*
 * Holds what dungeon runs and party battles share: the current engine, the stage being played, the
 * pause state and the steps put off until an update ends. Stage ids and seeds are kept in
 * stageData_, while the stage's row stays with the map manager. A stage must therefore be loaded
 * before its title, floor number or mask type is asked for.
 */
#include "dungeon/core/run/Battle.h"

#include <utility>

#include "dungeon/Run.h"
#include "dungeon/core/random/RandomUtility.h"
#include "engine/frame/Callback.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Log.h"
#include "foundation/DebugBuild.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib {
namespace {

// A Ref and not a plain pointer, so it reads as none once the engine is gone.
engine::Ref<Battle> current;

}  // namespace

Battle::Battle(MapManager& map) : mapManager(&map) { current = this; }

MapManager& Battle::Floor() { return *mapManager; }

bool Battle::HasCurrent() { return bool(current); }
Battle& Battle::Current() { return *current; }

void Battle::RunStepsAfterUpdate() {
  // The queue is emptied before the first step runs, so a step that asks for another one does not
  // disturb this loop; the new one waits for the next call.
  for (const auto& step : std::exchange(afterUpdate_, {})) {
    engine::Guarded("a step after an update", nullptr, step);
  }
}

void Battle::SeedGame() {
  constexpr int64_t kTicksPerMillisecond = 10000;
  // 0 stands for no seed yet, and a seed that is already there must stay.
  if (systemData_.gameSeed == 0) {
    systemData_.gameSeed = static_cast<int>(engine::Clock::UtcNowTicks() / kTicksPerMillisecond);
  }
}

bool Battle::LoadStageRow(int stageId, const char* operation) {
  if (mapManager->LoadExcelStage(stageId)) return true;
  const std::string line =
      std::string("not found StageData\t") + operation + "\t" + std::to_string(stageId);
  run::Scene().SendLog(line);
  if (kDebugBuild) engine::Log::Warning(line);
  return false;
}

// The ids are cleared first, so after a failure both are 0, while the seed and the counter keep
// their old values.
bool Battle::StageLoad(int stageId) {
  stageData_.dungeonId = stageData_.stageId = 0;
  if (stageId == 0 || !LoadStageRow(stageId, "StageLoad")) return false;
  stageData_.dungeonId = mapManager->stageData->DungeonId;
  stageData_.stageId = mapManager->loadedStageId;
  stageData_.seed = stageData_.randomCounter = 0;
  return true;
}

// A seed other than 0 returns before anything is loaded. Otherwise the stage's row is loaded into
// the map manager, where StageRow then reads it, and one of its listed seeds is picked; an empty
// list gives a seed from the clock.
int Battle::GetStageSeed(int stageId, int seed) {
  if (seed != 0) return seed;
  if (!LoadStageRow(stageId, "GetStageSeed")) return 0;

  const std::vector<int32_t> seeds = Master::ParseSeeds(StageRow().Seeds);
  if (seeds.empty()) return Random::Utility::NewSeed();
  return seeds[engine::GeneralRandom::Range(0, static_cast<int>(seeds.size()))];
}

// Only the id moves on: the title and the floor number still come from the loaded row until the
// next load.
void Battle::UpdateNextStage() { stageData_.stageId = mapManager->nextStageId; }

const Master::StageData& Battle::StageRow() const {
  if (!mapManager->stageData) throw engine::Error("No stage has been loaded");
  return *mapManager->stageData;
}

std::string Battle::GetStageTitle() const {
  const Master::StageData& row = StageRow();
  return pqMasterDataPatch::FilledTextIn(
      row, pqLocalization::CurrentLocaleInfo().StageTitleTableField, row.StageTitle);
}

int Battle::GetFloorNo() const { return StageRow().FloorNo; }

int Battle::GetMapMaskType() const { return StageRow().MaskType; }

STRUCT::STAGE Battle::GetStageData() const {
  return {stageData_.dungeonId, stageData_.stageId, stageData_.seed, stageData_.randomCounter};
}

int Battle::GetRoomNo(int x, int y) const { return mapManager->IsInRoom(x, y); }

void Battle::PauseFlip() {
  if (mainloop_ == MAINLOOP::NONE) return;
  // Any state other than NONE and RUN goes back to RUN.
  mainloop_ = mainloop_ == MAINLOOP::RUN ? MAINLOOP::PAUSE : MAINLOOP::RUN;
}

void Battle::SetMainloop(MAINLOOP state) {
  if (phase == PHASE::PLAYER_ACTION_DECISION) mainloop_ = state;
}

// Assigning mainloop from a script goes through SetMainloop and its phase check; Run, Pause and
// PauseFlip work in every phase.
void Battle::Register() {
  engine::Registry::Class<Battle>("RogueLib.Battle")
      .ForScripts()
      .Fields<&Battle::IsRuzUdud2, &Battle::phase>()
      .Property<&Battle::mainloop, &Battle::SetMainloop>("mainloop")
      .Property<&Battle::SystemData>("SystemData")
      .Property<&Battle::Stage>("Stage")
      .Operations<&Battle::StageLoad, &Battle::GetStageSeed, &Battle::UpdateNextStage,
                  &Battle::ExitGame, &Battle::Run, &Battle::Pause, &Battle::PauseFlip,
                  &Battle::GetStageTitle, &Battle::GetFloorNo, &Battle::GetMapMaskType,
                  &Battle::GetStageData, &Battle::GetRoomNo>();
}

}  // namespace RogueLib
