#pragma once

#include <algorithm>
#include <string>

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

  // The middle of each side.
  constexpr CPOINT getNorthSide() const { return {cx, y}; }
  constexpr CPOINT getSouthSide() const { return {cx, dy}; }
  constexpr CPOINT getEastSide() const { return {dx, cy}; }
  constexpr CPOINT getWestSide() const { return {x, cy}; }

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
  constexpr CRECT& moveDifference(CPOINT offset) {
    return moveHorizontal(offset.x).moveVertical(offset.y);
  }
  constexpr CRECT& moveDirection(Side side) { return moveDifference(StepTo(side)); }
  constexpr CRECT& moveHorizontal(int east) {
    for (int* column : {&x, &dx, &cx}) *column += east;
    return *this;
  }
  constexpr CRECT& moveVertical(int south) {
    for (int* row : {&y, &dy, &cy}) *row += south;
    return *this;
  }

  // Grows a bounding box, in which `w` and `h` are no sizes but the first column and row beyond it.
  // An `x` or `y` of 0 counts as not yet set.
  constexpr CRECT& CheckSize(int left, int top, int width, int height) {
    if (x == 0 || left < x) x = left;
    if (y == 0 || top < y) y = top;
    w = std::max(w, left + width);
    h = std::max(h, top + height);
    return *this;
  }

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

  std::string ToString() const {
    const auto pair = [](int a, int b) { return std::to_string(a) + "," + std::to_string(b); };
    return "x,y:" + pair(x, y) + " w,h:" + pair(w, h) + " dx,dy:" + pair(dx, dy) +
           " center:" + pair(cx, cy);
  }
};

}  // namespace RogueLib::MAP::Generator
