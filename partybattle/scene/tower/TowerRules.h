#pragma once

#include <cstdint>
#include <vector>

#include "foundation/json/JsonFwd.h"

namespace Master {
class DungeonData;
}
namespace RoguePVP {
class Party;
}
class SoloDuelHistory;

// What follows from the tables of a tower, without a screen or a server.
class TowerRules {
 public:
  // 0 behind the last stage. Throws when there is no such stage, or what follows it is no number.
  static int32_t StageAfter(int32_t stageId);
  // The place of a stage in its dungeon, from 1; one more than there are when it is none of them.
  static int StageNumber(const Master::DungeonData& dungeon, int32_t stageId);

  // The places in `missions` of those that a cleared run has achieved.
  static std::vector<int32_t> AchievedMissions(const Json& missions, const RoguePVP::Party& party,
                                               const SoloDuelHistory& run);
};
