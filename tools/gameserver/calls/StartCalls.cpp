// How a game finds its settings and its account.

#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/meta/HomeLevel.h"
#include "tools/gameserver/Addresses.h"
#include "tools/gameserver/calls/Calls.h"
#include "tools/gameserver/world/Company.h"
#include "tools/gameserver/world/Quests.h"

namespace gameserver {
namespace {

constexpr size_t kLongestDeviceId = 100;
// In days of the server's calendar. Login deletes what is older.
constexpr int32_t kDaysOfRememberedAnswers = 30;

// From the one to the other: always.
constexpr const char* kLongAgo = "2000-01-01T00:00:00Z";
constexpr const char* kFarAhead = "2100-01-01T00:00:00Z";

// Those of the account ("server_version") and those that the game takes as its own ("CfsRoot").
Json Settings(const World& world) {
  const std::string friendDrawPage = world.address + kPagesPath + "about_friend_gacha";
  // The number of the last area, counted from 0 and sent as text: 12 areas give "11".
  Json settings = {{"max_area_no", std::to_string(int32_t(world.tables.story.size()) - 1)},
                   {"CfsRoot", world.address + kContentPath},
                   {"CfsHashClient", world.tables.hash},
                   {"site_url", world.address + kApiPath},
                   {"Gacha.FriendGachaInfoURL", friendDrawPage},
                   {"Gacha.FriendGachaHelp", friendDrawPage},
                   {"Gacha.FriendGachaHelpVorn", friendDrawPage},
                   {"Home.RegainStaminaPerSec", world.numbers.SecondsPerStamina},
                   {"TowerTicketRecoverMax", world.numbers.DailyTowerKeys},
                   {"merge_plus_cost", Configure::GetInt("merge_plus_cost")}};
  // Makes four keys, a begin and an end for each bonus, such as "merge_bonus_enabled_at" and
  // "merge_bonus_disabled_at".
  for (const char* bonus : {"merge_bonus", "merge_skill_bonus"}) {
    const World::Feast feast = world.FeastOf(bonus);
    settings[bonus + std::string("_enabled_at")] = feast.begin.ToString();
    settings[bonus + std::string("_disabled_at")] = feast.end.ToString();
  }
  // These rows come last on purpose: one whose id equals a key above replaces the value computed
  // there.
  for (const auto& row : world.rules.settings) settings[row->Id] = row->Value;
  return settings;
}

Json TimeTables(const World& world) {
  Json tables = Json::array();
  for (const auto& row : world.rules.timeTables) {
    // A copy, because the replacement below must not touch the row that all calls share.
    std::string content = row->Value;
    ReplaceAll(content, "{0}", world.address + kBannersPath);
    tables.push_back({{"key", row->Id},
                      {"content", content},
                      {"enabled_at", kLongAgo},
                      {"disabled_at", kFarAhead}});
  }
  // Unlike the rows above, this entry has real hours, those of the feast.
  const World::Feast feast = world.FeastOf("cost_up");
  tables.push_back({{"key", "costup_festa"},
                    {"content", "1"},
                    {"enabled_at", feast.begin.ToString()},
                    {"disabled_at", feast.end.ToString()}});
  return tables;
}

// All areas beside the story are always there. One that takes tickets is locked between its hours.
Json Events(const Account& me) {
  Json areas = Json::array();
  for (const auto& [id, area] : me.world.tables.areas) {
    const std::string& kind = area->Kind;
    // These kinds are not listed as events. The last test goes by the beginning of the name, so it
    // covers every kind that starts with PVP.
    if (kind == "NORMAL" || kind == "TUTORIAL" || kind == "DEBUG" || kind.starts_with("PVP")) {
      continue;
    }
    // Decides both the end and the lock below. The end is looked up only for an unlocked area,
    // because at() throws when there is no entry. An area without a ticket item is never sent as
    // locked.
    const bool isUnlocked = me.IsUnlocked(*area);
    areas.push_back({{"id", id},
                     {"area_id", id},
                     {"enabled_at", kLongAgo},
                     {"disabled_at",
                      isUnlocked ? me.UnlockedUntil.at(std::to_string(id)).ToString() : kFarAhead},
                     {"exchange_disabled_at", kFarAhead},
                     {"locked", area->UnlockStackItemId != 0 && !isUnlocked}});
  }
  return {{"event_areas", areas}, {"event_dungeons", Json::array()}};
}

// What every refresh of the home screen brings.
Json Surroundings(const Account& me) {
  // An InvitedDay of 0 stands for no invitation so far. The first value tells whether one came
  // today, the third whether one ever came.
  const UserRecords::InviteInfoData invitations{
      me.InvitedDay == me.Day, me.Invitees, me.InvitedDay != 0, 1, me.world.numbers.InviteEmeralds};
  Json answer = {{"time_tables", TimeTables(me.world)},
                 {"settings", Settings(me.world)},
                 {"invite_info", ToJson(invitations)},
                 {"event", Events(me)},
                 {"cost_max", me.CostMaxAt(me.Home())},  // the full moon raises it
                 {"daily_friend_point", me.FriendPointsOfDay},
                 {"stack_items", StackItems(me)},
                 {"ad_last_view_at", me.AdLastViewAt.ToString()},
                 {"ad_last_view_count", me.AdLastViewCount}};
  // update() overwrites names that are there already, so the clocks win over the entries above,
  // and the rates over both.
  answer.update(Clocks(me));
  answer.update(RateUp(me));
  return answer;
}

// `exp` is what the account has, while `cur_exp_total` and `next_exp_total` come from the table of
// levels and bound the current one.
Json HomeOf(const Account& me) {
  const Master::HomeLevel& home = me.Home();
  return {{"home_level", home.Level},       {"home_image_base", home.ImageBase},
          {"stamina_max", home.StaminaMax}, {"exp", me.Exp},
          {"cur_exp_total", home.Exp},      {"next_exp_total", NextExpOf(home)}};
}

Json DuelsOf(const Account& me) {
  return {{"parties", me.Parties.Slots},
          {"current_party", me.Parties.Current},
          {"current_solo_duel_party", me.TowerParty},
          {"grade", me.Grade},
          {"best_grade", me.BestGrade},
          {"point", me.Point}};
}

}  // namespace

// Needs no account: the settings are made from the world alone, so this can be answered before a
// login.
Json Version(Call& call) { return {{"settings", Settings(call.world)}}; }

// Finds the account of a device or makes one, then brings it up to date before answering. The
// caller must be set before Me() is used, and the repairs below depend on their order.
Json Login(Call& call) {
  World& world = call.world;
  call.device = call.Get<std::string>("device_id");
  // Checked before the search, so that an empty or overlong id never gets an account. Exactly 100
  // bytes are still accepted.
  Need(!call.device.empty() && call.device.size() <= kLongestDeviceId, kMalformed);
  call.caller = world.FindByDevice(call.device);
  // Must be noted before the next line fills in the caller, since the answer tells "create" from
  // "login" by it.
  const bool isNew = !call.caller;
  if (isNew) call.caller = &world.NewAccount(call.device);

  Account& me = call.Me();
  me.LastAccessAt = world.now;
  // Each climb has a helper, and once they were not counted by themselves. None of them is today's.
  if (!me.Stats.contains("tower_play")) {
    // The lookup creates the entry with 0, so this runs once for an account, even when the sum is
    // 0. Helpers with 3 and 4 climbs give 7.
    int32_t& climbs = me.Stats["tower_play"];
    for (const Acquaintance& known : me.Acquaintances) climbs += known.SoloDuelCount;
  }
  // Must stay behind the sum above, which still needs the climbs with these rivals. Ids from
  // kFirstAccountId on belong to players and are kept, whatever the table of rivals says.
  std::erase_if(me.Acquaintances, [&](const Acquaintance& known) {  // rivals who have left
    return known.Id < Rules::kFirstAccountId && !world.rules.rivals.Contains(known.Id);
  });
  // A game reports a duel as soon as it knows it, so this one was paid and never fought.
  if (std::exchange(me.OpenDuel, {}) && !me.DuelPoints().IsFull()) me.DuelPoints().Add(1);
  // The game's word alone is not enough: whoever runs the server must be a developer too.
  if (call.Get<std::string>("local_role", "") == "dev" && Configure::Get("Dev")) me.Role = "dev";
  // Only the answers of this device go. On day 100 those of day 69 and before are deleted, and
  // those of day 70 stay.
  world.database.Run("DELETE FROM answers WHERE device = ? AND day < ?",
                     {call.device, world.calendar.Day() - kDaysOfRememberedAnswers});
  return {{"result", isNew ? "create" : "login"},
          {"downloader_url", world.address + kContentPath},
          {"id", me.Id},
          {"user_code", me.UserCode},
          {"invite_id", me.InviteId},
          {"secret_code", me.SecretCode},
          {"role", me.Role}};
}

// Goes by the device id in the request and not by the caller. A device without an account is no
// error and gets the same empty answer.
Json UnsetRole(Call& call) {
  Account* account = call.world.FindByDevice(call.Get<std::string>("device_id"));
  if (account) account->Role.clear();
  return Json::object();
}

Json GetAll(Call& call) {
  Account& me = call.Me();
  // The number of the tower party is sent twice, here and within "pvp", from the same field. A
  // "solo_duel_playing" of 0 means that no run is open; otherwise it is the id that the calls of
  // the tower compare with theirs.
  Json all = {{"name", me.Name},
              {"pref", me.Pref},
              {"area_no", me.AreaNo},
              {"dungeon_no", me.DungeonNo},
              {"missions", ToJson(me.Missions)},
              {"cleared_dungeons", me.ClearedDungeons},
              {"stats", StatisticsOf(me)},
              {"trophy", ToJson(me.Trophy)},
              {"vorn_box", me.VornBox},
              {"equip_vorns", me.VornSets.Slots},
              {"current_equip_vorn_set", me.VornSets.Current},
              {"armament_box", me.ArmamentBox},
              {"equip_arms", me.ArmamentSets.Slots},
              {"current_equip_arm_set", me.ArmamentSets.Current},
              {"max_friend", me.MaxFriend},
              {"friend_parties", me.FriendParties.Slots},
              {"current_friend_party", me.FriendParties.Current},
              {"pvp", DuelsOf(me)},
              {"rankings", Json::array({ToJson(StandingOf(me))})},
              {"current_solo_duel_party_idx", me.TowerParty},
              {"solo_duel_playing", me.Tower ? me.Tower->Id : 0}};
  // The three groups are merged into the top level, not nested. Where names coincide, the later
  // group wins.
  all.update(Currencies(me));
  all.update(HomeOf(me));
  all.update(Surroundings(me));
  // An object copies its members when it grows, so the long lists get their places first.
  for (const char* name : {"presents", "armaments", "vorns", "__push__"}) all[name] = nullptr;
  all["presents"] = me.presents.AsJson();
  all["armaments"] = me.arms.AsJson();
  all["vorns"] = me.vorns.AsJson();
  return all;
}

// The small refresh: the same surroundings as in GetAll, plus presents. The request may name the
// latest present it knows; without one, 0 is passed on. What is added to Surroundings therefore
// reaches both calls.
Json UpdateAll(Call& call) {
  Json answer = Surroundings(call.Me());
  answer["presents"] = call.Me().presents.AsJson(call.Get<int64_t>("latest_present_id", 0));
  return answer;
}

// For calls that need an answer but change nothing. The request is not even read.
Json Acknowledge(Call&) { return Json::object(); }

}  // namespace gameserver
