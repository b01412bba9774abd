// The work of the whole game, without drawing, from the title to a home that takes touches, and
// from there to the first floor. The server answers at once, and its share is not counted. Every
// frame of the waits on the way is, so the figures are an upper bound.

#include <benchmark/benchmark.h>

#include "Visitor.h"

namespace {

// One visit, as a player has it after starting the game: nothing is in the caches yet.
void TitleToHomeToFirstFloor(benchmark::State& state) {
  at_home::Visitor visitor;
  // The very first start downloads the rest of the content behind the title.
  for (int frame = 0; frame < 1800; ++frame) engine::Frame::Run(at_home::kFrame);
  for (auto _ : state) {
    const double toHome = visitor.ToHome();
    const double toFloor = visitor.ToFirstFloor();
    state.counters["title_to_home_ms"] = 1000 * toHome;
    state.counters["home_to_floor_ms"] = 1000 * toFloor;
    state.SetIterationTime(toHome + toFloor);
  }
}
BENCHMARK(TitleToHomeToFirstFloor)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
