#pragma once

// Other players as the server reports them: friends, helpers in the tower, company at a draw.

#include <string>

#include "account/MonsterVorn.h"
#include "account/Records.h"
#include "account/UserRecords.h"
#include "foundation/DateTime.h"
#include "foundation/json/JsonFwd.h"
#include "foundation/json/Members.h"

namespace Master {

class PvpGrade;

// Signaling: the player has asked. Signaled: the other one has.
enum class FriendStatus : int32_t { Nothing, Signaling, Signaled, Linked };

struct FriendInfo {
  int32_t Id = 0;
  int32_t UserCode = 0;  // that a search takes
  std::string Name;
  int32_t HomeLevel = 0, Grade = 0, AssistLevel = 0;
  std::string EffectString;
  bool Opened = false;  // the player has seen this one in a list
  FriendStatus Status = FriendStatus::Nothing;
  Records<MonsterVorn> Vorns;  // that are lent to friends; none in an empty slot
  DateTime LastAccessAt;
  bool IsNew = false;
  int32_t SoloDuelCount = 0;  // runs in the tower together
  JSON_MEMBERS(FriendInfo, Id, UserCode, Name, HomeLevel, Grade, AssistLevel, EffectString, Opened,
               Status, Vorns, LastAccessAt, IsNew, SoloDuelCount)

  static std::shared_ptr<FriendInfo> Read(Json json);  // its status may be a number or a name
  std::shared_ptr<PvpGrade> GradeClass() const;        // none for a grade that there is not
  std::shared_ptr<MonsterVorn> VornAt(size_t slot) const {
    return slot < Vorns.size() ? Vorns[slot] : nullptr;
  }

  static void Register();
};

}  // namespace Master

struct FriendLotResult {
  struct UserInfo {
    int32_t UserId = 0, Emerald = 0;
    std::shared_ptr<UserRecords::StackItem> StackItem;
    JSON_MEMBERS(UserInfo, UserId, Emerald, StackItem)
  };
  struct VornInfo {
    int32_t UserId = 0, Type = 0;
    std::string DrawerName;
    bool IsFirstLot = false;
    std::shared_ptr<MonsterVorn> Vorn;
    JSON_MEMBERS(VornInfo, UserId, Type, DrawerName, IsFirstLot, Vorn)
  };

  std::vector<UserInfo> Users;
  std::vector<VornInfo> Vorns;
  JSON_MEMBERS(FriendLotResult, Users, Vorns)
};

struct Friendship {
  int32_t Id = 0, UserId = 0, TargetId = 0;
  int32_t FriendLotNum = 0;  // how often the two have drawn together
  JSON_MEMBERS(Friendship, Id, UserId, TargetId, FriendLotNum)
};
