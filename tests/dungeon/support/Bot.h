#pragma once

// Players for tests and benchmarks. They look at a run and choose an order; they change nothing
// themselves and never draw from the run's generator.
//
//   CarefulBot bot(seed);
//   while (run.state != TestRun::State::Cleared) bot.Choose(run).CarryOut(run);

#include <optional>
#include <set>

#include "dungeon/core/random/RandomXS.h"
#include "tests/dungeon/support/Order.h"

namespace RogueLib {

class EnemyClass;

class Bot {
 public:
  virtual ~Bot() = default;
  virtual Order Choose(const TestRun& run) = 0;
};

// Plays to win: explores, fights, picks up, eats, uses items and skills, takes the stairs, and
// continues after a defeat. It knows the whole floor, but no trap that has not been found.
class CarefulBot : public Bot {
 public:
  explicit CarefulBot(int seed) : random_(seed) {}
  Order Choose(const TestRun& run) override;

 private:
  std::optional<Order> LookAfterItself(const TestRun& run) const;
  std::optional<Order> Fight(const TestRun& run);
  static std::optional<Order> Prepare(const TestRun& run, DIRECTION toFoe);
  std::optional<Order> MakeRoomInBag(const TestRun& run);
  std::optional<Order> Explore(const TestRun& run);
  bool IsDoneWithFloor() const;

  Random::RandomXS random_;
  int ordersOnFloor_ = 0;
  bool isExplored_ = false;
  std::set<int> visited_;  // cells, by MAP::ROOM::DATA::KeyOf
  std::set<int> seenRooms_;
};

// Does anything at all, with any number, and helps itself to any item, enemy and trap. Now and then
// it plays carefully, so that it gets on.
class WildBot : public Bot {
 public:
  explicit WildBot(int seed) : random_(~seed), careful_(seed) {}
  Order Choose(const TestRun& run) override;

 private:
  int AnyItemNo(const TestRun& run);

  Random::RandomXS random_;
  CarefulBot careful_;
};

}  // namespace RogueLib
