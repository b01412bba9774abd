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
#include "tests/dungeon/core/Doubles.h"

namespace RogueLib {
namespace {

using testing::ElementsAre;

std::string Join(const Calls& calls) {
  std::string text;
  for (const std::string& call : calls) text += (text.empty() ? "" : ", ") + call;
  return text;
}

// The parts of a turn, as the doubles record them.
const std::string kStart =
    "save.SaveBuffer, player.recover, player.turnStart, enemies.turnStart, player.decide";
const std::string kRest = "enemies.answer, enemies.counter, player.move, player.trap, player.event";
const std::string kEnemies =
    "enemies.decide, enemies.attack, enemies.move, player.face, player.turnEnd, enemies.turnEnd";

TEST(RogueEngine, RunsEachPhaseUpToTheNextStop) {
  using enum PHASE;
  struct {
    PHASE from;
    PHASE decision;  // what the player side answers, if it gets there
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
  TestRun run;
  run.player.isEventWaltFlag = true;
  for (const auto& c : cases) {
    SCOPED_TRACE(static_cast<int>(c.from));
    run.engine.phase = c.from;
    run.player.afterDecision = c.decision;
    run.player.afterAction = c.action;
    run.engine.UpdateFrame(true);
    EXPECT_EQ(Join(run.TakeCalls()), c.calls);
    EXPECT_EQ(run.engine.phase, c.to);
  }
}

TEST(RogueEngine, StartsAFullTurnWhenNobodyHasAnActionLeft) {
  TestRun run;
  run.enemies.hasActions = true;
  run.engine.phase = PHASE::TURN_START;
  run.engine.UpdateFrame(true);
  EXPECT_EQ(Join(run.TakeCalls()), "player.subTurn, enemies.subTurn, player.decide");
  EXPECT_EQ(run.map.stageTurnCounter, 0);

  run.enemies.hasActions = false;
  run.engine.phase = PHASE::TURN_START;
  run.engine.UpdateFrame(true);
  EXPECT_EQ(run.map.stageTurnCounter, 1);
}

TEST(RogueEngine, HoldsBackOnlyTheDecisionWhilePaused) {
  TestRun run;
  run.engine.phase = PHASE::ENEMY_MOVE;
  run.engine.Pause();
  run.engine.UpdateFrame(true);
  run.engine.UpdateFrame(true);
  EXPECT_EQ(Join(run.TakeCalls()) + ", player.decide", kEnemies + ", " + kStart);
  run.engine.PauseFlip();
  run.engine.UpdateFrame(true);
  EXPECT_EQ(Join(run.TakeCalls()), "player.decide");

  run.engine.phase = PHASE::GAMEOVER;
  run.engine.SetMainloop(MAINLOOP::PAUSE);
  EXPECT_EQ(run.engine.mainloop(), MAINLOOP::RUN);
  run.engine.UpdateFrame(true);
  run.engine.PauseFlip();
  EXPECT_EQ(run.engine.mainloop(), MAINLOOP::NONE);
}

TEST(RogueEngine, CountsTimeButTakesNoStepDuringDelayedEvents) {
  engine::Clock::Advance(0.25);
  TestRun run;
  run.map.isDelayed = true;
  run.engine.phase = PHASE::ENEMY_MOVE;
  run.engine.UpdateFrame(true);
  EXPECT_TRUE(run.calls.empty());
  EXPECT_GT(run.engine.SystemData().playTime, 0);
}

TEST(RogueEngine, ReportsAPlayerOffTheGround) {
  struct Server : RunPort {
    std::vector<std::string> lines;
    void SendLog(const std::string& line) override { lines.push_back(line); }
  } port;
  const Port<RunPort> open(port);
  TestRun run;
  run.engine.StageLoad(11);
  RogueDataManager::InitializeRandom(5, 0);
  run.player.isOnGround = false;
  run.player.player.position = {3, 4};
  run.engine.SendPhaseStart();
  EXPECT_THAT(run.TakeCommands(), ElementsAre("S11", "S99"));

  EXPECT_FALSE(run.engine.StageLoad(99));
  EXPECT_FALSE(run.engine.StageLoad(0));
  EXPECT_EQ(run.engine.Stage().dungeonId, 0);
  EXPECT_THAT(port.lines, ElementsAre("playerPositionError\tSendPhaseStart\t1\t11\t5\t(3, 4)\t16",
                                      "not found StageData\tStageLoad\t99"));
}

TEST(RogueEngine, BuildsAndStartsAFloor) {
  TestRun run;
  EXPECT_THROW(run.engine.GetFloorNo(), engine::Error);  // a script may ask too early
  EXPECT_TRUE(run.engine.CreateStage({1, 12, 77, 3}));
  EXPECT_EQ(RogueDataManager::Random().Counter(), 3);
  EXPECT_THAT(run.TakeCalls(),
              ElementsAre("map.CreateStage after 77", "NotSpawnBoss=1", "map.UpdatePlayer"));
  run.map.stageData->BgmName = "cave";
  run.engine.StartStage();
  const auto commands = CommandQueueManager::Instance().TakeAll();
  ASSERT_EQ(commands.size(), 2u);
  EXPECT_EQ(commands[0].action, COMMAND::ACTION::BGMFADE);
  EXPECT_EQ(commands[0].paramJson, R"({"filename":"cave"})");
  run.TakeCalls();

  // The first decision on a floor turns the player, later ones do not.
  run.engine.UpdateFrame(true);
  EXPECT_EQ(run.TakeCalls().at(4), "player.face");
  run.engine.UpdateFrame(true);
  EXPECT_THAT(run.TakeCalls(), ElementsAre("player.decide"));

  run.map.isBuilt = false;
  EXPECT_FALSE(run.engine.CreateStage({1, 12, 77, 0}));
  run.map.isBuilt = true;
  run.player.isOnGround = false;
  EXPECT_FALSE(run.engine.CreateStage({1, 12, 77, 0}));
}

// Also while the scene is changing, when most hooks are silent.
TEST(RogueEngine, TellsScriptsOfANewGame) {
  struct Scripts : ScriptHooks {
    engine::Value Execute(std::string_view name, std::span<const engine::Value>) override {
      called += name;
      return {};
    }
    std::string called;
  };
  auto scripts = std::make_unique<Scripts>();
  const Scripts& heard = *scripts;
  const Port<ScriptHooks> scriptsPort(*scripts);
  TestRun run;
  run.engine.ResetGame();
  EXPECT_EQ(heard.called, "Hooks.OnInitPlayer");
  TestRun::TakeCommands();
}

TEST(RogueEngine, ChoosesASeedOfTheStage) {
  TestRun run;
  EXPECT_EQ(run.engine.GetStageSeed(99, 5), 5);
  EXPECT_EQ(run.engine.GetStageSeed(99, 0), 0);

  struct Floor : FloorDouble {
    using FloorDouble::FloorDouble;
    bool LoadExcelStage(int stageId) override {
      FloorDouble::LoadExcelStage(stageId);
      stageData->Seeds = "7,x,9,";
      return true;
    }
  } floor(run.calls);
  RogueEngine engine(floor, run.save, std::make_unique<PlayerDouble>(run.calls),
                     std::make_unique<EnemiesDouble>(run.calls));
  for (int i = 0; i < 20; ++i) {
    EXPECT_THAT(engine.GetStageSeed(11, 0), testing::AnyOf(7, 9));
  }
}

TEST(RogueEngine, ContinuesWithTheNoticesThatMustSurvive) {
  TestRun run;
  run.engine.StageLoad(11);
  for (const char* id : {"P13", "S09", "S11", "S14", "S09"}) COMMAND::Helper::Add(MessageCode(id));
  run.engine.ContinueGame();
  EXPECT_THAT(run.TakeCommands(), ElementsAre("S09", "S14", "S09"));  // the stage has no music
  EXPECT_EQ(run.engine.SystemData().continueCount, 1);

  run.engine.SystemData().bgmAfterContinue = "boss";
  run.engine.ContinueGame();
  EXPECT_EQ(CommandQueueManager::Instance().TakeAll().at(0).action, COMMAND::ACTION::BGMCONTINUE);
}

TEST(RogueEngine, RestoresARunWithItsDraws) {
  TestRun run;
  run.engine.SystemData().playGuid = "current";
  SYSTEM::Data saved;
  saved.continueCount = 3;
  saved.isStartBit = 1;
  saved.SetIsClear(true);
  run.engine.StateLoadReset(saved, {1, 12, 77, 40, false});

  Random::RandomXS unbroken(77, 40);
  EXPECT_EQ(RogueDataManager::Random().NextUInt32(), unbroken.NextUInt32());
  SYSTEM::Data& state = run.engine.SystemData();
  EXPECT_EQ(state.continueCount, 3);
  EXPECT_EQ(state.playGuid, "current");
  EXPECT_TRUE(state.isClear());
  EXPECT_FALSE(state.isStart());
  EXPECT_NE(state.gameSeed, 0);
  EXPECT_EQ(state.stageDropVorns, "[]");
  EXPECT_FALSE(run.engine.Stage().isTeleportReadyFlag);
}

}  // namespace
}  // namespace RogueLib
