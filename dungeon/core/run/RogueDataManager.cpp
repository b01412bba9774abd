#include "dungeon/core/run/RogueDataManager.h"

#include "engine/object/Registry.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib {

Random::RandomXS RogueDataManager::randLib{0};

RogueDataManager& RogueDataManager::Instance() {
  static RogueDataManager instance;
  return instance;
}

Random::RandomXS& RogueDataManager::InitializeRandom(int seed, int count) {
  // The generator finds its place by drawing again. A hundred hours on one floor stay below this.
  constexpr int kMostDraws = 100'000'000;
  if (count > kMostDraws) throw engine::Error("The number of draws is out of range");
  randLib = Random::RandomXS(seed, count);
  return randLib;
}

namespace {

// Every call counts as a draw, also when it leaves no choice.
int Rand(int max) {
  Random::RandomXS& random = RogueDataManager::Random();
  if (max == 1) random.NextUInt32();
  return random.RangeInt(0, max);
}

}  // namespace

void RogueDataManager::Register() {
  engine::Registry::Class<RogueDataManager>("RogueLib.RogueDataManager")
      .ForScripts()
      .Property<&RogueDataManager::Instance>("Instance")
      .Property<&RogueDataManager::Random>("Random")
      .Operations<&RogueDataManager::InitializeRandom>();
  ScriptMachine::Services().Operations<&Rand>();
}

}  // namespace RogueLib
