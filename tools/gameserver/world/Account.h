#pragma once

// One account while a call works on it. What cannot be paid or is not the player's throws a
// Refusal, so a handler states its conditions and goes on.

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "masterdata/tables/meta/HomeLevel.h"
#include "tools/gameserver/store/Profile.h"
#include "tools/gameserver/store/Shelf.h"
#include "tools/gameserver/world/Refusal.h"
#include "tools/gameserver/world/Reward.h"
#include "tools/gameserver/world/World.h"

namespace gameserver {

template <class T>
Json ToJson(const T& value) {
  return MarloxLib::Qs::JsonUtil::ToJToken(value);
}

template <class List, class T>
bool Has(const List& list, const T& value) {
  return std::ranges::find(list, value) != list.end();
}

// A vorn that nobody owns yet. The level is cut to what the card can reach.
std::shared_ptr<MonsterVorn> MakeVorn(int32_t card, int32_t level = 1);
// Tutorials show vorns that nobody owns. Their id is the number of their card.
std::shared_ptr<MonsterVorn> MakeStandIn(int32_t card);
void GiveExp(MonsterVorn& vorn, int64_t exp);           // up to its top level
std::shared_ptr<Armament> MakeArmament(int32_t armId);  // with the values of its row
// Where the next level begins. The top one has none, and so no length: its gauge is full.
int32_t NextExpOf(const Master::HomeLevel& level);
int32_t TopGrade();  // of duels

// Stamina or duel points, with what has come back by now.
class Reserve {
 public:
  Reserve(Gauge& gauge, int32_t most, int32_t secondsPerPoint, DateTime now)
      : gauge_(gauge), most_(most), secondsPerPoint_(secondsPerPoint), now_(now) {}

  int32_t Now() const;
  bool IsFull() const { return Now() >= most_; }
  void Add(int32_t points);  // or takes them; the point that has begun to come back is kept
  void Fill() { Add(std::max(0, most_ - Now())); }

 private:
  Gauge& gauge_;
  int32_t most_, secondsPerPoint_;
  DateTime now_;
};

class Account : public Profile {
 public:
  using Vorn = std::shared_ptr<MonsterVorn>;
  using Arm = std::shared_ptr<Armament>;
  using Granted = UserRecords::PresentCommandResult;

  static constexpr size_t kVornsOfSet = 3, kVornsOfParty = 5, kArmsOfSet = 2;
  static constexpr size_t kSets = 5;  // of armaments and parties; of vorns at most

  Account(World& world, int32_t id, std::string stored);
  void Furnish();   // a new one
  void BeginDay();  // gives nothing when today has begun for it
  void Save();

  bool IsDeveloper() const { return Role == "dev"; }
  // In the player's own language, whoever is calling.
  const std::string& Local(const std::string& japanese, const std::string& english) const {
    return World::Local(japanese, english, InJapanese);
  }
  const Master::HomeLevel& Home() const;
  int32_t CostMaxAt(const Master::HomeLevel& home) const;  // of a set; more during a festival
  Reserve StaminaReserve();
  Reserve DuelPoints();

  // --- what it owns (AccountGoods.cpp) ---
  void PayGold(int64_t price) { Pay(Gold, price, kNoGold); }
  void PayEmeralds(int64_t price) { Pay(Emerald, price, kNoEmerald); }
  void PayScale(int64_t price) { Pay(Scale, price, kNoScale); }
  void PayItem(int32_t id, int32_t count);
  static void Earn(int32_t& total, int64_t amount);  // up to what the game can show
  void EarnGold(int64_t amount);
  void EarnGiftGold(int64_t asked);  // as much of it as the rules allow today
  void EarnItem(int32_t id, int32_t count);
  int32_t ItemCount(int32_t id) const { return CountOf(Items, std::to_string(id)); }
  std::shared_ptr<UserRecords::StackItem> Item(int32_t id) const;

  // These give it its id. A box may overflow.
  Vorn Adopt(Vorn vorn);
  Arm Adopt(Arm arm);
  Granted Grant(const Reward& reward);
  // Into the present box. `occasion` is a row of present_template.txt, the names are its "{0}".
  std::shared_ptr<UserRecords::Present> Send(const Reward& reward, const std::string& occasion,
                                             const std::string& name, const std::string& nameEn);

  Vorn OwnVorn(int64_t id);
  Arm OwnArm(int64_t id);
  // Free: not locked, in no set and in no party.
  bool IsFree(const MonsterVorn& vorn) const;
  bool IsFree(const Armament& arm) const;
  // These leave the account. They must be free, and named once.
  Records<MonsterVorn> TakeVorns(const Ids& ids);
  Arm TakeArm(int64_t id);
  Records<MonsterVorn> CopyOfParty(const Ids& ids);  // without its empty slots
  // Gives experience to those of a party that the account still has, and returns them.
  Records<MonsterVorn> Train(const Records<MonsterVorn>& party, int64_t exp);

  // --- what it has done (AccountDeeds.cpp) ---
  void Count(const std::string& statistic, int64_t amount = 1);
  void CountAtLeast(const std::string& statistic, int32_t value);
  // From the game: pairs or an object of "+name" and "=name". What the server counts by itself, and
  // what no table knows, is passed over.
  void CountReported(const Json& stats);
  void NeedEntry(const Master::AreaData& area) const;   // its key, its home level and its tickets
  bool IsUnlocked(const Master::AreaData& area) const;  // by tickets, at this moment
  bool UseOnce(const std::string& what);                // false from the second time on
  // Sends the rewards of those that are new, and returns them.
  std::vector<UserRecords::Mission> Achieve(const Master::DungeonData& dungeon,
                                            const std::vector<int32_t>& missions);
  // Counts it, and returns what it pays: the dungeon's own item, and emeralds the first time.
  Reward Clear(const Master::DungeonData& dungeon);
  Acquaintance& Know(int32_t otherId);  // lasts until the next call of this
  Acquaintance Knows(int32_t otherId) const;

  World& world;
  Shelf<MonsterVorn> vorns;
  Shelf<Armament> arms;
  Shelf<UserRecords::Present> presents;
  Shelf<Duel> duels;  // that are over

 private:
  void ForgetWrongDates();
  static void Pay(int32_t& total, int64_t price, Refusal otherwise);
  void GrantArms(const Reward::Types::Armament& entry, Records<Armament>& granted);

  std::string stored_;
};

}  // namespace gameserver
