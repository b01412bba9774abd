#pragma once

// The general source of chance, for what need not repeat: display, tips, the choice of a seed. It
// never touches the seeded generator of a run.

#include <array>
#include <cstdint>

namespace engine {

class GeneralRandom {
 public:
  static int32_t Range(int32_t first,
                       int32_t end);            // first to end - 1; first when there is no more
  static float Range(float first, float last);  // both possible
  static float Value();                         // 0 to 1, both possible
  static std::array<float, 3> InsideUnitSphere();

  // All 32 bits of it, and nobody can foresee them from what came before: for ids and keys.
  static uint32_t Secret();

  static void SetSeed(uint64_t seed);  // tests: from now on all of these repeat
};

}  // namespace engine
