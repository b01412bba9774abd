#pragma once

// The shapes of walls. Which one a wall cell has follows from its eight neighbours: in the names,
// L_ is a side and P_ a corner at which the neighbour is open ground, of left, right, top and
// bottom. A tile set has a picture for each.

#include <array>
#include <cstdint>

namespace RogueLib::MAP::Generator {

enum class MAPCHIP : int16_t {
  NONE,
  ALL,  // no cell has this one
  L_LRTB,
  P_LTRTLBRB,
  P_LT,
  P_RT,
  P_LB,
  P_RB,
  P_LTRT,
  P_LBRB,
  P_LTLB,
  P_RTRB,
  P_LTRB,
  P_RTLB,
  P_LTRTLB,
  P_LTLBRB,
  P_RTLBRB,
  P_LTRTRB,
  P_LT_L_R,
  P_LT_L_B,
  P_RT_L_L,
  P_RT_L_B,
  P_LB_L_T,
  P_LB_L_R,
  P_RB_L_T,
  P_RB_L_L,
  P_LT_L_RB,
  P_LB_L_RT,
  P_RB_L_LT,
  P_RT_L_LB,
  P_LTRT_L_B,
  P_LTLB_L_R,
  P_LBRB_L_T,
  P_RTRB_L_L,
  L_T,
  L_L,
  L_B,
  L_R,
  L_RT,
  L_LT,
  L_LB,
  L_RB,
  L_TB,
  L_LR,
  L_LRT,
  L_LTB,
  L_LRB,
  L_RTB
};

class MapChipTableData {
 public:
  // The neighbours, x and y, in the order in which they make a key: each shifts in one bit, set for
  // open ground.
  static constexpr int AreaDiff[8][2] = {{-1, -1}, {0, -1}, {1, -1}, {-1, 0},
                                         {1, 0},   {-1, 1}, {0, 1},  {1, 1}};
  static const std::array<MAPCHIP, 256> ChipTable;  // by key

  // `isOpen(dx, dy)` tells whether that neighbour is open ground.
  template <class IsOpen>
  static MAPCHIP ShapeOf(IsOpen isOpen) {
    unsigned key = 0;
    for (const auto& [dx, dy] : AreaDiff) key = key * 2 + (isOpen(dx, dy) ? 1 : 0);
    return ChipTable[key];
  }
};

}  // namespace RogueLib::MAP::Generator
