#pragma once

// Duels and runs in the tower, as the server keeps them and as it sends them.

#include <optional>
#include <string>
#include <vector>

#include "account/FriendInfo.h"
#include "account/MonsterVorn.h"
#include "account/Records.h"

namespace gameserver {

using Master::FriendInfo;  // another player or a rival, as one player sees them
using Master::FriendStatus;

struct Duel {
  struct Side {
    int32_t UserId = 0;
    std::string Name;
    int32_t Grade = 0, Point = 0;
    Records<MonsterVorn> Vorns;
    int32_t GradeAfter = 0, PointAfter = 0;
    Records<MonsterVorn> VornsAfter;
    JSON_MEMBERS(Side, UserId, Name, Grade, Point, Vorns, GradeAfter, PointAfter, VornsAfter)
  };
  struct Battle {
    int32_t Version = 1;
    int32_t StageId = 0, MaxTurn = 0;
    std::string Seed;
    bool IsFirstPromote = false;
    std::vector<Side> Users;  // the player, then the rival
    JSON_MEMBERS(Battle, Version, StageId, MaxTurn, Seed, IsFirstPromote, Users)
  };

  int64_t Id = 0;
  int32_t UserId = 0, TargetId = 0;
  int32_t Winner = 0;  // a place in Users
  DateTime CreatedAt;
  Battle Data;
  JSON_MEMBERS(Duel, Id, UserId, TargetId, Winner, CreatedAt, Data)
};

struct TowerRun {
  struct VornStatus {
    int64_t Id = 0;
    int32_t MaxHp = 0, Hp = 0, Exp = 0, Attack = 0, Defense = 0;
    JSON_MEMBERS(VornStatus, Id, MaxHp, Hp, Exp, Attack, Defense)
  };
  struct HelperStatus {
    int64_t Id = 0;
    JSON_MEMBERS(HelperStatus, Id)
  };
  struct BossStatus {
    int64_t Id = 0;
    int32_t Hp = 0, MaxHp = 0;
    JSON_MEMBERS(BossStatus, Id, Hp, MaxHp)
  };
  struct Counters {
    int32_t MaxBrave = 0, CountSkillFinished = 0, CountUseAssistSkill = 0, CountKilledBoss = 0;
    int32_t CountUsedItems = 0, CountUsedContinue = 0;
    JSON_MEMBERS(Counters, MaxBrave, CountSkillFinished, CountUseAssistSkill, CountKilledBoss,
                 CountUsedItems, CountUsedContinue)
  };
  struct UsedItem {
    int32_t StackItemId = 0, StackItemNum = 0;
    JSON_MEMBERS(UsedItem, StackItemId, StackItemNum)
  };
  enum class State : int32_t { Fighting, Lost, Won };  // Won: its last stage

  int64_t Id = 0;
  int32_t DungeonId = 0, StageId = 0, StageNum = 0;
  int32_t OverkillScore = 0, AssistGauge = 0;
  DateTime RecoveryDate;  // of a wounded boss
  Records<MonsterVorn> Vorns;
  std::vector<VornStatus> VornStatuses;
  std::optional<FriendInfo> Friend;
  Records<MonsterVorn> FriendVorns;
  std::vector<HelperStatus> FriendVornStatuses;
  std::vector<BossStatus> BossStatuses;
  Counters StatsInfo;
  State Progress = State::Fighting;
  std::vector<UsedItem> UsedItems;  // before the present stage, and paid
  bool HasRested = false;           // before the present stage
  JSON_MEMBERS(TowerRun, Id, DungeonId, StageId, StageNum, OverkillScore, AssistGauge, RecoveryDate,
               Vorns, VornStatuses, Friend, FriendVorns, FriendVornStatuses, BossStatuses,
               StatsInfo, Progress, UsedItems, HasRested)
};

}  // namespace gameserver
