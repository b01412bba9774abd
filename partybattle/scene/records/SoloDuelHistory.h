#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "account/FriendInfo.h"
#include "account/MonsterVorn.h"
#include "account/Records.h"
#include "foundation/collections/RecordCache.h"
#include "foundation/json/Members.h"
#include "partybattle/battle/tower/TowerStatuses.h"

// The game's copy of one run through the tower. It is changed in place from stage to stage, and
// goes back to the server piece by piece.
class SoloDuelHistory : public RecordCacheItem {
 public:
  using VornStatusData = RoguePVP::VornStatusData;
  using FriendVornStatsData = RoguePVP::FriendVornStatsData;
  using BossStatusData = RoguePVP::BossStatusData;

  struct UseItemData {
    int32_t StackItemId = 0;
    int32_t StackItemNum = 0;
    JSON_MEMBERS(UseItemData, StackItemId, StackItemNum)

    std::string ToString() const;
  };

  struct StatsInfoData {
    int32_t MaxBrave = 0;
    int32_t CountSkillFinished = 0;
    int32_t CountUseAssistSkill = 0;
    int32_t CountKilledBoss = 0;
    int32_t CountUsedItems = 0;
    int32_t CountUsedContinue = 0;
    JSON_MEMBERS(StatsInfoData, MaxBrave, CountSkillFinished, CountUseAssistSkill, CountKilledBoss,
                 CountUsedItems, CountUsedContinue)
  };

  enum class State : int32_t { Fighting = 0, Lost = 1, Won = 2 };  // Won: its last stage

  static RecordCache<SoloDuelHistory> Cache;

  int64_t Id = 0;
  int32_t DungeonId = 0;
  int32_t StageId = 0;  // now to be played; 0 is the first of the dungeon
  int32_t StageNum = 0;
  std::string Seed;  // not used: each stage draws its own
  int32_t OverkillScore = 0;
  int32_t AssistGauge = 0;     // 0 to 1200
  DateTime RecoveryDate;       // when a wounded boss is whole again
  Records<MonsterVorn> Vorns;  // none in an empty slot
  std::vector<VornStatusData> VornStatuses;
  std::shared_ptr<Master::FriendInfo> Friend;
  Records<MonsterVorn> FriendVorns;
  std::vector<FriendVornStatsData> FriendVornStatuses;
  std::vector<BossStatusData> BossStatuses;
  StatsInfoData StatsInfo;  // a null reads as nothing counted

  // Of a run that is taken up again.
  State Progress = State::Fighting;
  std::vector<UseItemData> UsedItems;  // before the present stage
  bool HasRested = false;              // before it, so that nobody recovers again

  JSON_MEMBERS(SoloDuelHistory, Id, DungeonId, StageId, StageNum, Seed, OverkillScore, AssistGauge,
               RecoveryDate, Vorns, VornStatuses, Friend, FriendVorns, FriendVornStatuses,
               BossStatuses, StatsInfo, Progress, UsedItems, HasRested)

  int64_t GetId() const override { return Id; }

  // Raises a score or a count, which stops at the largest number.
  static void Raise(int32_t& count, int64_t by = 1);

  static void Register();
};
