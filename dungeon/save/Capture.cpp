#include "dungeon/save/Capture.h"

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeon/Run.h"
#include "dungeon/core/run/CONST.h"
#include "dungeon/save/DropVornsText.h"
#include "dungeon/save/LoadSaveManager.h"
#include "dungeon/save/RecordLayout.h"
#include "dungeon/save/RecordStream.h"
#include "engine/system/Log.h"
#include "foundation/json/JsonUtil.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib::LOADSAVE {
namespace {

StageHeader StageOf(RogueEngine& engine) {
  StageHeader header{"", engine.Stage(), engine.Floor().nextStageId};
  header.stage.seed = run::Dice().Seed();
  header.stage.randomCounter = run::Dice().Counter();
  for (const auto& row : engine.Floor().floorAvailableItems) {
    header.floorAvailableItems += row->ItemCode + ",";
  }
  return header;
}

// The layout writes living characters. While this lives, one has a value that only the record gets.
template <class Value>
class OnlyInRecord {
 public:
  OnlyInRecord(Value& member, Value value)
      : member_(member), own_(std::exchange(member, std::move(value))) {}
  ~OnlyInRecord() { member_ = std::move(own_); }
  OnlyInRecord(const OnlyInRecord&) = delete;
  OnlyInRecord& operator=(const OnlyInRecord&) = delete;

 private:
  Value& member_;
  Value own_;
};

// Whether the player has acted in the turn that is under way, or is just doing it. A record knows
// no phase, and a loaded turn begins again: what was spent when the run was saved must not come
// back.
bool HasPlayerActed() {
  const PHASE phase = run::Engine().phase;
  return phase >= PHASE::PLAYER_ACTION && phase <= PHASE::TURN_END;
}

// The skill of a vorn is paid for when its cut-in begins, and used when that has ended.
bool IsSkillStillToCome(size_t slot) {
  const auto& command = run::PlayerSide().commandParams;
  return command[0] == static_cast<int>(PlayerManager::COMMANDLIST::SKILL) &&
         std::cmp_equal(command[1], slot);
}

std::string FieldsOf(PLAYER::DATA& player) {
  const int actions = player.turnCounter;
  const OnlyInRecord left(player.turnCounter,
                          HasPlayerActed() ? std::max(actions - 1, 0) : actions);
  // An empty one stands for that of the language in which the run goes on.
  const bool isNamed = player.name != CONST::PLAYER_DEFAULT_NAME();
  const OnlyInRecord name(player.name, isNamed ? player.name : std::string());
  RecordStream fields;
  std::string getVorns = DropVornsText(player.getVorns);
  PlayerFields(fields, LoadSaveManager::VERSION, player, getVorns);
  return fields.TakeBytes();
}

// An event lends its own. The account could not give them back, whatever their ids are.
std::string LentVorn(const std::shared_ptr<MonsterVorn>& vorn) {
  const bool isOwn = UserData::Instance().FindVornById(vorn->Id) == vorn;
  return isOwn ? std::string() : MarloxLib::Qs::JsonUtil::Serialize(*vorn);
}

Player PlayerOf(PLAYER::DATA& player) {
  Player saved;
  saved.fields = FieldsOf(player);
  for (size_t i = 0; i < saved.vorns.size(); ++i) {
    const PLAYER::VORN& slot = player.equippedVorns[i];
    if (!slot.vorn) continue;
    const int cooldown = IsSkillStillToCome(i) ? 0 : slot.skillCooldown;
    saved.vorns[i] = {LentVorn(slot.vorn), slot.vorn->Id, slot.burstCost,
                      slot.burstPoint,     cooldown,      slot.bursted};
  }
  saved.usedVornIds = player.usedVornIds;
  for (const PLAYER::ARMAMENT& slot : player.equippedArmament) {
    saved.armament.push_back(slot.armament ? *slot.armament : Armament());
  }
  saved.elementAttack = player.elementAttack;
  saved.elementDefense = player.elementDefense;
  return saved;
}

// Nobody acts any more in a turn whose rest the player loses, by a warp for one.
Enemy EnemyOf(EnemyClass& enemy) {
  const bool isTurnLost = HasPlayerActed() && run::PlayerSide().IsPassTillNextTurn();
  const OnlyInRecord left(enemy.turnCounter, isTurnLost ? 0 : enemy.turnCounter);
  RecordStream fields;
  std::string driverParam = enemy.DriverParamToString();
  // An empty text stands for those of the row, and a comma for none.
  if (driverParam.empty() && !enemy.ExcelData().DriverParam.empty()) driverParam = ",";
  EnemyFields(fields, enemy, driverParam);
  return {enemy.enemyNo, fields.TakeBytes()};
}

template <class Data>
void AddItem(std::vector<WithParam<Data>>& list, const Data& item) {
  WithParam<Data>& saved = list.emplace_back();
  saved.param = item.param();
  saved.item = item;
  saved.item.isJudgeBit = item.IsJudge();
}

void MarkCells(const MapManager& map, CellGrid<uint8_t>& marks) {
  for (const POINT& cell : map.startPointList) marks[cell] |= CellMarks::kStart;
  for (const POINT& cell : map.teleportPointList) marks[cell] |= CellMarks::kTeleport;
  for (const POINTINT& goal : map.goalPointList) {
    const int number = std::clamp<int>(goal.Value, 0, CellMarks::kGoal);
    if (number != goal.Value) {
      engine::Log::Error("The save has no place for the goal number " + std::to_string(goal.Value));
    }
    marks[goal] |= number;
  }
}

void CaptureFloor(const MapManager& map, ReadBuffer& buffer) {
  buffer.floorData = map.mapArray;
  buffer.delayEventList = map.delayEventList;
  for (const auto& event : map.triggerEventList) {
    buffer.triggerEventList.push_back({event.TargetId(), event});
  }
  buffer.itemList.reserve(map.itemDict.size());
  for (const auto& [itemNo, item] : map.itemDict) AddItem(buffer.itemList, *item);
  MarkCells(map, buffer.cellMarks);
  for (int roomNo = 1; roomNo <= map.maxRoomNo; ++roomNo) buffer.rooms.push_back(map.Room(roomNo));
  buffer.enemyTypeDict = map.enemyPointDictList;
}

}  // namespace

ReadBuffer Capture() {
  RogueEngine& engine = run::Engine();
  ReadBuffer buffer;
  buffer.gameHeaderData = {LoadSaveManager::VERSION, engine.SystemData()};
  buffer.stageHeaderData = StageOf(engine);
  CaptureFloor(engine.Floor(), buffer);

  PlayerClass& player = engine.playerManager->playerClass;
  buffer.playerData = PlayerOf(player);
  buffer.playerBagList.reserve(player.bag.size());
  for (const PLAYER::BAG& slot : player.bag) AddItem(buffer.playerBagList, slot);
  buffer.playerExBagList = player.exbag;

  EnemyManager& enemies = *engine.enemyManager;
  for (const int enemyNo : enemies.actionList) {
    buffer.enemyList.push_back(EnemyOf(enemies.enemyClasses.at(enemyNo)));
  }
  if (const ExcelDataManager* tables = ExcelDataManager::Instance()) {
    for (const auto& [code, judge] : tables->DummyItemNoDict()) {
      buffer.itemNameCache.push_back({code, judge.id, judge.isJudge});
    }
  }
  return buffer;
}

}  // namespace RogueLib::LOADSAVE
