#pragma once

// What a run through the tower carries from one stage to the next. The run's record keeps it, and
// the game server gets it with each result.

#include <cstdint>
#include <string>
#include <vector>

#include "foundation/json/Members.h"

namespace RoguePVP {

// One of the player's own vorns. But for `Hp`, 0 leaves a value as the vorn has it.
struct VornStatusData {
  int64_t Id = 0;
  int32_t MaxHp = 0;
  int32_t Hp = 0;
  int32_t Exp = 0;
  int32_t Attack = 0;
  int32_t Defense = 0;
  JSON_MEMBERS(VornStatusData, Id, MaxHp, Hp, Exp, Attack, Defense)

  std::string ToString() const;
};

struct FriendVornStatsData {
  int64_t Id = 0;
  JSON_MEMBERS(FriendVornStatsData, Id)

  std::string ToString() const;
};

// The owner of a split boss, which keeps its wounds. With `Hp` 0 it starts unhurt.
struct BossStatusData {
  int64_t Id = 0;  // its enemy row
  int32_t Hp = 0;
  int32_t MaxHp = 0;
  JSON_MEMBERS(BossStatusData, Id, Hp, MaxHp)

  std::string ToString() const;
};

struct TowerStatuses {
  std::vector<VornStatusData> VornStatuses;
  std::vector<FriendVornStatsData> FriendVornStatuses;
  std::vector<BossStatusData> BossStatuses;
  JSON_MEMBERS(TowerStatuses, VornStatuses, FriendVornStatuses, BossStatuses)

  std::string ToString() const;

  static void Register();
};

}  // namespace RoguePVP
