#include <benchmark/benchmark.h>

#include "../BenchContent.h"
#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

void PlayAWhile(TestRun& run) {
  TestContent::SetRandomParty(1, 99);
  run.Enter(3, 1);
  CarefulBot bot(1);
  for (int orders = 0; orders < 100; ++orders) bot.Choose(run).CarryOut(run);
}

// Without cipher and disk: under 3 ms.
void WriteARun(benchmark::State& state) {
  UseBenchContent();
  TestRun run;
  PlayAWhile(run);
  for (auto _ : state) benchmark::DoNotOptimize(LoadSaveManager::WriteStream());
}
BENCHMARK(WriteARun)->Unit(benchmark::kMillisecond);

// Reading the record and putting the run in place: under 3 ms.
void RebuildARun(benchmark::State& state) {
  UseBenchContent();
  TestRun run;
  PlayAWhile(run);
  const std::string record = LoadSaveManager::WriteStream();
  for (auto _ : state) {
    if (!run.saves.LoadRecord(record)) state.SkipWithError("The record is refused");
  }
}
BENCHMARK(RebuildARun)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace RogueLib
