/*
 * Plays whole turns and checks how input, speed, statuses, hunger and the layout of the floor
 * decide what the player does. Input comes in as emulated keys, as a planned walk or through a
 * RunPort that reports held keys, and the stage turn counter tells whether it cost a turn. Floors
 * are drawn as text, where '@' is the player and a letter marks a cell that run.At() finds again.
 * Messages pile up until they are taken, so a check on them also clears the way for the next one.
 */
#include <set>

#include "dungeon/core/run/RunPort.h"
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

class PlayerTurn : public PlayerTest {
 protected:
  // Counts the turns of the stage that go by while he acts this often. The two differ when he is
  // hasted or slowed.
  int FullTurnsOf(int actions) {
    const int before = run.map.stageTurnCounter;
    run.Wait(actions);
    return run.map.stageTurnCounter - before;
  }
  InputManager& input = InputManager::Instance();
};

TEST_F(PlayerTurn, AStepSpendsTheTurnAndABumpOnlyTurnsHim) {
  run.Floor({"#.b",  //
             "a@.", "..."});
  const POINT start = player.position;
  PutVictim(run.At('a'));
  // The northwest is closed by the wall and the west by an enemy. Walking into either turns him
  // without an attack and without spending the turn.
  for (const DIRECTION closed : {DIRECTION::NORTHWEST, DIRECTION::WEST}) {
    input.AddEmurate(InputManager::MoveBits(closed));
    EXPECT_FALSE(SpendsTurn());
    EXPECT_EQ(player.direction, closed);
  }
  // Lasts for just the one held step, so the diagonal step below is free again.
  player.bindRateCount = 1;
  m.setAutoMove({start + DIRECTION::EAST, run.At('b')});  // which ends where it cannot begin
  run.Play();
  EXPECT_THAT(Told(), ElementsAre(Message::HeldByBind, Message::GoalsChanged, Message::BindEnded));
  EXPECT_EQ(player.position, start);

  // Two keys at once make one diagonal step, up and to the right.
  input.AddEmurate(InputManager::kUp | InputManager::kRight);
  EXPECT_TRUE(SpendsTurn());
  EXPECT_EQ(player.position, run.At('b'));
}

// A plain enemy in the way costs no turn, but walking into a disguised one does, and he stays on
// his cell.
TEST_F(PlayerTurn, BumpingAMimicUnmasksItAndTakesTheTurn) {
  const POINT start = player.position;
  EnemyClass& mimic = PutVictim(run.Near(1, 0), "TRAPGOLD");
  input.AddEmurate(InputManager::kRight);
  EXPECT_TRUE(SpendsTurn());
  EXPECT_TRUE(mimic.IsRevelation());
  EXPECT_EQ(player.position, start);
}

TEST_F(PlayerTurn, AfterAnAttackAHeldStepWaitsAndANewBlowDoesNot) {
  struct Held : RunPort {
    int PollInput() override { return word; }
    int word = 0;
  } touch;
  // Declared after touch, so it is destroyed before the object it refers to.
  const Port<RunPort> port(touch);
  for (const int word :
       {InputManager::kRight, InputManager::kAttack, InputManager::kSkip | InputManager::kShot}) {
    touch.word = word;
    m.SetResetInputWait();
    // Of the three held inputs only the attack gets through the wait; the step, and skip together
    // with shot, do not.
    EXPECT_EQ(SpendsTurn(), word == InputManager::kAttack);
  }
}

TEST_F(PlayerTurn, ACommandComesBeforeAHeldDirection) {
  struct HeldRight : RunPort {
    int PollInput() override { return InputManager::kRight; }
  } touch;
  const Port<RunPort> port(touch);
  const POINT start = player.position;
  m.setItemUse(Carry("I05"));
  // Number 1 is the scroll that was just asked to be used. The later request must not replace the
  // first, so the scroll is read and not thrown.
  m.setItemThrow(1);
  run.engine.UpdateFrame(true);
  EXPECT_EQ(player.position, start);
  EXPECT_THAT(Told(), Contains(Message::ScrollRead));
}

TEST_F(PlayerTurn, SpeedDecidesHowOftenHeActs) {
  // The base line is one turn for each action. Haste makes 4 actions fit into 2 turns, and
  // slowness stretches 2 actions over 4.
  EXPECT_EQ(FullTurnsOf(4), 4);
  player.UpdateHaste(127);
  run.Wait();
  EXPECT_EQ(FullTurnsOf(4), 2);
  player.ClearHaste();
  // Lets the hasted rhythm run out before slowness is measured.
  run.Wait(2);
  player.UpdateSlow(127);
  EXPECT_EQ(FullTurnsOf(1), 1) << "the turn after slowness begins has an action";
  EXPECT_EQ(FullTurnsOf(2), 4);
}

TEST_F(PlayerTurn, HeSleepsUntilHeWakes) {
  player.sleepRateCount = 3;
  const int before = run.map.stageTurnCounter;
  run.Walk(DIRECTION::EAST);
  // One request to walk runs through all three turns of sleep, two still asleep and one in which
  // he wakes.
  EXPECT_EQ(run.map.stageTurnCounter - before, 3);
  EXPECT_THAT(Told(), ElementsAre(Message::StillAsleep, Message::StillAsleep, Message::WokeUp));
}

TEST_F(PlayerTurn, StatusesEndForHimAndForMonsters) {
  using S = StatusCounters;
  // Pointers to members of the shared base let one loop set and read the same counter on the
  // player and on a monster. A new status that runs out by itself belongs in this list.
  constexpr int S::*kStatuses[] = {
      &S::bindRateCount,      &S::stunRateCount,          &S::poisonRateCount,
      &S::paralysisRateCount, &S::blindRateCount,         &S::hallucinatoryRateCount,
      &S::confuseRateCount,   &S::petrificationRateCount, &S::weakenedRateCount,
      &S::powerUpRateCount,   &S::berserkRateCount,       &S::protectRateCount,
      &S::silenceRateCount,   &S::shellRateCount,         &S::sneakRateCount,
      &S::regenRateCount,     &S::invincibleRateCount,    &S::invisibleRateCount,
      &S::hasteRateCount,     &S::slowRateCount};
  // Taken by reference, as the trace works out the index from its address.
  for (const auto& status : kStatuses) {
    SCOPED_TRACE(&status - kStatuses);
    run.OpenRoom();
    EnemyClass& enemy = run.PutEnemy(run.Near(4, 4));
    player.*status = enemy.*status = 2;
    // Six turns leave room for a counter of 2 to run out even where the status changes how often
    // somebody acts.
    run.Wait(6);
    EXPECT_EQ(player.*status, 0);
    EXPECT_EQ(enemy.*status, 0);
  }
}

TEST_F(PlayerTurn, AConfusedTapIsOneStepAnywhereAndNeverBlocksInput) {
  std::set<std::pair<int, int>> steps;
  for (int seed = 1; seed <= 12; ++seed) {
    // Another seed for each pass gives another step; the set must end up with more than two
    // different ones.
    run.OpenRoom(5, 5, seed);
    const POINT start = player.position;
    player.confuseRateCount = 9;
    // No route is planned while he is confused, but the tap still counts as one step.
    EXPECT_THAT(m.setAutoNearMove(start.x + 2, start.y), IsEmpty());
    EXPECT_TRUE(SpendsTurn());
    EXPECT_EQ(run.TakeDraws(), 1);
    steps.emplace(player.position.x - start.x, player.position.y - start.y);
  }
  EXPECT_GT(steps.size(), 2u);

  player.ClearConfuse();
  // Dash without a direction leads nowhere, and it must not stay behind as pending input.
  input.AddEmurate(InputManager::kDash);
  EXPECT_FALSE(SpendsTurn());
  EXPECT_FALSE(input.IsEmurateing());

  // With a single open neighbour there is nothing to choose, so no number is drawn and he goes
  // east although north was asked for.
  run.Floor({"@a"});
  player.confuseRateCount = 9;
  run.Walk(DIRECTION::NORTH);
  EXPECT_EQ(player.position, run.At('a'));
  EXPECT_EQ(run.TakeDraws(), 0);
}

TEST_F(PlayerTurn, WalkingHealsAndHungerAndPoisonHurt) {
  struct Case {
    Vorn vorn;
    int satiety, poison, brave;
    int change, satietyAfter;  // in 5 steps, with 120 hit points at most
  };
  // A step heals 1% of the maximum: 1.2 of 120 makes 6 in five steps, and 1.8 with 50% more hit
  // points makes 9. Starving costs 1 a step whatever the maximum. A brave chain stops the loss of
  // satiety and the harm of having none.
  const Case cases[] = {
      {TestContent::PlainVorn(), 10, 0, 0, 6, 5},
      {With("STATUS", "HP", 50), 10, 0, 0, 9, 5},
      {On("on_walk_recover", R"({"type":"value","pow":100})"), 10, 0, 0, 12, 5},
      {TestContent::PlainVorn(), 10, 127, 0, -6, 5},
      {With("STATUS", "HP", 50), 0, 0, 0, -5, 0},
      {TestContent::PlainVorn(), 0, 0, 2, 0, 0},
      {TestContent::PlainVorn(), 10, 0, 2, 6, 10},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(&c - cases);
    Begin({c.vorn});
    player.hitPoint = 50;
    player.satiety = c.satiety;
    player.poisonRateCount = c.poison;
    player.braveChainCount = c.brave;
    // Keeps the brave chain from running out during the five steps.
    player.keepBraveRateCount = 127;
    run.Wait(5);
    // Hit points are whole numbers and the fraction waits in recoveryPoint, so the two must be
    // added to see the exact change.
    EXPECT_NEAR(static_cast<float>(player.hitPoint - 50) + player.recoveryPoint, c.change, 0.01);
    EXPECT_EQ(player.satiety, c.satietyAfter);
  }
}

// Hunger kills him on arrival, so he must neither pick up the item nor take the stairs, and the
// fall must be told just once.
TEST_F(PlayerTurn, WhoStarvesOnAStepTakesNothingAndFallsOnce) {
  for (const char* floor : {"@a", "@>"}) {
    run.Floor({floor});
    const POINT next = run.Near(1, 0);
    if (floor[1] == 'a') run.PutItem(next, "I01");
    player.hitPoint = 1;
    player.satiety = 0;
    run.Walk(DIRECTION::EAST);
    EXPECT_EQ(run.state, TestRun::State::Defeated);
    EXPECT_EQ(Bag(), "");
    const auto commands = run.TakeCommands();
    EXPECT_EQ(std::ranges::count(commands, COMMAND::ACTION::KNOCKOUT, &COMMAND::DATA::action), 1);
    EXPECT_EQ(std::ranges::count(commands, Message::PlayerFell, &COMMAND::DATA::message), 1);
  }
  run.Continue();
  EXPECT_EQ(player.hitPoint, player.maxHitPoint);
}

TEST_F(PlayerTurn, RoomsAndCorridorsFeedHimOnce) {
  run.Floor({"..#####.......",  //
             ".@+,,,+.......", "..#####.......", "#######.......", "#######.......",
             "#######......."});
  run.map.setAislePlusTurnBit();
  player.stepRate = 1.5f;
  // One step takes him onto the first door, five more into the far room, and six back to his
  // starting cell.
  run.Walk(DIRECTION::EAST);
  EXPECT_EQ(Last(Message::NewAisle).itemNo, 5);
  const auto walk = [&](DIRECTION direction, int steps) {
    while (steps-- > 0) run.Walk(direction);
  };
  walk(DIRECTION::EAST, 5);
  EXPECT_EQ(Last(Message::NewRoom).itemNo, 30);
  walk(DIRECTION::WEST, 6);
  // Last() has taken the earlier messages, so these come from the way back alone: a known corridor
  // and room give nothing again.
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(PlayerTurn, AMonsterHouseWakesOnce) {
  run.Floor({"@+,+a.b"});
  for (const POINT& cell : run.map.Room(Cell(run.At('a')).roomNo).position) {
    // Leaves the doors out, so the house begins at 'a', the first cell behind the door.
    Cell(cell).isMonsterHouseBit = !Cell(cell).isDoorBit;
  }
  EnemyClass& sleeper = PutVictim(run.At('b'));
  sleeper.deepSleepRateCount = 127;
  // The goal is one cell further than 'a', which shows that the walk is cut short on entering.
  m.setAutoFarMove(run.At('a').x + 1, run.At('a').y);
  run.Play();
  EXPECT_EQ(player.position, run.At('a')) << "the walk ends there";
  EXPECT_TRUE(sleeper.DoNotSleep());
  EXPECT_THAT(Told(), testing::IsSupersetOf({Message::NewEventRoom, Message::MonsterHouse}));
  run.Walk(DIRECTION::EAST);
  EXPECT_THAT(Told(), Not(Contains(Message::MonsterHouse)));
}

// The last target comes first. The shooter is answered once and then forgotten, so the same
// question gives the neighbour in the south next.
TEST_F(PlayerTurn, HeTurnsToHisLastTargetThenToAShooterThenToAnybody) {
  const int other = PutVictim(run.Near(0, 1)).enemyNo;
  EnemyClass& shooter = PutVictim(run.Near(-3, -3));
  player.lastTargetEnemyNo = PutVictim(run.Near(1, 0)).enemyNo;
  player.FromAttacked(&shooter);
  EXPECT_EQ(m.getSearchDirection(), DIRECTION::EAST);
  player.lastTargetEnemyNo = 0;
  EXPECT_EQ(m.getSearchDirection(), DIRECTION::NORTHWEST);
  EXPECT_EQ(m.getSearchDirection(), DIRECTION::SOUTH);
  // An invisible enemy is no longer looked for, which leaves the one in the east.
  run.enemies.Find(other)->invisibleRateCount = 5;
  EXPECT_EQ(m.searchDirection(true), DIRECTION::EAST);
  EXPECT_EQ(player.direction, DIRECTION::EAST) << "also when no scene plays the turn";
}

TEST_F(PlayerTurn, ABlowCutsNoCornerAndUncoversTraps) {
  run.Floor({"@#",  //
             "ta"});
  const EnemyClass& enemy = PutVictim(run.At('a'));
  run.PutTrap(run.At('t'), 3);
  // The wall in the east closes the diagonal, so the enemy goes unhurt although it has a single
  // hit point.
  run.Attack(DIRECTION::SOUTHEAST);
  EXPECT_FALSE(enemy.IsDead());
  run.Attack(DIRECTION::SOUTH);
  // The second blow at the same cell must not report the trap again.
  run.Attack(DIRECTION::SOUTH);
  EXPECT_EQ(TimesTold(Message::TrapUncovered), 1);
}

TEST_F(PlayerTurn, WalksGoAroundWhatIsKnownToBeInTheWay) {
  run.Floor({"....",  //
             "@x.g", "...."});
  const POINT goal = run.At('g'), middle = run.At('x');
  const auto passesMiddle = [&](bool isFar) {
    const auto route = isFar ? m.setAutoFarMove(goal.x, goal.y) : m.setAutoNearMove(goal.x, goal.y);
    // Both ways take three steps, since a detour by diagonals is no longer than the straight line.
    // The count of keys cannot tell them apart, so the route is searched for the middle cell.
    EXPECT_EQ(input.keyEmurate().size(), 3u);
    m.StopDashMode();
    return std::ranges::count(route, middle) == 1;
  };
  run.PutTrap(middle, 3);
  // A hidden trap must not bend the route, as that would give it away; once it is seen, the walk
  // avoids it.
  EXPECT_TRUE(passesMiddle(false));
  Cell(middle).isViewTrapBit = 1;
  EXPECT_FALSE(passesMiddle(true));
  run.PutTrap(middle, 0);
  EnemyClass& enemy = PutVictim(middle);
  // An enemy in sight is avoided by the near walk but not by the far one. A disguised one is again
  // treated as unknown.
  EXPECT_FALSE(passesMiddle(false));
  EXPECT_TRUE(passesMiddle(true));
  enemy.AddDriverParam("TRAPGOLD");
  EXPECT_TRUE(passesMiddle(false));
}

TEST_F(PlayerTurn, AWalkStopsAtAnEnemyAndIsNeverPlannedThroughARock) {
  run.Floor({"@bagf"});
  EnemyClass& enemy = PutVictim(run.At('a'));
  EXPECT_THAT(m.setAutoNearMove(run.At('f').x, run.At('f').y), IsEmpty()) << "off the screen";
  EXPECT_EQ(m.setAutoNearMove(run.At('g').x, run.At('g').y).size(), 3u);
  run.Play();
  // The route leads through the enemy, as there is no way around it, but he stops on the cell
  // before it and does not strike.
  EXPECT_EQ(player.position, run.At('b'));
  EXPECT_FALSE(enemy.IsDead());

  EXPECT_EQ(m.setAutoFarMove(run.At('f').x, run.At('f').y).size(), 3u);
  enemy.AddDriverParam("ROCK");
  EXPECT_THAT(m.setAutoFarMove(run.At('f').x, run.At('f').y), IsEmpty());
}

// The first argument marks cells of a boss house, the second puts enemies on cells. From outside
// he is not sent into the house and from inside not out of it; with no free cell left he stays,
// but the turn is passed all the same.
TEST_F(PlayerTurn, AWarpPrefersAnotherRoomButNeverCrossesABossHouse) {
  const auto warpsTo = [&](const std::string& bossCells, const std::string& taken) {
    run.Floor({"@a+,+b>"});
    for (const char mark : bossCells) Cell(run.At(mark)).isBossHouseBit = 1;
    for (const char mark : taken) PutVictim(run.At(mark));
    m.positionTeleport(true);
    EXPECT_TRUE(m.IsPassTillNextTurn());
    // The floor is one row, so his distance from '@' is the index of the mark he landed on. The
    // text must stay the same as the floor above.
    return "@a+,+b>"[player.position.x - run.At('@').x];
  };
  EXPECT_EQ(warpsTo("", ""), 'b');
  EXPECT_EQ(warpsTo("b", ""), 'a');
  EXPECT_EQ(warpsTo("@a", ""), 'a');
  EXPECT_EQ(warpsTo("", "ab"), '@');
  EXPECT_THAT(Told(), ElementsAre(Message::WarpFailed));
}

TEST_F(PlayerTurn, WhoIsThrownOntoAnEnemyLandsBesideItAndInThatRoom) {
  run.Floor({"@+,,+a"});
  const POINT door = run.At('a') - POINT(1, 0), corridor = door - POINT(1, 0);
  // Fills every cell between '@' and 'a'. From the corridor cell 'a' is two cells away and '@'
  // three, so he ends up on 'a'.
  for (const POINT& cell : {door, corridor, corridor - POINT(1, 0), corridor - POINT(2, 0)})
    PutVictim(cell);
  player.MoveTo(corridor, true);
  EXPECT_EQ(player.position, run.At('a'));
  // He was first set down in the corridor, so the room number has to follow the second move.
  EXPECT_EQ(player.inRoomNo, Cell(player.position).roomNo);
  EXPECT_THAT(Told(), ElementsAre(Message::PlayerMovedDirectly, Message::PlayerMovedDirectly,
                                  Message::NewRoom));
}

}  // namespace
}  // namespace RogueLib
