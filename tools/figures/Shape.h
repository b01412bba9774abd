#pragma once

// One round thing of a model, given by how far any point is from its surface.

#include <string>
#include <vector>

#include "Geometry.h"

namespace Figures {

class Words;

struct Shape {
  enum class Kind { Ball, Limb, Box, Drum, Ring, Plate };
  enum class Role { Solid, Cut, Paint };
  enum class Finish { Matt, Flat, Shiny };

  // The shapes that the numbers after the word `kind` describe (a limb has one from each joint to
  // the next), each in its `place`. None if there is no such kind.
  static std::vector<Shape> Read(const std::string& kind, Words& words);

  // Both in the shape's own space. The distance is negative inside.
  float Distance(Vec p) const;
  Box Bounds() const;

  Kind kind = Kind::Ball;
  // Of a drum or a limb, which lie along y: the lower radius, half the height or the whole length,
  // the upper radius. Of a ring: its radius and thickness.
  Vec radii;
  std::vector<Vec> corners;  // of a plate
  float round = 1;           // of edges
  int facets = 0;            // of a drum that is not round

  Transform place;
  Role role = Role::Solid;
  Finish finish = Finish::Matt;
  Vec colour;
  float melt = 0;
  // Shapes that melt into or cut each other are one lump, and follow each other. Of paint, this is
  // the first lump that it colours.
  int lump = 0;

  std::string part;
  int side = 0;                           // 1 on the figure's left, -1 on its right
  std::vector<std::string> when, unless;  // moods
  bool onlyHides = false;                 // is not drawn itself, but covers what is behind it
};

}  // namespace Figures
