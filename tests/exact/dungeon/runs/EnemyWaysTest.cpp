// Enemies that do more than walk up to the player, each in a short scene with a picture per turn.

#include <gmock/gmock.h>

#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/dungeon/support/Transcript.h"
#include "tests/exact/dungeon/Catalogue.h"

namespace RogueLib {
namespace {

// Each test draws a floor, puts enemies on it and gives its orders through Play. The pictures
// gather in the transcript and are compared in TearDown, after the body of the test, so a test
// needs no comparison of its own.
class EnemyWays : public testing::Test {
 protected:
  void Play(std::initializer_list<const char*> orders) {
    // The opening picture is taken once, before the first order. Later calls of Play carry the
    // same transcript on.
    if (transcript.Text().empty()) transcript.AddFloor();
    for (const char* order : orders) {
      transcript.Record(Order::Parse(order));
      transcript.AddFloor();
    }
  }

  int DistanceTo(const EnemyClass& enemy) const {
    // The longer of the two axes counts, so a diagonal neighbour is at 1, and an enemy 3 columns
    // and 2 rows away is at 3.
    const POINT way = enemy.position - run.player.position;
    return std::max(std::abs(way.x), std::abs(way.y));
  }

  void TearDown() override {
    // The name of the test is also the name of its file: KeepDistance is compared with
    // ways/KeepDistance.txt. Renaming a test therefore means renaming its catalogue.
    const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
    Catalogue catalogue("tests/exact/dungeon/runs/ways/" + name + ".txt");
    catalogue.Add(transcript.Text());
    catalogue.Compare();
  }

  TestRun run;
  // Must stay below run, because members are initialised in the order of their declaration and
  // this one is built from run.
  Transcript transcript{run};
};

TEST_F(EnemyWays, KeepDistance) {
  run.Floor({
      "............",
      ".@.....a....",
      "............",
  });
  const auto row = run.content->NewEnemy("ARCHER,KEEP_DISTANCE:d=3&p=100");
  row->SkillAttackRate = 100;
  row->SkillAttackCommand = "SHOTARROW,70";
  const EnemyClass& archer = run.PutEnemy(run.At('a'), row);
  for (const char* order :
       {"wait", "wait", "wait", "walk E", "walk E", "walk E", "walk E", "wait", "wait"}) {
    // One order at a time, so that the distance is checked after each turn and not just at the
    // end.
    Play({order});
    EXPECT_GT(DistanceTo(archer), 1);
  }
  // The archer was not adjacent after any of the turns, so the lost hit points show that it struck
  // from afar.
  EXPECT_LT(run.player.hitPoint, run.player.maxHitPoint);
}

TEST_F(EnemyWays, Flee) {
  run.Floor({
      "......",
      ".@.a..+,,,,,,",
      "......",
  });
  const EnemyClass& coward = run.PutEnemy(run.At('a'), "ESCAPE");
  Play({"wait", "walk E", "wait", "wait", "wait", "wait"});
  EXPECT_EQ(coward.inRoomNo, 0);
  EXPECT_EQ(run.player.hitPoint, run.player.maxHitPoint);
}

TEST_F(EnemyWays, GuardGold) {
  run.Floor({
      ".......g.",
      ".@...a...",
      ".........",
  });
  run.PutItem(run.At('g'), "G01", 30);
  const EnemyClass& miser = run.PutEnemy(run.At('a'), "MOVEGOLD");
  Play({"wait", "wait", "wait", "walk E", "walk E", "wait"});
  // The miser starts two steps from the gold and must still stand on it after the player has
  // walked two steps closer.
  EXPECT_EQ(miser.position, run.At('g'));
}

TEST_F(EnemyWays, Steal) {
  run.Floor({
      ".....       .....",
      ".@a..+,,,,,+.....",
      ".b...       .....",
  });
  run.Give(run.content->NewItem("LANTERN").ItemCode);
  run.player.gold = 100;
  const auto putThief = [&](char mark, const char* kind, const char* skill) -> EnemyClass& {
    const auto row = run.content->NewEnemy(kind);
    row->SkillAttackRate = 100;
    row->SkillAttackCommand = skill;
    return run.PutEnemy(run.At(mark), row);
  };
  const EnemyClass& rat = putThief('a', "STEALITEM", "");
  const EnemyClass& crow = putThief('b', "STEALGOLD,MOVEGOLD", "STEALGOLD,30");
  Play({"wait", "wait", "wait"});
  EXPECT_EQ(run.playerManager.GetItemNum(), 0);
  // The crow's skill names 30, and 100 - 30 = 70, so three turns must hold exactly one theft of
  // gold.
  EXPECT_EQ(run.player.gold, 70);
  EXPECT_GT(DistanceTo(rat), 1);
  EXPECT_TRUE(crow.IsEscapePlayer);
}

TEST_F(EnemyWays, Split) {
  run.Floor({
      ".....",
      ".@a..",
      ".....",
  });
  run.PutEnemy(run.At('a'), "TYPE:Jelly");
  Play({"attack E", "attack E", "attack E"});
  // One enemy was put down, so the list must hold three more than were placed.
  EXPECT_EQ(run.enemies.actionList.size(), 4u);
}

TEST_F(EnemyWays, RetreatThroughCorridors) {
  run.Floor({
      ".....     ,,,,+....",
      ".@a..+,,  ,    ....",
      ".....  ,,,,    ....",
  });
  const auto row = run.content->NewEnemy("DANGER_ESCAPE:req=hp&type=lessthan&rate=99&turn=50");
  row->HitPoint = 500;
  const EnemyClass& hurt = run.PutEnemy(run.At('a'), row);
  Play({"attack E"});
  CarefulBot pursuer(1);
  // Ends when the enemy reaches the second room, or after 30 turns, in which case the last check
  // fails. The text behind c_str() lives until Play has returned, which is long enough.
  for (int turn = 0; turn < 30 && hurt.inRoomNo != 2; ++turn) {
    Play({pursuer.Choose(run).ToString().c_str()});
  }
  EXPECT_EQ(run.player.hitPoint, run.player.maxHitPoint);
  EXPECT_EQ(hurt.inRoomNo, 2);
}

}  // namespace
}  // namespace RogueLib
