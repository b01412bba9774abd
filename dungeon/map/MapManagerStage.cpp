// From a stage's row to a populated floor.

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeon/core/run/StageRecord.h"
#include "dungeon/generation/layout/MapTypeA.h"
#include "dungeon/generation/layout/MapTypeC.h"
#include "dungeon/generation/spawn/Events.h"
#include "dungeon/generation/spawn/Goals.h"
#include "dungeon/generation/spawn/Items.h"
#include "dungeon/generation/spawn/Traps.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StageDataManager.h"

namespace RogueLib {
namespace {

// Turns a stage id into a populated floor in two calls. LoadExcelStage finds the stage's row and
// keeps it with its dungeon's. CreateStage then reads the animation and chip tables, lays out the
// ground, writes the move data and fills the floor, so it fails if no stage was ever loaded.
// Layout is tried up to this many times with one generator until the checks pass. The counter of
// the run's dice is noted after layout and after the steps of filling, so builds can be compared
// step by step.
constexpr int kLayoutAttempts = 5;

// Walls so thin that their picture would have to show open ground on opposite sides.
constexpr int kForbiddenShapes[] = {8, 9, 10, 11, 14, 15, 16, 17, 30, 31, 32, 33};

// The member pointer chooses the column. With no manager or no such dungeon the answer is 0, which
// callers pass on.
int DungeonColumn(int dungeonId, int32_t Master::DungeonData::*column) {
  const StageDataManager* stages = StageDataManager::Instance();
  const auto dungeon = stages ? stages->dungeonDataDict.Find(dungeonId) : nullptr;
  return dungeon ? (*dungeon).*column : 0;
}

template <class Entry>
ChipAnimations AnimationsOf(const Master::Rows<Entry>& entries) {
  ChipAnimations animations;
  for (const auto& entry : entries) {
    animations.animationChipDataDict[entry->Key] = entry->Value->ItemsList;
  }
  return animations;
}

// Only the exact name MapTypeA gives the first generator. Any other name ends in MapTypeC, so an
// unknown one raises no error.
std::unique_ptr<MAP::Generator::MapBase> MakeGenerator(std::string_view name, MapManager& map) {
  if (name == "MapTypeA") return std::make_unique<MAP::Generator::MapTypeA>(map);
  return std::make_unique<MAP::Generator::MapTypeC>(map);
}

}  // namespace

bool MapManager::LoadExcelStage(int stageId) {
  // Set before the lookup: after a failed load it holds the id that was asked for, while stageData
  // and dungeonData keep their earlier values.
  loadedStageId = stageId;
  StageDataManager* stages = StageDataManager::Instance();
  auto stage = stages ? stages->FindStageData(stageId) : nullptr;
  isStageLoaded = stage != nullptr;
  if (stage) {
    // Must come before the next line, which moves stage away and with it the DungeonId.
    dungeonData = stages->dungeonDataDict.Find(stage->DungeonId);
    stageData = std::move(stage);
  }
  return isStageLoaded;
}

// An engine::Error from any of the steps is logged and becomes false; other exceptions pass
// through.
bool MapManager::CreateStage() {
  drawsAfterStep.clear();
  try {
    generateFromStateLoad();
    if (!LayOut()) throw engine::Error("No layout has passed the checks");
    NoteDraws("layout");
    WriteMoveData(0, 0);
    WriteMoveDataEx();
    Populate();
    return true;
  } catch (const engine::Error& error) {
    engine::Log::Error("Stage " + std::to_string(loadedStageId) +
                       " cannot be built: " + error.what());
    return false;
  }
}

void MapManager::generateFromStateLoad() {
  StageDataManager* stages = StageDataManager::Instance();
  if (!stages || !stageData) throw engine::Error("No stage has been loaded");
  auto animations = stages->animDict.Find(stageData->AnimationName);
  if (!animations) animations = Master::MapAnimation::DefaultInstance();
  mapAnimationData = AnimationsOf(animations->AnimationList);
  mapEventAnimationData = AnimationsOf(animations->EventAnimationList);
  mapchipNoData = stages->GetMapchipNoData(stageData->MapchipName);
}

bool MapManager::LayOut() {
  const std::vector<std::string_view> driver = Split(stageData->DriverName, ":");
  if (Battle& battle = Battle::Current(); battle.IsDungeon()) {
    // Written in both cases, so a ban from an earlier stage does not linger. For
    // MapTypeA:DISABLE_TELEPORT the count is 1 and the flag becomes false.
    battle.Stage().isTeleportReadyFlag = std::ranges::count(driver, "DISABLE_TELEPORT") == 0;
  }
  const auto generator = MakeGenerator(driver.front(), *this);
  const bool isHandMade = driver.front().find("MapTypeA") != std::string_view::npos;

  for (int attempt = 1; attempt <= kLayoutAttempts; ++attempt) {
    Reset();
    generator->Generate();
    // A hand-made floor passes at once. A generated one needs CheckTest1 on every attempt, but
    // CheckTest2 is waived on the last: a layout that fails only CheckTest2 is dropped on attempts
    // 1 to 4 and taken on attempt 5.
    if (isHandMade || (CheckTest1() && (CheckTest2() || attempt == kLayoutAttempts))) {
      generator->CopyTempData();
      return true;
    }
    Configure::LogWarning("Dev", "<color=red>retry generate map data</color>");
  }
  return false;
}

// Fails when a cell of kind FLOOR lies in the bands above, left or right of the playing area, or
// when there is no start point.
bool MapManager::CheckTest1() const {
  bool isOutside = false;
  const auto look = [&](POINT cell) { isOutside |= mapArray[cell].floorBit == FLOOR::TYPE::FLOOR; };
  using Size = MAP::CONST;
  ForEachCell({0, 0}, {Size::FLOOR_WIDTH - 1, Size::FLOOR_TOP - 1}, look);
  ForEachCell({0, Size::FLOOR_TOP}, {Size::FLOOR_LEFT - 1, Size::FLOOR_BOTTOM}, look);
  ForEachCell({Size::FLOOR_RIGHT, Size::FLOOR_TOP}, {Size::MAX_WIDTH - 1, Size::FLOOR_BOTTOM},
              look);
  return !isOutside && !startPointList.empty();
}

bool MapManager::CheckTest2() const {
  // Searches the forbidden list in its own order: with 30 and 9 both in use, 9 is found and
  // logged.
  const int* shape = std::ranges::find_first_of(kForbiddenShapes, usedMapchipIndex);
  if (shape == std::end(kForbiddenShapes)) return true;
  Configure::LogWarning("Dev",
                        "<color=red>Find NG mapchip NO:" + std::to_string(*shape) + "</color>");
  return false;
}

// Each of these sees what those before it have placed, and all draw from the one generator.
void MapManager::Populate() {
  // A party battle gets its fixed enemies here and nothing else: no goals, items, traps or events,
  // and nextStageId is not set.
  if (PartyBattle* battle = run::Party()) {
    battle->GenerateFixedEnemy();
    NoteDraws("enemies");
    return;
  }
  setAislePlusTurnBit();
  MAP::Spawn::Goals::generate();
  nextStageId = MAP::Spawn::Goals::NextStage(1);
  NoteDraws("goals");
  run::PlayerSide().Generate();
  NoteDraws("start");
  EnemyManager::Instance().Generate();
  NoteDraws("enemies");
  MAP::Spawn::Items::generate();
  NoteDraws("items");
  MAP::Spawn::Traps::generate();
  NoteDraws("traps");
  MAP::Spawn::Events::generate();
  NoteDraws("events");
}

void MapManager::NoteDraws(std::string_view step) {
  // A running value, not the share of one step. If it reads 120 after layout and 131 after goals,
  // the goals moved it by 11.
  drawsAfterStep.emplace_back(step, run::Dice().Counter());
}

void MapManager::setAislePlusTurnBit() {
  ForEachPlayableCell([this](POINT place) {
    MAP::FLOOR& cell = mapArray[place];
    if (cell.isWalkBit && cell.IsAisle()) cell.isPlusTurnBit = 1;
  });
}

void MapManager::SetNextStageId(int stageId) {
  // Logged before the assignment, because the line shows the old id beside the new one.
  Configure::Log("Dev", "<color=lime>SetNextStageId:" + std::to_string(nextStageId) + " -> " +
                            std::to_string(stageId) + "</color>");
  nextStageId = stageId;
}

std::string MapManager::getWakeSoundName() const {
  return stageData ? stageData->StepSoundName : "";
}

int MapManager::GetFirstStageId(int dungeonId) {
  return DungeonColumn(dungeonId, &Master::DungeonData::StartStageId);
}

int MapManager::GetNextDungeonId(int dungeonId) {
  return DungeonColumn(dungeonId, &Master::DungeonData::NextDungeonId);
}

int MapManager::GetStageCount(int dungeonId) {
  return DungeonColumn(dungeonId, &Master::DungeonData::MaxStage);
}

}  // namespace RogueLib
