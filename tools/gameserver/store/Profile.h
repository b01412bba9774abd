#pragma once

// What the server keeps of an account beside its vorns, armaments, presents and duels. It is stored
// as one record. Times are UTC; days and seasons are those of Calendar.

#include <optional>
#include <string>
#include <vector>

#include "account/UserRecords.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/json/Json.h"
#include "foundation/json/StringExtensions.h"
#include "tools/gameserver/store/Battles.h"

namespace gameserver {

using Ids = std::vector<int64_t>;
using Tally = OrderedMap<std::string, int32_t>;  // by a name, or by an id as text

// The key under which a tally counts what content has named: JSON would rename another one.
inline std::string StoredName(const std::string& name) {
  return MarloxLib::Qs::StringExtensions::ToDelimitedString(name, '_');
}

inline int32_t CountOf(const Tally& tally, const std::string& name) {
  const auto found = tally.find(StoredName(name));
  return found == tally.end() ? 0 : found->second;
}

// Stamina or duel points.
struct Gauge {
  int32_t Value = 0;
  DateTime ChangedAt;
  JSON_MEMBERS(Gauge, Value, ChangedAt)
};

struct Sets {
  std::vector<Ids> Slots;  // 0 in an empty one
  int32_t Current = 0;
  JSON_MEMBERS(Sets, Slots, Current)
};

// On its way into a dungeon EnemyId is the monster that carries it; on its way back, its card.
struct DroppedVorn {
  int32_t EnemyId = 0, Level = 0, PlusHp = 0, PlusAttack = 0, PlusDefense = 0;
  JSON_MEMBERS(DroppedVorn, EnemyId, Level, PlusHp, PlusAttack, PlusDefense)
  bool operator==(const DroppedVorn&) const = default;
};

struct DungeonRun {
  int32_t DungeonId = 0;
  std::string Uuid;
  int32_t PaidStamina = 0;
  std::vector<DroppedVorn> Drops;  // as they may come back
  bool HasTrophy = false;          // its souls are counted
  JSON_MEMBERS(DungeonRun, DungeonId, Uuid, PaidStamina, Drops, HasTrophy)
};

// The game may have lost this answer, and ask for it after a restart.
struct RunResult {
  std::string Uuid;  // of the run
  Json Answer = Json::object();
  JSON_MEMBERS(RunResult, Uuid, Answer)
};

// One side of what two players have to do with each other.
struct Acquaintance {
  int32_t Id = 0;  // of the other one
  FriendStatus Status = FriendStatus::Nothing;
  bool Opened = true;  // seen in a list since the status changed
  int32_t SoloDuelCount = 0;
  int32_t FriendLotNum = 0;
  JSON_MEMBERS(Acquaintance, Id, Status, Opened, SoloDuelCount, FriendLotNum)
};

// A player's own word to the owner of a room: draw for me, and perhaps take one bet.
struct RoomSeat {
  int32_t OwnerId = 0;
  bool Bets = false;
  DateTime Until;
  int32_t BonusLevel = 0;  // of the last draw, which the player carries on for a while
  DateTime DrawnAt;
  JSON_MEMBERS(RoomSeat, OwnerId, Bets, Until, BonusLevel, DrawnAt)
};

struct League {
  int32_t Season = 0, Id = 0;
  int32_t Wins = 0;
  bool HasPrize = false;
  JSON_MEMBERS(League, Season, Id, Wins, HasPrize)
};

struct Profile {
  int32_t Id = 0, UserCode = 0;
  std::string InviteId, SecretCode, Role, Name;
  bool InJapanese = false;  // at the last call: the language of its presents
  Json Pref = Json::object();
  int32_t Day = 0;  // of the last call
  DateTime LastAccessAt;
  // Ids are never given twice. Duels and runs in the tower share theirs.
  int32_t LastVornId = 0, LastArmamentId = 0, LastPresentId = 0, LastBattleId = 0;

  int32_t Gold = 0, Emerald = 0, Scale = 0;
  Tally Items;
  Gauge Stamina, Dp;
  int32_t VornBox = 0, ArmamentBox = 0, MaxFriend = 0;
  Sets VornSets, ArmamentSets, FriendParties, Parties;
  int32_t TowerParty = 0;                      // one of Parties
  std::vector<int32_t> KnownCards, KnownArms;  // that the player has ever owned

  int32_t Exp = 0;                    // of the home; its level follows from it
  int32_t AreaNo = 0, DungeonNo = 0;  // the newest dungeon of the story
  std::vector<int32_t> ClearedDungeons;
  std::vector<UserRecords::Mission> Missions;
  OrderedMap<std::string, DateTime> UnlockedUntil;  // by the ids of areas
  std::optional<DungeonRun> Run;
  std::optional<RunResult> LastResult;
  UserRecords::TrophyData Trophy;
  std::string RateUp;  // "exp" or "gold", by incense
  DateTime RateUpUntil;

  Tally Stats;
  std::vector<int32_t> SeenQuests, GivenQuests;
  int32_t Stamps = 0, StampDay = 0;
  std::optional<Tally> ExtraStamps;  // on each sheet beside the usual ones
  int32_t GiftGoldOfDay = 0, FriendPointsOfDay = 0;
  Tally Exchanged;                    // by the ids of offers
  std::string ExchangeWord;           // good for one exchange
  std::vector<std::string> UsedOnce;  // "code:NAME", "draw:KIND", "offer:REQUEST"
  int32_t InvitedDay = 0, Invitees = 0;
  DateTime MovingCodeUntil;
  DateTime AdLastViewAt;
  int32_t AdLastViewCount = 0, Offers = 0;

  std::vector<Acquaintance> Acquaintances;
  int32_t FriendLotNum = 0;  // first draws with others
  RoomSeat Seat;

  int32_t Grade = 0, BestGrade = 0, Point = 0, LastRival = 0;
  League Season;
  std::optional<Duel> OpenDuel;
  std::optional<TowerRun> Tower;
  std::vector<TowerRun> WoundedBosses;  // one for each tower

  JSON_MEMBERS(Profile, Id, UserCode, InviteId, SecretCode, Role, Name, InJapanese, Pref, Day,
               LastAccessAt, LastVornId, LastArmamentId, LastPresentId, LastBattleId, Gold, Emerald,
               Scale, Items, Stamina, Dp, VornBox, ArmamentBox, MaxFriend, VornSets, ArmamentSets,
               FriendParties, Parties, TowerParty, KnownCards, KnownArms, Exp, AreaNo, DungeonNo,
               ClearedDungeons, Missions, UnlockedUntil, Run, LastResult, Trophy, RateUp,
               RateUpUntil, Stats, SeenQuests, GivenQuests, Stamps, StampDay, ExtraStamps,
               GiftGoldOfDay, FriendPointsOfDay, Exchanged, ExchangeWord, UsedOnce, InvitedDay,
               Invitees, MovingCodeUntil, AdLastViewAt, AdLastViewCount, Offers, Acquaintances,
               FriendLotNum, Seat, Grade, BestGrade, Point, LastRival, Season, OpenDuel, Tower,
               WoundedBosses)
};

}  // namespace gameserver
