/*
 * Times the services below the game: reading settings, saving preferences, reading translations
 * and adding a line to the log. The input is made up before the timed loops. The file also
 * replaces the global operator new with one that counts, by which ReadSetting checks that reading
 * a setting takes no memory.
 */
#include <cstdlib>
#include <new>

#include <benchmark/benchmark.h>

#include "engine/system/Files.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqHelper.h"
#include "foundation/log/LogBuffer.h"
#include "foundation/store/PlayerPrefs.h"
#include "tests/foundation/TestSecrets.h"

namespace {

// Goes up with each plain new in the whole program, so only the difference between two readings
// says anything.
int64_t allocations = 0;

}  // namespace

// A replacement of operator new must stand outside all namespaces. It takes memory from malloc, so
// the operators below have to give it back with free.
[[gnu::noinline]] void* operator new(size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

using MarloxLib::Qs::PlayerPrefs;

void ReadSetting(benchmark::State& state) {
  std::string settings = "platform=android\n";
  for (int i = 0; i < 1000; ++i) {
    settings += "Game.Bench.Value" + std::to_string(i) + "=1\n";
  }
  Configure::Parse(settings + "Game.Bench.Attack.Android=1.5\nGame.Bench.Attack=1");
  const int64_t before = allocations;
  // Checked before the timed loop, where only these hundred reads lie between the two readings of
  // the counter.
  for (int i = 0; i < 100; ++i) benchmark::DoNotOptimize(Configure::Get("Game.Bench.Attack"));
  if (allocations != before) state.SkipWithError("reading a setting takes memory");
  for (auto _ : state) benchmark::DoNotOptimize(Configure::Get("Game.Bench.Attack"));
}
BENCHMARK(ReadSetting);

void ReadNumberSetting(benchmark::State& state) {
  Configure::Parse("Game.Bench.Rate=1.25");
  for (auto _ : state) benchmark::DoNotOptimize(Configure::GetFloat("Game.Bench.Rate", 1));
}
BENCHMARK(ReadNumberSetting);

// In memory, it shows what the game itself takes; the rest is the disk.
void FlushPreferences(benchmark::State& state) {
  UseTestSecrets();
  // On Linux /dev/shm is a file system in memory. Argument 1 chooses it, 0 the folder under /tmp.
  const engine::Path folder =
      state.range(0) ? "/dev/shm/foundation-bench" : "/tmp/foundation-bench";
  engine::Files::SetFolders(folder, folder, engine::Files::ProgramFolder());
  for (int i = 0; i < 500; ++i) {
    PlayerPrefs::SetString("Bench.Preference" + std::to_string(i), std::string(40, 'x'));
  }
  for (auto _ : state) PlayerPrefs::Flush();
  // Removes the files once the timing is over, so the next round begins with an empty folder.
  engine::Files::Delete(folder);
}
BENCHMARK(FlushPreferences)->ArgName("in memory")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);

void ReadTranslations(benchmark::State& state) {
  std::string file = "{";
  for (int i = 0; i < state.range(0); ++i) {
    const std::string text = "Message number " + std::to_string(i);
    // Each text is its own key: the first entry is "Message number 0":{"en":"Message number 0"}.
    // The comma goes before all entries but the first, so the JSON has none at its end.
    file += (i ? ",\"" : "\"") + text + R"(":{"en":")" + text + "\"}";
  }
  file += "}";
  for (auto _ : state) benchmark::DoNotOptimize(pqHelper::Json2StringTable(file, "en"));
}
BENCHMARK(ReadTranslations)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);

void AddLogLine(benchmark::State& state) {
  MarloxLib::LogBuffer buffer;
  buffer.reset(101);
  for (auto _ : state) buffer.add("The slime takes 12 points of damage and falls asleep");
}
BENCHMARK(AddLogLine);

}  // namespace
