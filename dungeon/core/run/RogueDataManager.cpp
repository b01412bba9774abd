#include "dungeon/core/run/RogueDataManager.h"

namespace RogueLib {

Random::RandomXS RogueDataManager::randLib{0};

Random::RandomXS& RogueDataManager::InitializeRandom(int seed, int count) {
  randLib = Random::RandomXS(seed, count);
  return randLib;
}

}  // namespace RogueLib
