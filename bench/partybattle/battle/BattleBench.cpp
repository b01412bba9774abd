#include <benchmark/benchmark.h>

#include "tests/partybattle/battle/support/TestBattle.h"

using namespace RogueLib;

namespace {

// Five of the game's vorns against five, who outlast all 30 turns; with the set-up under 16 ms.
void FullBattle(benchmark::State& state) {
  TestBattle battle;
  for (int side = 0; side < 2; ++side) {
    for (const int cardId : {15051, 15052, 15053, 15054, 15055}) {
      battle.match.parties[side].emplace_back(TestContent::Vorn(cardId, 50))->Hp = 1000000;
    }
  }
  for (auto _ : state) {
    ++battle.match.seed;
    battle.SetUp();
    battle.engine.FightOut();
    if (battle.engine.rule->nowTurn != 30) state.SkipWithError("The battle ended early");
  }
}
BENCHMARK(FullBattle)->Unit(benchmark::kMillisecond);

}  // namespace
