#pragma once

#include <cstdint>
#include <vector>

#include "foundation/collections/OrderedMap.h"

// The chips of a tile set, by layer. The random table has, for a chip, the chip itself and then
// those that may stand in its place.
struct ChipLists {
  std::vector<int32_t> mapChipNoDataList;
  std::vector<int32_t> baseChipNoDataList;
  std::vector<int32_t> backChipNoDataList;
  std::vector<int32_t> backfrontChipNoDataList;
  std::vector<int32_t> frontChipNoDataList;
  OrderedMap<int32_t, std::vector<int32_t>> randomChipNoDataDict;
};

// The frames of moving chips. The floor map fills them from the stage's row of animations.
struct ChipAnimations {
  OrderedMap<int32_t, std::vector<int32_t>> animationChipDataDict;
};
