#pragma once

// What all spawners read: the stage's sets, and the points and counts of each room.

#include <memory>
#include <vector>

#include "dungeon/Run.h"
#include "dungeon/map/MapManager.h"
#include "masterdata/formats/StageDataManager.h"

namespace RogueLib::MAP::Spawn {

// The spawn set that this column of the current stage names; none when there is no such row.
inline std::shared_ptr<Master::StageSetData> StageSet(int32_t Master::StageData::*column) {
  const auto& stage = run::Map().stageData;
  StageDataManager* tables = StageDataManager::Instance();
  return stage && tables ? tables->FindStageSetData((*stage).*column) : nullptr;
}

// A room's entry; an empty one when it has none.
template <class Entry>
const Entry& OfRoom(const OrderedMap<int, Entry>& table, int roomNo) {
  static const Entry none{};
  const auto entry = table.find(roomNo);
  return entry == table.end() ? none : entry->second;
}

template <class Test>
std::vector<POINTINT> PointsWhere(std::vector<POINTINT> points, Test test) {
  std::erase_if(points, [&](const POINTINT& point) { return !test(point); });
  return points;
}

}  // namespace RogueLib::MAP::Spawn
