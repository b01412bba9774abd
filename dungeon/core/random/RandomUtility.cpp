#include "dungeon/core/random/RandomUtility.h"

#include "engine/system/Clock.h"

namespace RogueLib::Random {

// Cuts the local clock's ticks down to an int.
int Utility::NewSeed() { return static_cast<int>(engine::Clock::LocalNowTicks()); }

}  // namespace RogueLib::Random
