/*
 * Covers how an enemy picks a mode of movement and where that takes it: sight, reach, the ranking
 * of the rules, routes and distances. Floors are drawn as text, with @ for the player, # for
 * walls, ~ for water, a comma for corridors, + for doors and letters for cells that run.At looks
 * up later. IsExecuteMove makes the choice and leaves it in actionMode, whereas run.Wait also
 * carries it out over whole turns. The order of the calls matters: draw the floor first, then
 * place enemies on it.
 */
#include <set>

#include "masterdata/formats/ExcelDataManager.h"
#include "tests/dungeon/enemy/EnemyTest.h"

namespace RogueLib {
namespace {

class EnemyMoves : public EnemyTest {
 protected:
  // A room with the player and a, a corridor with b, and a second room with c. The two rooms touch
  // only through the corridor and its doors.
  void TwoRooms(int seed = 1) {
    run.Floor({"#################", "#.....#####.....#", "#.@.a.+,,b,+..c.#", "#.....#####.....#",
               "#################"},
              seed);
  }
};

TEST_F(EnemyMoves, SightInCorridors) {
  // In the corridor an enemy notices the player 2 cells away if it faces him or nearly so, but not
  // from 3 cells. The cell c is diagonal to him: from there an enemy facing north keeps sight of
  // him but doesn't gain it. Invisibility ends even existing sight.
  const struct {
    char at;
    DIRECTION facing;
    bool sawHim, isInvisible, sees;
  } cases[] = {
      {'a', DIRECTION::WEST, false, false, true},  {'a', DIRECTION::SOUTHWEST, false, false, true},
      {'a', DIRECTION::EAST, false, false, false}, {'b', DIRECTION::WEST, false, false, false},
      {'a', DIRECTION::WEST, true, true, false},   {'c', DIRECTION::NORTH, false, false, false},
      {'c', DIRECTION::NORTH, true, false, true},  {'b', DIRECTION::EAST, true, false, false},
  };
  for (const auto& c : cases) {
    run.Floor({",@,ab,", "##c###", "##,###"});
    EnemyClass& enemy = run.PutEnemy(run.At(c.at));
    enemy.direction = c.facing;
    enemy.IsViewPlayer = c.sawHim;
    run.player.invisibleRateCount = c.isInvisible ? 9 : 0;
    // Called for its effect on IsViewPlayer; the returned choice doesn't matter here.
    enemy.IsExecuteMove();
    EXPECT_EQ(enemy.IsViewPlayer, c.sees) << &c - cases;
  }
}

// The enemy at a stands diagonally next to the player, but walls fill both cells they share. Its
// range is 2 when corners count and 1 when they don't, and a direct attack is impossible.
TEST_F(EnemyMoves, CornersWallsAndOthersBlockItsReach) {
  run.Floor({"d.e.@#f.", "....#a..", "........"});
  const EnemyClass& corner = run.PutEnemy(run.At('a'));
  EXPECT_EQ(corner.CalcRangeTarget(run.player, true), 2);
  EXPECT_EQ(corner.CalcRangeTarget(run.player, false), 1);
  EXPECT_EQ(corner.CalcDirectAttackToPlayer(), DIRECTION::NONE);

  const EnemyClass& archer = run.PutEnemy(run.At('d'));
  EXPECT_EQ(archer.IsLineOfFireTarget(run.player, 4, true, true, false), DIRECTION::EAST);
  EXPECT_EQ(archer.IsLineOfFireTarget(run.player, 3, true, true, false), DIRECTION::NONE);
  EXPECT_EQ(archer.IsLineOfFireTarget(run.player, 4, false, true, false), DIRECTION::NONE);
  // Now somebody stands between the archer and the player. The last argument lets the line pass
  // over others, but not through a wall, as the check from f shows.
  run.PutEnemy(run.At('e'));
  EXPECT_EQ(archer.IsLineOfFireTarget(run.player, 4, true, true, false), DIRECTION::NONE);
  EXPECT_EQ(archer.IsLineOfFireTarget(run.player, 4, true, true, true), DIRECTION::EAST);
  EXPECT_EQ(run.PutEnemy(run.At('f')).IsLineOfFireTarget(run.player, 4, true, true, true),
            DIRECTION::NONE);
}

// The rows show the ranking by combining conditions: for TRAPGOLD, deep sleep wins over hiding,
// but hiding wins over being bound. For DANGER_ESCAPE, "lessthan" includes equality: at full hit
// points a rate of 100 makes the enemy flee and 99 doesn't.
TEST_F(EnemyMoves, TheFirstRuleThatFitsChoosesTheMode) {
  using S = StatusCounters;
  const struct {
    const char* params;
    int S::*status;
    char at;
    bool isPlayerInvisible;
    Mode mode;
  } cases[] = {
      {"", nullptr, 'a', false, Mode::ANGER},
      {"", nullptr, 'c', false, Mode::ACTIVE},
      {"", nullptr, 'a', true, Mode::RANDOM},
      {"MOVEAROUND", nullptr, 'a', true, Mode::ACTIVE},
      {"NotMOVE", &S::sleepRateCount, 'a', false, Mode::WAIT},
      {"TRAPGOLD", &S::deepSleepRateCount, 'a', false, Mode::SLEEP},
      {"", &S::dormantRateCount, 'a', false, Mode::SLEEP},
      {"TRAPGOLD", &S::bindRateCount, 'a', false, Mode::HIDE},
      {"FIX_DIR_MOVE:46", &S::stunRateCount, 'a', false, Mode::WAIT},
      {"FIX_DIR_MOVE:46", &S::confuseRateCount, 'a', false, Mode::ACTIVEMOVE},
      {"", &S::hallucinatoryRateCount, 'a', false, Mode::ESCAPE},
      {"", &S::hallucinatoryRateCount, 'a', true, Mode::RANDOM},
      {"ESCAPE", &S::confuseRateCount, 'a', false, Mode::RANDOM8},
      {"ESCAPE", nullptr, 'a', false, Mode::ESCAPE},
      {"ESCAPE", nullptr, 'c', false, Mode::RANDOM},
      {"DANGER_ESCAPE:req=hp&type=lessthan&rate=100&turn=127", nullptr, 'a', false, Mode::ESCAPE},
      {"DANGER_ESCAPE:req=hp&type=lessthan&rate=99&turn=127", nullptr, 'a', false, Mode::ANGER},
      {"MOVEGOLD", nullptr, 'a', false, Mode::SPECIAL},
      {"MOVERANDOM", nullptr, 'a', false, Mode::RANDOM},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    TwoRooms();
    EnemyClass& enemy = run.PutEnemy(run.At(c.at), c.params);
    // Member access binds tighter than the pointer operator, so this is enemy.*(c.status). The 5
    // stands for turns left, which is enough for the status to be running.
    if (c.status) enemy.*c.status = 5;
    run.player.invisibleRateCount = c.isPlayerInvisible ? 9 : 0;
    ASSERT_TRUE(enemy.IsExecuteMove());
    EXPECT_EQ(enemy.actionMode, c.mode);
    // None of these choices may depend on chance, not even the random modes: the draw for a
    // direction comes later.
    EXPECT_EQ(run.TakeDraws(), 0);
  }
}

TEST_F(EnemyMoves, AHalfWandererRollsASecondTimeOnlyAfterAMiss) {
  EnemyClass& enemy = Alone("MOVERANDOM50", {4, 0});
  std::set<std::pair<Mode, int>> outcomes;
  for (int i = 0; i < 50; ++i) {
    enemy.IsExecuteMove();
    outcomes.emplace(enemy.actionMode, run.TakeDraws());
  }
  // ANGER after a single draw must not turn up, since only a failed first roll leads to the
  // second. The set is sorted, so the expected order follows that of the Mode values.
  EXPECT_THAT(outcomes, ElementsAre(std::pair(Mode::ANGER, 2), std::pair(Mode::RANDOM, 1),
                                    std::pair(Mode::RANDOM, 2)));
}

TEST_F(EnemyMoves, WalkersGoAroundWaterAndFliersOverIt) {
  // The flier crosses the water and stands next to the player after 3 turns. The walker goes down
  // the right side and along the bottom row, so after 5 turns it is still 3 cells away; two more
  // steps and a blow fill the last 3 turns.
  for (const auto& [params, turns] : {std::pair("", 5), std::pair("FLY", 3)}) {
    run.Floor({"@~~~a", ".~~~.", ".~~~.", "....."});
    EnemyClass& enemy = run.PutEnemy(run.At('a'), params);
    run.Wait(turns);
    EXPECT_EQ(Range(enemy), *params ? 1 : 3) << run.Picture();
    run.Wait(3);
    EXPECT_THAT(run.TakeMessages(), Contains(Message::EnemyHit)) << run.Picture();
  }
}

TEST_F(EnemyMoves, RoamersFindTheNextRoomUnlessTheyMayNotLeave) {
  for (const auto& [params, arrives] :
       {std::pair("MOVEAROUND", true), std::pair("MOVEPLAYER", true),
        std::pair("MOVEPLAYER,NotEXIT", false), std::pair("MOVEAROUND,NotEXIT", false)}) {
    TwoRooms();
    EnemyClass& enemy = run.PutEnemy(run.At('c'), params);
    // From c it takes 11 steps to stand beside the player, so 16 turns leave a few to spare.
    run.Wait(16);
    EXPECT_EQ(Range(enemy) == 1, arrives) << params << "\n" << run.Picture();
  }
}

TEST_F(EnemyMoves, AFugitiveLeavesByTheDoorAndDownTheCorridor) {
  TwoRooms();
  EnemyClass& enemy = run.PutEnemy(run.At('a'), "ESCAPE");
  run.Wait(7);
  // The start is 5 cells before b, so getting past it takes at least 6 of the 7 turns: the enemy
  // can hardly afford a detour.
  EXPECT_GT(enemy.position.x, run.At('b').x) << run.Picture();
}

TEST_F(EnemyMoves, OneThatKeepsItsDistanceStepsBack) {
  // Starts next to the player and goes from 1 to 4 in three turns: at the distance of 3 it still
  // steps back once more.
  EnemyClass& enemy = Alone("KEEP_DISTANCE_ANYTIME:d=3&p=100");
  run.Wait(3);
  EXPECT_EQ(enemy.actionMode, Mode::LEAVE);
  EXPECT_EQ(Range(enemy), 4);
  run.Wait(6);
  EXPECT_THAT(run.TakeMessages(), Not(Contains(Message::EnemyHit)));
}

TEST_F(EnemyMoves, ACollectorSitsOnTheNearestGold) {
  EnemyClass& enemy = Alone("MOVEGOLD", {3, 0});
  const std::string gold = ExcelDataManager::Instance()->GetItemDataforGold()->ItemCode;
  // 6 cells away, against 3 for the other heap.
  run.PutItem(run.Near(3, -6), gold, 5);
  run.PutItem(run.Near(3, 3), gold, 5);
  run.Wait(6);
  EXPECT_EQ(enemy.position, run.Near(3, 3));
  EXPECT_EQ(enemy.actionMode, Mode::HIDE);
}

TEST_F(EnemyMoves, BlockedFourTimesItTurnsRound) {
  // The wall near the right end keeps the player out of sight, so only the enemy's heading drives
  // it.
  run.Floor({",,,ab,,,,,,#@."});
  EnemyClass& enemy = run.PutEnemy(run.At('a'));
  run.PutEnemy(run.At('b'), "NotMOVE");
  enemy.direction = enemy.saveNewDirection = DIRECTION::EAST;
  // Three blocked turns don't change the heading. The fourth turns the enemy round without moving
  // it, and the fifth takes the first step back.
  run.Wait(3);
  EXPECT_EQ(enemy.direction, DIRECTION::EAST);
  run.Wait();
  EXPECT_EQ(enemy.direction, DIRECTION::WEST);
  run.Wait();
  EXPECT_EQ(enemy.position, run.At('a') + DIRECTION::WEST);
}

TEST_F(EnemyMoves, RoutesAvoidWhoWillNotMakeWay) {
  run.Floor({"a.b.c", "##.##", "##@##"});
  EnemyClass& other = run.PutEnemy(run.At('b'));
  const auto route = [&] {
    return run.enemies.GeneratePath(WALKFLY::WALK, run.At('a'), run.At('c'), false).size();
  };
  // The route counts both ends, so 4 steps make 5 cells. It runs straight through b, which is
  // expected to move on; once b sleeps, the only passage is closed and the route is empty.
  EXPECT_EQ(route(), 5);
  other.actionMode = Mode::SLEEP;
  EXPECT_EQ(route(), 0);
}

TEST_F(EnemyMoves, DistancesAreThoseOfTheFloorAsItIsNow) {
  run.Floor({"@.#a", "...."});
  const POINT cell = run.At('a');
  // The count includes the starting cell. With the wall in place the way leads through the lower
  // row in 4 steps, which gives 5; without it, 3 steps give 4.
  EXPECT_EQ(run.enemies.PlayerDistance(WALKFLY::WALK, cell), 5);
  run.map.RemoveWall(cell.x - 1, cell.y, DIRECTION::EAST, 1);
  EXPECT_EQ(run.enemies.PlayerDistance(WALKFLY::WALK, cell), 4);
  // The same drawing again must give 5, not the 4 left over from the opened wall.
  run.Floor({"@.#a", "...."});
  EXPECT_EQ(run.enemies.PlayerDistance(WALKFLY::WALK, cell), 5);
}

TEST_F(EnemyMoves, TheNextInASlotDoesNotSeeWithTheEyesOfTheLast) {
  run.Floor({"@.a"});
  run.PutEnemy(run.At('a')).IsExecuteMove();
  run.Floor({"@#a"});
  // Gives this cell a room number of its own, so that the flag checked below could only be a
  // leftover from the enemy that saw the player before.
  run.map.mapArray[run.At('a')].roomNo = 9;
  EnemyClass& next = run.PutEnemy(run.At('a'));
  next.IsExecuteMove();
  EXPECT_FALSE(next.decision.isSameRoomFlag);
}

}  // namespace
}  // namespace RogueLib
