#pragma once

#include <map>
#include <string>
#include <vector>

#include "dungeon/core/commands/CommandData.h"
#include "dungeon/enemy/EnemyHandle.h"
#include "tests/dungeon/support/Order.h"

namespace RogueLib {

class ItemData;

// Watches a run for what must hold whatever is played: nothing in the log, one enemy per cell, no
// item lost or doubled, every death booked once, every message filled in.
//
// It tells items apart by a serial number in their field `fitted`, which no rule reads.
class Referee {
 public:
  explicit Referee(TestRun& run);
  ~Referee();

  // Carries the order out, and returns what is wrong afterwards.
  std::vector<std::string> Watch(const Order& order);
  std::vector<std::string> Inspect();  // without an order

 private:
  using Commands = std::vector<COMMAND::DATA>;

  void Remember();
  void CheckCharacters();
  void CheckFloorItems();
  void CheckBag();
  void CheckItemsKept(const Order& order, const Commands& commands);
  void CheckDeaths(const Commands& commands);
  void CheckTexts(const Commands& commands);
  std::vector<ItemData*> AllItems() const;
  void Require(bool holds, const char* what, int number);

  TestRun& run_;
  const int listener_;
  std::vector<std::string> faults_;
  std::map<int, int> items_;  // the rows of those that must not vanish, by serial number
  std::map<int, int> lives_;  // of the living enemies, by slot
  int lastSerial_ = 0;
};

}  // namespace RogueLib
