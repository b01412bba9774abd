/*
 * Event commands, the JSON texts that lie on map cells, are put through MapManager and judged by
 * what they leave behind: changed cells, variables, queued messages, saves and calls to the
 * RunPort, which the fixture answers itself. A command can act at once, wait in the delay list
 * until OnUpdateDelayEvent has let its time pass, or run from a trigger when an enemy dies or a
 * room is entered. Later tests cover goals, variables and expressions. An error left in the log
 * fails a test, so those that expect one take it out themselves.
 */
#include <gmock/gmock.h>

#include "dungeon/core/run/RunPort.h"
#include "foundation/json/Json.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "scripting/host/ScriptMachine.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/LogLines.h"

namespace RogueLib {
namespace {

using MAP::TRIGGEREVENT::TriggerEvent;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using TriggerType = MAP::TRIGGEREVENT::TYPE;
using enum DIRECTION;

int Variable(std::string_view name) { return MapManager::GetEventCommandVariable(name); }

// Commands lie on 'e'. East of it 'n' has a chip on each layer and a dormant command; an enemy
// stands on 'm'.
class EventLanguageTest : public testing::Test, public RunPort {
 protected:
  // Starts over completely, save and Lua global included, so that nothing an earlier case did can
  // pass for the effect of the next. Commands name cells as offsets from e: 1,0 is n, 3,0 is m and
  // 3,1 is x.
  void NewFloor() {
    run.Floor({"@en.m", "....x"});
    enemy = &run.PutEnemy(run.At('m'), 101);
    Cell('n').baseMapChipId = Cell('n').backMapChipId = 9;
    Cell('n').backFrontMapChipId = Cell('n').frontMapChipId = 9;
    Cell('n').eventCommand = R"({"type":"sleeper","name":"east","setvalue":"woke=woke+1"})";
    run.saves.isEnableSaveFlag = true;
    run.saves.Delete();
    shown.clear();
    commands.clear();
    TestContent::RunScript("ran = nil");
  }
  void SetUp() override { NewFloor(); }
  void TearDown() override { EXPECT_THAT(faults.Take(), IsEmpty()); }

  MAP::FLOOR& Cell(char mark) { return map.mapArray[run.At(mark)]; }

  bool Run(const std::string& command) {
    Cell('e').eventCommand = command;
    bool isBossHouse = false;
    map.executeEventCommand(run.At('e').x, run.At('e').y, isBossHouse);
    return isBossHouse;
  }

  void AddTrigger(TriggerType type, const std::string& command, std::vector<int> ids = {}) {
    map.triggerEventList.push_back({std::move(ids), command, "goal", run.At('e'), type, 1});
  }
  // Reports a death without killing anyone, so the id need not belong to an enemy on the floor,
  // and those alive stay alive.
  void Die(int excelId, char mark = 'm') {
    map.ExecuteEventCommandForEnemyDead(run.At(mark).x, run.At(mark).y, excelId);
  }

  // Whether a command with this id and parameter has been queued on this floor.
  bool Queued(const std::string& id, const std::string& text = "") {
    // TakeCommands empties the queue, so what it gives is kept here and a later question still
    // finds it.
    for (COMMAND::DATA& command : run.TakeCommands()) commands.push_back(std::move(command));
    return std::ranges::any_of(commands, [&](const COMMAND::DATA& command) {
      return command.messageId == id &&
             (command.paramJson + command.dataJson).find(text) != text.npos;
    });
  }

  void DrawOneshotAnimation2(POINT cell) override { shown += "animation " + cell.ToString(); }
  void ChangeMapChipAnimationSpeed(float speed) override { shown += speed == 0.5f ? "half" : "?"; }
  void ResetMapChipAnimationSpeed() override { shown += "usual"; }
  void RefreshMapBG() override { shown += "background"; }

  // Declared before run, so the fixture is in place as the port while the run is built and until
  // it is gone.
  const Port<RunPort> port{*this};
  TestRun run;
  MapManager& map = run.map;
  EnemyClass* enemy = nullptr;
  LogLines faults{engine::LogKind::Error};
  std::string shown;
  std::vector<COMMAND::DATA> commands;
};

TEST_F(EventLanguageTest, EachKeyActsAtOnceOrLaterAndOnlyAsItsConditionAllows) {
  // kDelays: the key obeys its Delay companion. kHasFalseForm: a False_ key acts when the
  // condition refuses. kUnconditional: the key acts even then. kNotAtDeaths: the key does nothing
  // in a trigger set off by a death.
  enum Trait { kDelays = 1, kHasFalseForm = 2, kUnconditional = 4, kNotAtDeaths = 8 };
  // Many values are groups of offsets and arguments. A chip of 1005 is stored as 5, and a plain 3
  // for changeback as 103. An @ stands for a quotation mark in nested JSON. In clear and
  // directteleport each group begins with a condition; a==1 fails, so the group after it is the
  // one that acts.
  const struct {
    std::string key;
    std::string value;
    int traits;
    std::function<bool()> hasActed;
  } keys[] = {
      {"lua", "ran = true", kDelays,
       [] { return ScriptMachine::Instance()->DoExecute("assert(ran)", "test"); }},
      {"directteleport", "a==1,0,1,true,to:east", kDelays | kNotAtDeaths,
       [&] { return run.player.position == run.At('n'); }},
      {"teleport", "FALSE", kDelays, [&] { return !run.engine.Stage().isTeleportReadyFlag; }},
      {"animation", "1,0", kDelays, [&] { return shown == "animation " + run.At('n').ToString(); }},
      {"changebase", "1,0,1005", kDelays, [&] { return Cell('n').baseMapChipId == 5; }},
      {"changeback", "1,0,3", kDelays, [&] { return Cell('n').backMapChipId == 103; }},
      {"changebackfront", "1,0,1040", kDelays, [&] { return Cell('n').backFrontMapChipId == 40; }},
      {"changefront", "0,0,1001,1,0,1041", kDelays, [&] { return Cell('n').frontMapChipId == 41; }},
      {"erasebase", "1,0", kDelays, [&] { return Cell('n').baseMapChipId == 0; }},
      {"eraseback", "1,0", kDelays, [&] { return Cell('n').backMapChipId == 0; }},
      {"erasebackfront", "1,0", kDelays, [&] { return Cell('n').backFrontMapChipId == 0; }},
      {"erasefront", "1,0", kDelays, [&] { return Cell('n').frontMapChipId == 0; }},
      {"eraseevent", "1,0", kDelays, [&] { return Cell('n').eventCommand.empty(); }},
      {"floortype", "1,0,W", kDelays,
       [&] { return Cell('n').IsWater() && !Cell('n').walkMoveBit; }},
      {"damagefloor", R"({"json":"{@a@:1}","pos":"1,0"})", kDelays,
       [&] { return Cell('n').damageCommand == R"({"a":1})"; }},
      {"bgm", "march", kDelays,
       [&] { return Queued("", "march") && run.engine.SystemData().bgmAfterContinue == "march"; }},
      {"sound", "bell", kDelays, [&] { return Queued("", "bell"); }},
      {"id", "P01", kDelays | kHasFalseForm, [&] { return Queued("P01"); }},
      {"message", "Hello", kDelays | kHasFalseForm, [&] { return Queued("Hello"); }},
      {"fairy", R"(a "b")", kDelays | kHasFalseForm,
       [&] { return Queued("S10", R"({"0":"a \"b\""})"); }},
      {"movie", R"(a\nb)", kDelays | kHasFalseForm,
       [&] { return Queued("S17", R"({"fileName":"a\nb","skip":false})"); }},
      {"mapChipAnimationSpeed", "0.5", kDelays | kUnconditional, [&] { return shown == "half"; }},
      {"mapChipAnimationSpeed", "-1", kDelays | kUnconditional, [&] { return shown == "usual"; }},
      {"driverParam", "{@scope@:@room@,@add@:@BIND2:4@,@updateStatus@:true}",
       kDelays | kUnconditional, [&] { return enemy->bind2RateCount == 4; }},
      {"enchantParam",
       "{@target@:@enemy@,@enemyId@:101,@scope@:@self@,@special@:{@type@:@confuse@,@turn@:5}}",
       kDelays | kUnconditional, [&] { return enemy->IsConfuse(); }},
      {"copy", "true,sleeper:name=twin,3,1", kNotAtDeaths,
       [&] { return Cell('x').eventCommand.starts_with(R"({"type":"action","name":"twin",)"); }},
      {"setvalue", "a=1,b=a+1", 0, [] { return Variable("b") == 2; }},
      {"mapBGrefresh", "a=1", 0, [&] { return shown == "background" && Variable("a") == 1; }},
      {"stateSave", "", 0,
       [&] { return run.saves.Check() && run.saves.Load() && Cell('e').eventCommand.empty(); }},
      {"execute", "true,sleeper", 0,
       [&] { return Variable("woke") == 1 && Cell('n').eventCommand.empty(); }},
      {"clear", "a==1,x,y,true,1,0", 0, [&] { return Cell('n').eventCommand.empty(); }},
  };
  for (const auto& test : keys) {
    SCOPED_TRACE(test.key);
    const auto acts = [&](Json command, const std::string& key) {
      NewFloor();
      command[key] = test.value;
      Run(command.dump());
      return test.hasActed();
    };
    EXPECT_TRUE(acts({{"type", "action"}}, test.key));
    EXPECT_EQ(Cell('e').eventCommand, "");

    const bool delays = test.traits & kDelays;
    // The delay of 1.5 is waited out in two parts. After 1 the event is still pending, and the 0.5
    // that follows makes it act and empties the list. Keys without kDelays act at once in spite of
    // the delay.
    EXPECT_EQ(acts({{"type", "action"}, {test.key + "Delay", "1.5"}}, test.key), !delays);
    map.OnUpdateDelayEvent(1);
    EXPECT_EQ(map.ExecDelayEvent(), delays);
    map.OnUpdateDelayEvent(0.5f);
    EXPECT_TRUE(test.hasActed() && !map.ExecDelayEvent());

    // a is not 7 on a new floor, so the condition refuses. The command then stays on its cell for
    // a later try, even where an unconditional key has acted.
    const Json refused = {{"type", "action"}, {"isVariable", "a==7"}};
    EXPECT_EQ(acts(refused, test.key), bool(test.traits & kUnconditional));
    EXPECT_NE(Cell('e').eventCommand, "");
    if (test.traits & kHasFalseForm) {
      EXPECT_TRUE(acts(refused, "False_" + test.key));
      Json later = refused;
      // Even a delay of 0 waits for the next OnUpdateDelayEvent.
      later["False_" + test.key + "Delay"] = "0";
      EXPECT_FALSE(acts(later, "False_" + test.key));
      map.OnUpdateDelayEvent(0);
      EXPECT_TRUE(test.hasActed());
    }

    NewFloor();
    AddTrigger(TriggerType::ENEMY_DEAD, Json{{test.key, test.value}}.dump(), {5});
    // The death is placed on e because offsets count from where the enemy died, and 1,0 then still
    // means n.
    Die(5, 'e');
    EXPECT_EQ(test.hasActed(), !(test.traits & kNotAtDeaths));
  }
}

TEST_F(EventLanguageTest, TypesSayWhatIsReadAndWhatStays) {
  // A oneshot of false keeps the command on its cell, and isVariable may be a plain true instead
  // of text. The room type is matched by case, so Boss does not count.
  EXPECT_TRUE(Run(R"({"type":"action","oneshot":"FALSE","roomtype":"boss","isVariable":true})"));
  EXPECT_NE(Cell('e').eventCommand, "");
  EXPECT_FALSE(Run(R"({"type":"action","roomtype":"Boss"})"));

  Run(R"({"type":"gate","setvalue":"a=1"})");
  const std::string greeting = R"({"type":"message", "message":"Hi","setvalue":"a=1"})";
  // A command of type message queues its text but leaves setvalue alone, and its identical copy on
  // x disappears with it. The gate does not run its setvalue here either, so a stays 0.
  Cell('x').eventCommand = greeting;
  Run(greeting);
  EXPECT_TRUE(Queued("Hi"));
  EXPECT_EQ(Cell('x').eventCommand + Cell('e').eventCommand, "");
  EXPECT_EQ(Variable("a"), 0);

  // A circle does not carry off who has not walked onto it.
  Cell('@').eventCommand = R"({"type":"action","directteleport":"true,2,0","setvalue":"a=1"})";
  // The false makes directteleport stand aside, while the rest of the command still runs and sets
  // a.
  map.ExecuteEventCommandForPlayerPosition(false);
  EXPECT_EQ(run.player.position, run.At('@'));
  EXPECT_EQ(Variable("a"), 1);

  POINT found;
  map.mapArray(38, 9).eventCommand = map.mapArray(9, 60).eventCommand = R"({"type":"far"})";
  EXPECT_TRUE(map.FindEventCommandType("far", found).is_null());
}

TEST_F(EventLanguageTest, MalformedCommandsAreLoggedOnceAndAbandoned) {
  // Without goesOn the error drops the rest of the command, setvalue included. With it the bad key
  // alone is skipped, as for offsets that leave the map.
  const struct {
    std::string keys;
    bool goesOn = false;
  } cases[] = {
      {R"("sound":5)"},
      {R"("sound":"a","soundDelay":"soon")"},
      {R"("changebase":"1,0")"},
      {R"("changebase":"1,0,1001,1,x,1001")"},
      {R"("changebase":"1,0,1000")"},
      {R"("damagefloor":"{\"json\":\"\"}")"},
      {R"("driverParam":"[]")"},
      {R"("directteleport":"true,1")"},
      {R"("copy":"true,sleeper:name,1,1")"},
      {R"("erasebase":"2147483647,-2147483648")", true},
      {R"("floortype":"-5,0,floor")", true},
      {R"("copy":"true,sleeper,0,99")", true},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.keys);
    NewFloor();
    const std::string command =
        R"({"type":"action","teleport":"false","setvalue":"a=1",)" + test.keys + "}";
    Run(command);
    Run(command);
    EXPECT_THAT(faults.Take(), SizeIs(1));
    EXPECT_EQ(Variable("a"), test.goesOn ? 1 : 0);
    // In "1,0,1001,1,x,1001" the second group is bad, and the first, which is good, must not have
    // been applied either.
    EXPECT_EQ(Cell('n').baseMapChipId, 9);
  }

  // echo executes its own kind, so it would call itself without end. The nesting is cut off after
  // 15 rounds with one error.
  Cell('x').eventCommand = R"({"type":"echo","setvalue":"n=n+1","execute":"true,echo"})";
  Run(R"({"type":"action","execute":"true,echo"})");
  EXPECT_EQ(Variable("n"), 15);
  EXPECT_THAT(faults.Take(), SizeIs(1));

  // Out of a damaged save.
  map.AddDelayEvent("Reset", 0, "");
  map.AddDelayEvent("EventCommandEraseBase", 0, "1,0");
  map.AddDelayEvent("EventCommandSound", INFINITY, "bell");
  map.OnUpdateDelayEvent(0.1f);
  EXPECT_FALSE(map.ExecDelayEvent() || Queued("", "bell"));
  EXPECT_THAT(faults.Take(), SizeIs(3));
}

TEST_F(EventLanguageTest, DelaysRunSideBySideAndHoldTheTurn) {
  // The id comes first though it is written second, because both delays count from the same
  // moment. The start of the turn has to wait for the longer one.
  Cell('e').eventCommand =
      R"({"type":"action","message":"late","messageDelay":"1","id":"P01","idDelay":"0.5"})";
  run.Walk(EAST);
  std::vector<std::string> ids = run.TakeIds();
  std::erase_if(ids, [](auto& id) {
    return id != "late" && id != "P01" && id != IdOf(Message::TurnStarted);
  });
  EXPECT_THAT(ids, ElementsAre("P01", "late", IdOf(Message::TurnStarted)));

  // The script adds an event while the list is being worked through. It is not run in the same
  // pass, even with a delay of 0, so one event remains.
  map.AddDelayEvent("EventCommandLuaCommand", 0,
                    R"(RogueLib.MapManager.Instance:AddDelayEvent("EventCommandSound", 0, "bell",
                                                                  RogueLib.POINT()))",
                    run.At('e'));
  map.OnUpdateDelayEvent(1);
  EXPECT_THAT(map.delayEventList, SizeIs(1));
}

TEST_F(EventLanguageTest, NewGroundMakesDoorsAndDrivesEnemiesOff) {
  // The door opens in the cell north of e, outside the drawing, and joins room 1. The rock is
  // meant for the cell under the player, who must not be moved by it.
  Run(R"({"type":"action","floortype":"0,-1,door,-1,0,rock"})");
  const MAP::FLOOR& door = map.mapArray[run.At('e') + NORTH];
  EXPECT_TRUE(door.isDoorBit && door.roomNo == 1 && door.walkMoveBit != 0);
  EXPECT_EQ(run.player.position, run.At('@'));

  enemy->walkflyType = WALKFLY::FLY;
  Run(R"({"type":"action","floortype":"3,0,water"})");
  EXPECT_EQ(enemy->position, run.At('m'));
  run.Floor({"@en.m#...."});
  enemy = &run.PutEnemy(run.At('m'));
  Run(R"({"type":"action","floortype":"3,0,water"})");
  EXPECT_NE(enemy->position, run.At('m'));
}

TEST_F(EventLanguageTest, DriverParametersBringAndTakeTheirStatuses) {
  const auto change = [&](const std::string& keys) {
    Run(R"({"type":"action","driverParam":"{@enemyId@:101,@updateStatus@:true,)" + keys + R"(}"})");
  };
  // t=5 is read as a count for SILENCE2, but t=3 gives BIND2 none.
  change("@add@:@BIND2:t=3,SILENCE2:t=5,ESCAPE,INVISIBLE@");
  EXPECT_EQ(enemy->bind2RateCount, 0);
  EXPECT_EQ(enemy->silence2RateCount, 5);
  EXPECT_TRUE(enemy->IsEscapePlayer && enemy->IsInvisible());
  change("@target@:@player@,@remove@:@ESCAPE@");
  change("@remove@:@SILENCE2@");
  EXPECT_TRUE(enemy->IsEscapePlayer && !enemy->IsSilence2());

  // The value is read in groups of three: what to change, a name, and true to add or false to take
  // away. x is no known action, so y is not added.
  AddTrigger(TriggerType::ENEMY_DEAD,
             R"({"roomEnemy":"driverParam:FLY:true:driverParam:ESCAPE:false:x:y:true"})", {5});
  Die(5);
  EXPECT_TRUE(enemy->IsDriverParam("FLY"));
  EXPECT_FALSE(enemy->IsDriverParam("ESCAPE") || enemy->IsDriverParam("y"));
}

TEST_F(EventLanguageTest, DeathsSatisfyTriggersAgainAndAgain) {
  AddTrigger(TriggerType::ENEMY_DEAD, R"({"setvalue":"named=named+1"})", {101, 205});
  AddTrigger(TriggerType::ENEMY_DEAD, R"({"setvalue":"boss=boss+1"})", {0});
  AddTrigger(TriggerType::CLEARANCE_ROOM, R"({"setvalue":"clear=clear+1","clear":"true,-2,0"})");
  // 205 dies twice, so named becomes 2. BOSS2 counts as a boss and NOBOSS does not. The room is
  // not clear while the enemy on m lives.
  for (const int excelId : {205, 102, 205, run.content->NewEnemy("FLY,BOSS2")->Id,
                            run.content->NewEnemy("NOBOSS")->Id}) {
    Die(excelId);
  }
  EXPECT_THAT((std::array{Variable("named"), Variable("boss"), Variable("clear")}),
              ElementsAre(2, 1, 0));
  enemy->Die();
  EXPECT_EQ(Cell('n').eventCommand, "");  // counted from where it died
  // With nobody left alive, a further death clears the room once more, so clear goes from 1 to 2.
  Die(102);
  EXPECT_EQ(Variable("clear"), 2);
}

TEST_F(EventLanguageTest, ADeathMakesItsGoalOnce) {
  for (const bool isDelayed : {false, true}) {
    NewFloor();
    AddTrigger(TriggerType::ENEMY_DEAD,
               isDelayed ? R"({"createGoal":"x","createGoalDelay":"1"})" : R"({"createGoal":"x"})",
               {5});
    ForEachCell(run.At('@'), run.At('x') - POINT(2, 0), [&](POINT at) { run.PutItem(at, "I01"); });
    const int itemNo = run.PutItem(run.At('e'), "B01").itemNo;
    run.TakeDraws();
    Die(5);
    // The second death finds the goal made or on its way and adds nothing. Two commands are told
    // in all, the item's move and the change of goals.
    Die(5);
    EXPECT_EQ(Cell('e').goalCommand, isDelayed ? "" : "goal");
    map.OnUpdateDelayEvent(1);
    EXPECT_EQ(Cell('e').goalCommand, "goal");
    const std::vector<COMMAND::DATA> told = run.TakeCommands();
    ASSERT_THAT(told, SizeIs(2));
    EXPECT_EQ(told[1].message(), Message::GoalsChanged);
    // What lay there has made way, past all that lies around it.
    EXPECT_EQ(Cell('e').itemNo, 0);
    EXPECT_EQ(map.mapArray[told[0].toPosition].itemNo, itemNo);
    EXPECT_EQ(run.TakeDraws(), 0);
  }
}

TEST_F(EventLanguageTest, RoomHooksFireOneByOneAndOnce) {
  Cell('n').eventCommand = Cell('x').eventCommand =
      R"({"type":"action","oneshot":"false","setvalue":"a=a+1"})";
  for (const char mark : {'e', 'n', 'x'}) {  // the first has no command
    map.triggerEventList.push_back({{}, "1", "", run.At(mark), TriggerType::EVENT_HOOK_ROOM, 1});
  }
  bool isBossHouse = true;
  EXPECT_FALSE(map.ExecuteEventCommandForRoom(2, isBossHouse) || isBossHouse);
  // A call fires one hook. The first passes over e and runs n, the second runs x, and the third
  // finds none left. The commands stay on their cells, so it is the hooks that are used up.
  for (const int runs : {1, 2, 2}) {
    map.ExecuteEventCommandForRoom(1, isBossHouse);
    EXPECT_EQ(Variable("a"), runs);
  }
  EXPECT_FALSE(map.CheckTriggerEventForRoom(1));
}

TEST_F(EventLanguageTest, GoalsSetTheNextStageAndHoldTheTurn) {
  constexpr int kUnchanged = 77;
  // An empty notice marks a goal that must not act. A stage of -1, a stage number given as text,
  // an unknown type and text that is no JSON are refused, with nextStageId left at 77.
  const struct {
    std::string goal;
    int nextStageId;
    std::string notice = {};
    PHASE phase = PHASE::EVENT_WAIT;
  } cases[] = {
      {R"({"type":"stairs","mode":0,"stageId":12})", 12, "A01"},
      {R"({"type":"magicgate","mode":0,"stageId":13})", 13, "A13"},
      {R"({"type":"goal","stageId":0})", 0, "A01"},
      {R"({"type":"item","ItemCode":"K01"})", 0, "A01", PHASE::ENEMY_MOVE},
      {R"({"type":"stairs","stageId":-1})", kUnchanged},
      {R"({"type":"stairs","stageId":"12"})", kUnchanged},
      {R"({"type":"ladder","stageId":12})", kUnchanged},
      {"stairs", kUnchanged},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.goal);
    NewFloor();
    Cell('@').goalCommand = test.goal;
    map.nextStageId = kUnchanged;
    run.playerManager.isEventWaltFlag = false;
    const bool acts = !test.notice.empty();
    EXPECT_EQ(map.ExecuteGoalCommandForPlayerPosition(true), acts);
    EXPECT_EQ(map.nextStageId, test.nextStageId);
    EXPECT_EQ(run.engine.phase, acts ? test.phase : PHASE::PLAYER_ACTION_DECISION);
    EXPECT_EQ(run.playerManager.isEventWaltFlag, acts && test.phase == PHASE::EVENT_WAIT);
    EXPECT_EQ(Queued(test.notice, R"({"underfoot":true})"), acts);
  }

  // A pitfall leads to stage 5 here, and to 0 when the list names no stage. It is told with A02
  // and without the underfoot mark.
  for (const auto& [param, stageId] : {std::pair{"100,5,60,6,40", 5}, {"100", 0}, {"", 0}}) {
    map.stageData->NextStageParam = param;
    map.SetPitfall(run.At('@').x, run.At('@').y);
    EXPECT_TRUE(map.ExecuteGoalCommandForPlayerPosition(true));
    EXPECT_EQ(map.nextStageId, stageId);
  }
  EXPECT_TRUE(Queued("A02") && Queued("", "trapPitfall") && !Queued("A02", "underfoot"));
}

TEST_F(EventLanguageTest, VariablesLiveInTheFirstFreeCell) {
  map.mapArray(0, 0).eventCommand = R"({"type":"other"})";
  // Assignments run from left to right, with spaces allowed: a becomes 6, then 7. A # starts a
  // text, and lamp_col and obj_vec2 are asked for below without their endings.
  map.EventCommandSetValue(" a = 2*3 ,word=#hello,a=a+1,lamp_col=#FF800080,obj_vec2=#1.5:-2");
  EXPECT_THAT(map.mapArray(1, 0).eventCommand,
              testing::StartsWith(R"({"type":"variable","a":7,"word":"hello",)"));
  EXPECT_EQ(Variable("word"), 0);
  EXPECT_EQ(MapManager::GetEventCommandVariableColor("lamp"),
            (engine::Colour{1, 128 / 255.0f, 0, 128 / 255.0f}));
  EXPECT_EQ(MapManager::GetEventCommandVariableVector2("obj"), (engine::Vector2{1.5f, -2}));

  // The type key marks the cell as the store of the variables, so overwriting it would lose them.
  // The assignment is refused and logged.
  map.EventCommandSetValue("type=1");
  EXPECT_EQ(Variable("a"), 7);
  EXPECT_THAT(faults.Take(), SizeIs(1));
  map.Reset();
  EXPECT_FALSE(MapManager::IsEventCommandVariable("a"));
}

TEST_F(EventLanguageTest, ConditionsAndExpressions) {
  map.EventCommandSetValue("gate=3");
  for (const char* holds : {"TRUE", "gate==3", "gate>=3", "gate<=3", "gate>2", "2<gate", "gate!=4",
                            "nothere==0", "12 == 12"}) {
    EXPECT_TRUE(MapManager::CommandExecuteBoolean(holds)) << holds;
  }
  // The sides of a comparison are not worked out: with gate at 3, gate+1>3 would hold if they
  // were. Spaces do no harm between numbers, yet gate == 3 fails, and so does a lone 1.
  for (const char* fails : {"1", "false", " true", "gate=3", "gate!4", "gate<3", "gate==4",
                            "gate>=4", "gate == 3", "gate+1>3", "gate>"}) {
    EXPECT_FALSE(MapManager::CommandExecuteBoolean(fails)) << fails;
  }

  // The expected values fix the evaluator's own order of work. Minus takes what follows first, so
  // 10-2-3 is 10-(2-3) = 11 and 10-2+3 is 5, and % binds loosest, so 7%3+1 is 7%4 = 3. A surplus )
  // ends the sum, a missing one is closed at the end, and the last case wraps round to INT32_MIN.
  const std::pair<const char*, int> sums[] = {
      {"1+2*3", 7},     {"(1+2)*3", 9},  {"8/2/2", 2},   {"2-3*4", -10},
      {"2*3%4", 2},     {"10-2-3", 11},  {"10-2+3", 5},  {"7%3+1", 3},
      {"10-(2-3)", 11}, {"1+2)+5", 3},   {"2*(3+4", 14}, {"0-7/2", -3},
      {"0-7%2", -1},    {"gate * 2", 6}, {"", 0},        {"(2147483647+1)/(0-1)", INT32_MIN}};
  for (const auto& [text, value] : sums)
    EXPECT_EQ(MapManager::CommandExecuteCalc(text), value) << text;
  // A negative number has to be written as 0-1, since a leading minus is an error. Very deep
  // nesting is refused like the other cases, with 0 and one logged error.
  for (const std::string& text :
       {std::string("-1"), {"2*"}, {"1/0"}, {"1%0"}, std::string(99'999, '(')}) {
    EXPECT_EQ(MapManager::CommandExecuteCalc(text), 0);
    EXPECT_THAT(faults.Take(), SizeIs(1));
  }
}

}  // namespace
}  // namespace RogueLib
