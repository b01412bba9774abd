/*
 * Times single steps of the dungeon's rules: a million random draws, one hit in each direction,
 * and a frame in which the engine waits. The content, the run and the fighters are set up before
 * the timed loops, so that the loops hold little but the call in question. The results go to
 * DoNotOptimize, since the compiler could otherwise drop work that nobody reads.
 */
#include <benchmark/benchmark.h>

#include "../BenchContent.h"
#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "tests/dungeon/core/Fighter.h"
#include "tests/dungeon/support/TestRun.h"

using namespace RogueLib;

namespace {

// Under 3 ms.
void MillionDraws(benchmark::State& state) {
  Random::RandomXS& random = RogueDataManager::InitializeRandom(1, 0);
  for (auto _ : state) {
    // With draws between 0 and 100 the sum stays at or below 100,000,000, which an int holds.
    int sum = 0;
    for (int i = 0; i < 1000000; ++i) sum += random.RangeInt(0, 100);
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(MillionDraws)->Unit(benchmark::kMillisecond);

// One vorn's hit with every factor in play: under 1 µs.
void CompleteHit(benchmark::State& state) {
  UseBenchContent();
  TestRun run;
  VornPower vorn;
  vorn.attack = 300;
  vorn.element = ELEMENT::TYPE::FIRE;
  run.player.braveChainCount = 3;
  run.player.powerUpRateCount = 5;
  EnemyClass enemy;
  MakeFighter(enemy);
  enemy.defense = 200;
  enemy.elementType = ELEMENT::TYPE::TREE;
  for (auto _ : state) {
    benchmark::DoNotOptimize(
        CalculationBattle::CalcDamagePlayerToEnemyByBurstVorn(vorn, enemy, true).Num());
  }
}
BENCHMARK(CompleteHit);

void HitByAnEnemy(benchmark::State& state) {
  UseBenchContent();
  TestRun run;
  EnemyClass enemy;
  MakeFighter(enemy);
  enemy.attack = 200;
  for (auto _ : state) {
    benchmark::DoNotOptimize(CalculationBattle::CalcDamageEnemyToPlayer(enemy, true).Num());
  }
}
BENCHMARK(HitByAnEnemy);

// What a frame costs while the engine waits for the player: under 50 ns.
void IdleUpdate(benchmark::State& state) {
  UseBenchContent();
  TestRun run;
  run.engine.phase = PHASE::PLAYER_ACTION_DECISION;
  run.engine.Pause();
  for (auto _ : state) run.engine.UpdateFrame(true);
}
BENCHMARK(IdleUpdate);

}  // namespace
