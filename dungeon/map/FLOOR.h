#pragma once

#include <cstdint>
#include <string>

#include "dungeon/core/grid/MapKinds.h"
#include "masterdata/tables/dungeon/DIRECTION.h"

namespace RogueLib::MAP {

// One cell of a floor. Flags hold 0 or 1. It carries texts: read it by reference.
struct FLOOR {
  using TYPE = RogueLib::FLOOR::TYPE;

  FLOOR() = default;  // so that a place, {x, y}, is never taken for a cell

  int baseMapChipId = 0;  // 0: no chip on this layer
  int backMapChipId = 0;  // walls
  int backFrontMapChipId = 0;
  int frontMapChipId = 0;

  uint8_t roomNo = 0;   // 0 in corridors; a door has the number of its room
  uint8_t enemyNo = 0;  // the roster slot of who stands here
  uint8_t itemNo = 0;   // a key of MapManager::itemDict
  uint8_t trapExcelId = 0;
  TYPE floorBit = TYPE::NONE;
  uint8_t elementPositiveBit = 0;  // only saved
  uint8_t elementNegativeBit = 0;  // only saved

  // Sets of DIRECTION: where walkers and fliers may step from here, and where they may strike.
  uint8_t walkMoveBit = 0;
  uint8_t flyMoveBit = 0;
  uint8_t directAttackBit = 0;
  uint8_t rangeAttackBit = 0;

  uint8_t isDoorBit = 0;
  uint8_t isWalkBit = 0;      // items may lie here
  uint8_t isTeleportBit = 0;  // a teleport may land here
  uint8_t isMonsterHouseBit = 0;
  uint8_t isBossHouseBit = 0;
  uint8_t isViewTrapBit = 0;  // its trap has been seen
  uint8_t isHazeBit = 0;      // only saved
  uint8_t isFogBit = 0;       // only saved
  uint8_t isMistBit = 0;      // only saved
  uint8_t isWalkmapBit = 0;   // the player has stood here
  uint8_t isViewmapBit = 0;   // the player sees it now
  uint8_t isMinimapBit = 0;
  uint8_t isPlusTurnBit = 0;      // a corridor cell whose first visit feeds the player
  uint8_t isObstacles = 0;        // a pillar: characters pass its corners diagonally
  uint8_t isSlantProtection = 0;  // nobody walks diagonally into or out of it

  // JSON; empty for none.
  std::string eventCommand;
  std::string goalCommand;
  std::string damageCommand;  // a skill that hurts whoever stands here

  DIRECTION enemyDirection = DIRECTION::NONE;  // the facing of an enemy that is placed here

  bool IsGround() const { return (static_cast<int>(floorBit) & 1) != 0; }  // FLOOR or DOOR
  bool IsWater() const { return (static_cast<int>(floorBit) & 2) != 0; }
  bool IsWall() const { return (static_cast<int>(floorBit) & 16) != 0; }  // WALL or ROCKWALL
  bool IsSolid() const { return floorBit == TYPE::NONE || IsWall(); }
  bool IsAisle() const { return roomNo == 0 || isDoorBit != 0; }  // a corridor or a door

  // No door, and nothing lies here. Somebody may stand here.
  bool IsClear() const {
    return !isDoorBit && itemNo == 0 && trapExcelId == 0 && goalCommand.empty();
  }

  int& Chip(ChipLayer layer);

  void Reset();  // to a wall

  friend bool operator==(const FLOOR&, const FLOOR&) = default;
};

}  // namespace RogueLib::MAP
