// What an account has done: statistics, missions, clears, and whom it has met.

#include <array>

#include "account/PresentCommand2.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "tools/gameserver/world/Account.h"
#include "tools/gameserver/world/Quests.h"

namespace gameserver {
namespace {

// CountReported drops these names when a game sends them, because the server adds to them itself.
constexpr auto kCountedByServer = std::to_array<std::string_view>(
    {"dungeon_clear", "event_clear", "mission_clear", "boss_kill", "get_gold", "vorn_draw",
     "vorn_merge", "limit_break", "armament_powerup", "duel_play", "duel_win", "tower_play",
     "tower_clear", "friend", "login", "story_clear", "exchange"});

// The server plays by some of its own counts, so it keeps them even when the content names none.
bool IsStatistic(const std::string& name) {
  // A daily twin such as "daily_login" is not in the list above, so it counts only when the
  // content's table names it.
  return Has(kCountedByServer, name) || Master::UserStatTemplate::DictByName.Contains(name);
}

// A Boss mark in the loot rules decides at once. Without it, one enemy on any stage is enough, if
// "BOSS" stands as a whole entry in its comma-separated DriverParam.
bool HasBoss(const World& world, const Master::DungeonData& dungeon) {
  if (const auto loot = world.rules.loot.Find(dungeon.Id); loot && loot->Boss) return true;
  for (const auto& stage : world.tables.StagesOf(dungeon)) {
    for (const auto& enemy : world.tables.EnemiesOf(*stage)) {
      if (Has(Split(enemy->DriverParam, ","), "BOSS")) return true;
    }
  }
  return false;
}

// From 1, through all areas.
int32_t PlaceInStory(const World& world, const Master::DungeonData& dungeon) {
  // Adds the sizes of the areas before this one. With two earlier areas of 5 dungeons each,
  // DungeonNo 2 gives 2 + 1 + 5 + 5 = 13.
  int32_t place = dungeon.DungeonNo + 1;
  for (const auto& area : world.tables.story) {
    if (area == dungeon.area.lock()) break;
    place += int32_t(area->dungeons.size());
  }
  return place;
}

}  // namespace

// Adds to the statistic and to its daily twin, each only if it is a known statistic. Amounts of 0
// or less change nothing.
void Account::Count(const std::string& statistic, int64_t amount) {
  for (const std::string& name : {statistic, kDailyPrefix + statistic}) {
    if (amount > 0 && IsStatistic(name)) Earn(Stats[StoredName(name)], amount);
  }
}

// Raises the statistic and its daily twin to the value, and leaves a count that is already as
// high. Repeating a call is therefore harmless, unlike with Count.
void Account::CountAtLeast(const std::string& statistic, int32_t value) {
  for (const std::string& name : {statistic, kDailyPrefix + statistic}) {
    if (value > CountOf(Stats, name) && IsStatistic(name)) Stats[StoredName(name)] = value;
  }
}

// Takes either an object or a list of pairs. The sign before each name picks the way to count:
// "+gold" adds the value, "=gold" raises the count to at least the value.
void Account::CountReported(const Json& stats) {
  const auto count = [&](const Json& key, const Json& value) {
    Need(key.is_string() && value.is_number_integer(), kMalformed);
    const auto& signedName = key.get_ref<const std::string&>();
    Need(signedName.starts_with('+') || signedName.starts_with('='), kMalformed);
    std::string name = signedName.substr(1);
    // The name must change before the checks below, which know only the final names.
    if (name == "kill") name = "enemy_kill";
    // Daily names are skipped because Count and CountAtLeast reach the daily twin from the plain
    // name. Taking both would count one deed twice.
    if (Has(kCountedByServer, name) || name.starts_with(kDailyPrefix)) return;
    // Clamping comes before the cast, so 3,000,000,000 becomes 2,147,483,647 instead of wrapping
    // round. A negative value becomes 0, which Count ignores.
    const auto amount = int32_t(std::clamp<int64_t>(value.get<int64_t>(), 0, INT32_MAX));
    signedName.front() == '+' ? Count(name, amount) : CountAtLeast(name, amount);
  };
  if (stats.is_object()) {
    for (const auto& [key, value] : stats.items()) count(key, value);
    return;
  }
  for (const Json& pair : stats) {
    Need(pair.is_array() && pair.size() == 2, kMalformed);
    count(pair[0], pair[1]);
  }
}

// Checks the conditions of an area without taking anything. A required item must be owned but is
// not spent here, and an item id of 0 means that there is no such condition.
void Account::NeedEntry(const Master::AreaData& area) const {
  Need(area.RequireStackItemId == 0 || ItemCount(area.RequireStackItemId) > 0, kNoItem);
  Need(Home().Level >= area.UnlockHomeLevel, kNotReached);
  Need(area.UnlockStackItemId == 0 || IsUnlocked(area), kClosed);
}

// The area closes at the very second stored, since the end must lie after now.
bool Account::IsUnlocked(const Master::AreaData& area) const {
  const auto until = UnlockedUntil.find(std::to_string(area.Id));
  return until != UnlockedUntil.end() && until->second > world.now;
}

// Marks the thing as used in the same step, so only the first call for a name returns true.
bool Account::UseOnce(const std::string& what) {
  if (Has(UsedOnce, what)) return false;
  UsedOnce.push_back(what);
  return true;
}

// Records the missions that are new to this account, and sends the prize of each as a present.
// Only the new ones are returned.
std::vector<UserRecords::Mission> Account::Achieve(const Master::DungeonData& dungeon,
                                                   const std::vector<int32_t>& missions) {
  const Json all = dungeon.mission_jobject();
  std::vector<UserRecords::Mission> achieved;
  for (const int32_t index : missions) {
    // Missions also holds what this loop has just added, so an index listed twice is paid once.
    const bool isOld = std::ranges::any_of(Missions, [&](const UserRecords::Mission& mission) {
      return mission.DungeonId == dungeon.Id && mission.MissionIdx == index;
    });
    // As size_t, a negative index turns into a huge number, so this one comparison rejects both
    // ends.
    if (isOld || size_t(index) >= all.size()) continue;
    // The id is the new length of the list: the third mission gets 3. Removing entries would make
    // ids repeat.
    Missions.push_back({int32_t(Missions.size()) + 1, dungeon.Id, index});
    achieved.push_back(Missions.back());
    Count("mission_clear");
    const auto prize = MarloxLib::Qs::JsonUtil::Deserialize<PresentCommand2>(
        all[size_t(index)].value("action", Json::object()));
    Send(Reward::Of(*prize.ToPresentCommand()), "mission", dungeon.Description,
         dungeon.DescriptionEn);
  }
  return achieved;
}

// Updates the counts and returns what was earned. Nothing is granted here; that is left to the
// caller.
Reward Account::Clear(const Master::DungeonData& dungeon) {
  const Master::AreaData& area = AreaOf(dungeon);
  const bool isFirst = !Has(ClearedDungeons, dungeon.Id);
  if (isFirst) ClearedDungeons.push_back(dungeon.Id);
  Reward reward = Reward::Emeralds(isFirst ? world.numbers.FirstClearEmeralds : 0);
  if (area.Kind == "TUTORIAL") {  // the last lesson: the others end without a result
    CountAtLeast("tutorial_dungeon", int32_t(area.dungeons.size()));
    return reward;
  }
  Count("dungeon_clear");
  // The place is a high-water mark: after dungeon 13, playing dungeon 4 again leaves it at 13.
  if (area.Kind == "NORMAL") CountAtLeast("story_clear", PlaceInStory(world, dungeon));
  if (area.Kind.starts_with("EVENT")) Count("event_clear");
  if (HasBoss(world, dungeon)) Count("boss_kill");
  const auto loot = world.rules.loot.Find(dungeon.Id);
  // An item in the loot rules replaces that of the area. If both are 0, AddItem adds nothing.
  return reward.AddItem(loot && loot->Item != 0 ? loot->Item : area.StackItemId,
                        world.numbers.ClearItems);
}

// Adds the other on first contact, so it suits callers that want to record something.
Acquaintance& Account::Know(int32_t otherId) {
  const auto found = std::ranges::find(Acquaintances, otherId, &Acquaintance::Id);
  return found != Acquaintances.end() ? *found : Acquaintances.emplace_back(Acquaintance{otherId});
}

// Returns a copy and never adds. For a stranger it holds the id and default values, so merely
// looking leaves no trace.
Acquaintance Account::Knows(int32_t otherId) const {
  const auto found = std::ranges::find(Acquaintances, otherId, &Acquaintance::Id);
  return found != Acquaintances.end() ? *found : Acquaintance{otherId};
}

}  // namespace gameserver
