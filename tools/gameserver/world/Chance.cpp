/*
 * Draws random numbers and choices, all of them through Between.
 */
#include "tools/gameserver/world/Chance.h"

#include <numeric>

#include "engine/system/Error.h"

namespace gameserver {

int32_t Chance::Between(int32_t first, int32_t last) {
  if (last <= first) return first;
  return int32_t(first + int64_t(bits_() % uint64_t(int64_t(last) - first + 1)));
}

bool Chance::Share(float chance) {
  constexpr int32_t kSteps = 1'000'000;
  return float(Between(0, kSteps - 1)) < chance * kSteps;
}

size_t Chance::ByWeight(std::span<const int32_t> weights) {
  // Weights 5, 0, 3 draw from 1 to 8. A 6 leaves 1, 1, then -2, so index 2 wins. A weight of 0 is
  // never chosen.
  int32_t rest = Between(1, std::accumulate(weights.begin(), weights.end(), 0));
  for (size_t i = 0; i < weights.size(); ++i) {
    rest -= weights[i];
    if (rest <= 0) return i;
  }
  throw engine::Error("A list of the server has nothing to draw");
}

}  // namespace gameserver
