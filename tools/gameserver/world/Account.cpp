/*
 * Turns a stored profile into a live account for one call, and writes it back when its JSON
 * differs from what was read. Furnish fills a new account with gauges, the starting gift and its
 * first sets, then ends in BeginDay. BeginDay repairs dates that lie ahead and adapts to the
 * present content before it decides whether a new day is due. Gauges hold a value and a time, from
 * which Reserve works out the points of the moment.
 */
#include "tools/gameserver/world/Account.h"

#include "account/Regeneration.h"
#include "account/UserPvp.h"
#include "foundation/Configure.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/meta/PvpLeague.h"
#include "tools/gameserver/world/Quests.h"

namespace gameserver {
namespace {

// The first set has the first of the ids; all other slots are empty.
Sets FirstSets(size_t sets, size_t slots, Ids ids) {
  // Cuts or pads with 0: for three slots, {7, 8} becomes {7, 8, 0}.
  ids.resize(slots);
  Sets made{std::vector<Ids>(sets, Ids(slots))};
  made.Slots.at(0) = std::move(ids);
  return made;
}

size_t PartySets() {
  return size_t(std::clamp(Configure::GetInt("Home.MaxVornSet", 3), 1, int32_t(Account::kSets)));
}

// Grades past the end of the list share its last league: with four entries, grade 6 reads index 3.
int32_t LeagueOfGrade(const Account& me) {
  const std::vector<int32_t>& leagues = me.world.numbers.LeagueOfGradeList;
  return leagues[std::min(size_t(me.Grade), leagues.size() - 1)];
}

}  // namespace

int32_t TopGrade() { return std::max(0, int32_t(Master::PvpGrade::List.size()) - 1); }

// Takes the first row with a higher level, so the table must rise by level.
int32_t NextExpOf(const Master::HomeLevel& level) {
  for (const auto& next : Master::HomeLevel::List) {
    if (next->Level > level.Level) return next->Exp;
  }
  return level.Exp;
}

int32_t Reserve::Now() const {
  return Regeneration{gauge_.Value, most_, secondsPerPoint_, now_ - gauge_.ChangedAt}.Now();
}

// Say 10 points were kept 250 seconds ago at 100 seconds each, and Now gives 12. The time moves on
// by the 200 seconds already turned into points, leaving 50 towards the next. A full gauge has
// nothing under way, so its clock starts now. The sum is not capped, and Value is set last because
// the lines before need the old one.
void Reserve::Add(int32_t points) {
  const int32_t before = Now();
  const int64_t regained =
      int64_t(before - gauge_.Value) * secondsPerPoint_ * DateTime::kTicksPerSecond;
  gauge_.ChangedAt = before >= most_ ? now_ : std::min(now_, gauge_.ChangedAt + regained);
  gauge_.Value = before + points;
}

Account::Account(World& world, int32_t id, std::string stored)
    : Profile(MarloxLib::Qs::JsonUtil::Deserialize<Profile>(ReadJson(stored))),
      world(world),
      vorns(world.database, "vorns", id),
      arms(world.database, "armaments", id),
      presents(world.database, "presents", id),
      duels(world.database, "duels", id),
      stored_(std::move(stored)) {
  // The id of the row wins over the one inside the stored JSON.
  Id = id;
}

void Account::Furnish() {
  const Numbers& numbers = world.numbers;
  VornBox = numbers.VornBox;
  ArmamentBox = numbers.ArmamentBox;
  MaxFriend = numbers.FriendList;
  Stamina = {Home().StaminaMax, world.now};
  Dp = {UserPvp::DpMax, world.now};
  LastAccessAt = world.now;
  AdLastViewAt = world.now - DateTime::kTicksPerDay;

  const Granted gift = Grant(Reward::Of(*numbers.StartingGift));
  Ids party, worn(kArmsOfSet);
  for (const Vorn& vorn : gift.Vorns) {
    vorn->Unopen = vorn->Discovery = false;
    party.push_back(vorn->Id);
  }
  for (const Arm& arm : gift.Arms) {
    arm->Unopen = arm->Discovery = false;
    const auto slot = size_t(arm->ArmKind());
    // The first equipable piece of each kind is worn; further ones of that kind stay in the box.
    if (arm->IsEquipable() && worn[slot] == 0) worn[slot] = arm->Id;
  }
  // The same vorns fill all three, cut to each size: a gift of four puts three in a set, and four
  // and a 0 in a party.
  VornSets = FirstSets(PartySets(), kVornsOfSet, party);
  FriendParties = FirstSets(1, kVornsOfSet, party);
  Parties = FirstSets(kSets, kVornsOfParty, party);
  ArmamentSets = FirstSets(kSets, kArmsOfSet, worn);

  for (const auto& [id, rival] : world.rules.rivals) {
    if (rival->AsksFirst) Know(id) = {id, FriendStatus::Signaled, false};
  }
  // Drops whatever the steps above have counted, but not what BeginDay may count, so it stands
  // between them.
  Stats.clear();
  BeginDay();
}

// From a time when the machine's clock was ahead: nobody waits until it is that late again.
void Account::ForgetWrongDates() {
  for (DateTime* past : {&Stamina.ChangedAt, &Dp.ChangedAt, &AdLastViewAt}) {
    *past = std::min(*past, world.now);
  }
  const int32_t today = world.calendar.Day();
  if (Day <= today + 1) return;  // tomorrow may be a journey to the west
  // If today is 100, a Day of 101 is left alone and 103 becomes 100. BeginDay then sees today as
  // already begun and gives nothing.
  Day = today;
  StampDay = std::min(StampDay, today);
  RateUpUntil =
      std::min(RateUpUntil, world.now + world.numbers.IncenseMinutes * DateTime::kTicksPerMinute);
}

// A clock that is set back brings no second morning.
void Account::BeginDay() {
  // Must come before Day is compared, or a date far ahead would hold back every morning until
  // then.
  ForgetWrongDates();
  // The content may have changed since the last call.
  VornSets.Slots.resize(std::max(VornSets.Slots.size(), PartySets()), Ids(kVornsOfSet));
  // The grade is cut first, since the league chosen next may depend on it.
  Grade = std::min(Grade, TopGrade());
  if (!Master::PvpLeague::Dict.Contains(Season.Id)) Season.Id = LeagueOfGrade(*this);
  const int32_t today = world.calendar.Day();
  if (today <= Day) return;
  Day = today;
  GiftGoldOfDay = FriendPointsOfDay = 0;
  // Tops up instead of adding: with 5 a day and 2 left, 3 are given.
  EarnItem(kTowerKey, world.numbers.DailyTowerKeys - ItemCount(kTowerKey));
  RenewDailyQuests(*this);
  if (Season.Season != world.calendar.Season()) {
    // Wins and HasPrize start afresh with the new season.
    Season = {world.calendar.Season(), LeagueOfGrade(*this)};
  }
}

// Opens no transaction itself, so the caller needs one around it if shelves and profile are to be
// stored together.
void Account::Save() {
  vorns.Save();
  arms.Save();
  presents.Save();
  duels.Save();
  std::string text = MarloxLib::Qs::JsonUtil::Serialize<Profile>(*this);
  if (text == stored_) return;
  world.database.Run("UPDATE accounts SET profile = ? WHERE id = ?", {text, Id});
  stored_ = std::move(text);
}

const Master::HomeLevel& Account::Home() const {
  // The last row whose Exp is reached wins, so rows must rise by Exp: with 0, 100 and 300, an Exp
  // of 150 gives the second.
  const Master::HomeLevel* home = Master::HomeLevel::List.at(0).get();
  for (const auto& level : Master::HomeLevel::List) {
    if (level->Exp <= Exp) home = level.get();
  }
  return *home;
}

int32_t Account::CostMaxAt(const Master::HomeLevel& home) const {
  const auto more = world.FeastOf("cost_up").values;
  return home.CostMax + (more.empty() ? 0 : more.front());
}

// Works directly on the account's own gauge, so it must not outlive the account. The maximum is
// fixed here; ask again after the home has gained a level.
Reserve Account::StaminaReserve() {
  return {Stamina, Home().StaminaMax, world.numbers.SecondsPerStamina, world.now};
}

Reserve Account::DuelPoints() {
  return {Dp, UserPvp::DpMax, Configure::GetInt("Home.RegainDpPerSec"), world.now};
}

}  // namespace gameserver
