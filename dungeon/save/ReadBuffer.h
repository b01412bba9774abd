#pragma once

// All that the record of a run says, and nothing else. Capture fills it from the run and the
// layout from a record; nothing in it has been checked against the floor or the tables.

#include <array>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "account/Armament.h"
#include "dungeon/core/items/FloorItem.h"
#include "dungeon/core/run/StageRecord.h"
#include "dungeon/core/run/SystemData.h"
#include "dungeon/map/CellGrid.h"
#include "dungeon/map/FLOOR.h"
#include "dungeon/map/Room.h"
#include "dungeon/map/events/DelayEvent.h"
#include "dungeon/map/events/TriggerEvent.h"
#include "dungeon/player/records/PlayerData.h"

namespace RogueLib::LOADSAVE {

struct GameHeader {
  int version = 0;
  SYSTEM::Data run;
};

struct StageHeader {
  std::string floorAvailableItems;  // item codes, each followed by a comma
  MAP::STAGE::Data stage;           // its seed and counter are the generator's
  int nextStageId = 0;              // -1: as the stage's row says
};

struct TriggerEvent {
  std::string targetId;
  MAP::TRIGGEREVENT::TriggerEvent event;
};

// The player and the enemies cannot be copied. Their own values stay bytes here, which PlayerFields
// and EnemyFields (RecordLayout.h) take from the living characters and give back to them.
struct Player {
  struct VornSlot {
    std::string lent;    // JSON of a vorn that is not the account's; else empty
    int64_t vornId = 0;  // 0: none
    int vornBurstCost = 0;
    int vornBurstPoint = 0;
    int vornSkillCooldown = 0;
    bool vornBursted = false;
  };

  std::string fields;
  std::array<VornSlot, PLAYER::CONST::VORN_SLOTS> vorns;
  std::vector<int64_t> usedVornIds;
  std::vector<Armament> armament;  // an Id of 0 is an empty slot
  PLAYER::DATA::ElementPercents elementAttack{};
  PLAYER::DATA::ElementPercents elementDefense{};
};

struct Enemy {
  int enemyNo = 0;
  std::string fields;
};

template <class Data>
struct WithParam {
  std::string param;  // not yet parsed
  Data item;
};
using PlayerBag = WithParam<PLAYER::BAG>;
using Item = WithParam<MAP::ITEM::DATA>;

struct ItemName {
  std::string itemCode;
  int id = 0;
  bool isJudge = false;
};

// What a cell is to those who come and go.
struct CellMarks {
  static constexpr uint8_t kGoal = 0x0F;  // the goal's number
  static constexpr uint8_t kStart = 0x10;
  static constexpr uint8_t kTeleport = 0x20;
};

struct ReadBuffer {
  GameHeader gameHeaderData;
  StageHeader stageHeaderData;
  CellGrid<MAP::FLOOR> floorData;
  std::vector<MAP::DELAYEVENT::DelayEvent> delayEventList;
  std::vector<TriggerEvent> triggerEventList;
  Player playerData;
  std::vector<PlayerBag> playerBagList;
  std::vector<PLAYER::EXBAG> playerExBagList;
  std::vector<Enemy> enemyList;  // in the order of their turns
  std::vector<Item> itemList;
  CellGrid<uint8_t> cellMarks;
  std::vector<MAP::ROOM::DATA> rooms;  // from number 1 on
  OrderedMap<int, std::vector<POINTINT>> enemyTypeDict;
  std::vector<ItemName> itemNameCache;
};

}  // namespace RogueLib::LOADSAVE
