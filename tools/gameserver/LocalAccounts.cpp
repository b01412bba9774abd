/*
 * Keeps each device's account as a JSON file of its own and makes the account that a new player
 * starts with. Find and Keep both get the path from FileOf, so they agree on the file. NewAccount
 * only builds the JSON and writes nothing; it lasts once it is handed to Keep. Its parties and
 * equipment refer to rows by the "id" given here.
 */
#include "tools/gameserver/LocalAccounts.h"

#include "foundation/DateTime.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/random/Guid.h"

using engine::Files;

namespace {

// Rows of the sample tables, with the owner's numbers counted from 1.
constexpr int kVorns[] = {11001, 11002, 11003, 12014, 13023};
constexpr int kWeapon = 2;
constexpr int kShield = 102;
struct Count {
  int item, number;
};
// Each pair is an item and how many of it: three of item 31, five of item 1001.
constexpr Count kItems[] = {{31, 3}, {1001, 5}, {1006, 2}, {1013, 1}, {2003, 2}, {2015, 200}};

constexpr int kParties = 5;  // of duels and the tower

// Until then and from then on: always.
constexpr const char* kLongAgo = "2000-01-01T00:00:00Z";
constexpr const char* kFarAhead = "2100-01-01T00:00:00Z";

// Ids follow the order of kVorns: 11001 gets 1 and 13023 gets 5. The first duel party names all
// five and the equipped set the first three, so a shorter or reordered list changes those too.
Json NewVorns() {
  Json vorns = Json::array();
  for (const int card : kVorns) {
    vorns.push_back(
        {{"id", vorns.size() + 1}, {"card_id", card}, {"level", 1}, {"skill_level", 1}});
  }
  return vorns;
}

Json NewItems() {
  Json items = Json::array();
  for (const auto& [item, number] : kItems) {
    items.push_back({{"id", items.size() + 1}, {"stack_item_id", item}, {"num", number}});
  }
  return items;
}

// One party of the five vorns, then rows of zeros up to kParties. Ids begin at 1, so 0 names no
// vorn.
Json NewDuels() {
  Json parties = Json::array({{1, 2, 3, 4, 5}});
  while (parties.size() < kParties) parties.push_back({0, 0, 0, 0, 0});
  return {{"parties", parties}, {"current_party", 0}, {"current_solo_duel_party", 0},
          {"grade", 0},         {"best_grade", 0},    {"point", 0}};
}

// A single area that is open from kLongAgo to kFarAhead, and no dungeons.
Json EventOfFullMoon() {
  return {{"event_areas", Json::array({{{"id", 1},
                                        {"area_id", 11},
                                        {"enabled_at", kLongAgo},
                                        {"disabled_at", kFarAhead},
                                        {"exchange_disabled_at", kFarAhead},
                                        {"locked", false}}})},
          {"event_dungeons", Json::array()}};
}

}  // namespace

engine::Path LocalAccounts::FileOf(std::string_view deviceId) const {
  // Its hash is a safe file name, whatever the game has sent.
  return folder_ / (FileManager::FileHash::CalcMD5(deviceId) + ".json");
}

// Empty when there is no text to read for this device, which is how a new device can be told from
// a known one.
std::optional<Json> LocalAccounts::Find(std::string_view deviceId) const {
  const auto text = Files::Read(FileOf(deviceId));
  return text ? std::optional(ReadJson(*text)) : std::nullopt;
}

// Replaces the whole file, so the account must be passed complete, not just its changed fields.
void LocalAccounts::Keep(std::string_view deviceId, const Json& account) const {
  Files::Replace(FileOf(deviceId), account.dump(1));
}

Json LocalAccounts::NewAccount() {
  // Taken once, so that stamina and dp start from the same moment.
  const std::string now = DateTime::UtcNow().ToString();
  const std::string code = NewGuid();
  // Seven hex digits reach at most 268435455 and fit an int; with eight, stoi could throw.
  // "0000100" gives 256.
  const int number = std::stoi(code.substr(0, 7), nullptr, 16);
  // The pieces are cut for a GUID written 8-4-4-4-12: the invite id is its second and third groups
  // without the hyphen, the secret code its last eight digits. Lists that start empty are written
  // as Json::array(), because bare braces would make null. In "equip_arms" the 1 and 2 are ids
  // from "armaments".
  return {
      {"id", number},
      {"user_code", number},
      {"invite_id", code.substr(9, 4) + code.substr(14, 4)},
      {"secret_code", code.substr(28)},
      {"role", ""},
      {"name", ""},
      {"gold", 3000},
      {"emerald", 30},
      {"scale", 0},
      {"stamina", 20},
      {"stamina_max", 20},
      {"last_stamina_changed_at", now},
      {"cost_max", 21},
      {"home_level", 1},
      {"home_image_base", 1},
      {"exp", 0},
      {"cur_exp_total", 0},
      {"next_exp_total", 80},
      {"area_no", 1},
      {"dungeon_no", 1},
      {"vorn_box", 30},
      {"vorns", NewVorns()},
      {"equip_vorns", {{1, 2, 3}, {0, 0, 0}, {0, 0, 0}}},
      {"current_equip_vorn_set", 0},
      {"friend_parties", Json::array({{1, 2, 3}})},
      {"current_friend_party", 0},
      {"max_friend", 30},
      {"armaments",
       {{{"id", 1}, {"arm_id", kWeapon}, {"fixed_attack", 10}},
        {{"id", 2}, {"arm_id", kShield}, {"fixed_hp", 5}, {"fixed_defense", 9}}}},
      {"equip_arms", {{1, 2}, {0, 0}, {0, 0}}},
      {"current_equip_arm_set", 0},
      {"armament_box", 50},
      {"stack_items", NewItems()},
      {"presents", Json::array()},
      {"missions", Json::array()},
      {"trophy", {{"ruzudud", Json::object()}}},
      {"pvp", NewDuels()},
      {"dp", 3},
      {"last_dp_changed_at", now},
      {"solo_duel_playing", 0},
      {"event", EventOfFullMoon()},
      {"time_tables", Json::array()},
      {"invite_info", Json::object()},
      {"pref", Json::object()},
      {"ad_last_view_at", kLongAgo},
      {"ad_last_view_count", 0},
  };
}
