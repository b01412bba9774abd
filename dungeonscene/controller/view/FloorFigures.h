#pragma once

#include <array>
#include <vector>

namespace RogueLib {
class EnemyClass;
}

// The numbers of the figures that a floor shows. Figure 1 stands in for a number that is none.
class FloorFigures {
 public:
  static int Checked(int figureNo);
  static int OfRow(int enemyId);
  static int ShownId(const RogueLib::EnemyClass& enemy);  // the row of its disguise, or its own

  // Of the living enemies, of those that may come, and of the player's vorns.
  static std::array<std::vector<int>, 3> Needed();
};
