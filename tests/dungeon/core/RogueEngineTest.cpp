/*
 * Tests how the engine steps through the phases of a turn, and how a run is built, reset,
 * continued and restored. The TurnMachine tests swap the engine's steps for a recorder, which
 * notes the name of each step and sets the phase that some of them would lead to. One UpdateFrame
 * carries the engine through several phases until it reaches one that waits or ends the update, so
 * a test sets a phase, updates and compares the names and the phase reached. The other tests use
 * the steps of the run itself and look at its state, its commands and its random draws.
 */
#include <gmock/gmock.h>

#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/core/run/RunPort.h"
#include "engine/system/Clock.h"
#include "engine/system/Error.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StageDataManager.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/Expect.h"

namespace RogueLib {
namespace {

using testing::ElementsAre;
using Calls = std::vector<std::string>;

// Records the steps of a turn, and takes none.
class RecordedTurn : public TurnSteps {
 public:
  RecordedTurn(TestRun& run, Calls& calls)
      : TurnSteps(run.playerManager, run.enemies), run_(run), calls_(calls) {}

  PHASE afterDecision = PHASE::PLAYER_ACTION_DECISION;  // the same: it waits
  PHASE afterAction = PHASE::ATTACK_ENEMY_ACTION_DECISION;
  // The step that throws each time it is taken. While it is empty, no step fails.
  std::optional<Step> failing;

  void Take(Step step) override {
    // Indexed by the value of Step, so the names must keep the order of that enum: value 4 is
    // "player.decide". A step added in the middle of the enum needs its name at the same place
    // here.
    static constexpr const char* kNames[] = {
        "player.recover", "fullTurn",       "subTurn",          "player.face",     "player.decide",
        "player.act",     "player.attack",  "enemies.answer",   "enemies.counter", "player.move",
        "player.trap",    "player.event",   "player.eventWait", "enemies.decide",  "enemies.attack",
        "enemies.move",   "player.turnEnd", "enemies.turnEnd"};
    calls_.push_back(kNames[static_cast<int>(step)]);
    // Comes after the recording and before the phase changes, so a failed step is listed but leads
    // nowhere by itself.
    if (step == failing) throw engine::Error("The step fails");
    // Only these three steps choose the next phase here. After the others the engine has to move
    // on by its own rules.
    if (step == Step::DecidePlayer) run_.engine.phase = afterDecision;
    if (step == Step::RunCommand) run_.engine.phase = afterAction;
    if (step == Step::Event) run_.engine.phase = PHASE::ENEMY_MOVE;
  }

 private:
  TestRun& run_;
  Calls& calls_;
};

class TurnMachine : public testing::Test {
 protected:
  // The engine owns the recorder from here on and deletes it, so a test must not.
  TurnMachine() { run.engine.steps.reset(&steps); }

  // Leaves the list empty, so each check sees only the steps since the last one.
  Calls TakeCalls() { return std::exchange(calls, {}); }

  // Declared before run, so it is destroyed after the engine, whose recorder holds a reference to
  // it.
  Calls calls;
  TestRun run;
  RecordedTurn& steps = *new RecordedTurn(run, calls);
};

std::string Join(const Calls& calls) {
  std::string text;
  for (const std::string& call : calls) text += (text.empty() ? "" : ", ") + call;
  return text;
}

// The parts of a turn, as they are recorded.
const std::string kStart = "player.recover, fullTurn, player.decide";
// What follows the player's action. It ends with the event, where the recorder sets ENEMY_MOVE and
// the update stops.
const std::string kRest = "enemies.answer, enemies.counter, player.move, player.trap, player.event";
// The other half of the turn, from the enemies' decisions to the end. It leads straight into
// kStart within the same update.
const std::string kEnemies =
    "enemies.decide, enemies.attack, enemies.move, player.face, player.turnEnd, enemies.turnEnd";

TEST_F(TurnMachine, RunsEachPhaseUpToTheNextStop) {
  using enum PHASE;
  // Each row is one update from a given phase. For example, ENEMY_MOVE with the decision
  // PLAYER_ATTACK runs the enemies' half, starts the next turn, attacks, runs the rest and stops
  // when it comes to ENEMY_MOVE again. NONE as decision or action marks a step that the row does
  // not reach.
  struct {
    PHASE from;
    PHASE decision;  // what the player side answers, if it gets there
    // The phase that the player's action leads to, if the update gets there.
    PHASE action;
    std::string calls;
    PHASE to;
  } const cases[] = {
      {NONE, NONE, NONE, "", NONE},
      {CREATEWORLD, NONE, NONE, "", CREATEWORLD},
      {PLAYER_CHANGE, NONE, NONE, "", PLAYER_CHANGE},
      {PLAYER_ALLDEAD, NONE, NONE, "", GAMEOVER},
      {GAMEOVER, NONE, NONE, "", GAMEOVER},
      {GAMEOVERING, NONE, NONE, "", GAMEOVERING},
      {EXITGAME, NONE, NONE, "", EXITGAME},
      {TURN_START, PLAYER_ACTION_DECISION, NONE, kStart, PLAYER_ACTION_DECISION},
      {TURN_START_2ND, NONE, NONE, "", TURN_START_2ND},
      {TURN_START_3RD, NONE, NONE, "", TURN_START_3RD},
      {PLAYER_ACTION_DECISION, PLAYER_ACTION_DECISION, NONE, "player.decide",
       PLAYER_ACTION_DECISION},
      {PLAYER_ACTION_DECISION, PLAYER_ALLDEAD, NONE, "player.decide", GAMEOVER},
      {PLAYER_ACTION_DECISION, ATTACK_ENEMY_ACTION_DECISION, NONE, "player.decide, " + kRest,
       ENEMY_MOVE},
      {PLAYER_ACTION_DECISION, PLAYER_ATTACK, NONE, "player.decide, player.attack, " + kRest,
       ENEMY_MOVE},
      {PLAYER_ACTION_DECISION, PLAYER_ACTION, PLAYER_ACTION_DECISION, "player.decide, player.act",
       PLAYER_ACTION_DECISION},
      {PLAYER_ACTION, NONE, ATTACK_ENEMY_ACTION_DECISION, "player.act, " + kRest, ENEMY_MOVE},
      {PLAYER_ACTION, NONE, EVENT_WAIT, "player.act", EVENT_WAIT},
      {PLAYER_ACTION, PLAYER_ACTION_DECISION, ENEMY_MOVE, "player.act, " + kEnemies + ", " + kStart,
       PLAYER_ACTION_DECISION},
      {PLAYER_ATTACK, NONE, NONE, "player.attack, " + kRest, ENEMY_MOVE},
      {ATTACK_ENEMY_ACTION_DECISION, NONE, NONE, kRest, ENEMY_MOVE},
      {ATTACK_ENEMY_ATTACK, NONE, NONE, "enemies.counter, player.move, player.trap, player.event",
       ENEMY_MOVE},
      {PLAYER_MOVE, NONE, NONE, "player.move, player.trap, player.event", ENEMY_MOVE},
      {TRAP, NONE, NONE, "player.trap, player.event", ENEMY_MOVE},
      {ENEMY_ACTION_DECISION, NONE, NONE, "player.event", ENEMY_MOVE},
      {EVENT, NONE, NONE, "player.event", ENEMY_MOVE},
      {EVENT_WAIT, NONE, NONE, "player.eventWait", EVENT_WAIT},
      {ENEMY_MOVE, PLAYER_ACTION_DECISION, NONE, kEnemies + ", " + kStart, PLAYER_ACTION_DECISION},
      {ENEMY_MOVE, PLAYER_ATTACK, NONE, kEnemies + ", " + kStart + ", player.attack, " + kRest,
       ENEMY_MOVE},
      {ENEMY_MOVE_EXECUTE, PLAYER_ACTION_DECISION, NONE,
       "enemies.attack, enemies.move, player.face, player.turnEnd, enemies.turnEnd, " + kStart,
       PLAYER_ACTION_DECISION},
      {ENEMY_ATTACK, PLAYER_ACTION_DECISION, NONE,
       "enemies.move, player.face, player.turnEnd, enemies.turnEnd, " + kStart,
       PLAYER_ACTION_DECISION},
      {TURN_END, PLAYER_ACTION_DECISION, NONE,
       "player.face, player.turnEnd, enemies.turnEnd, " + kStart, PLAYER_ACTION_DECISION},
      {TURN_END_2ND, NONE, NONE, "", TURN_END_2ND},
      {static_cast<PHASE>(99), NONE, NONE, "", static_cast<PHASE>(99)},
  };
  // The rows share one engine, so each pass sets the phase and both answers anew.
  for (const auto& c : cases) {
    SCOPED_TRACE(static_cast<int>(c.from));
    run.engine.phase = c.from;
    steps.afterDecision = c.decision;
    steps.afterAction = c.action;
    run.engine.UpdateFrame(true);
    EXPECT_EQ(Join(TakeCalls()), c.calls);
    EXPECT_EQ(run.engine.phase, c.to);
  }
}

TEST_F(TurnMachine, StartsAFullTurnWhenNobodyHasAnActionLeft) {
  EnemyClass& enemy = run.enemies.enemyClasses[1];
  enemy.excelId = enemy.hitPoint = 1;
  run.enemies.AddActiveList(enemy);
  // As long as the player or the enemy has a count left, only a sub-turn starts, without recovery.
  // With both at 0 a full turn begins and the stage counter goes from 0 to 1.
  for (const auto& [player, enemies] : {std::pair(1, 0), {0, 1}, {0, 0}}) {
    // Checked at the start of each pass, so it also proves that the two sub-turns did not count as
    // turns.
    EXPECT_EQ(run.map.stageTurnCounter, 0);
    run.player.turnCounter = player;
    enemy.turnCounter = enemies;
    run.engine.phase = PHASE::TURN_START;
    run.engine.UpdateFrame(true);
    EXPECT_EQ(Join(TakeCalls()), player + enemies > 0 ? "subTurn, player.decide" : kStart);
  }
  EXPECT_EQ(run.map.stageTurnCounter, 1);
}

TEST_F(TurnMachine, GoesOnAfterAStepThatFails) {
  using enum TurnSteps::Step;
  // Each of these steps comes up once between PLAYER_ACTION and the next decision. If the engine
  // tried a failed step again, there would be a second error; if it gave up, the decision would
  // not be reached.
  for (const auto step :
       {RecoverPlayer, StartFullTurn, RunCommand, PlayerMove, Event, EnemiesMove, EndPlayerTurn}) {
    SCOPED_TRACE(static_cast<int>(step));
    ExpectErrors errors;
    steps.failing = step;
    run.map.stageTurnCounter = 0;
    run.engine.phase = PHASE::PLAYER_ACTION;
    // Far more updates than the way needs. The surplus only repeats the decision, which waits, so
    // the turn counter stays at 1.
    for (int update = 0; update < 60; ++update) run.engine.UpdateFrame(true);
    EXPECT_EQ(run.engine.phase, PHASE::PLAYER_ACTION_DECISION);
    EXPECT_EQ(run.map.stageTurnCounter, 1);
    EXPECT_EQ(errors.Count(), 1);
  }
}

TEST_F(TurnMachine, GoesOnAfterAnErrorBetweenItsSteps) {
  // Throws from the engine's own report, outside the recorded steps.
  struct Server : RunPort {
    void SendLog(const std::string&) override { throw engine::Error("There is no server"); }
  } port;
  run.map.Reset();
  run.player.position = {3, 4};  // off the ground, which is reported
  run.engine.phase = PHASE::TURN_START;
  {
    ExpectErrors errors;
    // The port is open only within this block, so the next update meets no error and can reach the
    // decision.
    const Port<RunPort> open(port);
    run.engine.UpdateFrame(true);
    EXPECT_EQ(errors.Count(), 1);
  }
  run.engine.UpdateFrame(true);
  EXPECT_EQ(run.engine.phase, PHASE::PLAYER_ACTION_DECISION);
}

TEST_F(TurnMachine, RunsWaitingStepsRightAfterTheUpdate) {
  ExpectErrors errors;
  // The first waiting step throws, and the second must run all the same.
  run.engine.AfterUpdate([] { throw engine::Error("The step fails"); });
  run.engine.AfterUpdate([&] { calls.push_back("after"); });
  run.engine.phase = PHASE::EVENT;
  run.engine.UpdateFrame(true);
  EXPECT_EQ(Join(TakeCalls()), "player.event, after");
  // Nothing waits any more, so the error count stays at 1.
  run.engine.UpdateFrame(true);
  EXPECT_EQ(errors.Count(), 1);
}

TEST_F(TurnMachine, TurnsThePlayerAtTheFirstDecisionOfAFloor) {
  run.engine.StageLoad(101);
  run.engine.StartStage();
  run.engine.UpdateFrame(true);
  // Index 2 is the place right after the recovery and the full turn, where kStart has the
  // decision.
  EXPECT_EQ(TakeCalls().at(2), "player.face");
  run.engine.UpdateFrame(true);
  EXPECT_THAT(TakeCalls(), ElementsAre("player.decide"));
}

TEST(RogueEngine, WaitsAtAGoalUntilItIsReleased) {
  TestRun run;
  run.Floor({"@>."});
  run.Walk(DIRECTION::EAST);
  run.engine.UpdateFrame(true);
  EXPECT_EQ(run.engine.phase, PHASE::EVENT_WAIT);
  // Lets the next update run the enemies' half and begin turn 2, up to the player's decision.
  run.engine.RemoveEventWait();
  run.engine.UpdateFrame(true);
  EXPECT_EQ(run.engine.phase, PHASE::PLAYER_ACTION_DECISION);
  EXPECT_EQ(run.map.stageTurnCounter, 2);
}

TEST_F(TurnMachine, HoldsBackOnlyTheDecisionWhilePaused) {
  run.engine.phase = PHASE::ENEMY_MOVE;
  run.engine.Pause();
  run.engine.UpdateFrame(true);
  // Adds nothing: the first update went as far as the decision, and the pause holds the engine
  // there.
  run.engine.UpdateFrame(true);
  // The recorded steps are the whole sequence except its last name, so adding that name must make
  // both sides equal.
  EXPECT_EQ(Join(TakeCalls()) + ", player.decide", kEnemies + ", " + kStart);
  run.engine.PauseFlip();
  run.engine.UpdateFrame(true);
  EXPECT_EQ(Join(TakeCalls()), "player.decide");

  run.engine.phase = PHASE::GAMEOVER;
  run.engine.SetMainloop(MAINLOOP::PAUSE);
  // The new state does not show at once: right after the call the loop still counts as running.
  EXPECT_EQ(run.engine.mainloop(), MAINLOOP::RUN);
  run.engine.UpdateFrame(true);
  run.engine.PauseFlip();
  EXPECT_EQ(run.engine.mainloop(), MAINLOOP::NONE);
}

TEST_F(TurnMachine, CountsTimeButTakesNoStepDuringDelayedEvents) {
  run.map.AddDelayEvent("EventCommandFairy", 1, "");
  run.engine.phase = PHASE::ENEMY_MOVE;
  run.engine.UpdateFrame(true);
  // ENEMY_MOVE would otherwise have recorded the enemies' steps in this update.
  EXPECT_TRUE(calls.empty());
  EXPECT_GT(run.engine.SystemData().playTime, 0);
}

TEST(RogueEngine, ReportsAPlayerOffTheGround) {
  struct Server : RunPort {
    std::vector<std::string> lines;
    void SendLog(const std::string& line) override { lines.push_back(line); }
  } port;
  // Declared before run, so the port stays open until the run has been destroyed.
  const Port<RunPort> open(port);
  TestRun run;
  run.engine.StageLoad(101);
  // The seed 5 turns up again in the line that is logged below.
  RogueDataManager::InitializeRandom(5, 0);
  run.map.Reset();
  run.player.position = {3, 4};
  run.engine.SendPhaseStart();
  EXPECT_THAT(run.TakeIds(), ElementsAre("S11", "S99"));

  // Both loads fail, but only stage 99 is logged. Stage 0 leaves no line, as the expected list
  // shows.
  EXPECT_FALSE(run.engine.StageLoad(99));
  EXPECT_FALSE(run.engine.StageLoad(0));
  EXPECT_EQ(run.engine.Stage().dungeonId, 0);
  EXPECT_THAT(port.lines, ElementsAre("playerPositionError\tSendPhaseStart\t1\t101\t5\t(3, 4)\t16",
                                      "not found StageData\tStageLoad\t99"));
}

TEST(RogueEngine, BuildsAndStartsAFloor) {
  TestRun run;
  EXPECT_THROW(run.engine.GetFloorNo(), engine::Error);  // a script may ask too early
  run.engine.ResetGame();
  // Set to a value other than 0, so that the check below can tell that building a floor clears it.
  run.engine.SystemData().floorStepCount = 9;
  // The last two numbers are the seed and the draws already made.
  ASSERT_TRUE(run.engine.CreateStage({1, 101, 77, 3}));
  const std::string floor = run.Picture();
  EXPECT_EQ(RogueDataManager::Random().Seed(), 77);
  EXPECT_EQ(run.engine.SystemData().floorStepCount, 0);
  EXPECT_EQ(run.map.GetEventCommandVariable("NotSpawnBoss"), 1);
  EXPECT_TRUE(run.map.mapArray[run.player.position].isViewmapBit);
  // Throws away what building the floor has queued, so that only the commands of StartStage are
  // counted.
  run.TakeCommands();

  run.map.stageData->BgmName = "cave";
  run.engine.StartStage();
  const auto commands = run.TakeCommands();
  ASSERT_EQ(commands.size(), 2u);
  EXPECT_EQ(commands[0].action, COMMAND::ACTION::BGMFADE);
  EXPECT_EQ(commands[0].paramJson, R"({"filename":"cave"})");

  // The same stage and seed as before, but with 0 earlier draws instead of 3.
  ASSERT_TRUE(run.engine.CreateStage({1, 101, 77, 0}));
  EXPECT_NE(run.Picture(), floor);  // the draws that were made before count

  ASSERT_TRUE(run.engine.CreateStage({2, 204, 77, 0}));
  EXPECT_TRUE(run.enemies.IsSpawnBoss());
  EXPECT_EQ(run.map.GetEventCommandVariable("NotSpawnBoss"), 0);

  // A base that does not exist makes the build fail with false instead of an exception.
  run.map.stageData->BaseName = "none";
  EXPECT_FALSE(run.engine.CreateStage({2, 204, 77, 0}));
}

TEST(RogueEngine, BeginsEachGameAfresh) {
  // The generator is shared by all runs, so it gets a seed and draws that the new run must not
  // inherit.
  RogueDataManager::InitializeRandom(5, 9);
  TestRun run;
  EXPECT_EQ(RogueDataManager::Random().Seed(), 0);
  EXPECT_EQ(run.TakeDraws(), 0);

  run.OpenRoom();
  run.PutEnemy(run.Near(1, 0));
  run.PutItem(run.Near(2, 0), "I01");
  run.player.gold = 5;
  run.engine.ResetGame();
  EXPECT_TRUE(run.enemies.actionList.empty());
  EXPECT_TRUE(run.map.itemDict.empty());
  EXPECT_EQ(run.player.gold, 0);
  // The reset is the last command, behind whatever was queued before it.
  EXPECT_EQ(run.TakeCommands().back().action, COMMAND::ACTION::RESET);
}

// Also while the scene is changing, when most hooks are silent.
TEST(RogueEngine, TellsScriptsOfANewGame) {
  TestRun run;
  // The hook writes a value that can be read back after the reset, which shows both that it was
  // called and that ResetGame did not overwrite its result.
  TestContent::RunScript(R"lua(
    ScriptMachine.Instance:StopUpdate()
    Hooks = {OnInitPlayer = function() RogueLib.RogueEngine.Instance.MoveRestriction:Set(3, 4) end}
  )lua");
  run.engine.ResetGame();
  EXPECT_EQ(run.engine.MoveRestriction, POINT(3, 4));
}

TEST(RogueEngine, ChoosesASeedOfTheStage) {
  TestRun run;
  // A stage without data leaves the seed as given, even if it is 0.
  EXPECT_EQ(run.engine.GetStageSeed(99, 5), 5);
  EXPECT_EQ(run.engine.GetStageSeed(99, 0), 0);

  // The "x" and the empty part after the last comma are passed over, which leaves 7 and 9. The
  // choice is random, hence the repeated calls.
  StageDataManager::Instance()->GetStageData(101)->Seeds = "7,x,9,";
  for (int i = 0; i < 20; ++i) {
    EXPECT_THAT(run.engine.GetStageSeed(101, 0), testing::AnyOf(7, 9));
  }
}

TEST(RogueEngine, ContinuesWithTheNoticesThatMustSurvive) {
  TestRun run;
  run.OpenRoom();
  run.player.hitPoint = 0;
  run.map.stageData->BgmName.clear();
  // S09 is queued twice, because the notices that are kept must keep their order and their
  // repeats. P13 and S11 are dropped.
  for (const char* id : {"P13", "S09", "S11", "S14", "S09"}) COMMAND::Helper::Add(MessageCode(id));
  run.engine.ContinueGame();
  EXPECT_THAT(run.TakeIds(), ElementsAre("S09", "S14", "S09"));
  EXPECT_EQ(run.engine.phase, PHASE::TURN_START);
  EXPECT_EQ(run.player.hitPoint, 120);
  EXPECT_EQ(run.engine.SystemData().continueCount, 1);

  run.engine.SystemData().bgmAfterContinue = "boss";
  run.engine.ContinueGame();
  // The music stands at the front of the queue, ahead of the other commands.
  EXPECT_EQ(CommandQueueManager::Instance().TakeAll().at(0).action, COMMAND::ACTION::BGMCONTINUE);
}

TEST(RogueEngine, RestoresARunWithItsDraws) {
  TestRun run;
  run.engine.SystemData().playGuid = "current";
  SYSTEM::Data saved;
  saved.continueCount = 3;
  // A start mark in the saved data is cleared by the restore, while the clear mark set next to it
  // is kept.
  saved.isStartBit = 1;
  saved.SetIsClear(true);
  run.engine.StateLoadReset(saved, {1, 12, 77, 40, false});

  // A new generator with the same seed and 40 draws behind it must give the same next number as
  // the restored one.
  Random::RandomXS unbroken(77, 40);
  EXPECT_EQ(RogueDataManager::Random().NextUInt32(), unbroken.NextUInt32());
  SYSTEM::Data& state = run.engine.SystemData();
  EXPECT_EQ(state.continueCount, 3);
  // The saved data has no such id set, and the one of the current run stays.
  EXPECT_EQ(state.playGuid, "current");
  EXPECT_TRUE(state.isClear());
  EXPECT_FALSE(state.isStart());
  EXPECT_NE(state.gameSeed, 0);
  EXPECT_EQ(state.stageDropVorns, "[]");
  EXPECT_FALSE(run.engine.Stage().isTeleportReadyFlag);
}

}  // namespace
}  // namespace RogueLib
