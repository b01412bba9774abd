// Both bots in the dungeons of the content. SOAK_ORDERS says how many orders each gives in each,
// SOAK_SEED with which seed they begin. A fault names the seed that brings it back.

#include <deque>

#include <gmock/gmock.h>

#include "dungeon/core/run/RogueDataManager.h"
#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/Referee.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/Environment.h"

namespace RogueLib {
namespace {

using State = TestRun::State;

// Plays run after run in the dungeon given as the parameter until the orders are used up or
// something fails. One seed settles the party, the dungeon and the bot, so a run can be repeated
// by itself from its seed.
class Soak : public testing::TestWithParam<int> {
 protected:
  static constexpr int kMostOrdersOnAFloor = 3000;

  template <class Player>
  void PlayRuns() {
    int seed = FromEnvironment("SOAK_SEED", 1);
    // An ASSERT in PlayRun leaves only PlayRun, so the failure has to be asked for here.
    for (; ordersLeft_ > 0 && !HasFailure(); ++seed) {
      SCOPED_TRACE("SOAK_SEED=" + std::to_string(seed));
      TestContent::SetRandomParty(seed, 99);
      run.Enter(GetParam(), seed);
      Player bot(seed);
      PlayRun(bot);
    }
    std::cout << turns_ << " turns, " << floors_ << " floors, " << clears_ << " clears, "
              << defeats_ << " defeats\n";
  }

  TestRun run;

 private:
  void PlayRun(Bot& bot) {
    Referee referee(run);
    std::deque<std::string> lastOrders;
    // Unless the orders run out, only a clear ends a run; after a defeat the bot is asked for its
    // next order as before.
    for (int onFloor = 0; ordersLeft_ > 0 && run.state != State::Cleared; --ordersLeft_) {
      const Order order = bot.Choose(run);
      lastOrders.push_back(order.ToString());
      if (lastOrders.size() > 5) lastOrders.pop_front();
      // Read before the order, because an order to leave changes the floor and with it the
      // counter; such an order adds nothing to turns_.
      const int turn = run.map.stageTurnCounter;
      const std::vector<std::string> faults = referee.Watch(order);
      const bool hasLeft = order.kind == Order::Kind::Leave;
      onFloor = hasLeft ? 0 : onFloor + 1;
      ASSERT_THAT(faults, testing::IsEmpty())
          << "stage " << run.engine.Stage().stageId << ", turn " << turn << ", after "
          << testing::PrintToString(lastOrders) << "\n"
          << run.Picture();
      // A bot that finds no way on would otherwise use up the orders unnoticed. The count starts
      // again with each floor left.
      ASSERT_LT(onFloor, kMostOrdersOnAFloor)
          << "no way on from stage " << run.engine.Stage().stageId << ", after "
          << testing::PrintToString(lastOrders) << "\n"
          << run.Picture();
      turns_ += hasLeft ? 0 : run.map.stageTurnCounter - turn;
      floors_ += hasLeft;
      defeats_ += run.state == State::Defeated;
      clears_ += run.state == State::Cleared;
    }
  }

  // GoogleTest makes a new fixture for each test, so both bots have the full number in each
  // dungeon.
  int ordersLeft_ = FromEnvironment("SOAK_ORDERS", 200);
  int turns_ = 0, floors_ = 0, clears_ = 0, defeats_ = 0;
};

TEST_P(Soak, Careful) { PlayRuns<CarefulBot>(); }
TEST_P(Soak, Wild) { PlayRuns<WildBot>(); }

// One of each land; a long run takes all but the tower, which is fought by parties.
std::vector<int> SoakedDungeons() {
  // The default here is 0, not 200, so that an unset variable can be told from a set one.
  if (FromEnvironment("SOAK_ORDERS", 0) == 0) return {1, 3, 4, 8, 32, 44};
  return {1, 2, 13, 14, 3, 22, 23, 24, 31, 32, 33, 34, 41, 42, 43, 44, 4, 15, 16, 6, 7, 8};
}
INSTANTIATE_TEST_SUITE_P(Dungeon, Soak, testing::ValuesIn(SoakedDungeons()),
                         testing::PrintToStringParamName());

TEST(FoundByBots, AFolderInAFolderSurvivesBeingPutDown) {
  // Both ways round: with 1 inside 2 and with 2 inside 1, the outer being 3 - inner.
  for (const int inner : {1, 2}) {
    TestRun run;
    run.OpenRoom();
    for (const char* code : {"BOX", "SACK"}) {
      run.content->NewItem(code, "folder").MergeCount = 3;
      run.Give(code);
    }
    const int outer = 3 - inner;
    const int outerRow = run.player.bag[outer - 1].excelId;
    run.engine.MoveItemForSilent(inner, outer);
    Order{Order::Kind::Swap, DIRECTION::NONE, outer}.CarryOut(run);
    EXPECT_EQ(run.map.itemDict.size(), 2u);
    Order{Order::Kind::PickUp}.CarryOut(run);
    EXPECT_EQ(run.playerManager.FolderCount(1), 1);
    // Row numbers change when things move, so the outer folder is known again by its excelId.
    EXPECT_EQ(run.player.bag[0].excelId, outerRow);
  }
}

TEST(FoundByBots, AWarpToATakenCellLandsBesideIt) {
  TestRun run;
  run.Floor({"@...ba"});
  run.PutEnemy(run.At('a'));
  run.playerManager.positionTeleport(run.At('a').x, run.At('a').y, true);
  // In this single row b is the one cell next to a.
  EXPECT_EQ(run.player.position, run.At('b'));
}

TEST(FoundByBots, ADrainDoesNotReviveWhomACounterHasKilled) {
  TestRun run;
  run.OpenRoom();
  EnemyClass& ghoul = run.PutEnemy(run.Near(1, 0));
  // Takes exactly what it has, so that it is dead before its drain is carried out; the hit points
  // gained must not bring it back.
  ghoul.AddDamage(&run.player, ghoul.hitPoint);
  run.playerManager.EnemySkillAttackCommand(ghoul, "HPDRAIN,10");
  EXPECT_TRUE(ghoul.IsDead());
}

TEST(WholeRun, EndsWithTheClear) {
  TestRun run;
  TestContent::SetRandomParty(1, 99);
  run.Enter(1, 1);
  CarefulBot bot(1);
  for (int orders = 0; orders < 2000 && run.state != State::Cleared; ++orders) {
    bot.Choose(run).CarryOut(run);
  }
  EXPECT_EQ(run.state, State::Cleared);
  EXPECT_GT(run.player.countKilledEnemy, 0);
  EXPECT_GT(run.player.gold, 0);
}

TEST(WholeRun, IsTheSameWhetherItIsShownOrNot) {
  const auto content = TestContent::Shared();
  const auto play = [](bool isShown) {
    TestRun run;
    run.runsCallbacks = isShown;
    TestContent::SetRandomParty(3, 99);
    run.Enter(3, 3);
    WildBot bot(3);
    for (int orders = 0; orders < 300 && run.state != State::Cleared; ++orders) {
      bot.Choose(run).CarryOut(run);
    }
    // The number of draws is compared too: a callback that drew a random number would shift the
    // later ones, even if the picture were still alike.
    return std::tuple(run.Picture(), run.player.hitPoint, RogueDataManager::Random().Counter());
  };
  EXPECT_EQ(play(true), play(false));
}

}  // namespace
}  // namespace RogueLib
