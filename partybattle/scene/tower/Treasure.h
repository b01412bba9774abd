#pragma once

// What a run through the tower earns. The script "CalculateTreasurePoint" gives it points, and the
// server makes a better box of each hundred.

#include <cstdint>
#include <string>
#include <vector>

#include "account/PresentCommand2.h"
#include "account/UserRecords.h"
#include "engine/object/Value.h"
#include "foundation/json/Members.h"

struct TreasureBonus {
  std::string Name;
  int32_t Point = 0;
  JSON_MEMBERS(TreasureBonus, Name, Point)

  // Those among the values of a script's table; none for whatever else it is.
  static std::vector<TreasureBonus> AllIn(const engine::Value& table);
  static int32_t Total(const std::vector<TreasureBonus>& bonuses);
};

struct TreasureBox {
  bool IsChange = false;  // a better one, which opens after the others
  std::string BoxSprite;
  PresentCommand2 Action;
  JSON_MEMBERS(TreasureBox, IsChange, BoxSprite, Action)
};

struct SoloDuelClearResult {
  std::vector<TreasureBox> TreasureBoxes;  // eight of the player, then one for each friend's vorn
  std::vector<UserRecords::PresentCommandResult> TreasureResults;
  JSON_MEMBERS(SoloDuelClearResult, TreasureBoxes, TreasureResults)
};
