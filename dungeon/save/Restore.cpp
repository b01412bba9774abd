/*
 * Rebuilds a run in the engine's global objects from a buffer that has already been filled.
 * Restore walks a fixed table of steps, each filling one part of the engine or the master tables,
 * and turns the first exception into a message. Later steps lean on what earlier ones left behind,
 * such as the loaded stage row and the number of rooms. Values are checked with Require before or
 * just after they are put in place. Several are moved out of the buffer, so a buffer serves for
 * one attempt.
 */
#include "dungeon/save/Restore.h"

#include <bit>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeon/Run.h"
#include "dungeon/core/run/CONST.h"
#include "dungeon/map/events/EventLanguage.h"
#include "dungeon/player/bag/Items.h"
#include "dungeon/save/DropVornsText.h"
#include "dungeon/save/ReadBuffer.h"
#include "dungeon/save/RecordLayout.h"
#include "dungeon/save/RecordStream.h"
#include "engine/system/Log.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/StageData.h"

namespace RogueLib::LOADSAVE {
namespace {

// Has a type of its own so that Restore can return its text without a step's message in front. Its
// catch has to stand before the general one.
class MissingEnemyRow : public engine::Error {
 public:
  MissingEnemyRow() : Error("load展開中 enemy create error") {}
};

void Require(bool holds, const char* fault) {
  if (!holds) throw engine::Error(fault);
}

void RequireCell(const POINT& cell) { Require(cell.InMapArray(), "A cell lies off the floor"); }

void RequirePlace(const CharacterData& character) {
  RequireCell(character.position);
  // A direction is one bit; none set passes, two set do not.
  Require(std::popcount(ToBit(character.direction)) <= 1, "A facing is no direction");
}

ExcelDataManager& Tables() {
  Require(ExcelDataManager::HasInstance(), "The tables have not been loaded");
  return *ExcelDataManager::Instance();
}

void RestoreRun(ReadBuffer& buffer) {
  const MAP::STAGE::Data& stage = buffer.stageHeaderData.stage;
  Require(stage.randomCounter >= 0, "The number of draws is out of range");
  run::Engine().StateLoadReset(buffer.gameHeaderData.run, stage);
}

void RestoreItemNames(ReadBuffer& buffer) {
  ExcelDataManager::Judges judges;
  for (const ItemName& name : buffer.itemNameCache) {
    // insert refuses a code that is already there, where an assignment would quietly let the later
    // name win.
    Require(judges.insert({name.itemCode, {name.id, name.isJudge}}).second,
            "An item code stands twice");
  }
  Tables().SetDummyItemNoDict(std::move(judges));
}

// An empty parameter gives 0. Otherwise the second entry counts: "3,120" gives 120, while "3"
// alone, or a second entry that is no number, fails the step.
int NextStageOfRow(const MapManager& map) {
  Require(map.isStageLoaded, "The stage has no row");
  const std::string& param = map.stageData->NextStageParam;
  if (param.empty()) return 0;
  const std::vector<std::string_view> entries = Split(param, ",");
  const std::optional<int> stageId = entries.size() > 1 ? ToInt32(entries[1]) : std::nullopt;
  Require(stageId.has_value(), "The stage's row names no next stage");
  return *stageId;
}

void RestoreMarkedCells(const CellGrid<uint8_t>& cellMarks, MapManager& map) {
  ForEachCell({0, 0}, {MAP::CONST::MAX_WIDTH - 1, MAP::CONST::MAX_HEIGHT - 1}, [&](POINT cell) {
    const uint8_t marks = cellMarks[cell];
    if (marks & CellMarks::kStart) map.startPointList.push_back(cell);
    if (marks & CellMarks::kTeleport) map.teleportPointList.push_back(cell);
    if (const int goal = marks & CellMarks::kGoal) {
      map.goalPointList.emplace_back(cell.x, cell.y, goal);
    }
  });
  if (!map.startPointList.empty()) map.startPoint = map.startPointList.front();
}

void RestoreRooms(std::vector<MAP::ROOM::DATA>& rooms, MapManager& map) {
  Require(rooms.size() <= UINT8_MAX, "There are too many rooms");
  map.maxRoomNo = static_cast<int>(rooms.size());
  int roomNo = 0;
  for (MAP::ROOM::DATA& room : rooms) {
    for (const POINT& cell : room.position) RequireCell(cell);
    for (const auto& [key, shape] : room.maskPattern) RequireCell(MAP::ROOM::DATA::CellOf(key));
    // Rooms are numbered from 1 in the order of the record, so the last one gets maxRoomNo, the
    // bound that RestoreCells holds the cells' room numbers to.
    map.roomDict[++roomNo] = std::move(room);
  }
}

void RestoreStage(ReadBuffer& buffer) {
  MapManager& map = run::Map();
  const StageHeader& header = buffer.stageHeaderData;
  // Reset has to come first, since the calls below fill the map; the row has to be loaded before
  // NextStageOfRow reads it.
  map.Reset();
  map.LoadExcelStage(header.stage.stageId);
  // -1 in the record means that the stage's row decides; any other number, 0 included, is taken as
  // it is.
  map.SetNextStageId(header.nextStageId == -1 ? NextStageOfRow(map) : header.nextStageId);
  RestoreMarkedCells(buffer.cellMarks, map);
  RestoreRooms(buffer.rooms, map);
  for (const std::string_view code : Split(header.floorAvailableItems, ",")) {
    if (code.empty()) continue;
    // A code without a row is left out; it does not fail the step.
    if (auto row = Tables().GetItemFromItemCode(code)) map.floorAvailableItems.push_back(row);
  }
}

void RestoreCells(ReadBuffer& buffer) {
  // The checks come before the moves, so that a bad cell leaves the map's own cells as they were.
  // They need maxRoomNo from RestoreRooms.
  MapManager& map = run::Map();
  for (const auto& [roomNo, points] : buffer.enemyTypeDict) {
    for (const POINTINT& point : points) RequireCell(point);
  }
  for (const MAP::FLOOR& cell : buffer.floorData) {
    Require(cell.enemyNo <= CONST::MAX_ENEMY_FLOOR, "A cell's enemy number is no slot");
    Require(cell.roomNo <= map.maxRoomNo, "A cell's room number is no room");
    Require(std::popcount(ToBit(cell.enemyDirection)) <= 1, "A cell's facing is no direction");
  }
  map.enemyPointDictList = std::move(buffer.enemyTypeDict);
  std::ranges::move(buffer.floorData, map.mapArray.begin());
  MapManager::InvalidVariableCahce();
}

void RestoreDelays(ReadBuffer& buffer) {
  for (MAP::DELAYEVENT::DelayEvent& event : buffer.delayEventList) {
    RequireCell(event.point);
    // An unknown handler costs just its event, whereas a point off the floor fails the whole step.
    if (EventLanguage::IsHandler(event.function)) {
      run::Map().delayEventList.push_back(std::move(event));
    } else {
      engine::Log::Warning("A saved event has no handler: " + event.function);
    }
  }
}

void RestoreTriggers(ReadBuffer& buffer) {
  for (auto& [targetId, event] : buffer.triggerEventList) {
    RequireCell(event.point);
    event.SetTargetId(targetId);
    run::Map().triggerEventList.push_back(std::move(event));
  }
}

void RestoreChipTables(ReadBuffer&) {
  MapManager& map = run::Map();
  Require(map.isStageLoaded, "The stage has no row");
  map.generateFromStateLoad();
}

// Shared by floor items and bag slots. The copy comes first, since it would overwrite a parameter
// set before it. An itemNo of 0 stands for no item and passes both checks; RestoreFloorItems then
// refuses it, while RestoreBag takes it as an empty slot.
template <class Data>
void RestoreItem(const WithParam<Data>& saved, Data& item) {
  item = saved.item;
  item.SetParam(saved.param);
  Require(item.itemNo == 0 || item.ExcelData(), "An item has no row");
  Require(item.itemNo == 0 || item.parentNo != item.itemNo, "An item lies in itself");
}

void RestoreFloorItems(ReadBuffer& buffer) {
  MapManager& map = run::Map();
  for (const Item& saved : buffer.itemList) {
    const auto item = std::make_shared<MAP::ITEM::DATA>();
    RestoreItem(saved, *item);
    Require(item->itemNo != 0, "An item has no number");
    Require(map.itemDict.insert({item->itemNo, item}).second, "An item number stands twice");
  }
}

std::shared_ptr<MonsterVorn> VornOf(const Player::VornSlot& slot) {
  // A lent vorn stands in the record whole, as JSON; any other is looked up in the user's data by
  // its id.
  if (slot.lent.empty()) return UserData::Instance().FindVornById(slot.vornId);
  using MarloxLib::Qs::JsonUtil;
  return std::make_shared<MonsterVorn>(*JsonUtil::Deserialize<MonsterVorn>(slot.lent));
}

void RestoreEquipment(const Player& saved, PLAYER::DATA& player) {
  for (size_t i = 0; i < saved.vorns.size(); ++i) {
    const Player::VornSlot& slot = saved.vorns[i];
    if (slot.vornId == 0 && slot.lent.empty()) {
      player.equippedVorns[i].vorn = nullptr;  // what an empty slot costs is not in the record
      continue;
    }
    player.equippedVorns[i] = {.vorn = VornOf(slot),
                               .burstCost = slot.vornBurstCost,
                               .burstPoint = slot.vornBurstPoint,
                               .skillCooldown = slot.vornSkillCooldown,
                               .bursted = slot.vornBursted};
  }
  player.usedVornIds = saved.usedVornIds;
  player.equippedArmament.clear();
  for (const Armament& arm : saved.armament) {
    // An Id of 0 keeps its place in the list as null, so that the armaments behind it do not move
    // up.
    player.equippedArmament.push_back({arm.Id == 0 ? nullptr : std::make_shared<Armament>(arm)});
  }
  player.elementAttack = saved.elementAttack;
  player.elementDefense = saved.elementDefense;
}

void RestoreBag(const std::vector<PlayerBag>& slots, PLAYER::DATA& player) {
  Require(slots.size() <= player.bag.size(), "The bag has too many slots");
  for (size_t i = 0; i < slots.size(); ++i) {
    PLAYER::BAG& item = player.bag[i];
    RestoreItem(slots[i], item);
    // Slot and number go together: index 0 may hold item 1, index 1 item 2. A parent number is
    // held to the size of the bag, not to that of the saved list.
    Require(item.itemNo == 0 || std::cmp_equal(item.itemNo, i + 1), "An item is not in its slot");
    Require(std::cmp_less_equal(item.parentNo, player.bag.size()), "A folder is not in the bag");
  }
}

// Whoever has taken a vorn is on his way home, even if the run was saved before that was shown.
bool HoldsVorn(const PLAYER::DATA& player) {
  return std::ranges::any_of(player.bag, [](const PLAYER::BAG& item) {
    // The row is used unchecked here, because RestoreItem has made sure that a numbered item has
    // one. The bag must be restored first.
    return item.itemNo != 0 && KindOf(*item.ExcelData()) == ItemKind::Vorn;
  });
}

void RestorePlayer(ReadBuffer& buffer) {
  using KILLTYPE = PLAYER::DATA::KILLTYPE;
  PlayerManager& manager = run::PlayerSide();
  PlayerClass& player = manager.playerClass;
  // The fields are read into the player that these two calls prepare, so the calls have to come
  // first.
  manager.Reset(true);
  manager.GenerateFromStateLoad();

  RecordStream fields(buffer.playerData.fields);
  std::string getVorns;
  PlayerFields(fields, buffer.gameHeaderData.version, player, getVorns);
  RequirePlace(player);
  Require(player.killType >= KILLTYPE::NONE && player.killType <= KILLTYPE::SAMURAI,
          "The kind of the last kill is unknown");
  if (player.name.empty()) player.name = CONST::PLAYER_DEFAULT_NAME();
  player.saveNewPosition = player.position;
  player.getVorns = ParseDropVorns(getVorns);
  RestoreEquipment(buffer.playerData, player);
  RestoreBag(buffer.playerBagList, player);
  if (HoldsVorn(player)) run::Engine().SystemData().SetIsClear(true);
  player.exbag = buffer.playerExBagList;
  manager.CheckFromStateLoad();
}

// The saved number picks the slot. An action order other than 0 is read as a slot that an earlier
// entry has taken.
EnemyClass& FreeSlotOf(const Enemy& saved, EnemyManager& enemies) {
  EnemyClass* slot = enemies.Find(saved.enemyNo);
  Require(slot, "An enemy number is no slot");
  Require(enemies.GetActionOrder(saved.enemyNo) == 0, "An enemy number stands twice");
  return *slot;
}

void RestoreEnemies(ReadBuffer& buffer) {
  EnemyManager& enemies = *run::Engine().enemyManager;
  enemies.Reset();
  enemies.GenerateFromStateLoad();
  for (const Enemy& saved : buffer.enemyList) {
    EnemyClass& enemy = FreeSlotOf(saved, enemies);
    RecordStream fields(saved.fields);
    std::string driverParam;
    EnemyFields(fields, enemy, driverParam);
    RequirePlace(enemy);
    // Works on the fields just read, so it has to follow EnemyFields. False ends the step, and the
    // enemies added before stay in the active list.
    if (!enemy.SetEnemyCommonProcessing(nullptr, driverParam, false, false)) {
      throw MissingEnemyRow();
    }
    enemy.saveTurnStartPosition = enemy.saveNewPosition = enemy.position;
    enemies.AddActiveList(enemy);
  }
}

struct RestoreStep {
  void (*run)(ReadBuffer& buffer);
  const char* message;  // the server's log gets it, in front of the error's own text
};

// The order matters: RestoreStage resets the map that the five steps after it work on,
// RestoreCells needs its room count, and RestoreChipTables its loaded row.
constexpr RestoreStep kRestoreSteps[] = {
    {RestoreRun, "load展開中 rogueEngine error:"},
    {RestoreItemNames, "load展開中 dummyItemData error:"},
    {RestoreStage, "load展開中 map,iten,trap,event error:"},
    {RestoreCells, "load展開中 map error:"},
    {RestoreDelays, "load展開中 delayEvent error:"},
    {RestoreTriggers, "load展開中 triggerEvent error:"},
    {RestoreChipTables, "load展開中 MAP初期化 error:"},
    {RestoreFloorItems, "load展開中 item error:"},
    {RestorePlayer, "load展開中 player error:"},
    {RestoreEnemies, "load展開中 enemy error:"},
};

}  // namespace

std::optional<std::string> Restore(ReadBuffer&& buffer) {
  for (const RestoreStep& step : kRestoreSteps) {
    try {
      step.run(buffer);
    } catch (const MissingEnemyRow& error) {
      return error.what();
    } catch (const std::exception& error) {
      return step.message + std::string(error.what());
    }
  }
  // Whatever the steps have drawn, play goes on with the draws of a run that never stopped.
  const MAP::STAGE::Data& stage = buffer.stageHeaderData.stage;
  // No step moves the stage header out of the buffer, so seed and counter can still be read here.
  // After a failed step this line is not reached.
  RogueDataManager::InitializeRandom(stage.seed, stage.randomCounter);
  return std::nullopt;
}

}  // namespace RogueLib::LOADSAVE
