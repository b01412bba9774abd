/*
 * Checks the dungeon map on small drawn floors. A test draws rows of marks through TestRun, finds
 * cells again by their letters, calls the map and compares cells, item entries, commands, messages
 * or the number of random draws. The Floor fixture refers to the run's own map, so a second
 * drawing in a test works on the same object. Some Take calls stand without a check and merely
 * clear what earlier steps left behind.
 */
#include <gmock/gmock.h>

#include "dungeon/core/run/RunPort.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using enum DIRECTION;

uint8_t SetOf(std::initializer_list<DIRECTION> directions) {
  uint8_t set = 0;
  for (const DIRECTION direction : directions) set |= ToBit(direction);
  return set;
}

class Floor : public testing::Test {
 protected:
  MAP::FLOOR& Cell(char mark) { return map.mapArray[run.At(mark)]; }

  // A folder of the bag with so many things in it.
  MapManager::BagItems Folder(const std::string& fate, int contents) {
    const std::string param = R"({"property":{"throw":")" + fate + R"("}})";
    const int folderId = run.content->NewItem("BOX" + fate, "folder", param).Id;
    const int thingId = run.content->NewItem("THING").Id;
    MapManager::BagItems items;
    // Runs once more than contents, since entry 0 is the folder itself: with contents 2 the
    // numbers are 1, 2, 3 and the parents 0, 1, 1.
    for (int i = 0; i <= contents; ++i) {
      PLAYER::BAG& item = *items.emplace_back(std::make_shared<PLAYER::BAG>());
      item.itemNo = i + 1;
      item.parentNo = i == 0 ? 0 : 1;
      item.excelId = i == 0 ? folderId : thingId;
    }
    return items;
  }

  TestRun run;
  // Bound to run.map, so run has to be declared first.
  MapManager& map = run.map;
};

TEST_F(Floor, CellsOffTheGridAreNothingAndKeepNothing) {
  run.OpenRoom();
  // Columns end at 41 and rows at 67, so 42 and 68 are the first values outside; the extremes
  // catch neighbour sums that overflow.
  for (const POINT cell : {POINT(-1, 9), POINT(42, 9), POINT(9, 68), POINT(INT32_MAX, INT32_MIN)}) {
    map.SetMapArray(cell.x, cell.y, map.mapArray[run.player.position]);
    EXPECT_EQ(map.GetMapArray(cell.x, cell.y), MAP::FLOOR());
    EXPECT_FALSE(map.FloorIsAisle(cell));
    map.RemoveWall8(cell.x, cell.y, 1, true);
  }
}

TEST_F(Floor, DiagonalsPassWaterAndPillarsButNoWalls) {
  run.Floor({"a~.#b", "~.#c.", "@...."});
  EXPECT_EQ(Cell('a').walkMoveBit, SetOf({SOUTHEAST}));
  EXPECT_EQ(Cell('a').flyMoveBit, SetOf({EAST, SOUTH, SOUTHEAST}));
  EXPECT_EQ(map.mapArray[run.At('a') + EAST].walkMoveBit, 0);
  EXPECT_EQ(Cell('b').walkMoveBit, SetOf({SOUTH}));

  // Turns the wall beside the diagonal into a pillar. The move bits are stored in the cells, so
  // WriteMoveDataEx has to work them out again.
  map.mapArray[run.At('b') + WEST].isObstacles = 1;
  map.WriteMoveDataEx();
  EXPECT_EQ(Cell('b').walkMoveBit, SetOf({SOUTH, SOUTHWEST}));
  EXPECT_EQ(Cell('b').directAttackBit, SetOf({SOUTH, SOUTHWEST}));

  // Slant protection stops walkers only, and the step costs do not know of it.
  Cell('c').isSlantProtection = 1;
  map.WriteMoveDataEx();
  EXPECT_EQ(Cell('b').walkMoveBit, SetOf({SOUTH}));
  EXPECT_EQ(Cell('c').walkMoveBit, SetOf({EAST, SOUTH}));
  EXPECT_EQ(map.StepWalkable()(run.At('b'), run.At('c')), 1);
  // The wall west of c closes this diagonal to walkers, while a throw passes the corner.
  EXPECT_EQ(map.StepWalkable()(run.At('c'), run.At('c') + NORTHWEST), PathFinder::kBlocked);
  EXPECT_EQ(map.StepThrowable()(run.At('c'), run.At('c') + NORTHWEST), 1);
}

TEST_F(Floor, AStrikeIsNotedAtBothEndsOnce) {
  run.Floor({"@a#", "..b"});
  // Both masks gather bits over the two calls. The player lies west of a, which gives WEST here
  // and the opposite, EAST, there; b lies southeast past a wall corner and adds nothing to either.
  uint8_t here = 0, there = 0;
  for (const char target : {'@', 'b'}) {
    map.AddDirection(run.At('a'), WALKFLY::WALK, run.At(target), here, there);
  }
  EXPECT_EQ(here, SetOf({WEST}));
  EXPECT_EQ(there, SetOf({EAST}));
}

TEST_F(Floor, AnEnemyThatIsMovedOntoWaterSlidesOnOrStays) {
  run.Floor({"@a~b."});
  EnemyClass& enemy = run.PutEnemy(run.At('a'));
  const POINT water = run.At('a') + EAST;
  map.MoveEnemy(enemy, water);
  // Both a and b touch the water cell; the slide ends on b, the one away from the player.
  EXPECT_EQ(enemy.position, run.At('b'));
  EXPECT_EQ(Cell('a').enemyNo, 0);
  EXPECT_EQ(Cell('b').enemyNo, enemy.enemyNo);
  const std::vector<COMMAND::DATA> commands = run.TakeCommands();
  ASSERT_EQ(commands.size(), 3u);
  EXPECT_EQ(commands[0].toPosition, water);
  EXPECT_EQ(commands[2].toPosition, run.At('b'));

  // With no free cell in reach it stays in the rock, unless another one is there already.
  const POINT deep(30, 50);
  map.MoveEnemy(enemy, deep);
  EXPECT_EQ(enemy.position, deep);
  EnemyClass& other = run.PutEnemy(run.At('a'));
  map.MoveEnemy(other, deep);
  EXPECT_EQ(map.mapArray[deep].enemyNo, enemy.enemyNo);
  EXPECT_NE(other.position, deep);
}

TEST_F(Floor, ATeleportLandsOnAnEmptyCellOfAnotherRoom) {
  run.Floor({"@..#abc"});
  run.PutEnemy(run.At('a'));
  run.PutTrap(run.At('b'), 1);
  // The enemy rules out a, the trap b, and the cells left of the wall are the player's own room,
  // so c is the only choice left.
  EXPECT_EQ(map.getPlayerTeleportPosition(run.At('@')), run.At('c'));
  Cell('c').goalCommand = "{}";
  EXPECT_EQ(map.getPlayerTeleportPosition(run.At('@')), map.startPoint);
}

TEST_F(Floor, ItemNumbersAreTheLowestFreeOnes) {
  run.Floor({"@ab"});
  MAP::ITEM::DATA& first = run.PutItem(run.At('a'), "F01");
  EXPECT_THAT(map.FindNewItemNoForFloors(2), ElementsAre(193, 194));
  // A group of numbers is served whole or not at all: 63 numbers from 193 on would reach 255, and
  // the answer is empty, not shorter.
  EXPECT_THAT(map.FindNewItemNoForFloors(63), IsEmpty());
  EXPECT_EQ(map.FindNewItemNoForHaveEnemy(), 148);

  // An entry that is no item any more gives its number to the next one, but not to a group.
  first.excelId = 0;
  EXPECT_THAT(map.FindNewItemNo(183), IsEmpty());
  const int excelId = run.PutItem(run.At('b'), "F02").excelId;
  EXPECT_EQ(Cell('b').itemNo, 192);
  EXPECT_EQ(map.itemDict.at(192)->excelId, excelId);
}

TEST_F(Floor, ThrownItemsLandWhereThereIsRoom) {
  const struct {
    std::vector<std::string> drawing;
    // The reach of the throw; 0 lets it fly until something stops it, as over the two water cells
    // to the fourth cell.
    int length;
    int impact;  // cells east of the player
    std::optional<POINT> landing;
    int draws = 0;
  } cases[] = {
      {{"@....."}, 3, 3, POINT(3, 0)},        {{"@~~.."}, 0, 4, POINT(4, 0)},
      {{"@#."}, 5, 0, POINT(0, 0)},           {{"@.~."}, 2, 2, std::nullopt},
      {{"@.>"}, 9, 2, POINT(1, 0)},           {{"@~>"}, 9, 2, std::nullopt},
      {{"@.>", "##."}, 9, 2, POINT(1, 0), 1},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.drawing[0]);
    run.Floor(test.drawing);
    const POINT from = run.At('@');
    POINTINT landing, impact;
    map.throwPlayer(from.x, from.y, EAST, test.length, landing, impact);
    EXPECT_EQ(impact.Point(), from + POINT(test.impact, 0));
    EXPECT_EQ(run.TakeDraws(), test.draws);
    // In the last drawing two free cells touch the '>', (1, 0) and (2, 1). A draw decides between
    // them, so the landing is not compared.
    if (test.draws == 0) {
      EXPECT_EQ(landing.Point(), test.landing ? from + *test.landing : POINT());
    }
  }

  run.Floor({"@ab#"});
  EXPECT_EQ(map.DropPosition(run.At('@'), run.At('b') + EAST), run.At('b'));
  const int enemyNo = run.PutEnemy(run.At('b')).enemyNo;
  POINTINT hit, impact;
  map.throwPlayer(run.At('@').x, run.At('@').y, EAST, 0, hit, impact);
  // On a hit the landing parameter carries the enemy's number instead of a cell.
  EXPECT_EQ(hit.Value, enemyNo);
}

TEST_F(Floor, AFolderLiesDownWholeAndIsFoundWithItsContents) {
  run.Floor({"@ab"});
  const int pushedOff = run.PutItem(run.At('a'), "F01").itemNo;
  EXPECT_EQ(map.ReleaseItem(Folder("", 2), run.At('a'), true, run.At('a')), pushedOff);
  const MapManager::Items group = map.FindItem(Cell('a').itemNo);
  ASSERT_EQ(group.size(), 3u);
  // Lying down renumbers the group: folder 1 becomes 72, and the parentNo of its contents has to
  // follow.
  EXPECT_EQ(group[0]->itemNo, 72);
  EXPECT_EQ(group[2]->parentNo, 72);

  // The old group still holds 72, so the one on b gets other numbers and must survive the removal
  // of the old one.
  EXPECT_TRUE(map.ReleaseItem(group, run.At('b'), run.At('b')));
  map.RemoveItem(group);
  EXPECT_EQ(map.FindItem(Cell('b').itemNo).size(), 3u);
  EXPECT_THAT(map.FindItem(72), IsEmpty());
  EXPECT_THAT(run.TakeMessages(), ElementsAre(Message::ItemAppeared, Message::ItemAppeared));
}

TEST_F(Floor, AJarSpillsOverTheNearestFreeCells) {
  run.Floor({"@+ab>."});
  map.ReleaseItem(Folder("broken", 3), run.At('b'), false, run.At('b'));
  // The broken folder gets no entry itself, so its three things take 72 to 74. The '+' and '>'
  // cells are passed over.
  EXPECT_EQ(Cell('b').itemNo, 72);
  EXPECT_EQ(Cell('a').itemNo, 73);
  EXPECT_EQ(map.mapArray[run.At('b') + POINT(2, 0)].itemNo, 74);
  run.TakeCommands();

  run.Floor({"@+ab"});
  map.ReleaseItem(Folder("broken", 3), run.At('b'), false, run.At('b'));
  EXPECT_THAT(run.TakeMessages(), ElementsAre(Message::FolderBroke, Message::ItemFlewIn,
                                              Message::ItemFlewIn, Message::ItemLost));
}

TEST_F(Floor, AFolderThatDoesNotArriveChangesNothing) {
  run.Floor({"@a"});
  const int lying = run.PutItem(run.At('a'), "F01").itemNo;
  // The folder is lost by its fate, breaks with nothing inside, or is sent to {0, 0}, which stands
  // for no landing cell. Nothing may be pushed off in these cases, so the result is 0 or false.
  EXPECT_EQ(map.ReleaseItem(Folder("lost", 1), run.At('a'), false, run.At('a')), 0);
  EXPECT_EQ(map.ReleaseItem(Folder("broken", 0), run.At('a'), false, run.At('a')), 0);
  EXPECT_EQ(map.ReleaseItem(Folder("", 1), {0, 0}, false, run.At('a')), 0);
  EXPECT_FALSE(map.ReleaseItem(map.FindItem(lying), {0, 0}, run.At('a')));
  EXPECT_THAT(run.TakeMessages(), ElementsAre(Message::FolderThrown, Message::FolderBroke,
                                              Message::ItemLost, Message::ItemLost));
  EXPECT_EQ(Cell('a').itemNo, lying);
  EXPECT_EQ(map.itemDict.size(), 1u);
}

TEST_F(Floor, DiggingOpensWaysAndDrawsTheGroundAroundTheHole) {
  run.Floor({"a#%~", "@b##"});
  const POINT wall = run.At('a') + EAST;
  map.RemoveRockWall(wall.x, wall.y, EAST, 2);
  EXPECT_TRUE(map.mapArray[wall].IsWall());
  EXPECT_TRUE(map.mapArray[wall + EAST].IsGround());

  run.TakeDraws();
  map.RemoveWall(wall.x, wall.y, EAST, 1);
  EXPECT_EQ(Cell('a').walkMoveBit, SetOf({EAST, SOUTH, SOUTHEAST}));
  EXPECT_EQ(run.TakeDraws(), 5);  // four cells of ground on the rim, one of them on a corner
  EXPECT_NE(map.mapArray[wall + NORTH].backMapChipId, 0);
  EXPECT_TRUE(run.playerManager.IsRequiredReroute);

  const POINT water = wall + POINT(2, 0);
  map.RemoveWall8(water.x, water.y, 1, false);
  EXPECT_TRUE(map.mapArray[water].IsWater());
  // The huge radius is cut to the inner part of the grid: (38, 62) is dug, but (39, 62) stays
  // closed although columns go on to 41.
  map.RemoveWall8(water.x, water.y, INT32_MAX, true);
  EXPECT_TRUE(map.FloorIsWalkable(water) && map.FloorIsWalkable({38, 62}));
  EXPECT_FALSE(map.FloorIsWalkable({39, 62}));
}

TEST_F(Floor, ThePlayerSeesARoomOrTheNeighboursInACorridor) {
  run.Floor({"@.a+b,c,,,,d"});
  map.stageData->MaskType = 1;
  MAP::ITEM::DATA& item = run.PutItem(run.At('c'), "F01");
  item.isShowBit = 0;
  const auto seen = [&] {
    std::string marks;
    for (const char mark : {'a', 'b', 'c', 'd'}) {
      if (Cell(mark).isViewmapBit) marks += mark;
    }
    return marks;
  };
  run.MovePlayer(run.At('@'));
  EXPECT_EQ(seen(), "a");
  run.MovePlayer(run.At('a') + EAST);
  EXPECT_EQ(seen(), "ab");
  EXPECT_FALSE(item.IsShow());
  run.MovePlayer(run.At('b') + EAST);
  EXPECT_EQ(seen(), "bc");
  EXPECT_TRUE(item.IsShow());
  map.stageData->MaskType = 0;
  map.UpdatePlayer();
  // Without the mask, cells seen earlier count again, so a comes back; d has not been seen yet.
  EXPECT_EQ(seen(), "abc");

  run.PutTrap(run.At('d'), 1);
  map.SetDrawMapMode("VIEWTRAP");
  EXPECT_TRUE(Cell('d').isViewTrapBit && !Cell('d').isMinimapBit);
  map.SetDrawMapMode("VIEWMAPANDTRAP");
  EXPECT_TRUE(Cell('d').isMinimapBit);
}

TEST_F(Floor, ScriptsSearchItAndCannotHarmIt) {
  run.OpenRoom();
  // The last line of the script is reached only if the asserts before it hold, and it leaves 4 in
  // a variable for the check below. The function again starts a second search from inside the cost
  // function of the first, which has to end in an error that pcall catches.
  TestContent::RunScript(R"(
    local map = RogueLib.MapManager.Instance
    local finder, start = map:GetPathFinder(), map.PlayerStartPosition
    local goal = RogueLib.POINT(start.x + 3, start.y)
    local path = finder:FindPath(start, goal, 9, map:StepWalkable())
    assert(#path == 3, tostring(path))
    assert(map:GetMapArray(-5, 900).roomNo == 0)
    local function again() finder:FindFill(goal, true, map:StepWalkable()) return 1 end
    assert(not pcall(finder.FindPath, finder, start, goal, 9, again))
    assert(#finder:FindAround(start, 1, false, function(cell) return cell.x < start.x end) == 3)
    RogueLib.MapManager.SetEventCommandVariable("seen", map:CommandExecuteCalc("2*2")))");
  EXPECT_EQ(MapManager::GetEventCommandVariable("seen"), 4);
}

}  // namespace
}  // namespace RogueLib
