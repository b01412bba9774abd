/*
 * Plays an order on a run and collects, as strings, the rules that no longer hold. Watch notes the
 * items and the living enemies, carries the order out, compares the outcome with these notes and
 * ends in Inspect, which judges the present state alone. The checks and the log listener all
 * append to faults_, and Inspect empties it as it returns, so a log entry that arrives between two
 * calls shows up in the next result.
 */
#include "tests/dungeon/support/Referee.h"

#include <algorithm>
#include <set>
#include <utility>

#include "dungeon/core/grid/MapConst.h"
#include "engine/system/Log.h"
#include "foundation/json/Json.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

// Such an item may become a number or join another one.
bool Merges(const Master::Item& row) {
  return row.FittingType == "money" || row.FittingType == "arrow" || row.IsInExItem ||
         (row.MergeCount > 1 && !row.IsFolder());
}

// For these kinds CheckItemsKept lets items vanish and double. A kind that is not listed may lose
// items only when a command tells of it, and may not double them.
bool MayUseItemsUp(const Order& order) {
  using enum Order::Kind;
  return order.kind == Use || order.kind == Throw || order.kind == UseUnderfoot ||
         order.kind == ThrowUnderfoot || order.kind == Swing || order.kind == Skill;
}

// One such command excuses all the losses of its order, not just the item it is about, but no
// doubling.
bool TellsOfALoss(const COMMAND::DATA& command) {
  using enum Message;
  const Message message = command.message();
  return message == ItemLost || message == ItemBurned || message == FolderBroke ||
         message == FolderThrown || message == ItemStolen || message == TrapSprung;
}

}  // namespace

Referee::Referee(TestRun& run)
    : run_(run),
      listener_(engine::Log::AddListener([this](auto text, auto where, engine::LogKind kind) {
        if (kind == engine::LogKind::Normal) return;
        faults_.push_back("logged: " + std::string(text) + " " + std::string(where));
      })) {}

// The listener captures this, so it must not outlive the object.
Referee::~Referee() { engine::Log::RemoveListener(listener_); }

std::vector<std::string> Referee::Watch(const Order& order) {
  Remember();
  order.CarryOut(run_);
  // Taking empties the run's list, so the checks below share this one copy.
  const Commands commands = run_.TakeCommands();
  CheckTexts(commands);
  if (order.kind != Order::Kind::Leave) {
    CheckItemsKept(order, commands);
    CheckDeaths(commands);
  }
  return Inspect();
}

std::vector<std::string> Referee::Inspect() {
  CheckTexts(run_.TakeCommands());
  CheckCharacters();
  CheckFloorItems();
  CheckBag();
  // What Deliver passes to the listener still gets into this result, as faults_ is handed out only
  // afterwards.
  engine::Log::Deliver();
  return std::exchange(faults_, {});
}

void Referee::Require(bool holds, const char* what, int number) {
  if (!holds) faults_.push_back(what + (": " + std::to_string(number)));
}

std::vector<ItemData*> Referee::AllItems() const {
  std::vector<ItemData*> items;
  for (const auto& [number, item] : run_.map.itemDict) items.push_back(item.get());
  for (PLAYER::BAG& item : run_.player.bag) {
    if (item.itemNo != 0) items.push_back(&item);
  }
  return items;
}

void Referee::Remember() {
  items_.clear();
  for (ItemData* item : AllItems()) {
    // An item that is moved or copied with its fields takes its serial along, so 0 finds
    // afterwards mean that it is gone and 2 that it has doubled.
    item->fitted = ++lastSerial_;
    // Items numbered in this half-open range get a serial but no entry in items_, so they may
    // vanish without a fault, as may those that merge.
    const bool isCarried = item->itemNo >= MAP::CONST::ITEM_ENEMY_INDEX_START &&
                           item->itemNo < MAP::CONST::ITEM_INDEX_START;
    if (!isCarried && !Merges(*item->ExcelData())) items_[item->fitted] = item->excelId;
  }
  lives_.clear();
  for (const int enemyNo : run_.enemies.actionList) {
    const EnemyClass& enemy = run_.enemies.enemyClasses[enemyNo];
    // A slot can be filled again during the order, so its life is kept as well: the pair names the
    // enemy from before.
    if (!enemy.IsDead()) lives_[enemyNo] = enemy.Handle().life;
  }
}

void Referee::CheckCharacters() {
  const PlayerClass& player = run_.player;
  Require(run_.map.mapArray[player.position].IsGround(), "the player is off the ground", 0);
  Require(player.hitPoint <= player.maxHitPoint, "the player's hit points", player.hitPoint);

  int living = 0;
  for (const EnemyClass& enemy : run_.enemies.enemyClasses) {
    if (enemy.excelId == 0 || enemy.IsDead()) continue;
    ++living;
    const MAP::FLOOR& floor = run_.map.mapArray[enemy.position];
    Require(floor.enemyNo == enemy.enemyNo, "an enemy is not on its cell", enemy.excelId);
    Require(!floor.IsSolid(), "an enemy is in a wall", enemy.excelId);
    Require(enemy.position != player.position, "an enemy is on the player", enemy.excelId);
    Require(std::ranges::count(run_.enemies.actionList, enemy.enemyNo) == 1,
            "an enemy does not act once", enemy.excelId);
  }
  // The loop above goes from enemies to cells, this count the other way: 3 taken cells and 2
  // living enemies give a fault with the number 1.
  int taken = 0;
  for (const MAP::FLOOR& floor : run_.map.mapArray) taken += floor.enemyNo != 0;
  Require(taken == living, "cells that are taken by nobody", taken - living);
}

// Each item is in exactly one place: on a cell, in a container, or in an enemy's hands.
void Referee::CheckFloorItems() {
  const auto& items = run_.map.itemDict;
  std::map<int, int> places;
  for (const MAP::FLOOR& floor : run_.map.mapArray) {
    if (floor.itemNo != 0) ++places[floor.itemNo];
  }
  for (const EnemyClass& enemy : run_.enemies.enemyClasses) {
    if (enemy.excelId != 0 && !enemy.IsDead() && enemy.haveItemNo != 0) ++places[enemy.haveItemNo];
  }
  for (const auto& [number, count] : places) {
    Require(items.contains(number), "an item number stands for nothing", number);
  }
  for (const auto& [number, item] : items) {
    Require(item->itemNo == number, "an item is filed under another number", number);
    // A container counts only while it is on the map itself. An item with parentNo 7 has no place
    // if item 7 is gone, and two if item 7 is there and a cell holds the item as well.
    const int count = places[number] + (item->parentNo != 0 && items.contains(item->parentNo));
    Require(count > 0, "an item is nowhere", number);
    Require(count < 2, "an item is in several places", number);
  }
}

void Referee::CheckBag() {
  const PlayerManager& manager = run_.playerManager;
  for (int itemNo = 1; itemNo <= std::ssize(run_.player.bag); ++itemNo) {
    const PLAYER::BAG& item = run_.player.bag[itemNo - 1];
    if (item.itemNo == 0) continue;
    Require(item.itemNo == itemNo, "an item is in another's slot", itemNo);
    const PLAYER::BAG* folder = manager.BagSlot(item.parentNo);
    // A parentNo of 0 means that the item lies loose. Otherwise the parent must be another bag
    // item, and folder != &item catches one that is its own parent.
    Require(item.parentNo == 0 || (folder && folder != &item && folder->ExcelData()->IsFolder()),
            "an item is in no folder", itemNo);
  }
  Require(manager.GetItemNum() <= PLAYER::CONST::MAX_BAGSIZE, "the bag is overfull",
          manager.GetItemNum());
}

void Referee::CheckItemsKept(const Order& order, const Commands& commands) {
  std::multiset<int> serials;
  for (const ItemData* item : AllItems()) serials.insert(item->fitted);
  const bool isMagic = MayUseItemsUp(order);
  const bool mayBeLost = isMagic || std::ranges::any_of(commands, TellsOfALoss);
  for (const auto& [serial, excelId] : items_) {
    Require(serials.count(serial) > 0 || mayBeLost, "an item has vanished", excelId);
    Require(serials.count(serial) < 2 || isMagic, "an item has doubled", excelId);
  }
}

// A slot has as many deaths as it has had lives, at most.
void Referee::CheckDeaths(const Commands& commands) {
  // A newcomer in the slot takes one death back. If slot 4 loses its enemy, gets another and loses
  // that too, it stands at 1 - 1 + 1 = 1, which passes; two deaths without a newcomer give 2.
  std::map<int, int> deaths;
  for (const COMMAND::DATA& command : commands) {
    const Message message = command.message();
    if (message == Message::EnemyDefeated || message == Message::RockBroken)
      ++deaths[command.targetNo];
    if (message == Message::EnemyAppearedQuietly || message == Message::EnemyAppeared) {
      --deaths[Json::parse(command.dataJson).value("enemyNo", 0)];
    }
  }
  for (const auto& [enemyNo, count] : deaths) {
    const auto before = lives_.find(enemyNo);
    if (before == lives_.end()) continue;
    Require(count < 2, "a death is booked twice", enemyNo);
    Require(count < 1 || !EnemyHandle{enemyNo, before->second}.Alive(),
            "the death of a living enemy is booked", enemyNo);
  }
}

void Referee::CheckTexts(const Commands& commands) {
  for (const COMMAND::DATA& command : commands) {
    const std::string text = TestRun::TextOf(command);
    if (text.find('{') != std::string::npos) faults_.push_back("not filled in: " + text);
    if (command.message() == Message::PositionError) faults_.push_back("a position error");
  }
}

}  // namespace RogueLib
