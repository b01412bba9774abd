// How enemies come onto a floor, change and leave it.

#include <algorithm>
#include <optional>

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/enemy/World.h"
#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/paths/MapDistanceDistribution.h"
#include "dungeon/specials/SkillJson.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib {
namespace {

// Draws entries of the floor's enemies without putting them back, until one suits.
template <class Suits>
std::shared_ptr<Master::Enemy> DrawRow(std::vector<std::string> entries, Suits suits) {
  // The entries are the method's own copy, so drawing from them leaves the floor's list whole.
  // Each draw takes one out, which is what ends the loop when nothing suits.
  while (!entries.empty()) {
    const auto row = MAP::Spawn::RowOfEntry(run::Dice().TakeLot(entries));
    if (row && suits(*row)) return row;
  }
  return nullptr;
}

// "30,20,..." comes to the steps 30, 50, 70 and so on.
bool IsRespawnStep(std::string_view intervals, int step) {
  // For "30,20,..." and step 90, the sum reaches 30 and then 50; at the dots the last interval
  // repeats, and (90 - 50) % 20 is 0, so it is a respawn step. Without the dots the list ends at
  // 50.
  int64_t reached = 0;
  int interval = 0;
  for (const std::string_view item : Split(intervals, ",")) {
    if (reached >= step) break;
    if (Trim(item) == "...") return interval > 0 && (step - reached) % interval == 0;
    const std::optional<int> number = ToInt32(item);
    // A text that is no number ends the list there. The steps summed up before it still count.
    if (!number) break;
    interval = *number;
    reached += interval;
  }
  return reached == step;
}

void ShowAppearing(int enemyNo) {
  COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::EnemyAppearedQuietly, {},
                JsonText().Add("enemyNo", enemyNo))
      .Queue();
}

template <class Visit>
void ForEachEnemyInRoom(EnemyRoster& roster, int roomNo, Visit visit) {
  for (const POINT& cell : run::Map().Room(roomNo).position) {
    // A cell without an enemy holds 0, for which Find gives null.
    if (EnemyClass* enemy = roster.Find(run::Cell(cell).enemyNo)) visit(*enemy);
  }
}

// The first free cell on this side of the centre: straight out from it, or one to the right or
// left.
POINT PlaceToGather(const POINT& centre, DIRECTION side, int distance) {
  // The search starts beside the centre and moves outwards one cell at a time, trying straight
  // ahead and then an eighth of a turn to either side. A zero point means that no cell was free
  // within the distance.
  POINT base = centre;
  for (int ring = 0; ring < std::min(distance, MAP::CONST::MAX_HEIGHT); ++ring) {
    for (const int turn : {0, 1, 7}) {
      const POINT cell = base + DIRECTIONExtension::Rotate(side, turn);
      if (cell.InMapPoint() && run::Cell(cell).enemyNo == 0) return cell;
    }
    base = base + side;
  }
  return {};
}

}  // namespace

// The reset has to come first, since it clears the slots and lists that the spawning fills.
// Everything after the test for a development build only writes the log.
void EnemyManager::Generate() {
  Reset();
  isStateLoadFlag = false;
  MAP::Spawn::Enemys().Generate();
  if (!world::IsDev()) return;

  std::string ids;
  int count = 0;
  for (const EnemyClass& enemy : enemyClasses) {
    if (enemy.excelId == 0) continue;
    ids += ' ' + std::to_string(enemy.excelId);
    ++count;
  }
  const Master::StageData& stage = *run::Map().stageData;
  world::DevLog("EnemySpawnList StageId:" + std::to_string(stage.Id) +
                "\n enemySetId:" + std::to_string(stage.EnemySetId) +
                "\n EnemyCount:" + std::to_string(count) + "\n ID:" + ids);
}

void EnemyManager::GenerateFromStateLoad() {
  // Makes the next TurnFirst keep the turn counters that were loaded.
  isStateLoadFlag = true;
  MAP::Spawn::Enemys::CreatSpawnList();
}

void EnemyManager::AddSpawnList(int excelId) {
  // A kind is listed once, but 0 is added each time it comes.
  if (excelId == 0 || std::ranges::count(spawnList, excelId) == 0) spawnList.push_back(excelId);
}

void EnemyManager::ClearRebirthList() {
  spawnList.clear();
  rebirthList.clear();
}

void EnemyManager::AddActiveList(const EnemyClass& enemy) {
  // Bosses act first, and one that arrives later goes ahead of those already there.
  actionList.insert(enemy.IsBoss() ? actionList.begin() : actionList.end(), enemy.enemyNo);
}

void EnemyManager::RemoveActiveList(int enemyNo) {
  const auto place = std::ranges::find(actionList, enemyNo);
  if (place != actionList.end()) actionList.erase(place);
}

// Puts an enemy into the order of turns and onto its cell. Its position must be set beforehand,
// and the cell must be free, since the number there is overwritten.
void EnemyManager::Enter(EnemyClass& enemy) {
  AddActiveList(enemy);
  run::Cell(enemy.position).enemyNo = static_cast<uint8_t>(enemy.enemyNo);
}

void EnemyManager::AnnounceNewcomer(int enemyNo) {
  EnemyClass* enemy = Find(enemyNo);
  // The respawn calls pass on whatever number they get, so one without a slot is quietly ignored.
  if (!enemy) return;
  enemy->ResetStatusAilment();
  ShowAppearing(enemyNo);
}

bool EnemyManager::Create(const POINT& targetpoint, std::shared_ptr<Master::Enemy> excelEnemyData,
                          int exclusionEnemyNo) {
  const POINT cell = targetpoint;  // which may be that of the slot's last enemy
  EnemyClass* enemy = Find(UnusedEnemyNo(exclusionEnemyNo));
  // All refusals come before the first change to a slot, so a false answer leaves enemies and map
  // as they were.
  if (!enemy || !excelEnemyData || !cell.InMapArray()) return false;
  if (cell == run::Player().position || run::Cell(cell).enemyNo != 0) return false;

  // Must come before the new position is set, as it clears the last enemy from the cell where that
  // one stood.
  EmptySlot(*enemy);
  enemy->position = cell;
  enemy->SetEnemyCommonProcessing(std::move(excelEnemyData), {}, true, true);
  Enter(*enemy);
  return true;
}

// Turns a living enemy into another kind from the floor's list. It keeps its slot, its cell and
// its place in the order of turns.
bool EnemyManager::Rebirth(int enemyNo) {
  EnemyClass* enemy = FindAlive(enemyNo);
  if (!enemy) return false;
  const auto row =
      DrawRow(rebirthList, [&](const Master::Enemy& other) { return other.Id != enemy->excelId; });
  if (!row) return false;
  enemy->excelId = enemy->mimeticExcelId = row->Id;
  return enemy->SetEnemyCommonProcessing(row, {}, false, false);
}

// The slot of the target enemy is ruled out for the newcomer, even if that enemy is already dead.
bool EnemyManager::SpawnRock(const POINT& targetPoint, int targetEnemyNo) {
  const POINT cell = targetPoint;
  if (!Create(cell, DrawRow(rebirthList, MAP::Spawn::MayRespawn), targetEnemyNo)) return false;
  // Create does not tell which slot it used, so the number is read back from the cell.
  AnnounceNewcomer(run::Cell(cell).enemyNo);
  return true;
}

int EnemyManager::GetMimeticEnemyId(int denyId) const {
  const auto row =
      DrawRow(rebirthList, [&](const Master::Enemy& other) { return other.Id != denyId; });
  return row ? row->Id : 0;
}

// Needs a living source, a free slot and a free neighbouring cell; without one of them it returns
// false. The first of the four directions that is open wins.
bool EnemyManager::Split(int enemyNo) {
  const EnemyClass* source = FindAlive(enemyNo);
  EnemyClass* half = source ? Find(UnusedEnemyNo(0)) : nullptr;
  if (!half) return false;
  for (const POINT& step : DirectionHelper::vec4) {
    const POINT cell = source->position + step;
    if (!run::Map().IsMovableEnemy(WALKFLY::WALK, cell.x, cell.y)) continue;
    // Done only when a cell has been found, so a failed split leaves the slot untouched.
    EmptySlot(*half);
    half->position = cell;
    half->SplitCopy(*source);
    half->FuncLua("CreateAfter");
    Enter(*half);
    ShowAppearing(half->enemyNo);
    return true;
  }
  return false;
}

// Takes the enemy out of the order of turns but leaves its slot filled. TurnEnd empties it, or
// Create or Split does if the slot is needed sooner.
void EnemyManager::Dead(int enemyNo) {
  EnemyClass* enemy = Find(enemyNo);
  if (!enemy) return;
  enemy->Dead();
  isKillEnemyTurn_ = true;
  RemoveActiveList(enemyNo);
}

void EnemyManager::TurnRespawnStageData() {
  const int step = run::Engine().SystemData().floorStepCount;
  const auto& stage = run::Map().stageData;
  // The parameter is read as JSON only if it begins with a brace. Step 0 is left out, so nothing
  // respawns before the first step.
  if (step == 0 || !stage || !stage->DriverParam.starts_with('{')) return;
  const SharedJson intervals =
      SkillJson::Member(SkillJson::Parse(stage->DriverParam), "respawnEnemy");
  if (!intervals) return;
  // The intervals may be a text or a bare number: 30 is written out as "30" and then means that
  // single step.
  if (IsRespawnStep(intervals->is_string() ? intervals->get<std::string>() : intervals->dump(),
                    step)) {
    AnnounceNewcomer(MAP::Spawn::Enemys().RespawnGenerate());
  }
}

void EnemyManager::TurnRespawnRockInfinity() {
  if (std::ssize(actionList) > CONST::MAX_ENEMY_FLOOR_SPAWN) return;
  const auto breeds = [](const EnemyClass& e) {
    return e.IsContainsDriverParam("RESPAWNINFINITY");
  };
  for (const EnemyHandle& handle : Snapshot(breeds)) {
    EnemyClass* nest = handle.Alive();
    if (!nest || run::Cell(nest->position).isMonsterHouseBit) continue;
    // Counts the nest's turns. With a count of 3 it goes 1, 2, 3, breeds on the third and starts
    // again from 0. While the nest is in a monster house it stands still.
    ++nest->intParam2;

    const DriverParams& params = nest->driverParams;
    const char* key = "RESPAWNINFINITY";
    // The longer key contains the shorter, so the filter above lets through nests with either. The
    // shorter one is tried first.
    if (!params.Number(key, "count")) key = "ROCKRESPAWNINFINITY";
    const auto turns = params.Number(key, "count");
    const auto set = params.Entry(key, "enemyset");
    if (!turns || !set || nest->intParam2 < *turns) continue;
    nest->intParam2 = 0;
    AnnounceNewcomer(MAP::Spawn::Enemys().RespawnGenerate(nest->position, std::string(*set)));
  }
}

void EnemyManager::ConveneEnemy(int x, int y, int distance) {
  const POINT centre(x, y);
  MapDistanceDistribution steps;
  steps.GenerateRadially(x, y);
  // A copy, sorted by steps from the centre, so the nearest enemies choose first and get the inner
  // places. Equals keep their order of turns, and the real order is not changed.
  std::vector<int> order = actionList;
  std::ranges::stable_sort(
      order, {}, [&](int enemyNo) { return steps.valueArray[enemyClasses.at(enemyNo).position]; });

  for (const int enemyNo : order) {
    EnemyClass* enemy = FindAlive(enemyNo);
    if (!enemy) continue;
    // An enemy on the centre itself has no direction from it, so it is given the south side.
    const DIRECTION side = enemy->position == centre
                               ? DIRECTION::SOUTH
                               : DirectionHelper::CalcDirectionLong(centre, enemy->position);
    const POINT place = PlaceToGather(centre, side, distance);
    // With no free place on its side the enemy stays where it is. Its own cell counts as taken
    // during the search, because it leaves only afterwards.
    if (place.IsZero()) continue;
    enemy->LeaveCell();
    enemy->StandOn(place);
  }
}

void EnemyManager::RoomWarning(int roomNo) {
  ForEachEnemyInRoom(*this, roomNo, [](EnemyClass& enemy) {
    // Those already awake are passed over, so the waking is shown just for sleepers.
    if (enemy.DoNotSleep()) return;
    world::ShowWaking(enemy);
    enemy.WakedUp();
  });
}

void EnemyManager::RoomAlarm(int roomNo) {
  ForEachEnemyInRoom(*this, roomNo, [](EnemyClass& enemy) {
    // Deep sleep becomes ordinary sleep with the same number of turns left. The others are not
    // affected, and nobody is woken outright.
    if (enemy.IsDeepSleep()) enemy.sleepRateCount = std::exchange(enemy.deepSleepRateCount, 0);
  });
}

}  // namespace RogueLib
