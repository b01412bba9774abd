// What the player sees of the floor, and what the mini map shows.

#include "dungeon/Run.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib {
namespace {

// Keeps two bits for a cell: isViewmapBit for what is in view now and isMinimapBit for what the
// mini map shows. UpdatePlayer clears the first and sets both from where the player or a party
// battle's camera stands; SetDrawMapMode changes the bits by a mode's name, wherever the player
// is. This reach to each side of the eye covers 11 by 13 cells.
constexpr POINT kScreenReach(5, 6);

// An enemy that passes for gold stands on the mini map as an item does.
void NoteDisguisedEnemy(const MAP::FLOOR& cell) {
  if (cell.enemyNo == 0) return;
  EnemyClass* enemy = run::Roster().Find(cell.enemyNo);
  if (enemy && enemy->IsHiddenAsGold()) enemy->IsMinimap = true;
}

void See(MapManager& map, POINT place, bool withEnemies) {
  MAP::FLOOR& cell = map.mapArray[place];
  cell.isViewmapBit = cell.isMinimapBit = 1;
  if (const MapManager::Item item = map.getItemData(place.x, place.y)) item->isShowBit = 1;
  if (withEnemies) NoteDisguisedEnemy(cell);
}

bool BelongsOnMiniMap(const MAP::FLOOR& cell) { return cell.walkMoveBit != 0 || cell.roomNo != 0; }

void RevealGround(MAP::FLOOR& cell) {
  if (BelongsOnMiniMap(cell)) cell.isMinimapBit = 1;
}

void RevealTrap(MAP::FLOOR& cell) {
  if (cell.trapExcelId != 0) cell.isViewTrapBit = 1;
}

// A row holds one function, so VIEWMAPANDTRAP has two rows and SetDrawMapMode must not stop at the
// first match. A name without a row does nothing.
constexpr std::pair<std::string_view, void (*)(MAP::FLOOR&)> kDrawMapModes[] = {
    {"VIEWMAP", RevealGround},
    {"VIEWMAPANDTRAP", RevealTrap},
    {"VIEWMAPANDTRAP", RevealGround},
    {"VIEWTRAP", RevealTrap},
    {"VIEWITEM", [](MAP::FLOOR& cell) { NoteDisguisedEnemy(cell); }},
    {"UNVIEWMAP", [](MAP::FLOOR& cell) { cell.isMinimapBit = BelongsOnMiniMap(cell); }},
};

}  // namespace

void MapManager::UpdatePlayer() {
  // Done before the early return, so without a valid eye nothing stays in view. isMinimapBit is
  // left alone, which keeps seen cells on the mini map.
  ForEachPlayableCell([this](POINT cell) { mapArray[cell].isViewmapBit = 0; });

  const PartyBattle* partyBattle = run::Party();
  const POINT eye = partyBattle ? partyBattle->CameraPosition : PlayerCell();
  if (eye.IsZero() || !inner(eye)) return;
  if (!partyBattle) mapArray[eye].isWalkmapBit = mapArray[eye].isMinimapBit = 1;

  if (mapArray[eye].IsAisle()) {
    for (const Step& step : kSteps) {
      if (!mapArray[eye + step.offset].IsSolid()) See(*this, eye + step.offset, true);
    }
  } else {
    for (const auto& [key, corner] : Room(mapArray[eye].roomNo).maskPattern) {
      const POINT cell = MAP::ROOM::DATA::CellOf(key);
      const FLOOR::TYPE kind = mapArray[cell].floorBit;
      if (kind != FLOOR::TYPE::NONE && kind != FLOOR::TYPE::ROCKWALL) {
        See(*this, cell, !partyBattle);
      }
    }
  }

  const bool isLit = stageData && stageData->MaskType == 0;
  // The wide view sets isViewmapBit alone and so adds nothing to the mini map.
  if (isLit && !partyBattle) {
    ForEachCell(eye - kScreenReach, eye + kScreenReach,
                [this](POINT cell) { mapArray[cell].isViewmapBit = 1; });
  }
}

void MapManager::SetDrawMapMode(std::string_view mode) {
  for (const auto& entry : kDrawMapModes) {
    if (entry.first != mode) continue;
    ForEachPlayableCell([&](POINT cell) { entry.second(mapArray[cell]); });
  }
}

}  // namespace RogueLib
