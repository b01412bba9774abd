#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "account/MonsterVorn.h"
#include "account/Records.h"
#include "foundation/collections/RecordCache.h"
#include "foundation/json/Members.h"

namespace Master {
class PvpGrade;
}

// One duel as the server keeps it: all that it takes to fight it again, and what came of it.
class PvpHistory : public RecordCacheItem {
 public:
  struct HistoryUser {
    int32_t UserId = 0;
    std::string Name;
    int32_t Grade = 0;  // a place in the list of grades
    int32_t Point = 0;
    Records<MonsterVorn> Vorns;  // none in an empty slot
    int32_t GradeAfter = 0;
    int32_t PointAfter = 0;
    Records<MonsterVorn> VornsAfter;
    JSON_MEMBERS(HistoryUser, UserId, Name, Grade, Point, Vorns, GradeAfter, PointAfter, VornsAfter)

    const std::shared_ptr<Master::PvpGrade>& GradeClass() const;
    const std::shared_ptr<Master::PvpGrade>& GradeClassAfter() const;
  };

  struct HistoryData {
    int32_t Version = 0;
    int32_t StageId = 0;
    int32_t MaxTurn = 0;  // 0 in old records
    std::string Seed;
    bool IsFirstPromote = false;
    std::vector<HistoryUser> Users;  // the owner, then the opponent
    JSON_MEMBERS(HistoryData, Version, StageId, MaxTurn, Seed, IsFirstPromote, Users)
  };

  static RecordCache<PvpHistory> Cache;

  int64_t Id = 0;
  int32_t UserId = 0;
  int32_t TargetId = 0;
  int32_t Winner = 0;  // 0: the owner
  DateTime CreatedAt;
  HistoryData Data;
  JSON_MEMBERS(PvpHistory, Id, UserId, TargetId, Winner, CreatedAt, Data)

  int64_t GetId() const override { return Id; }

  // A side that the record lacks has no name and no vorns.
  const HistoryUser& Owner() const { return Side(0); }
  const HistoryUser& Opponent() const { return Side(1); }

  static void Register();

 private:
  const HistoryUser& Side(size_t index) const;
};
