#pragma once

#include <memory>
#include <string_view>

#include "dungeon/core/grid/POINT.h"
#include "dungeon/core/items/FloorItem.h"
#include "foundation/collections/OrderedMap.h"

namespace Master {
class DungeonData;
class StageData;
}  // namespace Master

namespace RogueLib {

// The floor as the engine and the shared rules see it; MapManager is the whole of it. The engine
// loads the stage, has the floor built, counts its turns, and runs no turn while delayed events are
// pending. Cells off the grid belong to no room and are no ground: queries answer so and never
// index.
class FloorMap {
 public:
  virtual ~FloorMap() = default;

  // The rows of the stage that was loaded last.
  std::shared_ptr<Master::StageData> stageData;
  std::shared_ptr<Master::DungeonData> dungeonData;

  int loadedStageId = 0;     // the stage asked for last, found or not
  int nextStageId = 0;       // where the goal leads that was taken
  int stageTurnCounter = 0;  // full turns on this floor

  // Items on the floor, in containers there, and carried by enemies, by their number.
  OrderedMap<int, std::shared_ptr<MAP::ITEM::DATA>> itemDict;

  // Between floors, in this order.
  virtual void Reset() = 0;                      // a new run
  virtual bool LoadExcelStage(int stageId) = 0;  // false, and the rows stay, without such a stage
  virtual bool CreateStage() = 0;                // draws; false when no valid floor came out
  virtual void EventCommandSetValue(std::string_view text) = 0;  // "name=expression", ...
  virtual void UpdatePlayer() = 0;                               // what the player sees

  // The chain of dungeons; 0 for a dungeon without a row.
  virtual int GetFirstStageId(int dungeonId) const = 0;
  virtual int GetNextDungeonId(int dungeonId) const = 0;
  virtual int GetStageCount(int dungeonId) const = 0;

  // At every update, before any turn step.
  virtual bool ExecDelayEvent() const = 0;

  // Cells.
  virtual int RoomNo(const POINT& cell) const = 0;  // a door belongs to its room
  virtual bool IsDoor(const POINT& cell) const = 0;
  virtual int FloorBit(const POINT& cell) const = 0;  // a FLOOR::TYPE
  virtual bool IsGoalCommand(const POINT& cell) const = 0;

  // Puts an item on a cell and gives it a floor number. False when none is free.
  virtual bool dropItem(int x, int y, const std::shared_ptr<MAP::ITEM::DATA>& item) = 0;
};

}  // namespace RogueLib
