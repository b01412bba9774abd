// The floors of the content: they build, they can be left, and their event rooms keep their word.

#include <set>

#include <gmock/gmock.h>

#include "dungeon/map/FloorText.h"
#include "dungeon/paths/MapDistanceDistribution.h"
#include "foundation/text/Text.h"
#include "tests/dungeon/support/SampleStages.h"
#include "tests/support/LogLines.h"

namespace RogueLib {
namespace {

using testing::Contains;
using testing::IsEmpty;

// Real stages are built here from fixed seeds, and the finished floors are judged by walking
// distance. One test builds many stages and asks FaultOfFloor for the first defect. The EventRooms
// tests make a floor of a single room, step the player onto its event cells and compare what can
// be reached before and after. Both rest on the distance field made here, in which 0 marks a cell
// that no walk reaches. Enter edits the loaded stage data before it builds, so it has to come
// before a test looks at the map.
MapDistanceDistribution WalksFrom(POINT cell) {
  MapDistanceDistribution field;
  field.GenerateRadially(cell.x, cell.y);
  return field;
}

// What is wrong with a new floor; empty when nothing is.
std::string FaultOfFloor(const MapManager& map) {
  const MapDistanceDistribution walks = WalksFrom(map.startPoint);
  std::vector<POINT> exits;
  ForEachPlayableCell([&](POINT cell) {
    if (map.IsGoalCommand(cell)) exits.push_back(cell);
  });
  // Goals that a trigger will create later count as exits too, so a way to them is demanded as
  // well.
  for (const auto& trigger : map.triggerEventList) {
    if (!trigger.goalCommand.empty()) exits.push_back(trigger.point);
  }
  if (exits.empty()) return "no goal";
  for (const POINT& exit : exits) {
    if (walks.valueArray[exit] == 0) return "no way to " + exit.ToString();
  }
  // Besides the listed points, walkable room cells with the teleport bit count as landings. The
  // field is measured from the start, so a way from there is taken to be a way back as well.
  std::vector<POINT> landings = map.teleportPointList;
  ForEachPlayableCell([&](POINT cell) {
    const MAP::FLOOR& floor = map.mapArray[cell];
    if (floor.isTeleportBit && floor.isWalkBit && floor.roomNo != 0) landings.push_back(cell);
  });
  for (const POINT& landing : landings) {
    if (walks.valueArray[landing] == 0) return "a teleport strands on " + landing.ToString();
  }
  constexpr int kFirstWallChip = 102;
  for (const MAP::FLOOR& cell : map.mapArray) {
    if (cell.IsWater() && cell.backMapChipId >= kFirstWallChip) return "a door has spoilt a bank";
  }
  if (std::ssize(EnemyManager::Instance().actionList) > 30) return "a crowd";
  for (const Step& step : kSteps) {
    if (map.mapArray[map.startPoint + step.offset].enemyNo != 0) return "an enemy at the start";
  }
  return map.mapArray[map.startPoint].IsAisle() ? "the start is in no room" : "";
}

// One stage for each generator, pool of rooms and boss's room.
std::vector<int> StagesThatDiffer() {
  std::set<std::string> seen;
  std::vector<int> ids;
  for (const int id : SampleStageIds()) {
    const Master::StageData& stage = *StageDataManager::Instance()->GetStageData(id);
    // For MapTypeC the DriverParam is left out of the key, so two such stages that differ in
    // nothing else count as one.
    const bool isByChance = stage.DriverName == "MapTypeC";
    const std::string shape = isByChance ? "" : stage.DriverParam;
    const bool hasNewRooms = seen.insert(shape + stage.RandomRoomGroupId).second;
    // The insertion stands before the || so that it runs for every stage. The other way round, a
    // stage with new random rooms would leave its fixed group unrecorded, and a later stage would
    // be picked for that group again.
    if (seen.insert("fixed" + stage.FixedRoomGroupId).second || hasNewRooms) ids.push_back(id);
  }
  return ids;
}

// FLOOR_SEEDS=1000 is the thorough run, through all stages.
TEST(SampleStages, BuildWithAWayFromTheStartToEachGoal) {
  const char* asked = std::getenv("FLOOR_SEEDS");
  const int seeds = ToInt32(asked ? asked : "").value_or(1);
  TestRun run;
  LogLines faults{engine::LogKind::Error};
  const std::vector<int> stageIds = asked ? SampleStageIds() : StagesThatDiffer();
  // Guards the loops below, which would pass without building anything if the list were empty.
  ASSERT_GE(stageIds.size(), 19u);
  for (const int stageId : stageIds) {
    for (int seed = 1; seed <= seeds; ++seed) {
      const std::string fault = BuildStage(run, stageId, seed) ? FaultOfFloor(run.map) : "no floor";
      EXPECT_EQ(fault, "") << "stage " << stageId << ", seed " << seed << '\n'
                           << FloorText(run.map);
      if (!fault.empty()) break;
    }
  }
  EXPECT_THAT(faults.Take(), IsEmpty());
}

class EventRooms : public testing::Test {
 protected:
  // Hands back a copy of the pointer, so a change made through it alters the stage data itself,
  // which Enter relies on. The name has to be in the list.
  static auto RowOf(const std::string& mapName) {
    return *std::ranges::find(StageDataManager::Instance()->roomDataList, mapName,
                              [](const auto& room) { return room->TmxFileName; });
  }

  // A floor of this one room, with nothing in it by chance.
  void Enter(const std::string& mapName) {
    constexpr int kGroup = 900;
    StageDataManager& stages = *StageDataManager::Instance();
    // Group 900 is to hold this row alone, and stage 204 is pointed at that group with a room
    // count of 1, which leaves one room to draw. A second Enter in the same test needs the GroupId
    // values set to 0 first, or the earlier room would still be in the group.
    const auto row = RowOf(mapName);
    row->GroupId = kGroup;
    row->EnemyLotsCount = row->ItemLotsCount = row->TrapLotsCount = 0;
    stages.DecodeTmx(mapName);
    // This edits the decoded room, so it has to stand between DecodeTmx and BuildStage.
    if (mapName.starts_with("boss")) stages.tmxDataDict[mapName]->mapChipDataList[11].startgoal = 1;
    Master::StageData& stage = *stages.GetStageData(204);
    stage.DriverParam = R"({"roomCount":"1"})";
    stage.RandomRoomGroupId = std::to_string(kGroup);
    ASSERT_TRUE(BuildStage(run, 204, 1));
    run.player.hitPoint = run.player.maxHitPoint = 9000;
    run.engine.StartStage();
    run.Play();
  }

  // Looks for the text anywhere in a cell's command. With several matches the last cell visited
  // wins, and with none the result is a default POINT.
  POINT CellWith(std::string_view text) const {
    POINT found;
    ForEachPlayableCell([&](POINT cell) {
      if (run.map.mapArray[cell].eventCommand.find(text) != std::string::npos) found = cell;
    });
    return found;
  }

  // Places the player one cell short of the target and walks the last step. With NORTH and a
  // target of (5, 5) the player starts on (5, 6), so that neighbour has to be a cell one can stand
  // on.
  void StepOnto(POINT cell, DIRECTION direction = DIRECTION::NORTH) {
    run.MovePlayer(cell - (POINT() + direction));
    run.Walk(direction);
  }

  void KillAll() {
    for (EnemyClass& enemy : run.enemies.enemyClasses) {
      if (!enemy.IsDead()) enemy.AddDamage(&run.player, 99999);
    }
    run.Play();
  }

  bool CanWalkTo(POINT cell) const { return WalksFrom(run.player.position).valueArray[cell] != 0; }
  const POINT& Treasure() const {
    return *std::ranges::find(run.map.itemPointDictList.at(1), 2, &POINTINT::Value);
  }

  void TearDown() override { EXPECT_THAT(faults.Take(), IsEmpty()); }

  TestRun run;
  LogLines faults{engine::LogKind::Error};
};

TEST_F(EventRooms, ThePlateOpensTheVault) {
  Enter("event_vault");
  EXPECT_FALSE(CanWalkTo(Treasure()));
  const POINT plate = CellWith("floortype");
  const POINT gate = plate + POINT(2, -1);
  StepOnto(plate);
  ASSERT_TRUE(CanWalkTo(Treasure())) << FloorText(run.map);

  // The vault is a part of the room, and the gate's cell no gap in it.
  StepOnto(gate);
  EXPECT_EQ(run.player.inRoomNo, 1);
}

TEST_F(EventRooms, NoWarpEndsInTheShutVault) {
  Enter("event_vault");
  const POINT plate = CellWith("floortype");
  for (int i = 0; i < 40; i++) {
    // The player stands beside the plate, not on it, so the vault stays shut. A landing inside it
    // would leave the plate out of reach, and the loop repeats the warp because one lucky landing
    // proves little.
    run.MovePlayer(plate + POINT(-1, 0));
    run.playerManager.UseSkill(R"({"scope":"self","special":{"type":"warp","range":8}})", false,
                               PlayerManager::kAllVorns);
    ASSERT_TRUE(CanWalkTo(plate)) << FloorText(run.map);
  }
}

TEST_F(EventRooms, NoFoeIsGatheredBehindTheWall) {
  Enter("event_ambush");
  for (int i = 0; i < 20; i++) {
    // From two cells south of the treasure, a range of 2 reaches across the wall to the treasure's
    // own cell. The foes are alive, so the wall still stands, and one set down behind it could not
    // be walked to.
    run.MovePlayer(Treasure() + POINT(0, 2));
    run.playerManager.UseSkill(R"({"scope":"room","special":{"type":"warp_by","range":2}})", false,
                               PlayerManager::kAllVorns);
    for (const EnemyClass& enemy : run.enemies.enemyClasses) {
      ASSERT_TRUE(enemy.IsDead() || CanWalkTo(enemy.position)) << FloorText(run.map);
    }
  }
}

TEST_F(EventRooms, WhatIsShutInIsWorthTheWay) {
  for (const char* room : {"event_vault", "event_sluice", "event_ambush"}) {
    // Read before Enter, which sets the row's ItemLotsCount to 0.
    const int things = RowOf(room)->ItemLotsCount;
    for (const auto& row : StageDataManager::Instance()->roomDataList) row->GroupId = 0;
    Enter(room);
    const auto isOutside = [&](const POINT& cell) { return CanWalkTo(cell); };
    // If the room is given 3 items and 2 of its item points can be walked to, at least one item
    // must lie behind the wall.
    EXPECT_LT(std::ranges::count_if(run.map.itemPointDictList.at(1), isOutside), things) << room;
  }
}

TEST_F(EventRooms, TheSluiceLetsTheWaterOut) {
  Enter("event_sluice");
  EXPECT_FALSE(CanWalkTo(Treasure()));
  StepOnto(CellWith("message"));
  EXPECT_TRUE(CanWalkTo(Treasure())) << FloorText(run.map);
}

TEST_F(EventRooms, TheBrazierFeedsAndHeals) {
  Enter("event_brazier");
  run.player.hitPoint = 10;
  run.player.satiety = run.player.maxSatiety - 10;
  StepOnto(CellWith("satiety"));
  EXPECT_GT(run.player.hitPoint, run.player.maxHitPoint / 4);
  EXPECT_EQ(run.player.satiety, run.player.maxSatiety);
}

TEST_F(EventRooms, TheAmbushWakesAndItsEndOpensTheWallOnce) {
  Enter("event_ambush");
  for (const EnemyClass& enemy : run.enemies.enemyClasses) {
    EXPECT_TRUE(enemy.IsDead() || !(enemy.IsSleep() || enemy.IsDeepSleep()));
  }
  EXPECT_EQ(run.engine.SystemData().bgmAfterContinue, "monsterhouse");
  EXPECT_FALSE(CanWalkTo(Treasure()));
  KillAll();
  EXPECT_TRUE(CanWalkTo(Treasure())) << FloorText(run.map);
  EXPECT_EQ(run.engine.SystemData().bgmAfterContinue, "");

  // The queue is emptied first, so a command found after the second report of a death could come
  // from that report alone.
  run.TakeCommands();
  run.map.ExecuteEventCommandForEnemyDead(9, 9, 101);
  EXPECT_THAT(run.TakeCommands(), IsEmpty());
}

TEST_F(EventRooms, TheCirclesCarryThereAndBack) {
  Enter("event_circles");
  const POINT near = CellWith(R"("name":"circle_near")");
  const POINT far = CellWith(R"("name":"circle_far")");
  StepOnto(near, DIRECTION::WEST);
  EXPECT_EQ(run.player.position, far);
  // Waiting on the circle must not carry the player back. That takes a fresh step, for which
  // StepOnto first moves the player off.
  run.Wait();
  EXPECT_EQ(run.player.position, far);
  StepOnto(far, DIRECTION::WEST);
  EXPECT_EQ(run.player.position, near);
}

TEST_F(EventRooms, TheShrineGivesOnceAndAnswersAlways) {
  Enter("event_shrine");
  const POINT altar = CellWith("prayed");
  StepOnto(altar);
  EXPECT_TRUE(run.player.IsProtect());
  const std::vector<std::string> first = run.TakeTexts();
  run.player.protectRateCount = 0;
  StepOnto(altar);
  EXPECT_FALSE(run.player.IsProtect());
  EXPECT_THAT(run.TakeTexts(), testing::AllOf(testing::Not(IsEmpty()), testing::Ne(first)));
}

TEST_F(EventRooms, TheSpringHealsTheFirstWhoDrinks) {
  Enter("event_spring");
  const POINT spring = CellWith("heal");
  run.player.hitPoint = 1;
  StepOnto(spring);
  EXPECT_GT(run.player.hitPoint, run.player.maxHitPoint / 2);
  EXPECT_EQ(run.map.mapArray[spring].eventCommand, "");
}

TEST_F(EventRooms, TheSkullLaysTheSwampDry) {
  Enter("event_swamp");
  const POINT skull = CellWith("damagefloor");
  // This ends on the cell south of the skull, where the swamp still poisons; the next step north
  // reaches the skull itself.
  StepOnto(skull + DIRECTION::SOUTH);
  EXPECT_TRUE(run.player.IsPoison());
  run.Walk(DIRECTION::NORTH);
  ForEachPlayableCell([&](POINT cell) { EXPECT_EQ(run.map.mapArray[cell].damageCommand, ""); });
}

TEST_F(EventRooms, TheWayOnAppearsWhenTheBossIsDead) {
  for (const char* lair : {"boss_den", "boss_altar", "boss_throne", "boss_hearth"}) {
    SCOPED_TRACE(lair);
    for (const auto& row : StageDataManager::Instance()->roomDataList) row->GroupId = 0;
    Enter(lair);
    EXPECT_EQ(run.engine.SystemData().bgmAfterContinue, "bgm_boss");
    // Copied out of the list, so its point can be used after the deaths, whatever they do to the
    // list.
    const auto trigger = *std::ranges::find(run.map.triggerEventList, "0",
                                            &MAP::TRIGGEREVENT::TriggerEvent::TargetId);
    EXPECT_FALSE(run.map.IsGoalCommand(trigger.point));
    KillAll();
    EXPECT_THAT(run.TakeMessages(), Contains(Message::GoalsChanged));
    StepOnto(trigger.point);
    EXPECT_EQ(run.state, TestRun::State::AtGoal);
    run.DeclineGoal();
  }
}

}  // namespace
}  // namespace RogueLib
