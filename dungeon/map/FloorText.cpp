/*
 * Writes a floor as text: a picture with one sign for each cell, a summary with draws, rooms and a
 * fingerprint, then the details of each cell, the triggers and the objects. The picture shows only
 * the foremost thing on a cell, and the details name the rest. The fingerprint stands in for data
 * that would be too long to print, so that a change there still alters the text.
 */
#include "dungeon/map/FloorText.h"

#include <algorithm>
#include <sstream>

#include "dungeon/Run.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

constexpr POINT kLastCell(MAP::CONST::MAX_WIDTH - 1, MAP::CONST::MAX_HEIGHT - 1);

// Numbers start at 1 and letters repeat after 26, so enemies 1 and 27 are both 'a'.
char LetterOf(int enemyNo) { return static_cast<char>('a' + (enemyNo - 1) % 26); }
std::string PlaceText(POINT cell) { return std::to_string(cell.x) + ',' + std::to_string(cell.y); }

// The order of the tests is the order of precedence: a goal under the start point shows as '@',
// and an item under an enemy as the enemy's letter.
char SignOf(const MapManager& map, POINT place) {
  const MAP::FLOOR& cell = map.mapArray[place];
  if (cell.IsSolid()) {
    // Neighbours off the grid read as a new cell, which is solid, so the edges need no test.
    const auto isOpen = [&](const Step& step) {
      return !map.mapArray[place + step.offset].IsSolid();
    };
    return cell.isObstacles ? 'o' : std::ranges::any_of(kSteps, isOpen) ? '#' : ' ';
  }
  if (place == map.startPoint) return '@';
  if (!cell.goalCommand.empty()) return '>';
  if (cell.enemyNo != 0) return LetterOf(cell.enemyNo);
  if (cell.itemNo != 0) return '!';
  if (cell.trapExcelId != 0) return '^';
  if (!cell.eventCommand.empty()) return '?';
  if (cell.IsWater()) return '~';
  if (cell.isDoorBit) return '+';
  // Room 12 shows as '2', and room 10 as '0'.
  return cell.roomNo == 0 ? '.' : static_cast<char>('0' + cell.roomNo % 10);
}

void PrintPicture(std::ostream& out, const MapManager& map) {
  for (int y = 0; y <= kLastCell.y; ++y) {
    std::string row;
    for (int x = 0; x <= kLastCell.x; ++x) row += SignOf(map, {x, y});
    // Blank rows are left out, which is why each printed row carries its number; numbers below 10
    // are padded to keep the columns in line.
    if (!TrimEnd(row).empty()) out << (y < 10 ? " " : "") << y << TrimEnd(row) << '\n';
  }
}

// One number for what the picture does not show: chips, flags, direction sets, outlines of rooms.
uint32_t Fingerprint(const MapManager& map) {
  uint32_t sum = 0;
  const auto add = [&sum](std::initializer_list<int> values) {
    // The sum depends on the order of the values and wraps around as unsigned arithmetic does. The
    // 1 makes zeros count even while the sum is still 0.
    for (const int value : values) sum = (sum ^ static_cast<uint32_t>(value)) * 16777619u + 1;
  };
  for (const MAP::FLOOR& cell : map.mapArray) {
    add({cell.baseMapChipId, cell.backMapChipId, cell.backFrontMapChipId, cell.frontMapChipId,
         cell.roomNo, static_cast<int>(cell.floorBit), cell.walkMoveBit, cell.flyMoveBit,
         cell.isTeleportBit, cell.isMonsterHouseBit, cell.isBossHouseBit, cell.isPlusTurnBit});
  }
  for (const auto& [roomNo, room] : map.roomDict) {
    for (const auto& [key, corner] : room.maskPattern) add({key, corner});
  }
  return sum;
}

// Prints one line for each thing on the cell, and nothing for an empty one.
void PrintContents(std::ostream& out, const MapManager& map, POINT place) {
  const MAP::FLOOR& cell = map.mapArray[place];
  const auto line = [&](const char* what) -> std::ostream& {
    return out << what << ' ' << PlaceText(place) << ": ";
  };
  if (!cell.goalCommand.empty()) line("goal") << cell.goalCommand << '\n';
  // Enemies come from the run's roster, not from the map, so the text depends on both.
  if (const EnemyClass* enemy = run::Roster().Find(cell.enemyNo)) {
    line("enemy") << LetterOf(cell.enemyNo) << ", row " << enemy->excelId << ", "
                  << enemy->maxHitPoint << " hp, " << DIRECTIONExtension::ToName(enemy->direction)
                  << (enemy->IsSleep() || enemy->IsDeepSleep() ? ", asleep" : "") << '\n';
  }
  if (const MapManager::Item item = map.getItemData(place.x, place.y)) {
    line("item") << "no. " << item->itemNo << ", row " << item->excelId << ", stack "
                 << item->stackCount << ", durability " << item->durability << '\n';
  }
  // As a uint8_t the id would be printed as a character.
  if (cell.trapExcelId != 0) line("trap") << "row " << int{cell.trapExcelId} << '\n';
  if (!cell.eventCommand.empty()) line("event") << cell.eventCommand << '\n';
}

}  // namespace

std::string FloorText(const MapManager& map) {
  std::ostringstream out;
  // Keeps the digits free of a locale's grouping, so that texts from different machines can be
  // compared.
  out.imbue(std::locale::classic());
  PrintPicture(out, map);
  out << "draws after";
  for (const auto& [step, draws] : map.drawsAfterStep) out << ' ' << step << ' ' << draws;
  out << "\nrooms";
  for (const auto& [roomNo, room] : map.roomDict) {
    out << ' ' << roomNo << " (" << room.position.size() << ')';
  }
  out << "\nstart " << PlaceText(map.startPoint) << ", next stage " << map.nextStageId << ", cells "
      << Fingerprint(map) << '\n';

  ForEachCell({0, 0}, kLastCell, [&](POINT cell) { PrintContents(out, map, cell); });
  for (const auto& trigger : map.triggerEventList) {
    out << "trigger " << PlaceText(trigger.point) << ": kind " << int(trigger.triggerType)
        << (trigger.goalCommand.empty() ? "" : ", makes ") << trigger.goalCommand << '\n';
  }
  for (const MapManager::EXOBJECT& object : map.exObjectList)
    out << "object " << object.json << '\n';
  return out.str();
}

}  // namespace RogueLib
