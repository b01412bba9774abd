#pragma once

#include <cstdint>
#include <random>
#include <span>

namespace gameserver {

// The server's dice. They have nothing to do with the seeded generator of a run, and codes that
// nobody may guess come from elsewhere.
class Chance {
 public:
  explicit Chance(uint64_t seed) : bits_(seed) {}

  int32_t Between(int32_t first, int32_t last);  // both possible
  bool Percent(int32_t chance) { return Between(0, 99) < chance; }
  bool Share(float chance);                           // from 0 to 1
  size_t ByWeight(std::span<const int32_t> weights);  // throws when none is above 0

  template <class List>
  auto OneOf(const List& list) {  // throws for an empty one
    return list.at(size_t(Between(0, int32_t(list.size()) - 1)));
  }

 private:
  std::mt19937_64 bits_;
};

}  // namespace gameserver
