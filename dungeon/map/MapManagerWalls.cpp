// Digging, and the chips that picture ground and walls.

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeon/core/commands/JsonText.h"
#include "dungeon/generation/spawn/Goals.h"
#include "masterdata/packing/MapChipTableData.h"

namespace RogueLib {
namespace {

using MAP::ChipLayer;

// No hole needs to be wider to take in the whole floor.
int DigRange(int range) { return std::clamp(range, 0, MAP::CONST::MAX_HEIGHT); }

// Changes the cell and the scene together, so that both show the same ground. Places that fail
// InMapPoint are passed over, which lets callers hand in whole squares.
void Dig(MapManager& map, POINT place) {
  if (!place.InMapPoint()) return;
  MAP::FLOOR& cell = map.mapArray[place];
  cell.floorBit = FLOOR::TYPE::FLOOR;
  cell.isWalkBit = 1;

  RunPort& scene = run::Scene();
  cell.baseMapChipId = MapManager::kGroundChip;
  scene.ChangeMapchip(ChipLayer::Base, place, cell.baseMapChipId);
  for (const ChipLayer layer : {ChipLayer::Back, ChipLayer::BackFront, ChipLayer::Front}) {
    cell.Chip(layer) = 0;
    scene.RemoveMapchip(layer, place);
  }
  scene.UpdateFloor(place, cell.floorBit);
}

// Redraws the rim of a square, its corners twice, and opens the ways inside it.
void FinishHole(MapManager& map, POINT centre, int range) {
  const POINT first = centre - POINT(range, range);
  const POINT last = centre + POINT(range, range);
  const auto redraw = [&map](POINT place) {
    if (!place.InMapPoint()) return;
    map.baseWriteMapchipId(place.x, place.y);
    for (const ChipLayer layer : {ChipLayer::Base, ChipLayer::Back}) {
      run::Scene().ChangeMapchip(layer, place, map.mapArray[place].Chip(layer));
    }
  };
  ForEachCell(first, {first.x, last.y}, redraw);
  ForEachCell({last.x, first.y}, last, redraw);
  ForEachCell(first, {last.x, first.y}, redraw);
  ForEachCell({first.x, last.y}, last, redraw);

  // Covers the rim as well, since its cells border on the dug ground.
  ForEachCell(first, last, [&map](POINT place) {
    if (place.InMapPoint()) map.WriteMoveData(place.x, place.y);
  });
  map.WriteMoveDataEx();
  // Distances and routes worked out on the old ground no longer hold. The player side may not
  // exist, hence the test below.
  run::Roster().InvalidateDistances();
  if (PlayerManager::HasInstance()) run::PlayerSide().IsRequiredReroute = true;
}

// The start counts as the first step: range 3 digs it and the next two cells. FinishHole then
// takes 3 to each side of the start, so its rim lies one step past the last dug cell. A range of 0
// or less digs nothing.
void DigLine(MapManager& map, POINT start, DIRECTION dir, int range, bool onlyRock) {
  if (!start.InMapArray()) return;
  POINT place = start;
  for (int i = 0; i < DigRange(range); ++i, place = place + dir) {
    // With onlyRock, a cell of another kind stays as it is but still uses up a step.
    if (!onlyRock || map.mapArray[place].floorBit == FLOOR::TYPE::ROCKWALL) Dig(map, place);
  }
  FinishHole(map, start, DigRange(range));
}

}  // namespace

void MapManager::RemoveWall(int x, int y, DIRECTION dir, int range) {
  DigLine(*this, {x, y}, dir, range, false);
}

void MapManager::RemoveRockWall(int x, int y, DIRECTION dir, int range) {
  DigLine(*this, {x, y}, dir, range, true);
}

void MapManager::RemoveWall8(int x, int y, int range, bool filledInFlag) {
  if (!inner({x, y})) return;
  range = DigRange(range);
  ForEachCell({x - range, y - range}, {x + range, y + range}, [&](POINT place) {
    if (filledInFlag || !mapArray[place].IsWater()) Dig(*this, place);
  });
  // One wider than the hole, as the walls around it need new pictures: range 2 digs 5 by 5 cells
  // and redraws the rim of a 7 by 7 square.
  FinishHole(*this, {x, y}, range + 1);
}

// Ground gets a ground chip and a WALL a wall chip. Any other kind gets a wall chip only if none
// of its neighbours in kSteps is water; beside water it keeps the chips it has.
void MapManager::baseWriteMapchipId(int x, int y) {
  if (!inner({x, y})) return;
  const MAP::FLOOR& cell = mapArray(x, y);
  const auto isWater = [&](const Step& step) {
    return mapArray[POINT(x, y) + step.offset].IsWater();
  };
  if (cell.IsGround()) {
    WriteGroundChips({x, y});
  } else if (cell.floorBit == FLOOR::TYPE::WALL || std::ranges::none_of(kSteps, isWater)) {
    WriteWallChip({x, y});
  }
}

void MapManager::WriteGroundChips(POINT p) {
  const int chip = baseGetMapChipNo(kGroundChip);
  mapArray[p].baseMapChipId = chip;
  mapArray[p].backMapChipId = 0;
}

// Ground and water both count as open. The return value is the shape, not the chip; a shape
// outside the stage's list writes chip 0.
int MapManager::WriteWallChip(POINT p) {
  const auto shape = MAP::Generator::MapChipTableData::ShapeOf([&](int dx, int dy) {
    const MAP::FLOOR& neighbour = std::as_const(mapArray)(p.x + dx, p.y + dy);
    return neighbour.IsGround() || neighbour.IsWater();
  });
  mapArray[p].backMapChipId = ListedChip(static_cast<int>(shape)).value_or(0);
  return static_cast<int>(shape);
}

// Empty without a chip table, for a negative index and past the end: a list of 48 answers 0 to 47.
// WriteWallChip then falls back to 0, while ChangeChips throws.
std::optional<int> MapManager::ListedChip(int index) const {
  if (!mapchipNoData || index < 0 || index >= std::ssize(mapchipNoData->mapChipNoDataList)) {
    return std::nullopt;
  }
  return mapchipNoData->mapChipNoDataList[index];
}

int MapManager::baseGetMapChipNo(int mapChipNo) const {
  if (mapChipNo == 0 || !mapchipNoData) return mapChipNo;
  const auto& variants = mapchipNoData->randomChipNoDataDict;
  const auto entry = variants.find(mapChipNo);
  // With fewer than two variants the chip itself is returned and the dice are not asked.
  if (entry == variants.end() || entry->second.size() < 2) return mapChipNo;
  return run::Dice().Lots(entry->second, 1);
}

void MapManager::SetPitfall(int x, int y) {
  // The target stage is settled now, when the pitfall is made, and replaces any goal command the
  // cell had.
  mapArray(x, y).goalCommand =
      JsonText().Add("type", "pitfall").Add("stageId", MAP::Spawn::Goals::NextStage(1));
}

}  // namespace RogueLib
