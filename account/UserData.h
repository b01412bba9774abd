#pragma once

// The player's account, as the game server last reported it. The login fills it, and later answers
// change what they speak of; the game itself never adds up what the server counts. Screens, the
// start and the end of a dungeon, party battles and scripts read it:
//
//   const UserData& user = UserData::Instance();
//   if (user.StaminaNow() < cost) ...
//
// It says nothing to the server by itself, only where an operation is meant for that. Its requests
// show their failures to the player and then give nothing. Main thread only.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "account/LoginBonusResult.h"
#include "account/UserArmament.h"
#include "account/UserPvp.h"
#include "account/UserRecords.h"
#include "account/UserStat.h"
#include "engine/stream/Stream.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/scene/Singletons.h"

class SortOption;

class UserData : public UserRecords, public MarloxLib::Qs::Singleton<UserData> {
 public:
  using Vorn = std::shared_ptr<MonsterVorn>;
  using VornSet = std::vector<Vorn>;  // none in an empty slot

  static constexpr int32_t MAX_VORN_SET = 5;
  static UserData& GetUserDataInstance() { return Instance(); }

  // --- filling it (UserDataFill.cpp). A key that is missing throws, and stops at that step. ---
  void Clear();                     // the vorns and their sets
  void Init(const Json& json);      // all but the collections, which the tables must be there for
  void Reload(const Json& json);    // the collections
  void Update(const Json& json);    // the part of an answer that concerns the profile
  bool TakePush(const Json& push);  // true when it had a summary, which the home screen shows
  bool IsReady = false;             // the login has filled it

  // --- profile ---
  int32_t Id = 0;
  int32_t UserCode = 0;  // the number that the player sees
  std::string Name;
  std::string InviteId;
  std::string SecretCode;  // by which support and pages find the account: not for scripts
  std::string Role;
  int32_t Gold = 0, Emerald = 0, Scale = 0;
  int32_t HouseLevel = 0;
  int32_t HouseImage = 0, HouseImagePrev = 0;          // now, and before the last level-up
  int32_t Exp = 0, CurExpTotal = 0, NextExpTotal = 0;  // of the home, and where its levels start
  int32_t AreaNo = -1, DungeonNo = -1;                 // how far the player has come
  int32_t ClearDungeon = 0, NewClearDungeon = -1, NewClearArea = -1;
  int32_t StoryClearDungeon = -1, StoryClearArea = -1;
  int32_t WarehouseMax = 0, BagItemMax = 0;
  bool NewDungeon = false;
  std::shared_ptr<Json> Pref;           // what the server keeps for the screens; can be none
  std::shared_ptr<Json> CustomButtons;  // an array, for the home screen
  SettingsData Settings;
  InviteInfoData InviteInfo;
  TrophyData Trophy;
  int32_t PackNo = 0;
  std::string CfsHash;  // of the newest content

  bool CheckVersion() const;  // false when the game is too old; the player is told then
  bool IsServerAfter(std::string_view version) const;  // or of that very version
  std::string Locale() const;
  void SavePref(std::function<void()> callback) const;

  // --- clocks (UserDataClocks.cpp) ---
  int32_t Stamina = 0;  // at the time of the last change
  int32_t StaminaMax = 0;
  DateTime LastStaminaChangedAt;  // by the device's clock
  int64_t TimeDiff = 0;           // what the server's clock is ahead of the device's, in ticks
  bool TimeTravel = false;

  DateTime ServerNow() const { return DateTime::UtcNow() + TimeDiff; }
  int32_t StaminaNow() const;
  int32_t StaminaRestSeconds() const;  // until the next point
  // From any answer that has it. ServerNow() will do where the answer does not say the time.
  void TakeStamina(const Json& json, DateTime serverNow);

  DateTime LastAdViewTime;  // of a rewarded video, by the server's clock
  int32_t LastAdViewCount = 0;

  // --- what the server switches on for a while ---
  Records<TimeTable> TimeTables;
  EventInfo Event;
  std::string RateUpType, RateUpDesc;  // better chances in draws; empty when there are none
  std::vector<std::string> RateUpTypes;
  DateTime RateUpDisabledAt;
  Records<LoginBonusResult::LoginSheetElement> ActivePremiumLoginBonuses;

  std::shared_ptr<TimeTable> FindTimeTable(std::string_view key) const;  // none when it is off
  std::string GetTimeTableContent(std::string_view key) const;
  bool IsRadezuFesta() const;
  std::shared_ptr<EventDungeon> FindEnabledEventDungeon(int32_t areaId) const;
  // Whether the player has come to this dungeon just now. The next login forgets it.
  bool IsNewDungeon(int32_t areaNo, int32_t dungeonNo) const;

  // --- items, presents, missions and statistics (UserDataItems.cpp) ---
  OrderedMap<int32_t, std::shared_ptr<StackItem>> StackItems;  // by the ids of their rows
  engine::Subject<engine::Unit> OnChange;                      // of stack items, or of everything
  Records<Present> Presents;                                   // the oldest first
  Records<Mission> Missions;
  OrderedMap<int32_t, std::shared_ptr<Master::UserStat>> Stat;

  // Never none: an item that the player does not own is one of which there are 0.
  std::shared_ptr<StackItem> FindStackItemById(int32_t stack_item_id) const;
  int32_t FriendPoint() const;
  void UpdateStackItem(const std::shared_ptr<StackItem>& item);
  // Gives true once when the item was used, and false when that is not possible or not wanted.
  engine::Stream<bool> UseItem(const std::shared_ptr<StackItem>& item, bool confirm);

  int32_t NewPresent() const;  // how many are not opened
  Records<Present> UnreadPresents() const;
  Records<Present> ReadDonePresents() const;

  bool IsMissionAchieved(int32_t dungeon_id, int32_t mission_idx) const;
  void AchieveMission(const std::shared_ptr<Mission>& mission);

  std::shared_ptr<Master::UserStat> GetStatById(int32_t id);  // none when nobody counts that
  std::shared_ptr<Master::UserStat> GetStatByName(const std::string& name);
  int32_t GetStatNum(const std::string& name);
  void IncreaseStat(const std::string& name, int32_t num);
  void UpdateStat(const Json& data);  // an array of [id, count]

  // --- vorns (UserDataVorns.cpp) ---
  Records<MonsterVorn> Vorns;
  int32_t MonsterBoxMax = 0;  // how many there can be
  int32_t CostMax = 0;        // of a set
  VornSet EquipVorns;         // the set in use
  std::vector<VornSet> EquipVornSets;
  int32_t CurrentEquipVornSet = 0;

  Vorn FindVornById(int64_t id) const;  // none when the player does not own it
  int32_t FindVornIndexById(int64_t id) const;
  VornSet FindVornsById(const std::vector<int64_t>& ids) const;  // as many as there are ids
  // Takes newer records in the place of those with the same ids, and returns the old ones. Sets
  // keep the old ones until they are made anew.
  Records<MonsterVorn> UpdateVorns(const Records<MonsterVorn>& newVorns);
  // True when there is no room for more, which the player is told.
  bool ValidateVornCount(bool withoutArmament) const;
  bool VornIsLimitBreakReady(const MonsterVorn& vorn) const;

  // Whether this very record is in one of the sets or parties.
  bool IsVornEquiped(const Vorn& vorn) const;
  bool IsVornEquiped(int64_t id) const { return IsVornEquiped(FindVornById(id)); }
  bool IsPVPVornEquiped(const Vorn& vorn) const;
  bool IsPVPVornEquiped(int64_t id) const { return IsPVPVornEquiped(FindVornById(id)); }
  bool IsFriendVornEquiped(const Vorn& vorn) const;
  bool IsFriendVornEquiped(int64_t id) const { return IsFriendVornEquiped(FindVornById(id)); }

  // The order of the vorn lists, one for each kind of screen.
  std::shared_ptr<SortOption> GetSortOption(const std::string& kind);
  std::shared_ptr<SortOption> GetLastSortOption() const { return lastSortOption_; }
  void SetSortOption(const std::string& kind, const std::shared_ptr<SortOption>& value);
  void Sort(const std::string& kind);
  void Sort(const SortOption& opt);

  // --- friends ---
  std::vector<std::vector<int64_t>> FriendParties;  // 0 in an empty slot
  std::vector<VornSet> FriendPartyVorns;
  int32_t CurrentFriendParty = 0;
  int32_t MaxFriend = 0;
  int32_t DailyFriendPoint = 0;
  FriendSummaryClass FriendSummary;
  bool FriendChanged = true;  // the list has to be loaded again

  void AutoEquipFriendVorns(bool withSave);
  engine::Stream<engine::Unit> SaveFriendVorns();  // once it is subscribed to
  void UpdateFriendVorns();                        // FriendPartyVorns, from FriendParties

  // --- quests, party battles, armaments ---
  QuestSummaryClass QuestSummary;
  bool QuestChanged = false;  // they have to be loaded again

  UserPvp Pvp;
  int32_t CurrentSoloDuelPartyIdx = 0;
  int32_t SoloDuelPlaying = 0;  // the run in the tower that is not over; 0 for none

  UserArmament UserArms;
  Records<Armament> Armaments;

  static void Register();

 private:
  friend class MarloxLib::Qs::Singleton<UserData>;
  UserData();

  using UsedSubject = engine::ResultSubject<bool>;

  static DateTime OnDeviceClock(DateTime serverTime, DateTime serverNow);
  void TakeRateUp(const Json& json);
  void UseCurrentSet();
  void Use(const std::shared_ptr<StackItem>& item, const UsedSubject& used);
  void TakeUse(const StackItem& item, const Json& answer, const UsedSubject& used);
  Records<Present> PresentsRead(bool read) const;

  bool newDungeon_ = false;
  OrderedMap<std::string, std::shared_ptr<SortOption>> sortOptions_;
  std::shared_ptr<SortOption> lastSortOption_;
};
