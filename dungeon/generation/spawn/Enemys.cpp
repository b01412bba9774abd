/*
 * Puts enemies on a floor: all those of a new one, those of a party battle that belong to no
 * party, or a single one that comes later. Each of these ways builds margedPartyDriverParams
 * before it makes an enemy, draws rows from the stage's set tables and hands them to Create, where
 * the stage's parameters are added. A point may stay empty, so a missing row or a refused creation
 * is no error. On a new floor the vorns of the run are dealt out last, to enemies already on the
 * roster.
 */
#include "dungeon/generation/spawn/Enemys.h"

#include "dungeon/Run.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/grid/RECT.h"
#include "dungeon/generation/spawn/SpawnSources.h"
#include "dungeon/generation/spawn/StageDropVorn.h"
#include "dungeon/specials/SkillJson.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/log/Debug.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib::MAP::Spawn {
namespace {

constexpr int kRespawnTries = 10;
constexpr POINT kNoRespawnReach(6, 10);  // around the player

// The run may have its drops under the names of the fields ("StageId") or of the server
// ("stage_id"), in any letter case.
Json WithServerNames(const Json& value) {
  if (!value.is_structured()) return value;
  constexpr std::string_view kNames[] = {"stage_id", "drop_vorns",  "enemy_id",
                                         "plus_hp",  "plus_attack", "plus_defense"};
  // Starts with the same kind as the value, so an empty list stays a list and an empty object an
  // object.
  Json renamed(value.type());
  for (const auto& member : value.items()) {
    if (value.is_array()) {
      renamed.push_back(WithServerNames(member.value()));
      continue;
    }
    std::string key = member.key();
    for (const std::string_view name : kNames) {
      // Compares with the server's name without its first underscore: "PlusHp" equals "plushp" and
      // becomes "plus_hp". A key already written "plus_hp" matches nothing here and is kept as it
      // is.
      if (EqualIgnoringCase(key, std::string(name).erase(name.find('_'), 1))) key = name;
    }
    renamed[key] = WithServerNames(member.value());
  }
  return renamed;
}

std::vector<StageDropVorn> ReadDropVorns(std::string_view text) {
  const SharedJson list = SkillJson::Parse(text);
  if (!list) return {};
  try {
    return MarloxLib::Qs::JsonUtil::Deserialize<std::vector<StageDropVorn>>(WithServerNames(*list));
  } catch (const engine::Error& error) {
    // Vorns that cannot be read cost the floor its vorns but not its enemies, which are placed by
    // then.
    engine::Log::Error(std::string("The vorns of this run cannot be read: ") + error.what());
    return {};
  }
}

bool CanHoldEnemy(const FLOOR& cell) { return !cell.isDoorBit && !cell.IsSolid(); }

// A point that is filled as far as its room's count goes, and by respawns.
bool IsOrdinary(const POINTINT& point) {
  return point.Value < Enemys::ENEMY_START && point.Value != Enemys::ENEMY_TYPE_G &&
         CanHoldEnemy(run::Cell(point));
}

std::shared_ptr<Master::Enemy> EnemyByLot(const std::vector<Enemys::EnemyLotsTable>& tables,
                                          int set) {
  // Sets count from 1 and tables from 0. A value outside the tables gives no row, and Create then
  // makes nobody.
  return set >= 1 && set <= std::ssize(tables) ? tables[set - 1].Lots() : nullptr;
}

void FaceAsPlaced(EnemyClass& enemy) {
  const DIRECTION preset = run::Cell(enemy.position).enemyDirection;
  if (preset != DIRECTION::NONE) enemy.direction = preset;
  const std::vector<DIRECTION> allowed =
      DirectionHelper::Conv10KeyStringToDirections(enemy.driverParams.Plain("FIX_DIR"));
  // Comes after the preset, so FIX_DIR overrules the direction given by the cell. With several
  // directions allowed, one is drawn.
  if (!allowed.empty()) enemy.direction = run::Dice().Lots(allowed);
}

}  // namespace

EnemyClass* Enemys::Create(POINT cell, const std::shared_ptr<Master::Enemy>& row, int set) {
  if (!row) return nullptr;
  PartyBattle* partyBattle = run::Party();
  const bool isPlaced = partyBattle ? partyBattle->CreateMonster(cell, row)
                                    : EnemyManager::Instance().Create(cell, row, 0);
  if (!isPlaced) return nullptr;
  // The enemy is found by the number on its cell, so this has to follow the creation.
  EnemyClass* enemy = run::Roster().Find(run::Cell(cell).enemyNo);
  // The set must be 0 to 10. Slot 0 holds only the common parameters, for enemies that come from
  // no set.
  if (enemy) enemy->ModifyDriverParams(margedPartyDriverParams[set]);
  return enemy;
}

bool Enemys::PlaceFromSet(const POINTINT& point, const Tables& tables) {
  EnemyClass* enemy = Create(point, EnemyByLot(tables, point.Value), point.Value);
  if (enemy) FaceAsPlaced(*enemy);
  return enemy != nullptr;
}

void Enemys::Generate() {
  CreatSpawnList();
  CreateStageDriverParam();
  const auto set = StageSet(&Master::StageData::EnemySetId);
  if (!set) return;
  const Tables tables = EnemyLotsTable::FromStageSetList(set->EnemySetsList, false, false);

  const MapManager& map = run::Map();
  // The fixed points of all rooms are filled before any ordinary point, so they also take their
  // draws first.
  for (const auto& [roomNo, room] : map.roomDict) {
    PlaceFixed(OfRoom(map.enemyPointDictList, roomNo), tables);
  }
  for (const auto& [roomNo, room] : map.roomDict) {
    const int count = OfRoom(map.roomLotsCountDict, roomNo).enemy;
    const auto points = PointsWhere(OfRoom(map.enemyPointDictList, roomNo), IsOrdinary);
    // The count is normally the number of attempts, so 3 gives at most three enemies. Under
    // MapTypeA it is only a switch: anything but 0 tries every ordinary point of the room.
    if (map.stageData->DriverName != "MapTypeA") {
      PlaceByLots(points, count, tables);
    } else if (count != 0) {
      PlaceOnEachPoint(points, tables);
    }
  }
  // Looks for carriers among the enemies placed above, so it has to come last.
  HandOutVorns();
}

void Enemys::PlaceFixed(const std::vector<POINTINT>& points, const Tables& tables) {
  for (const POINTINT& point : points) {
    if (MapManager::onPlayer(point)) continue;
    if (point.Value == ENEMY_TYPE_G) PlaceFromSet(point, tables);
    if (point.Value < ENEMY_START) continue;

    // A value of 15 means row 5. No set is involved, hence the 0 passed to Create.
    const int excelId = point.Value - (ENEMY_START - 1);
    if (EnemyClass* enemy = Create(point, ExcelDataManager::Instance()->GetEnemyData(excelId), 0)) {
      FaceAsPlaced(*enemy);
      enemy->UpdateSleep(Calculation::ContinuousState);
    }
  }
}

void Enemys::PlaceOnEachPoint(const std::vector<POINTINT>& points, const Tables& tables) {
  for (const POINTINT& point : points) {
    if (!MapManager::onPlayer(point)) PlaceFromSet(point, tables);
  }
}

// A point on which nobody comes stays in the draw, but the attempt is spent.
void Enemys::PlaceByLots(std::vector<POINTINT> points, int count, const Tables& tables) {
  for (; count > 0 && !points.empty(); --count) {
    // The upper bound has to be exclusive, as the result is used as an index. The list is a copy,
    // so erasing from it leaves the map's points alone.
    const int index = run::Dice().RangeInt(0, static_cast<int>(points.size()));
    if (PlaceFromSet(points[index], tables)) points.erase(points.begin() + index);
  }
}

void Enemys::HandOutVorns() {
  RogueEngine& run = run::Engine();
  lotsVornList.clear();
  for (const StageDropVorn& stage : ReadDropVorns(run.SystemData().stageDropVorns)) {
    if (stage.StageId != run.Stage().stageId) continue;
    for (const DropVorns& drop : stage.DropVorns) {
      if (drop.EnemyId != 0 && drop.Level != 0) LotsAddVorn(drop);
    }
  }
}

void Enemys::LotsAddVorn(const DropVorns& drop) {
  EnemyManager& roster = EnemyManager::Instance();
  // Has to be read before the next line creates the entry. The roster is scanned once for each row
  // and later drops share the list: with two carriers, a third drop for that row finds it empty
  // and is lost.
  const bool isFirst = !lotsVornList.contains(drop.EnemyId);
  std::vector<int>& carriers = lotsVornList[drop.EnemyId];
  // Enemy number 0 stands for nobody, so the scan begins at 1.
  for (int enemyNo = 1; isFirst && enemyNo < std::ssize(roster.enemyClasses); ++enemyNo) {
    if (roster.enemyClasses[enemyNo].excelId == drop.EnemyId) carriers.push_back(enemyNo);
  }
  if (carriers.empty()) return;
  const int enemyNo = run::Dice().TakeLot(carriers);
  roster.AddVorn(enemyNo, drop.Level, drop.PlusHp, drop.PlusAttack, drop.PlusDefense);
}

void Enemys::GeneratePVP() {
  CreateStageDriverParam();
  const MapManager& map = run::Map();
  Tables tables;
  // With set id 0 the tables stay empty, and then no point gets an enemy.
  if (map.stageData->EnemySetId != 0) {
    const auto set = StageSet(&Master::StageData::EnemySetId);
    if (!set) return;
    tables = EnemyLotsTable::FromStageSetList(set->EnemySetsList, false, false);
  }
  // Room 1 decides for the whole map: without a point there, the other rooms are not filled
  // either.
  if (OfRoom(map.enemyPointDictList, 1).empty()) {
    return Marlox::Qs::Debug::Log("not found Stage Enemy Point");
  }
  for (const auto& [roomNo, room] : map.roomDict) {
    if (OfRoom(map.roomLotsCountDict, roomNo).enemy == 0) continue;
    for (const POINTINT& point : OfRoom(map.enemyPointDictList, roomNo)) {
      // The room's count was only a switch here, so each usable point is tried. Values from 11 up
      // find no table and stay empty.
      if (CanHoldEnemy(map.mapArray[point])) PlaceFromSet(point, tables);
    }
  }
}

int Enemys::RespawnGenerate() {
  CreateStageDriverParam();
  const MapManager& map = run::Map();
  const auto set = StageSet(&Master::StageData::EnemySetId);
  if (!set || map.roomDict.empty()) return 0;
  // Unless the setting is on, the tables leave out whoever MayRespawn refuses.
  const bool ignoreRespown = !Configure::GetBool("QT-3273.Disable");
  const Tables tables = EnemyLotsTable::FromStageSetList(set->EnemySetsList, ignoreRespown, false);

  const CharacterData& player = Battle::Current().PlayerRole();
  RECT nearPlayer(player.position);
  nearPlayer.Enlarge(kNoRespawnReach.x, kNoRespawnReach.y);

  auto& random = run::Dice();
  for (int attempt = 0; attempt < kRespawnTries; ++attempt) {
    // Drawn by position in the dictionary, so the room numbers need not be consecutive.
    const int roomNo = map.roomDict.nth(random.RangeInt(0, int(map.roomDict.size())))->first;
    const std::vector<POINTINT>& points = OfRoom(map.enemyPointDictList, roomNo);
    if (roomNo == player.inRoomNo || points.empty()) continue;
    const POINTINT point = random.Lots(points);
    const FLOOR& cell = map.mapArray[point];
    // Each refusal in this loop spends one of the tries, so the call can end with 0 although a
    // free point exists.
    if (nearPlayer.InRect(point) || !IsOrdinary(point) || cell.enemyNo != 0) continue;
    const auto row = EnemyByLot(tables, point.Value);
    // The cell is known only after the draw, so water is checked against the drawn row and not
    // through withoutFly.
    if (!row || (cell.IsWater() && row->DriverParam.find("FLY") == std::string::npos)) continue;
    if (const EnemyClass* enemy = Create(point, row, point.Value)) return enemy->enemyNo;
  }
  return 0;
}

int Enemys::RespawnGenerate(POINT basePosition, std::string_view type) {
  CreateStageDriverParam();
  const MapManager& map = run::Map();
  std::vector<POINT> candidates;
  for (const Step& step : kSteps) {
    const POINT place = basePosition + step.offset;
    const FLOOR& cell = map.mapArray[place];
    // Room number 0 means outside every room, and nobody is put there.
    if (cell.enemyNo == 0 && cell.roomNo != 0 && CanHoldEnemy(cell) && !map.onPlayer(place)) {
      candidates.push_back(place);
    }
  }
  if (candidates.empty()) return 0;
  const POINT place = run::Dice().Lots(candidates);

  const auto sets = StageSet(&Master::StageData::EnemySetId);
  if (!sets) return 0;
  const bool isLetter = type.size() == 1 && type[0] >= 'A' && type[0] <= 'J';
  // "C" gives set 1 + 2 = 3. Any other text, also an empty or lower-case one, falls back to set A.
  const int set = ENEMY_TYPE_A + (isLetter ? type[0] - 'A' : 0);
  // Built after the place is drawn, because on water only those with FLY may come.
  const Tables tables =
      EnemyLotsTable::FromStageSetList(sets->EnemySetsList, true, map.mapArray[place].IsWater());
  const EnemyClass* enemy = Create(place, EnemyByLot(tables, set), set);
  return enemy ? enemy->enemyNo : 0;
}

}  // namespace RogueLib::MAP::Spawn
