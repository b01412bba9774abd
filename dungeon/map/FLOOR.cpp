/*
 * Picks a cell's chip field by layer, and turns cells back into walls.
 */
#include "dungeon/map/FLOOR.h"

namespace RogueLib::MAP {

int& FLOOR::Chip(ChipLayer layer) {
  // Indexed by ChipLayer's number, so the order must match.
  static constexpr int FLOOR::*kChips[] = {&FLOOR::baseMapChipId, &FLOOR::backMapChipId,
                                           &FLOOR::backFrontMapChipId, &FLOOR::frontMapChipId};
  return this->*kChips[static_cast<int>(layer)];
}

void FLOOR::Reset() {
  *this = {};
  floorBit = TYPE::WALL;
  isTeleportBit = 1;
}

}  // namespace RogueLib::MAP
