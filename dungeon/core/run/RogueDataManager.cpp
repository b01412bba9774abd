#include "dungeon/core/run/RogueDataManager.h"

#include "engine/object/Registry.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib {

Random::RandomXS RogueDataManager::randLib{0};

Random::RandomXS& RogueDataManager::InitializeRandom(int seed, int count) {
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

// The draws are made anew, one by one.
Random::RandomXS& InitializeForScript(int seed, int count) {
  constexpr int kMostDraws = 10'000'000;
  if (count > kMostDraws) throw engine::Error("too many draws");
  return RogueDataManager::InitializeRandom(seed, count);
}

}  // namespace

void RogueDataManager::Register() {
  engine::Registry::Class<RogueDataManager>("RogueLib.RogueDataManager")
      .ForScripts()
      .Property<&RogueDataManager::Random>("Random")
      .Operation<&InitializeForScript>("InitializeRandom");
  ScriptMachine::Services().Operation<&Rand>("Rand");
}

}  // namespace RogueLib
