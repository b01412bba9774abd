/*
 * Lays traps in two passes over the rooms. A point's value decides which pass it belongs to: from
 * TRAP_START on it names a trap directly, below that a list to draw from. Both passes write
 * through SetTrap and spare the player's cell.
 */
#include "dungeon/generation/spawn/Traps.h"

#include "dungeon/Run.h"
#include "dungeon/generation/spawn/LotsTable.h"
#include "dungeon/generation/spawn/SpawnSources.h"
#include "foundation/Configure.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib::MAP::Spawn {
namespace {

// The cell keeps the id in one byte, where 0 means no trap, so a null row or an id outside 1 to
// 255 changes nothing.
void SetTrap(FLOOR& cell, const std::shared_ptr<Master::Trap>& row) {
  if (row && row->Id >= 1 && row->Id <= UINT8_MAX) cell.trapExcelId = static_cast<uint8_t>(row->Id);
}

std::shared_ptr<Master::Trap> TrapByLot(const Master::StageSetList& list) {
  LotsTable<std::shared_ptr<Master::Trap>> table;
  for (const auto& entry : list.ItemsList) {
    table.Add(ExcelDataManager::Instance()->getTrapDataFromTrapCode(entry->Id), entry->Num);
  }
  // The blank's share draws a null row, which SetTrap ignores.
  table.FillUpTo(list.Total);
  return table.Draw();
}

void PlaceFixedTraps(MapManager& map, int roomNo) {
  for (const POINTINT& point : OfRoom(map.trapPointDictList, roomNo)) {
    if (point.Value < Traps::TRAP_START || MapManager::onPlayer(point)) continue;
    // With TRAP_START at 11, a value of 11 is trap 1 and 14 is trap 4.
    const int trapId = point.Value - (Traps::TRAP_START - 1);
    SetTrap(map.mapArray[point], ExcelDataManager::Instance()->GetTrapData(trapId));
  }
}

void PlaceDrawnTraps(MapManager& map, int roomNo, const Master::Rows<Master::StageSetList>& lists) {
  const auto logMissing = [roomNo](const std::string& table) {
    Configure::Log(
        "Dev", "ランダム設置のトラップを設置 " + table + " is notFound:" + std::to_string(roomNo));
  };
  if (!map.roomLotsCountDict.contains(roomNo)) return logMissing("roomLotsCountDict");
  int count = map.roomLotsCountDict.at(roomNo).trap;
  // A room that wants no traps leaves before its missing points would be logged.
  if (count == 0) return;
  if (!map.trapPointDictList.contains(roomNo)) return logMissing("trapPointDictList");

  std::vector<POINTINT> candidates =
      PointsWhere(map.trapPointDictList.at(roomNo), [&](const POINTINT& point) {
        return point.Value < Traps::TRAP_START && !MapManager::onPlayer(point) &&
               map.mapArray[point].IsClear() && !map.IsNextToDoor(point);
      });
  // Each try uses up a point and one of the count, even when it lays nothing.
  for (; count > 0 && !candidates.empty(); --count) {
    const POINTINT point = run::Dice().TakeLot(candidates);
    if (point.Value < 1 || point.Value > std::ssize(lists)) continue;
    SetTrap(map.mapArray[point], TrapByLot(*lists[point.Value - 1]));
  }
}

}  // namespace

void Traps::generate() {
  const auto set = StageSet(&Master::StageData::TrapSetId);
  if (!set) return;
  MapManager& map = run::Map();
  // Fixed traps go first, so that their cells are no longer clear when the drawn ones look for
  // room.
  for (const auto& [roomNo, room] : map.roomDict) PlaceFixedTraps(map, roomNo);
  for (const auto& [roomNo, room] : map.roomDict) PlaceDrawnTraps(map, roomNo, set->TrapSetsList);
}

}  // namespace RogueLib::MAP::Spawn
