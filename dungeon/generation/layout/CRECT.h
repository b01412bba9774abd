#pragma once

#include <algorithm>

#include "dungeon/generation/layout/Side.h"

namespace RogueLib::MAP::Generator {

// The rectangle of a room. A new one is all zero: it collides like the one cell (0, 0).
struct CRECT {
  static constexpr int kGap = 3;  // free cells between two rooms

  int x = 0;  // the north-west cell
  int y = 0;
  int w = 0;
  int h = 0;
  int dx = 0;  // the south-east cell
  int dy = 0;
  int cx = 0;  // the centre
  int cy = 0;

  constexpr CPOINT Origin() const { return {x, y}; }

  constexpr CRECT& setRect(CPOINT origin, int width, int height) {
    return *this = {origin.x,
                    origin.y,
                    width,
                    height,
                    origin.x + width - 1,
                    origin.y + height - 1,
                    origin.x + width / 2,
                    origin.y + height / 2};
  }
  constexpr CRECT& moveDifference(CPOINT offset) { return setRect(Origin() + offset, w, h); }

  // Less than the gap lies between the two.
  constexpr bool isCollision(const CRECT& other) const {
    return x <= other.dx + kGap && other.x - kGap <= dx && y <= other.dy + kGap &&
           other.y - kGap <= dy;
  }

  // With the box between two cells. A line counts with the cells on either side of it.
  constexpr bool isCollision(CPOINT p, CPOINT q) const {
    const int wider = p.x == q.x ? 1 : 0;
    const int higher = p.x != q.x && p.y == q.y ? 1 : 0;
    return x <= std::max(p.x, q.x) + wider && std::min(p.x, q.x) - wider <= dx &&
           y <= std::max(p.y, q.y) + higher && std::min(p.y, q.y) - higher <= dy;
  }

  // The first cell beyond this side, in line with `inside`.
  constexpr CPOINT Outside(CPOINT inside, Side side) const {
    if (IsVertical(side)) return {inside.x, side == kNorth ? y - 1 : dy + 1};
    return {side == kWest ? x - 1 : dx + 1, inside.y};
  }
};

}  // namespace RogueLib::MAP::Generator
