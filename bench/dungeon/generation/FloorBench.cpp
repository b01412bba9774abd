/*
 * Times how floors are made and how they are searched. PopulatedFloor creates a new stage in each
 * iteration; the three searches share CrossFloors, which builds a large floor with the clock
 * stopped, finds the cell farthest from the start and passes both to the search it was given.
 */
#include <benchmark/benchmark.h>

#include "dungeon/paths/AStarPathFinder.h"
#include "dungeon/paths/MapDistanceDistribution.h"
#include "tests/dungeon/support/SampleStages.h"

namespace RogueLib {
namespace {

constexpr int kLargeStage = 701;
constexpr int kFloorsToCross = 16;

// The mean over all stages of the content; the aim is 1 ms.
void PopulatedFloor(benchmark::State& state) {
  TestRun run;
  const std::vector<int> stageIds = SampleStageIds();
  run.engine.ResetGame();
  int seed = 0;
  for (auto _ : state) {
    ++seed;
    // The stages take turns, so that the mean covers them evenly: with 10 stages, seed 1 takes
    // index 1 and seed 10 index 0.
    benchmark::DoNotOptimize(
        run.engine.CreateStage({0, stageIds[seed % stageIds.size()], seed, 0}));
  }
}
BENCHMARK(PopulatedFloor)->Unit(benchmark::kMicrosecond);

// From the start to the farthest cell of large floors; the aim is 200 µs.
template <class Search>
void CrossFloors(benchmark::State& state, Search search) {
  TestRun run;
  // One pass counts as 16 iterations, so the reported time is that of one search, and stopping the
  // clock weighs on it only once in 16.
  for (int seed = 1; state.KeepRunningBatch(kFloorsToCross); ++seed) {
    state.PauseTiming();
    BuildStage(run, kLargeStage, seed);
    MapDistanceDistribution field;
    field.GenerateRadially(run.map.startPoint.x, run.map.startPoint.y);
    const POINT farthest = field.NearSort().back();
    state.ResumeTiming();
    for (int i = 0; i < kFloorsToCross; ++i) search(run.map, farthest);
  }
}

void PathAcrossAFloor(benchmark::State& state) {
  const auto budget = static_cast<int>(state.range(0));
  CrossFloors(state, [budget](MapManager& map, POINT end) {
    benchmark::DoNotOptimize(
        map.PathFinder.FindPath(map.startPoint, end, budget, map.StepWalkable()));
  });
}
BENCHMARK(PathAcrossAFloor)->Arg(40)->Arg(100)->Arg(1000)->Unit(benchmark::kMicrosecond);

void RouteAcrossAFloor(benchmark::State& state) {
  Algorithm::AStar::PathFinder finder;
  CrossFloors(state, [&finder](const MapManager& map, POINT end) {
    const auto cells = [&map](int x, int y) {
      return Algorithm::AStar::GridData{map.mapArray(x, y).walkMoveBit, 1};
    };
    benchmark::DoNotOptimize(finder.FindPath(cells, map.startPoint, end, true, 10'000));
  });
}
BENCHMARK(RouteAcrossAFloor)->Unit(benchmark::kMicrosecond);

void DistancesOfAFloor(benchmark::State& state) {
  MapDistanceDistribution field;
  CrossFloors(state, [&field](const MapManager&, POINT origin) {
    // The same field serves all searches, so the distances of the one before have to go first.
    field.Reset();
    field.GenerateRadially(origin.x, origin.y);
  });
}
BENCHMARK(DistancesOfAFloor)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace RogueLib
