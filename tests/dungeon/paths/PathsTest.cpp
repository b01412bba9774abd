/*
 * Checks the searches over the grid: the budgeted flood and path finder, corridor walks, lines and
 * squares, the distance field, and A* with its heap. Searches that take a cost function get small
 * lambdas or the map's own step functions; the others read the floor drawn in TestRun. A* is
 * compared with PlainRoute, a slow search written here that uses the same heap, so both have to
 * break ties alike.
 */
#include <gmock/gmock.h>

#include "dungeon/core/random/RandomXS.h"
#include "dungeon/paths/AStarPathFinder.h"
#include "dungeon/paths/MapDistanceDistribution.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

using Algorithm::AStar::Grid;
using Algorithm::AStar::PathFinderNode;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Optional;
using Cells = PathFinder::Cells;
using enum DIRECTION;

int Anywhere(POINT, POINT) { return 1; }

TEST(PathFinder, PathsHaveTheirShapeAndNoneIsNotEmpty) {
  PathFinder finder;
  const auto to = [&](POINT end) { return finder.FindPath({10, 10}, end, 10, &Anywhere); };
  EXPECT_THAT(to({10, 13}), Optional(Cells{{10, 11}, {10, 12}, {10, 13}}));
  EXPECT_THAT(to({14, 12}), Optional(Cells{{11, 11}, {12, 12}, {13, 12}, {14, 12}}));
  // An empty path means the start is the goal; nullopt means there is no path, as for the 11 steps
  // to (21, 10) with a budget of 10.
  EXPECT_THAT(to({10, 10}), Optional(IsEmpty()));
  EXPECT_EQ(to({21, 10}), std::nullopt);
  EXPECT_EQ(to({-1, 10}), std::nullopt);
  EXPECT_EQ(finder.FindPath({10, 10}, {10, 10}, -1, &Anywhere), std::nullopt);
}

TEST(PathFinder, FloodsPayCostsAndStayOnTheGridWithAnyBudget) {
  PathFinder finder;
  const auto trapped = [](POINT, POINT to) { return to.Equals(11, 10) ? 20 : 1; };
  finder.updateMoveCostTable({10, 10}, 19, trapped);
  EXPECT_EQ(finder.Rest({11, 10}), -1);
  finder.updateMoveCostTable({10, 10}, 25, trapped);
  // Entering the cell costs 20, so a budget of 25 leaves 5, while 19 leaves it unreached at -1.
  EXPECT_EQ(finder.Rest({11, 10}), 5);

  const auto strip = [](POINT, POINT to) { return to.x < 4 ? 0 : PathFinder::kBlocked; };
  EXPECT_EQ(finder.FindPath({0, 0}, {0, 67}, 5000, strip).value().size(), 67u);
  // The steps are free, so no budget runs out, yet the fill stops at 4 * 41 cells less the start,
  // while the path above gets to row 67.
  EXPECT_EQ(finder.FindFill({0, 0}, false, strip).size(), 4u * 41 - 1);
}

TEST(PathFinder, CorridorWalksEndAtForksRoomsAndOnRings) {
  TestRun run;
  run.Floor({"...#######", ".@.+a,b###", "...###,###", "#####,c,##", "##########", "#d,,######",
             "#,#,######", "#,,,######"});
  const POINT a = run.At('a'), b = run.At('b'), c = run.At('c');
  const Cells toFork = {a + EAST, b, b + SOUTH, c};
  EXPECT_EQ(PathFinder::FindOneWay2(a, EAST), toFork);
  // Northeast of a only the east side is open, and the walk takes it. Southwest of b, tried below,
  // both sides are open, and the result is empty.
  EXPECT_EQ(PathFinder::FindOneWay2(a, NORTHEAST), toFork);
  EXPECT_EQ(PathFinder::FindOneWay(a, EAST, run.map.StepOnewayable()), toFork);
  EXPECT_THAT(PathFinder::FindOneWay2(a, WEST), ElementsAre(a + WEST));
  EXPECT_THAT(PathFinder::FindOneWay2(b, SOUTHWEST), IsEmpty());
  // The ring has 8 cells and no fork, so the walk would never end; it is cut off at the number of
  // cells in the grid, 357 rounds.
  EXPECT_EQ(PathFinder::FindOneWay2(run.At('d'), EAST).size(), 42u * 68);
}

TEST(PathFinder, LinesSquaresAndTheNearestCell) {
  TestRun run;
  run.Floor({"@.a..", "..b.."});
  const POINT a = run.At('a');
  run.PutEnemy(a);
  const auto line = [&](int distance, bool withStop) {
    return PathFinder::FindStraightForStepThrowableNow(run.At('@'), EAST, distance, withStop);
  };
  EXPECT_THAT(line(9, false), ElementsAre(a + WEST));
  EXPECT_THAT(line(9, true), ElementsAre(a + WEST, a));
  EXPECT_THAT(line(0, true), IsEmpty());

  const auto isFree = run.map.FloorIsMovableNow(WALKFLY::WALK);
  EXPECT_THAT(PathFinder::FindAround(a, 1, false, isFree),
              ElementsAre(a + WEST, a + SOUTHWEST, a + SOUTH, a + EAST, a + SOUTHEAST));
  EXPECT_EQ(PathFinder::FindNearest(a, 3, true, isFree), a + EAST);  // away from the player
  // With no free cell in reach the centre itself comes back, so the result alone does not prove
  // that the cell is free.
  EXPECT_EQ(PathFinder::FindNearest({30, 30}, 3, true, isFree), POINT(30, 30));
}

TEST(DistanceField, EachGeneratorHasItsOwnReach) {
  TestRun run;
  run.Floor({"@.~.a####", "..~..+b,c", "..d..####"});
  const POINT origin = run.At('@');
  using Field = MapDistanceDistribution;
  const struct {
    void (Field::*generate)(int, int, int);
    int distance;
    // A value is the number of steps plus one, and 0 means not reached: a is 4 steps away, round
    // the water by way of d, and has 5. In the room walk, distance 0 stays inside the room, while
    // 6 also leads out to b at 6 steps but not to c at 8.
    std::vector<int> values;  // on a, b, c, d
  } cases[] = {
      {&Field::GenerateDistance, 99, {5, 7, 9, 3}},
      {&Field::GenerateDistanceFloor, 2, {0, 0, 0, 3}},
      {&Field::GenerateInRoomDistanceForWalk, 0, {5, 0, 0, 3}},
      {&Field::GenerateInRoomDistanceForWalk, 6, {5, 7, 0, 3}},
      {&Field::GenerateInRoomDistanceForFly, 99, {5, 0, 0, 3}},
      {&Field::GenerateInRoomDistanceForRay, 3, {0, 0, 0, 3}},
  };
  Field field;
  for (const auto& test : cases) {
    field.Reset();
    (field.*test.generate)(origin.x, origin.y, test.distance);
    std::vector<int> values;
    for (const char mark : {'a', 'b', 'c', 'd'}) values.push_back(field.valueArray[run.At(mark)]);
    EXPECT_EQ(values, test.values) << "case " << &test - cases;
  }

  // Without a reset the smaller value stays.
  const POINT c = run.At('c');
  field.Reset();
  field.GenerateDistance(origin.x, origin.y, 1);
  field.GenerateDistance(c.x, c.y, 1);
  EXPECT_THAT(field.NearSort(),
              ElementsAre(origin, c, origin + EAST, origin + SOUTH, origin + SOUTHEAST, c + WEST));
}

// The search without its short cuts: both lists are looked through for every step.
Cells PlainRoute(const Grid& grid, POINT start, POINT end, int limit) {
  Algorithm::AStar::PriorityQueue<PathFinderNode, Algorithm::AStar::ComparePFNode> open;
  std::vector<PathFinderNode> closed;
  open.Push({start.x, start.y, 0, 2, 2, start.x, start.y});
  while (open.Count() > 0) {
    const PathFinderNode node = open.Pop();
    if (node.Cell() == end) {
      Cells route = {end};
      POINT before(node.PX, node.PY);
      // A cell can be closed more than once, so the list is read from the back to meet its latest
      // entry first. The exchange puts the cell into the route and moves on to its parent.
      for (auto old = closed.rbegin(); old != closed.rend(); ++old) {
        if (old->Cell() != before) continue;
        route.insert(route.begin(), std::exchange(before, {old->PX, old->PY}));
      }
      return route;
    }
    if (std::ssize(closed) > limit) break;
    for (const DIRECTION way :
         {NORTH, EAST, SOUTH, WEST, NORTHEAST, SOUTHEAST, SOUTHWEST, NORTHWEST}) {
      const POINT next = node.Cell() + way;
      const int cost = node.C + grid[next].cost * (next.x != node.X && next.y != node.Y ? 2 : 1);
      const auto isCheaperIn = [&](const std::vector<PathFinderNode>& nodes) {
        const auto first = std::ranges::find(nodes, next, &PathFinderNode::Cell);
        return first != nodes.end() && first->C <= cost;
      };
      // An unchanged cost means that the cell costs 0, which marks it as closed to the search.
      if (cost == node.C || isCheaperIn(open.Items()) || isCheaperIn(closed)) continue;
      // This estimate can exceed the real cost, for instance where cells cost 1, so the route
      // found need not be the cheapest. It depends on the order of the steps, which therefore has
      // to match that of the real finder.
      const auto left = float(2 * (std::abs(next.x - end.x) + std::abs(next.y - end.y)));
      open.Push({next.x, next.y, cost, float(cost) + left, left, node.X, node.Y});
    }
    closed.push_back(node);
  }
  return {};
}

TEST(AStar, FindsTheRoutesOfThePlainSearch) {
  Random::RandomXS random(1, 0);
  Algorithm::AStar::PathFinder finder;
  int found = 0;
  for (int round = 0; round < 40; ++round) {
    Grid grid;
    ForEachCell({0, 0}, {9, 9}, [&](POINT cell) { grid[cell] = {255, random.RangeInt(0, 6)}; });
    const int limit = round % 2 == 0 ? 25 : 1000;
    Cells cells;
    if (const auto* route = finder.FindPath(grid, {0, 1}, {9, 8}, true, limit)) {
      for (const PathFinderNode& node : *route) cells.push_back(node.Cell());
      ++found;
    }
    EXPECT_EQ(cells, PlainRoute(grid, {0, 1}, {9, 8}, limit)) << "round " << round;
  }
  // Makes sure that the rounds compared both kinds of result, routes and failures; the limit of 25
  // in even rounds helps to bring about the latter.
  EXPECT_THAT(found, testing::AllOf(testing::Gt(10), testing::Lt(40)));
}

TEST(AStar, EqualItemsLeaveTheHeapInOneOrder) {
  using Item = std::pair<int, char>;
  struct ByKey {
    bool operator()(const Item& a, const Item& b) const { return a.first < b.first; }
  };
  Algorithm::AStar::PriorityQueue<Item, ByKey> heap;
  for (const Item& item : {Item{2, 'a'}, {1, 'b'}, {2, 'c'}, {1, 'd'}, {2, 'e'}}) heap.Push(item);
  std::string order;
  while (heap.Count() > 0) order += heap.Pop().second;
  EXPECT_EQ(order, "bdace");

  for (const Item& item : {Item{1, 'a'}, {2, 'b'}, {3, 'c'}}) heap.Push(item);
  // Set replaces by position in the heap and has to restore the order both ways: a worse item
  // sinks from the top, a better one rises to it.
  heap.Set(0, {4, 'd'});
  EXPECT_EQ(heap.Peek().second, 'b');
  heap.Set(2, {0, 'e'});
  EXPECT_EQ(heap.Peek().second, 'e');
}

}  // namespace
}  // namespace RogueLib
