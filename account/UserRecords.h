#pragma once

// What the account of a player is made of, as the server's answers carry it. The names belong to
// UserData: write UserData::Present.

#include <memory>
#include <string>
#include <vector>

#include "account/PresentCommand2.h"
#include "account/Records.h"
#include "foundation/json/Members.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"

class Armament;
class MonsterVorn;
class UserData;

struct UserRecords {
  struct SettingsData {
    std::string ServerVersion = "0.0.0";
    std::string DownloadUrl;
    std::string MaxAreaNo;  // the last area that is offered
    std::string InviteReward;
    std::string KeepoutAt;
    std::string KeepoutMessage;
    std::string Maintenance;
    std::string MaintenanceMessage;
    std::string RequireAndroidVersion;
    std::string RequireIosVersion;
    std::string RequireSmartPassVersion;
    std::string RequireAppPassVersion;
    DateTime MergeBonusEnabledAt, MergeBonusDisabledAt;
    DateTime MergeSkillBonusEnabledAt, MergeSkillBonusDisabledAt;
    int32_t MergePlusCost = 1000;
    std::string LobiDisabled;  // not empty: play is not recorded
    int32_t SmartBeatLevelLimit = 40;
    bool IosTavrolinCodeDisabled = false;
    JSON_MEMBERS(SettingsData, ServerVersion, DownloadUrl, MaxAreaNo, InviteReward, KeepoutAt,
                 KeepoutMessage, Maintenance, MaintenanceMessage, RequireAndroidVersion,
                 RequireIosVersion, RequireSmartPassVersion, RequireAppPassVersion,
                 MergeBonusEnabledAt, MergeBonusDisabledAt, MergeSkillBonusEnabledAt,
                 MergeSkillBonusDisabledAt, MergePlusCost, LobiDisabled, SmartBeatLevelLimit,
                 IosTavrolinCodeDisabled)
  };

  class Present {
   public:
    int32_t Id = 0;
    bool Read = false;
    std::shared_ptr<Json> Action;
    DateTime CreatedAt;
    std::string Message;
    JSON_MEMBERS(Present, Id, Read, Action, CreatedAt, Message)

    const Master::PresentAction& ActionInfo() const;  // Action, read at first use

   private:
    mutable std::shared_ptr<Master::PresentAction> actionInfo_;
  };

  // A countable item: a ticket, a potion, a coin of an event.
  struct StackItem {
    int32_t Id = 0;
    int32_t StackItemId = 0;  // its row in the table
    int32_t Num = 0;
    JSON_MEMBERS(StackItem, Id, StackItemId, Num)

    std::shared_ptr<Master::StackItemTemplate> Template;  // can be none
    void OnDeserialized();  // finds the row; another one stands in for an item that has none

    const std::string& Type() const { return Row().Type; }
    const std::string& Special() const { return Row().Special; }
    int32_t Param() const { return Row().Param; }
    std::string Name() const;  // in the player's language
    const std::string& NameZhTw() const { return Row().NameZhTw; }
    const std::string& NameZhHk() const { return Row().NameZhHk; }
    int32_t Order() const { return Row().Order; }
    const std::string& Desc() const { return Row().Desc; }
    std::string ToString() const;  // for logs

   private:
    const Master::StackItemTemplate& Row() const;
  };

  // What a present, a draw or another reward gave.
  struct PresentCommandResult {
    int32_t Emerald = 0, Gold = 0, Scale = 0;  // all that the player has now
    Records<MonsterVorn> Vorns;                // new ones, here and below
    Records<StackItem> StackItems;
    Records<Armament> Arms;
    PresentCommand2 Action;
    JSON_MEMBERS(PresentCommandResult, Emerald, Gold, Scale, Vorns, StackItems, Arms, Action)
    void OnDeserialized();

    void UpdateUserData(UserData& user) const;
  };

  struct EventArea {
    int32_t Id = 0;
    int32_t AreaId = 0;
    DateTime EnabledAt, DisabledAt, ExchangeDisabledAt;
    bool Locked = false;
    JSON_MEMBERS(EventArea, Id, AreaId, EnabledAt, DisabledAt, ExchangeDisabledAt, Locked)
  };
  // The bonuses of a dungeon for a while.
  struct EventDungeon {
    int32_t Id = 0;
    int32_t DungeonId = 0;
    int32_t AreaId = 0;
    int32_t StaminaRate = 0, BurstRate = 0, ExpRate = 0, DropRate = 0, GoldRate = 0, ItemRate = 0;
    int32_t ExStackItemRate = 0, ArmRate = 0, OpenSlotRate = 0, DragonScaleRate = 0;
    DateTime EnabledAt, DisabledAt;
    JSON_MEMBERS(EventDungeon, Id, DungeonId, AreaId, StaminaRate, BurstRate, ExpRate, DropRate,
                 GoldRate, ItemRate, ExStackItemRate, ArmRate, OpenSlotRate, DragonScaleRate,
                 EnabledAt, DisabledAt)
  };
  struct EventInfo {
    Records<EventArea> EventAreas;
    Records<EventDungeon> EventDungeons;
    JSON_MEMBERS(EventInfo, EventAreas, EventDungeons)
    void OnDeserialized();
  };
  // Something that the server switches on for a while.
  struct TimeTable {
    std::string Key;
    std::string Content;
    DateTime EnabledAt, DisabledAt;
    JSON_MEMBERS(TimeTable, Key, Content, EnabledAt, DisabledAt)
  };

  struct Banner {
    std::string ImageUrl;
    std::string Href;
    JSON_MEMBERS(Banner, ImageUrl, Href)
  };
  struct InviteInfoData {
    bool UsedInToday = false;
    int32_t InviteCount = 0, InvitedCount = 0, Limit = 0, RewardEmerald = 0;
    JSON_MEMBERS(InviteInfoData, UsedInToday, InviteCount, InvitedCount, Limit, RewardEmerald)
  };
  struct RuzududData {
    int32_t NumClear = 0, MaxSoul = 0, TotalSoul = 0;
    JSON_MEMBERS(RuzududData, NumClear, MaxSoul, TotalSoul)
  };
  struct TrophyData {
    RuzududData Ruzudud;
    JSON_MEMBERS(TrophyData, Ruzudud)
  };
  struct Mission {  // that was achieved in a dungeon
    int32_t Id = 0;
    int32_t DungeonId = 0;
    int32_t MissionIdx = 0;
    JSON_MEMBERS(Mission, Id, DungeonId, MissionIdx)
  };
  struct FriendStatInfo {
    int32_t UserId = 0;
    int32_t FriendLotNum = 0;
    JSON_MEMBERS(FriendStatInfo, UserId, FriendLotNum)
  };

  // These two come with all kinds of answers.
  struct QuestSummaryClass {
    int32_t Found = 0, Achieved = 0, LastFound = 0, LastAchieved = 0;
    JSON_MEMBERS(QuestSummaryClass, Found, Achieved, LastFound, LastAchieved)
  };
  struct FriendSummaryClass {
    int32_t Unopened = 0, Signaled = 0;
    JSON_MEMBERS(FriendSummaryClass, Unopened, Signaled)
  };

  static void Register();
};
