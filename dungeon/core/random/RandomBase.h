#pragma once

// The generators from which floors, runs and battles are rebuilt years later, from a seed and the
// number of draws made. How many draws each operation takes, and when it takes none, is part of its
// result. A draw is a statement: two of them never stand in one expression.

#include <algorithm>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace RogueLib::Random {

class RandomBase {
 public:
  virtual ~RandomBase() = default;

  int Seed() const { return baseSeed; }
  int Counter() const { return baseCounter; }  // draws since the seed

  virtual uint32_t NextUInt32() = 0;  // one draw

  // From the smaller bound up to, but without, the larger one. No draw when that leaves one value.
  // Ranges below zero are uneven: results are cut toward zero.
  int RangeInt(int min, int max) {
    const int low = std::min(min, max);
    const int high = std::max(min, max);
    if (int64_t{low} + 1 >= high) return low;
    return Scaled(low, high - low);
  }

  // Chances in percent. At 0 and below and at 100 and above there is no draw. Fractions of a
  // percent count as a whole one.
  bool Probability(int rate);
  bool Probability(float rate);

  // The index of a weighted lot; callers pass the sum of the weights. Always takes a draw, and
  // favours the first entry by one. The size of the list means "nothing": test for it before
  // indexing.
  int ListLots(std::span<const int> weights, int sum);

  // One of the entries from `start` on, which must exist. No draw when one is left.
  template <class T>
  const T& Lots(const std::vector<T>& list, int start = 0) {
    return list[LotIndex(static_cast<int>(list.size()), start)];
  }

  // The same from all entries, and the list loses the one that is drawn.
  template <class T>
  T TakeLot(std::vector<T>& list) {
    const auto drawn = list.begin() + LotIndex(static_cast<int>(list.size()), 0);
    T lot = std::move(*drawn);
    list.erase(drawn);
    return lot;
  }

  std::string ToString() const;

 protected:
  explicit RandomBase(int seed) : baseSeed(seed) {}
  void Replay(int count);

  int baseSeed;
  int baseCounter = 0;

 private:
  int LotIndex(int size, int start);

  // One draw, spread over `width` values from `least` on and cut toward zero.
  int Scaled(double least, double width) {
    const double unit = NextUInt32() * 0x1p-32;
    return static_cast<int>(static_cast<int64_t>(least + width * unit));
  }
};

}  // namespace RogueLib::Random
