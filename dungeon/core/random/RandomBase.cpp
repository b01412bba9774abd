/*
 * Turns single draws into chances and lots, and replays draws to reach an earlier state.
 */
#include "dungeon/core/random/RandomBase.h"

#include "engine/system/Error.h"

namespace RogueLib::Random {

bool RandomBase::Probability(int rate) {
  if (rate < 1) return false;
  if (rate > 99) return true;
  // At a rate of 30, the values 0 to 29 out of 0 to 99 succeed.
  return Scaled(0, 100) < rate;
}

bool RandomBase::Probability(float rate) {
  if (!(rate > 0)) return false;
  if (rate >= 100) return true;
  return static_cast<float>(Scaled(0, 100)) < rate;
}

// With weights 3 and 7 and a sum of 10, draws 0 to 3 give index 0 and 4 to 9 give index 1. Without
// the skip, an entry of weight 0 could win a draw of 0.
int RandomBase::ListLots(std::span<const int> weights, int sum) {
  int left = Scaled(0, sum);
  for (size_t i = 0; i < weights.size(); ++i) {
    if (weights[i] == 0) continue;
    left -= weights[i];
    if (left < 1) return static_cast<int>(i);
  }
  return static_cast<int>(weights.size());
}

// An empty list throws here as well, before any draw.
int RandomBase::LotIndex(int size, int start) {
  if (start < 0 || start >= size) throw engine::Error("No lot is left to draw");
  return RangeInt(start, size);
}

void RandomBase::Replay(int count) {
  for (int i = 0; i < count; ++i) NextUInt32();
}

std::string RandomBase::ToString() const {
  return "<color=red><b>[RandomBase: Seed=" + std::to_string(baseSeed) +
         ", Counter=" + std::to_string(baseCounter) + "]</b></color>";
}

}  // namespace RogueLib::Random
