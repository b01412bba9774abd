#pragma once

// The chips of a place, from a block "tiles". Grounds and props are models. The 46 shapes of walls
// and of banks are cut from two patterns, the top and the face of a wall, so none is drawn by hand.

#include "Atlas.h"
#include "Model.h"

namespace Figures {

class TileSet {
 public:
  static constexpr int kChip = 100;
  // The chip of a wall or a bank is one of these and the number of its shape, 2 to 47.
  static constexpr int kBanks = 48, kWalls = 100;
  static constexpr int kChips = 147;

  // Which neighbours are open ground, by the letters of a shape's name.
  static int ShapeOf(bool (&open)[3][3]);

  TileSet(const Block& block, Library& library);

  const Picture& Chip(int number) const { return atlas_.sprites[number - 1].picture; }
  // Writes the texture, and the list that all tile sets share. Returns the paths.
  std::vector<std::string> Save() const;
  Picture SampleFloor() const;

 private:
  struct Pattern;

  void Read(const Block& block, int depth);
  void ReadWalls(Words& words);
  void ReadBanks(Words& words);
  Picture& ChipAt(Words& words) { return atlas_.sprites[words.Count(kChips) - 1].picture; }
  std::vector<Shape> ShapesOf(Words& words) const;
  Pattern PatternOf(const Block& piece) const;

  Library& library_;
  std::string name_;
  Model blank_;  // with the set's colours
  float contrast_ = 1;
  Atlas atlas_;
};

}  // namespace Figures
