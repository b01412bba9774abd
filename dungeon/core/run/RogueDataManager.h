#pragma once

#include "dungeon/core/random/RandomXS.h"

namespace RogueLib {

// Holds the one generator of a run or a party battle. Everything that decides its course draws
// here; what is only shown, and the choice of seeds, draws from engine::GeneralRandom.
class RogueDataManager {
 public:
  static RogueDataManager& Instance();  // for scripts, which may ask it as well as the class
  static Random::RandomXS& Random() { return randLib; }

  // A new sequence that has already made `count` draws: for each floor, battle and restored run.
  static Random::RandomXS& InitializeRandom(int seed, int count);

  static void Register();

 private:
  static Random::RandomXS randLib;
};

}  // namespace RogueLib
