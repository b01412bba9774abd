/*
 * Times single turns in real runs and in a crowded room. The benchmarks choose or build a
 * situation first and then let TurnTimes carry out one order under its own clock, which is why
 * they are registered with UseManualTime. TurnTimes keeps all times and reports median and 99th
 * percentile when it goes out of scope.
 */
#include <algorithm>
#include <chrono>
#include <vector>

#include <benchmark/benchmark.h>

#include "../BenchContent.h"
#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

// Times what the rules do, without what the bot thinks in between.
class TurnTimes {
 public:
  explicit TurnTimes(benchmark::State& state) : state_(state) {}

  ~TurnTimes() {
    std::ranges::sort(times_);
    // Sorting makes the places meaningful: of 5,000 times, index 2,500 is the median and 4,950 the
    // 99th percentile. At least one time must have been measured.
    state_.counters["median_us"] = times_[times_.size() / 2] * 1e6;
    state_.counters["p99_us"] = times_[times_.size() * 99 / 100] * 1e6;
  }

  void Measure(const Order& order, TestRun& run) {
    const auto start = std::chrono::steady_clock::now();
    order.CarryOut(run);
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    state_.SetIterationTime(times_.emplace_back(time.count()));
    // The commands are taken after the clock has been read, so this isn't part of the turn's time.
    run.TakeCommands();
  }

 private:
  benchmark::State& state_;
  std::vector<double> times_;
};

// A whole turn on the sample floors: under 100 µs at the median.
void TurnInDungeon(benchmark::State& state) {
  UseBenchContent();
  TestRun run;
  TurnTimes times(state);
  // Makes the first call of nextTurn enter a dungeon, just as after a cleared one.
  run.state = TestRun::State::Cleared;
  CarefulBot bot(1);
  int seed = 0;
  const auto nextTurn = [&] {
    while (true) {
      if (run.state == TestRun::State::Cleared) {
        TestContent::SetRandomParty(++seed, 99);
        run.Enter(static_cast<int>(state.range(0)), seed);
      }
      const Order order = bot.Choose(run);
      // Leaving a floor isn't an ordinary turn: such orders are carried out here, untimed, and the
      // bot chooses again.
      if (order.kind != Order::Kind::Leave) return order;
      order.CarryOut(run);
    }
  };
  for (auto _ : state) times.Measure(nextTurn(), run);
}
BENCHMARK(TurnInDungeon)
    ->Arg(1)
    ->Arg(2)
    ->Arg(3)
    ->Arg(4)
    ->Arg(7)
    ->UseManualTime()
    ->Iterations(5000)
    ->Unit(benchmark::kMicrosecond);

// Thirty awake enemies that close in on the player in one open room: under 1 ms.
void TurnInACrowd(benchmark::State& state) {
  constexpr int kTurnsOfOneRush = 15;
  UseBenchContent();
  TestRun run;
  TurnTimes times(state);
  const auto row = run.content->NewEnemy();
  int turns = 0;
  for (auto _ : state) {
    // A new room every 15 turns, before the crowd has long stood around the player: 1,500
    // iterations make 100 rushes.
    if (turns++ % kTurnsOfOneRush == 0) {
      run.OpenRoom(25, 25, turns);
      // Two rows of 15, nine cells off on either side: i = 0 gives (-7, -9) and i = 29 gives (7,
      // 9).
      for (int i = 0; i < 30; ++i) run.PutEnemy(run.Near(i % 15 - 7, i < 15 ? -9 : 9), row);
    }
    // Filled up before each turn, so that the damage of a rush doesn't add up to a defeat.
    run.player.hitPoint = run.player.maxHitPoint;
    times.Measure({Order::Kind::Wait}, run);
  }
}
BENCHMARK(TurnInACrowd)->UseManualTime()->Iterations(1500)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace RogueLib
