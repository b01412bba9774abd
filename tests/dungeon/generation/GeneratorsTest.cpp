/*
 * Checks the map generators from single hallways up to whole stages. Hallways are compared corner
 * by corner, without a stage. For stages, AddMap turns a drawing into a tile map and a matching
 * room row, and Build writes driver and parameter into the stage row before generating with a
 * fixed seed. Results are read from the map of the run, and failures from the collected error
 * lines. The room and stage tables belong to a singleton and are altered in place.
 */
#include <gmock/gmock.h>

#include "dungeon/generation/layout/CRECT.h"
#include "dungeon/generation/layout/HALLWAY.h"
#include "dungeon/generation/layout/MapBase.h"
#include "tests/dungeon/generation/Arena.h"
#include "tests/dungeon/support/SampleStages.h"
#include "tests/support/LogLines.h"

namespace RogueLib::MAP::Generator {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using Corners = std::vector<POINT>;

Corners CornersOf(const HALLWAY& hallway) {
  return {hallway.Points().begin(), hallway.Points().end()};
}

TEST(Hallways, BendHalfWayAndSlideSideways) {
  HALLWAY hallway;
  hallway.createLine(0, {11, 5}, 1, {4, 7}, kWest, {10, 5}, {5, 7});
  // The bend lies half of the way between the two inner points, cut down to whole cells: 10 to 5
  // is 5 cells, half is 2, so it turns at x = 8.
  EXPECT_EQ(CornersOf(hallway), (Corners{{11, 5}, {10, 5}, {8, 5}, {8, 7}, {5, 7}, {4, 7}}));
  // Sliding replaces the bend by a detour. It leaves the path one cell after the inner points, at
  // x = 9 and x = 6, and runs at y = 5 - 2 = 3. The ends at the doors do not move.
  hallway.createSlider().moveSlider(-2);
  EXPECT_EQ(CornersOf(hallway),
            (Corners{{11, 5}, {10, 5}, {9, 5}, {9, 3}, {6, 3}, {6, 7}, {5, 7}, {4, 7}}));

  hallway.createLine(0, {3, 1}, 1, {3, 9}, kSouth, {3, 2}, {3, 8}).createSlider().moveSlider(1);
  EXPECT_EQ(CornersOf(hallway),
            (Corners{{3, 1}, {3, 2}, {3, 3}, {4, 3}, {4, 7}, {3, 7}, {3, 8}, {3, 9}}));

  // Without inner points they are taken one cell from each door, here x = 11 and x = 14. Half of 3
  // is cut to 1, so the bend is at x = 12. The straight hallway below needs no bend and has just
  // four corners.
  EXPECT_EQ(CornersOf(hallway.createLine(0, {10, 5}, 1, {15, 6}, kEast)),
            (Corners{{10, 5}, {11, 5}, {12, 5}, {12, 6}, {14, 6}, {15, 6}}));
  EXPECT_EQ(hallway.createLine(0, {3, 9}, 1, {3, 1}, kNorth).ToString(),
            "0 x,y:3,9\n1 x,y:3,8\n2 x,y:3,2\n3 x,y:3,1\n");

  // The single corner takes x from the northward leg and y from the eastward one, giving (9, 3).
  // Two doors on the same axis cannot meet in one corner, so no points are produced.
  EXPECT_EQ(CornersOf(HALLWAY().createLtype(0, {9, 9}, 1, {2, 3}, kNorth, kEast)),
            (Corners{{9, 9}, {9, 8}, {9, 3}, {3, 3}, {2, 3}}));
  EXPECT_TRUE(HALLWAY().createLtype(0, {9, 9}, 1, {2, 3}, kNorth, kSouth).Points().empty());
}

TEST(Hallways, RoomsKeepThreeCellsBetweenThem) {
  const CRECT room = CRECT().setRect({10, 10}, 5, 5);
  // For rooms 5 wide the positions must differ by 5 + 3 = 8 on at least one axis. Here both differ
  // by 7, which collides; a difference of 8 on x or on y is enough.
  EXPECT_TRUE(room.isCollision(CRECT().setRect({17, 3}, 5, 5)));
  EXPECT_FALSE(room.isCollision(CRECT().setRect({18, 10}, 5, 5)));
  EXPECT_FALSE(room.isCollision(CRECT().setRect({10, 2}, 5, 5)));
  // Both lines touch (15, 10). The one running along the room's side collides, while the one
  // leading straight away from it does not.
  EXPECT_TRUE(room.isCollision({15, 0}, {15, 10}));
  EXPECT_FALSE(room.isCollision({15, 10}, {20, 10}));
}

class Generators : public testing::Test {
 protected:
  // A room map of the group kGroup: '#' wall, '.' ground, 'S' start, "^v><" doors, '+' a shut door
  // of a layout, digits a layout's rooms, blank nothing.
  TmxData& AddMap(const std::string& name, const std::vector<std::string>& drawing,
                  int doors = 15) {
    TmxData& tmx = *(stages.tmxDataDict[name] = std::make_shared<TmxData>());
    // The width comes from the first row alone, so all rows of a drawing need the same length.
    // Tiles are stored row by row, at y * width + x.
    tmx.width = static_cast<int>(drawing[0].size());
    tmx.height = static_cast<int>(drawing.size());
    for (const std::string& row : drawing) {
      for (const char sign : row) tmx.mapChipDataList.push_back(TileOf(sign));
    }
    auto& row = *stages.roomDataList.emplace_back(std::make_shared<Master::RoomData>());
    row.GroupId = kGroup;
    row.TmxFileName = name;
    row.Width = tmx.width;
    row.Height = tmx.height;
    row.Direction = doors;
    return tmx;
  }

  static TmxData::MapChipData TileOf(char sign) {
    TmxData::MapChipData tile;
    const size_t door = std::string_view("^v><").find(sign);
    tile.mapchipBase = sign == ' ' ? 0 : 6;
    tile.floortype = sign == '#' ? 1 : sign == '+' || door != std::string_view::npos ? 5 : 0;
    // A door gets 1 plus a bit for its side: '^' 17, 'v' 33, '>' 65, '<' 129. The shut '+' has 16
    // but lacks the 1 that ground and open doors share. Walls, digits and blanks have 0.
    tile.attribute = sign == '+'                      ? 16
                     : door != std::string_view::npos ? 1 | 16 << door
                                                      : sign == '.' || sign == 'S';
    tile.startgoal = sign == 'S';
    tile.roomId = std::isdigit(sign) ? sign - '0' : 0;
    return tile;
  }

  bool Build(const std::string& driver, const std::string& param, int seed = 1) {
    stage.DriverName = driver;
    stage.DriverParam = param;
    return BuildStage(run, stage.Id, seed);
  }

  // Ties the stage to the group that AddMap gives its rooms, so that these are the ones drawn
  // from.
  void SetUp() override { stage.RandomRoomGroupId = std::to_string(kGroup); }

  static constexpr int kGroup = 900;
  const std::vector<std::string> kPlainRoom = {"##^##", "#...#", "<.S.>", "#...#", "##v##"};
  TestRun run;
  StageDataManager& stages = *StageDataManager::Instance();
  // Must stay below stages, because members are initialised in the order of declaration and this
  // one reads the other.
  Master::StageData& stage = *stages.GetStageData(101);
  LogLines faults{engine::LogKind::Error};
};

TEST_F(Generators, CountsOfRoomsAndTheirOutlines) {
  AddMap("room", kPlainRoom);
  ASSERT_TRUE(Build("Unknown:DISABLE_TELEPORT", R"({"roomCount":1,"bossRoomGroupId":"77"})"));
  EXPECT_EQ(run.map.drawsAfterStep.front().second, 0);  // nothing to choose from
  EXPECT_FALSE(run.engine.Stage().isTeleportReadyFlag);
  const auto maskAt = [&](int dx, int dy) {
    // Offsets count from the S in the middle of the 5 by 5 drawing. (-2, -2) is thus its upper
    // left corner, and (-1, -3) lies one row outside it, so the outline reaches beyond the
    // drawing.
    return run.map.Room(1).maskPattern.at(ROOM::DATA::KeyOf(run.map.startPoint + POINT(dx, dy)));
  };
  EXPECT_THAT(
      (std::array{maskAt(0, 0), maskAt(-2, -2), maskAt(2, -2), maskAt(-1, -3), maskAt(2, 2)}),
      ElementsAre(5, 3, 1, 3, 7));

  // A range written backwards is accepted and gives a count between 3 and 5. An extraHallway that
  // is no number does not stop the build.
  ASSERT_TRUE(Build("MapTypeC", R"({"roomCount":"5-3","extraHallway":"many"})"));
  EXPECT_EQ(run.map.maxRoomNo, 4);
  ASSERT_TRUE(Build("MapTypeC", R"({"roomCount":"15"})"));
  EXPECT_EQ(run.map.maxRoomNo, 15);
}

TEST_F(Generators, OneMapMayHoldSeveralRooms) {
  // Two patches of ground, cut off from each other by wall, count as two rooms of 2 and 4 cells
  // although one map was asked for.
  AddMap("twins", {"#########", "#S####..#", "#.####..#", "#########", "#########"});
  ASSERT_TRUE(Build("MapTypeC", R"({"roomCount":1})"));
  EXPECT_EQ(run.map.Room(1).position.size(), 2u);
  EXPECT_EQ(run.map.Room(2).position.size(), 4u);
}

TEST_F(Generators, ALayoutTakesRoomsIntoItsSlotsAndOpensItsDoors) {
  AddMap("room", {"###", "#S#", "###"});
  TmxData& layout = AddMap("hall", std::vector<std::string>(9, std::string(12, ' ')));
  // The tile at (7, 6) falls on the east wall of the slot at (5, 5), which is 3 by 3. Filling the
  // slot must therefore turn this shut door into a walkable one beside the layout's own room 1.
  layout.mapChipDataList[6 * 12 + 7] = TileOf('+');
  layout.mapChipDataList[6 * 12 + 8] = TileOf('1');
  // The first slot fits the 3 by 3 room. No map is 4 wide, and the third slot lies outside, so
  // each of these logs a line. The lamp is no slot and is passed over silently.
  layout.idxValueDataList = {R"({"type":"random","x":5,"y":5,"width":3,"height":3})",
                             R"({"type":"random","x":20,"y":5,"width":4,"height":3})",
                             R"({"type":"random","x":41,"y":67,"width":3,"height":3})",
                             R"({"type":"lamp"})"};
  // Layout names and weights alternate, so hall has 3 chances in 4.
  ASSERT_TRUE(Build("MapTypeA", R"({"stageParam":"hall,3,nowhere,1"})"));
  EXPECT_EQ(run.map.maxRoomNo, 3);
  EXPECT_EQ(run.map.IsInRoom(6, 6), 2);
  EXPECT_TRUE(run.map.mapArray(7, 6).isDoorBit && run.map.FloorIsWalkable({7, 6}));
  EXPECT_THAT(faults.Take(), ElementsAre(HasSubstr("no room for the slot"), HasSubstr("beyond")));
}

TEST_F(Generators, MalformedStagesFailWithALineInTheLog) {
  const auto onlyRoom = [&](const std::vector<std::string>& drawing) {
    stages.roomDataList.clear();
    AddMap("room", drawing);
  };
  // Each row names a driver, a parameter and a piece of the expected log line; prepare may spoil
  // the room further. Fifteen rooms are allowed, but with a boss room added they make 16 and are
  // refused. Zero weights leave no layout to choose, and a name without its weight is an error. A
  // leading brace makes the parameter be read as JSON.
  const struct {
    const char* driver;
    std::string param;
    const char* logged;
    std::function<void()> prepare = [] {};
  } cases[] = {
      {"MapTypeC", "", "(roomCount)"},
      {"MapTypeC", R"({"roomCount":"few"})", "(roomCount)"},
      {"MapTypeC", R"({"roomCount":0})", "1 to 15"},
      {"MapTypeC", R"({"roomCount":16})", "1 to 15"},
      {"MapTypeC", R"({"roomCount":15,"bossRoomGroupId":900})", "1 to 15"},
      {"MapTypeC", R"({"roomCount":2,"bossRoomGroupId":"x"})", "no number"},
      {"MapTypeC", R"({"roomCount":2,"bossRoomGroupId":900})", "has no door",
       [&] { stages.roomDataList.back()->Direction = 0; }},
      {"MapTypeC", R"({"roomCount":2})", "100回",
       [&] { stages.roomDataList.back()->Direction = 0; }},
      {"MapTypeC", R"({"roomCount":2})", "warning direction:room", [&] { onlyRoom({"S.."}); }},
      {"MapTypeC", R"({"roomCount":1})", "not the size",
       [&] { stages.roomDataList.back()->Width = 99; }},
      {"MapTypeC", R"({"roomCount":1})", "tmx file 'gone'",
       [&] { stages.roomDataList.back()->TmxFileName = "gone"; }},
      {"MapTypeC", R"({"roomCount":1})", "do not fit", [&] { onlyRoom({std::string(35, 'S')}); }},
      {"MapTypeC", R"({"roomCount":1})", "checks",
       [&] {
         // Walkable ground but no S, so the finished map has no start.
         onlyRoom({"...", "...", "..."});
       }},
      {"MapTypeA", "", "no layout"},
      {"MapTypeA", "room,0,room,0", "no layout"},
      {"MapTypeA", "room,1,room", "weights"},
      {"MapTypeA", "{room", "no JSON"},
      {"MapTypeA", "{}", "(stageParam)"},
      {"MapTypeA", "room", "no JSON",
       [&] { stages.tmxDataDict["room"]->idxValueDataList = {"7"}; }},
      {"MapTypeA", "room", "255",
       [&] { stages.tmxDataDict["room"]->mapChipDataList[0].roomId = INT32_MAX; }},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.param);
    // Every case begins again with one sound room, and prepare must run after this because it
    // alters that room.
    onlyRoom(kPlainRoom);
    test.prepare();
    EXPECT_FALSE(Build(test.driver, test.param));
    EXPECT_THAT(faults.Take(), Contains(HasSubstr(test.logged)));
  }
}

TEST_F(Generators, AnArenaGetsMonstersSceneryAndItsCamera) {
  TmxData& field = AddMap("field", std::vector<std::string>(8, "    111"));
  // The 7 is the width of the field drawn above and has to change with it.
  const auto tile = [&](int x, int y) -> auto& { return field.mapChipDataList[y * 7 + x]; };
  tile(4, 5).enemyType = 1;
  tile(5, 5).enemyType = 111;  // a place for a member of a party
  tile(6, 6).startgoal = Tile::kForcedStart;
  tile(5, 7).eventCommand = R"({"type":"object","id":"12","adjx":"-8","name":"flag"})";
  tile(6, 7).eventCommand = R"({"type":"message"})";
  // Turns off the stage's ordinary enemy set, so the enemy found at (4, 5) comes from the tile's
  // own mark.
  stages.GetStageSetData(stage.EnemySetId)->EnemySetsList[0]->Total = 0;
  stage.DriverName = "MapTypeA:DISABLE_TELEPORT";
  stage.DriverParam = "field";

  run.engine.ResetGame();
  Arena arena(run);
  // Goes through the arena's own Build, since the fixture's would not use its party generators.
  ASSERT_TRUE(arena.Build(stage.Id, 1));
  EXPECT_TRUE(run.map.mapArray(4, 5).enemyNo != 0 && run.map.mapArray(5, 5).enemyNo == 0);
  EXPECT_EQ(run.map.startPoint, POINT(6, 6));
  EXPECT_TRUE(arena.Stage().isTeleportReadyFlag);
  // Only the object event leaves an entry; the message event does not.
  ASSERT_EQ(run.map.exObjectList.size(), 1u);
  const MapManager::EXOBJECT& flag = run.map.exObjectList[0];
  // The cell (5, 7) becomes 500 and -700: a hundred units to a cell, with y turned round. Numbers
  // written as text, such as "12" and "-8", are read as numbers.
  EXPECT_EQ(std::tie(flag.id, flag.x, flag.y, flag.adjx, flag.name),
            std::tuple(12, 500, -700, -8, "flag"));
}

}  // namespace
}  // namespace RogueLib::MAP::Generator
