/*
 * The generators that fill a floor with goals, a start, enemies, items, traps and events are run
 * here and checked through small floors drawn as text. A test adds weighted lists to the stage's
 * sets, marks points by room, and then reads back what landed on the marked cells. Many tests also
 * count the random draws, which shows whether a result was drawn or settled without chance. Floor
 * has to run before AddList, because it replaces the sets that the lists are added to.
 */
#include <gmock/gmock.h>

#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/generation/spawn/Events.h"
#include "dungeon/generation/spawn/Goals.h"
#include "dungeon/generation/spawn/Items.h"
#include "dungeon/generation/spawn/Player.h"
#include "dungeon/generation/spawn/Traps.h"
#include "masterdata/formats/StageDataManager.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/LogLines.h"

namespace RogueLib::MAP::Spawn {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

class Spawners : public testing::Test {
 protected:
  using Entries = std::vector<std::pair<std::string, int>>;

  // A floor whose stage has empty sets of its own.
  void Floor(const std::vector<std::string>& drawing) {
    constexpr int kSet = 900;
    run.Floor(drawing);
    set = stages.stageSetDataDict[kSet] = std::make_shared<Master::StageSetData>();
    map.stageData->EnemySetId = map.stageData->ItemSetId = map.stageData->TrapSetId = kSet;
  }

  // Adds one list, and its place among the lists decides which points or parties use it. A total
  // above the sum of the weights leaves room for blanks, draws that yield nothing.
  static void AddList(Master::Rows<Master::StageSetList>& lists, const Entries& entries,
                      int total = 0) {
    auto& list = *lists.emplace_back(std::make_shared<Master::StageSetList>());
    list.Total = total;
    for (const auto& [id, weight] : entries) {
      auto& item = *list.ItemsList.emplace_back(std::make_shared<Master::StageSetItem>());
      item.Id = id;
      item.Num = weight;
    }
  }

  // The value says how a point is filled. For enemies and traps 1 means a draw from the first
  // list, while 10 plus an id asks for that very one, so 13 stands for trap 3.
  std::vector<POINTINT> Points(std::string_view marks, int value) {
    std::vector<POINTINT> points;
    for (const char mark : marks) points.emplace_back(run.At(mark).x, run.At(mark).y, value);
    return points;
  }
  static void Append(std::vector<POINTINT>& points, const std::vector<POINTINT>& more) {
    points.insert(points.end(), more.begin(), more.end());
  }

  std::string NewEnemy(std::string driverParam = {}) {
    return std::to_string(run.content->NewEnemy(std::move(driverParam))->Id);
  }
  FLOOR& Cell(char mark) { return map.mapArray[run.At(mark)]; }
  EnemyClass* EnemyOn(char mark) { return run.enemies.Find(Cell(mark).enemyNo); }
  std::vector<std::string>& GoalTexts() {
    return stages.goalSetDataDict.At(map.stageData->GoalSetId)->ParamsList;
  }

  TestRun run;
  MapManager& map = run.map;
  StageDataManager& stages = *StageDataManager::Instance();
  std::shared_ptr<Master::StageSetData> set;
};

TEST_F(Spawners, GoalTextsBecomeCommands) {
  // The next stages begin with a total, followed by pairs of stage and weight. In "100,5,60,6,40"
  // the text stairs:2 takes the second pair, stage 6, without a draw, whereas Stairs without a
  // number costs one. For items, K01 has weight 0 and K03 has none, which leaves K02.
  const struct {
    const char* text;
    const char* nextStages;
    const char* command;
    int draws = 0;
  } cases[] = {
      {"stairs:2", "100,5,60,6,40", R"({"type":"stairs","mode":0,"stageId":6})"},
      {"STAIRS:3", "100,5,60,6,40", R"({"type":"stairs","mode":1,"stageId":0})"},
      {"magicgate:-4", "100,5,100", R"({"type":"magicgate","mode":0,"stageId":-1})"},
      {"Stairs", "100,5,100", R"({"type":"stairs","mode":0,"stageId":5})", 1},
      {"stairs:0", "100", R"({"type":"stairs","mode":0,"stageId":0})", 1},
      {"stairs:0", "", R"({"type":"stairs","mode":0,"stageId":0})"},
      {"stairs:1", "100,99,100", R"({"type":"stairs","mode":0,"stageId":0})"},
      {"item:K01,0,K02,5,K03", "", R"({"type":"item","ItemCode":"K02"})", 1},
      {"goal", "", R"({"type":"goal","stageId":0})"},
      {"ladder", "", ""},
  };
  Floor({"@."});
  for (const auto& test : cases) {
    GoalTexts() = {test.text};
    map.stageData->NextStageParam = test.nextStages;
    EXPECT_EQ(Goals::CreateGoalCommand(test.nextStages, map.stageData->GoalSetId, 1), test.command);
    EXPECT_EQ(run.TakeDraws(), test.draws) << test.text;
  }
  EXPECT_EQ(Goals::CreateGoalCommand("", map.stageData->GoalSetId, 2), "");
  EXPECT_EQ(Goals::CreateGoalCommand("", 4711, 1), "");
}

TEST_F(Spawners, FixedGoalsComeFirstAndOthersKeepOffDoors) {
  // Points of value 1 become goals whatever GoalCount says: a count of 1 still gives both a and b.
  // Points of value 2 fill up the rest, so a count of 9 adds c, while d beside the door stays
  // free.
  for (const int count : {1, 9}) {
    Floor({"@ab.c.d+"});
    map.goalPointList = Points("ab", 1);
    Append(map.goalPointList, Points("cd", 2));
    map.stageData->GoalCount = count;
    Goals::generate();
    EXPECT_TRUE(map.IsGoalCommand(run.At('a')) && map.IsGoalCommand(run.At('b')));
    EXPECT_EQ(map.IsGoalCommand(run.At('c')), count > 2);
    EXPECT_FALSE(map.IsGoalCommand(run.At('d')));
    EXPECT_EQ(run.TakeDraws(), count > 2 ? 1 : 0);
  }
}

TEST_F(Spawners, TheStartIsForcedOrAwayFromGoalsOrAnywhere) {
  // A forced start wins even with a goal in its room, but c lies in no room, so a is taken
  // instead. With a goal in room 1, the starts a and b lead to b. If a is all there is, it is
  // taken after a second draw, and without starts a walkable cell is drawn.
  const struct {
    char forced;
    std::string starts;
    std::vector<int> goalRooms;
    char start;
    int draws;
  } cases[] = {
      {'b', "a", {2}, 'b', 0}, {'c', "a", {}, 'a', 0},  // no room
      {0, "ab", {1}, 'b', 1},  {0, "aa", {1}, 'a', 2}, {0, "", {}, 0, 1},
  };
  for (const auto& test : cases) {
    Floor({"@a#b.#,c,"});
    map.startForcedPoint = test.forced ? run.At(test.forced) : POINT(0, 9);
    map.startPointList.clear();
    for (const char mark : test.starts) map.startPointList.push_back(run.At(mark));
    map.spawnGoalRoom = test.goalRooms;
    Player::generate();
    EXPECT_TRUE(test.start ? map.startPoint == run.At(test.start)
                           : map.FloorIsWalkable(map.startPoint));
    EXPECT_THAT(map.startPointList, ElementsAre(map.startPoint));
    EXPECT_EQ(run.TakeDraws(), test.draws) << test.starts;
  }
}

TEST_F(Spawners, EnemiesComeByTheirPointsAndTheirRoomsCount) {
  // MapTypeC takes the room's count, up to its three ordinary points. MapTypeA fills all three
  // from a count of 1, yet with DISABLE_TELEPORT the same count gives one enemy.
  const struct {
    const char* driver;
    int count;
    int ordinary;
  } cases[] = {{"MapTypeC", 0, 0}, {"MapTypeC", 2, 2}, {"MapTypeC", 9, 3},
               {"MapTypeA", 1, 3}, {"MapTypeA", 0, 0}, {"MapTypeA:DISABLE_TELEPORT", 1, 1}};
  for (const auto& test : cases) {
    SCOPED_TRACE(test.driver + std::to_string(test.count));
    Floor({"@abcgf"});
    map.stageData->DriverName = test.driver;
    for (int i = 0; i < Enemys::ENEMY_TYPE_G; ++i) {
      // The first two ids lead to no enemy and weigh far more than the third, so a draw that did
      // not leave them out would soon show.
      AddList(set->EnemySetsList, {{"x", 50}, {"4711", 50}, {NewEnemy("FIX_DIR:8"), 1}});
    }
    auto& points = map.enemyPointDictList[1] = Points("abc", 1);
    Append(points, Points("g@", Enemys::ENEMY_TYPE_G));
    Append(points, Points("f", 10 + run.content->NewEnemy()->Id));
    Cell('f').enemyDirection = Cell('g').enemyDirection = DIRECTION::WEST;
    map.roomLotsCountDict[1].enemy = test.count;

    run.enemies.Generate();
    // The 2 are g and f, which come even with a count of 0; the G point under the player stays
    // empty.
    EXPECT_EQ(std::ssize(run.enemies.actionList), 2 + test.ordinary);
    EXPECT_EQ(EnemyOn('g')->direction, DIRECTION::NORTH);
    EXPECT_EQ(EnemyOn('f')->direction, DIRECTION::WEST);
    EXPECT_EQ(EnemyOn('f')->sleepRateCount, Calculation::ContinuousState);
  }

  // Blanks spend the room's attempts.
  Floor({"@ab"});
  AddList(set->EnemySetsList, {}, 100);
  map.enemyPointDictList[1] = Points("ab", 1);
  map.roomLotsCountDict[1].enemy = 3;
  run.enemies.Generate();
  EXPECT_EQ(run.TakeDraws(), 6);
}

TEST_F(Spawners, TheStageAddsDriverParametersAndVorns) {
  Floor({"@a"});
  map.stageData->DriverParam = R"({"AddDriverParam":"X:5,X: 3,Y:1,Y,Z:z","AddDriverParamB":"Y:2"})";
  Enemys spawner;
  spawner.CreateStageDriverParam();
  // X adds up to 5 + 3, the bare Y sets Y back from 1 to 0, and Z is dropped because z is no
  // number. Index 2 adds the B parameters on top, so Y becomes 0 + 2.
  EXPECT_EQ(spawner.margedPartyDriverParams[0], (Enemys::DriverParams{{"X", 8}, {"Y", 0}}));
  EXPECT_EQ(spawner.margedPartyDriverParams[2], (Enemys::DriverParams{{"X", 8}, {"Y", 2}}));

  const std::string mimic = NewEnemy("MIMETIC");
  AddList(set->EnemySetsList, {{"101:1.5", 1}, {mimic, 0}, {"101", 0}});
  map.enemyPointDictList[1] = Points("a", 1);
  map.roomLotsCountDict[1].enemy = 1;
  // Both spellings of the keys are read. The enemy takes level 4 from the first entry for its
  // stage and id; the 9 belongs to another stage.
  run.engine.SystemData().stageDropVorns = R"([
    {"StageId":102,"DropVorns":[{"EnemyId":101,"Level":9}]},
    {"stageid":101,"drop_vorns":[{"EnemyId":101,"level":4},{"EnemyId":101,"Level":5}]}])";
  run.enemies.Generate();
  EXPECT_EQ(EnemyOn('a')->GetDriverParamValue("X", 0), 8);
  EXPECT_EQ(EnemyOn('a')->haveVornLevel, 4);
  EXPECT_THAT(run.enemies.spawnList, SizeIs(2));
  EXPECT_THAT(run.enemies.rebirthList, ElementsAre("101:1.5", "101"));
}

TEST_F(Spawners, RespawnsKeepTheirDistanceAndLeaveOutTheUnique) {
  Floor({"@..#..ab~"});
  const std::string walker = NewEnemy();
  AddList(set->EnemySetsList, {{NewEnemy("ROCK"), 99}, {"5001", 99}, {walker, 1}}, 999);
  map.enemyPointDictList[2] = Points("a", 1);
  // The player is on the first cell. A point six cells along is too near for a respawn, and the
  // seventh is far enough, but not when its value is ENEMY_TYPE_G.
  EXPECT_EQ(Enemys().RespawnGenerate(), 0);
  map.enemyPointDictList[2] = Points("b", Enemys::ENEMY_TYPE_G);
  EXPECT_EQ(Enemys().RespawnGenerate(), 0);
  map.enemyPointDictList[2] = Points("b", 1);
  ASSERT_NE(Enemys().RespawnGenerate(), 0);
  EXPECT_EQ(std::to_string(EnemyOn('b')->excelId), walker);

  // Beside a cell: on water only what flies.
  run.PutEnemy(run.At('a'));
  // With a and b taken, the water is the one free cell beside b. The walker cannot stand there, so
  // list A gives nothing, and list B gives its flier in spite of the walker's weight of 99.
  EXPECT_EQ(Enemys().RespawnGenerate(run.At('b'), "A"), 0);
  AddList(set->EnemySetsList, {{walker, 99}, {NewEnemy("FLY"), 1}});
  const EnemyClass* flier = run.enemies.Find(Enemys().RespawnGenerate(run.At('b'), "B"));
  EXPECT_TRUE(flier && flier->IsDriverParam("FLY"));
}

TEST_F(Spawners, ItemsTakeTheirAmountByTheirKind) {
  // amount names the field that takes the number after the comma, and null marks a kind that takes
  // none. 41~42 is a range, and choosing from it costs the second of the two draws.
  const struct {
    const char* type;
    const char* fitting;
    int ItemData::*amount;
  } kinds[] = {{"ITEM", "money", &ItemData::stackCount},
               {"SLING", "arrow", &ItemData::stackCount},
               {"WAND", "wand", &ItemData::durability},
               {"WEAPON", "x", &ItemData::attackAdjust},
               {"ARMOR", "x", &ItemData::defenseAdjust},
               {"ITEM", "folder", &ItemData::stackCount},
               {"ITEM", "potion", nullptr}};
  Master::Item& row = run.content->NewItem("THING");
  for (const auto& kind : kinds) {
    SCOPED_TRACE(kind.fitting);
    row.Type = kind.type;
    row.FittingType = kind.fitting;
    Floor({"@a"});
    AddList(set->ItemSetsList, {{"THING,41~42", 1}});
    map.itemPointDictList[1] = Points("a", 1);
    map.roomLotsCountDict[1].item = 3;
    Items::generate();
    ASSERT_EQ(Cell('a').itemNo, 192);
    EXPECT_EQ(run.TakeDraws(), kind.amount ? 2 : 1);
    if (kind.amount) {
      EXPECT_THAT((*map.itemDict.at(192)).*kind.amount, testing::AnyOf(41, 42));
    }
    EXPECT_EQ(map.floorAvailableItems.empty(), row.FittingType == "money");
  }
}

TEST_F(Spawners, ItemsFollowRatesAndEndWithTheirNumbers) {
  run.content->NewItem("THING");
  const auto place = [&](float rate, int count, const Entries& entries) {
    Floor(std::vector<std::string>(9, "@........"));
    AddList(set->ItemSetsList, entries);
    for (const POINT& cell : map.Room(1).position)
      map.itemPointDictList[1].emplace_back(cell.x, cell.y, 1);
    map.roomLotsCountDict[1].item = count;
    run.player.exStackItemRate = rate;
    Items::generate();
    return map.itemDict.size();
  };
  // The rate multiplies the count and the fraction is cut off: 1 at 0.5 gives no item, and 3 at
  // 1.5 gives 4. The amount after the comma may be left empty.
  EXPECT_EQ(place(0.5f, 1, {{"THING,", 1}}), 0u);
  EXPECT_EQ(place(1.5f, 3, {{"thing,", 1}}), 4u);
  EXPECT_EQ(place(1, 80, {{"THING,", 1}}), 63u);

  LogLines faults{engine::LogKind::Error};
  EXPECT_EQ(place(1, 5, {{"THING", 9}, {"THING,~3", 9}, {"GONE,1", 9}}), 0u);
  EXPECT_EQ(run.TakeDraws(), 10);
  EXPECT_THAT(faults.Take(), SizeIs(1));
}

TEST_F(Spawners, DrawnTrapsNeedAnEmptyCellAndEventsClearThem) {
  Floor({"@ab.cde+"});
  const Master::Trap& trap = run.content->NewTrap("pit");
  AddList(set->TrapSetsList, {{trap.TrapCode, 1}});
  run.PutItem(run.At('a'), "F01");
  run.PutItem(run.At('b'), "F01");
  Append(map.trapPointDictList[1] = Points("@a", 13), Points("bcde", 1));
  map.roomLotsCountDict[1].trap = 5;
  Traps::generate();
  const auto traps = [&] {
    std::vector<int> ids;
    for (const char mark : std::string("@abcde")) ids.push_back(Cell(mark).trapExcelId);
    return ids;
  };
  // a gets its fixed trap 3 even under an item, but the player's cell gets none. Of the drawn
  // points b has an item and e is beside the door, which leaves c and d.
  EXPECT_THAT(traps(), ElementsAre(0, 3, 0, trap.Id, trap.Id, 0));
  EXPECT_EQ(run.TakeDraws(), 3);

  const auto event = [&](char mark, const char* text) {
    map.eventPointDictList[1].emplace_back(run.At(mark).x, run.At(mark).y, text);
  };
  event('a', R"({"type":""})");
  event('a', R"({"type":"trigger","triggerType":"dead","targetEnemyId":"1,,2"})");
  event('a', "nonsense");
  event('b', R"({"type":"trigger","triggerType":"clearance","createGoal":"typeH"})");
  event('c', R"({"type":"action","range":"room"})");
  event('d',
        R"({"type":"trigger","triggerType":"dead","targetEnemyId":"12,0","createGoal":"typeB"})");
  LogLines faults{engine::LogKind::Error};
  // Has to run after Traps::generate, since it takes away the drawn traps on c and d that lie
  // under an event.
  Events::generate();
  EXPECT_THAT(faults.Take(), SizeIs(2));
  EXPECT_THAT(traps(), ElementsAre(0, 3, 0, 0, 0, 0));
  ASSERT_THAT(map.triggerEventList, SizeIs(3));
  EXPECT_EQ(map.triggerEventList[0].goalCommand, "");
  EXPECT_TRUE(map.CheckTriggerEventForRoom(1));
  // The trigger on d lives in the list, with both its target ids and the goal it will make, and
  // nothing is left on the cell itself.
  EXPECT_EQ(map.triggerEventList[2].TargetId(), "12,0");
  EXPECT_EQ(map.triggerEventList[2].goalCommand, R"({"type":"stairs","mode":0,"stageId":102})");
  EXPECT_EQ(Cell('d').eventCommand, "");
}

}  // namespace
}  // namespace RogueLib::MAP::Spawn
