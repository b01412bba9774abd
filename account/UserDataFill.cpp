// The login, and later answers of the server, fill the account.

#include <algorithm>
#include <optional>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/Progress.h"
#include "account/UserData.h"
#include "account/VornBackupData.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/tables/meta/UserStatTemplate.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;

namespace {

template <class T>
T Get(const Json& json, std::string_view key) {
  return JsonExtension::Get<T>(json, key);
}

template <class T>
void TakeIfPresent(const Json& json, std::string_view key, T& value) {
  // An absent key leaves the value as it was, which lets a partial answer go over a filled
  // account.
  if (JsonExtension::Contains(json, key)) value = Get<T>(json, key);
}

template <class T>
Records<T> GetRecords(const Json& json, std::string_view key) {
  auto records = Get<Records<T>>(json, key);
  // Code that walks these lists, such as FindRunning, dereferences each record without a check, so
  // empty entries have to go here.
  std::erase(records, nullptr);
  return records;
}

using StackItemMap = decltype(UserData::StackItems);

StackItemMap GetStackItems(const Json& json) {
  StackItemMap items;
  for (auto& item : GetRecords<UserData::StackItem>(json, "stack_items")) {
    const int32_t id = item->StackItemId;
    // The map is built apart from the account. A repeated id throws before the caller's
    // assignment, so the items the account already had stay whole.
    if (!items.emplace(id, std::move(item)).second) {
      throw JsonError("Two stack items have the id " + std::to_string(id));
    }
  }
  return items;
}

// The summaries are optional so that TakePush can tell a push that does not speak of them from one
// that brings new values.
struct PushData {
  std::optional<UserData::QuestSummaryClass> QuestSummary;
  std::optional<UserData::FriendSummaryClass> FriendSummary;
  std::string CfsHash;
  JSON_MEMBERS(PushData, QuestSummary, FriendSummary, CfsHash)
};

}  // namespace

void UserData::Clear() {
  VornBackupData::Instance().PutSetBack();  // it belongs to the sets that end here
  constexpr size_t kSlots = 3;
  Vorns.clear();
  MonsterBoxMax = 30;
  EquipVorns = VornSet(kSlots);
  // The maximum with 0 keeps a negative setting from turning into a huge size. With the default of
  // 3 there are three sets of three empty slots each.
  EquipVornSets.assign(size_t(std::max(0, Configure::GetInt("Home.MaxVornSet", 3))), EquipVorns);
}

void UserData::Init(const Json& json) {
  Name = JsonExtension::GetOrDefault(json, "name", "");
  // ServerNow adds this difference back to the device's clock. If the server says 12:00:05 while
  // the device has 12:00:00, it is 5 seconds.
  TimeDiff = Get<DateTime>(json, "now") - DateTime::UtcNow();
  TimeTravel = false;
  TakeStamina(json, Get<DateTime>(json, "now"));

  // These keys are all required. The house image is read twice, into the present and the previous
  // one, so the two are equal after a login.
  static constexpr std::pair<const char*, int32_t UserData::*> kNumbers[] = {
      {"scale", &UserData::Scale},
      {"gold", &UserData::Gold},
      {"emerald", &UserData::Emerald},
      {"stamina_max", &UserData::StaminaMax},
      {"cost_max", &UserData::CostMax},
      {"home_level", &UserData::HouseLevel},
      {"home_image_base", &UserData::HouseImage},
      {"home_image_base", &UserData::HouseImagePrev},
      {"exp", &UserData::Exp},
      {"cur_exp_total", &UserData::CurExpTotal},
      {"next_exp_total", &UserData::NextExpTotal},
      {"area_no", &UserData::AreaNo},
      {"dungeon_no", &UserData::DungeonNo},
      {"vorn_box", &UserData::MonsterBoxMax},
      {"current_equip_vorn_set", &UserData::CurrentEquipVornSet},
      {"current_friend_party", &UserData::CurrentFriendParty}};
  for (const auto& [key, number] : kNumbers) this->*number = Get<int32_t>(json, key);

  // IsNewDungeon stores false once it has answered true. With nothing stored yet, the dungeon
  // counts as new.
  newDungeon_ = MarloxLib::Qs::PlayerPrefs::GetBool("new_dungeon", true);
  Pref = JsonExtension::GetOrDefault(json, "pref", std::shared_ptr<Json>());
  Trophy = Get<TrophyData>(json, "trophy");
  Missions = GetRecords<Mission>(json, "missions");
  // Perhaps they were played on another device.
  for (const int32_t id :
       JsonExtension::GetOrDefault(json, "cleared_dungeons", std::vector<int32_t>())) {
    Progress::MarkDungeon(id, Progress::kCleared);
  }
  PackNo = JsonExtension::GetOrDefault(json, "pack_no", 0);
  CustomButtons = std::make_shared<Json>(
      JsonExtension::ToJArray(JsonExtension::GetOrDefault(json, "custom_buttons", Json())));
  Pvp = JsonExtension::GetOrDefault(json, "pvp", UserPvp());
  Pvp.Initialize(json);
  FriendParties = Get<std::vector<std::vector<int64_t>>>(json, "friend_parties");
  CurrentSoloDuelPartyIdx = JsonExtension::GetOrDefault(json, "current_solo_duel_party_idx", 0);
  MaxFriend = JsonExtension::GetOrDefault(json, "max_friend", 0);
  // Needs the time tables, settings, invite info and event in the login answer as well, since
  // Update reads them without a default.
  Update(json);
  // Reload fills the sets. The server may keep more than Clear knew of, the current one among them.
  if (const Json* sets = JsonExtension::Find(json, "equip_vorns")) {
    // Only the number of sets matters here: with 3 sets from Clear, 5 from the server give 5, and
    // 2 leave 3. It has to come before UseCurrentSet, which would otherwise put a current index of
    // 4 back to 0.
    EquipVornSets.resize(std::max(EquipVornSets.size(), sets->size()), VornSet(3));
  }
  UseCurrentSet();
}

void UserData::Reload(const Json& json) {
  VornBackupData::Instance().PutSetBack();  // as above
  // The vorns come first, because both the equip sets and the friend parties are resolved by
  // looking ids up in this list.
  Vorns = GetRecords<MonsterVorn>(json, "vorns");
  EquipVornSets.clear();
  for (const auto& ids : Get<std::vector<std::vector<int64_t>>>(json, "equip_vorns")) {
    EquipVornSets.push_back(FindVornsById(ids));
  }
  UseCurrentSet();
  // Uses the FriendParties that Init has read, so Init has to run before the first Reload.
  UpdateFriendVorns();
  Presents = GetRecords<Present>(json, "presents");
  // Ids stand for age here, which gives the order from the oldest that the screens are promised.
  std::ranges::stable_sort(Presents, {}, &Present::Id);
  // A login comes before the tables.
  const Json* stats = JsonExtension::Find(json, "stats");
  if (stats && Master::UserStatTemplate::Dict.IsLoaded()) UpdateStat(*stats);
  UserArms = UserArmament(json);
  const bool hasArmaments = JsonExtension::Contains(json, "armaments");
  // Without the key the list becomes empty. It does not keep the armaments from before, unlike the
  // values taken with TakeIfPresent.
  Armaments = hasArmaments ? GetRecords<Armament>(json, "armaments") : Records<Armament>();
  try {
    // Damaged items are only logged: the old ones stay, and the rest of the account is still
    // loaded.
    StackItems = GetStackItems(json);
  } catch (const JsonError& error) {
    engine::Log::Error("user.StackItem Error ::" + std::string(error.what()));
  }
}

void UserData::UseCurrentSet() {
  // A negative index becomes huge through the cast and is put back to 0 too. When there are no
  // sets at all the index stays, and the set in use is three empty slots.
  if (!EquipVornSets.empty() && size_t(CurrentEquipVornSet) >= EquipVornSets.size())
    CurrentEquipVornSet = 0;
  const auto set = size_t(CurrentEquipVornSet);
  // This is a copy of the list of slots, though the records are shared. After a change to
  // EquipVornSets, EquipVorns follows only when this runs again.
  EquipVorns = set < EquipVornSets.size() ? EquipVornSets[set] : VornSet(3);
}

void UserData::Update(const Json& json) {
  // An answer with stamina must also have the server's time, or this throws.
  if (JsonExtension::Contains(json, "stamina")) TakeStamina(json, Get<DateTime>(json, "now"));
  if (JsonExtension::Contains(json, "last_dp_changed_at")) Pvp.TakePoints(json);
  TakeRateUp(json);
  TimeTables = GetRecords<TimeTable>(json, "time_tables");
  Settings = Get<SettingsData>(json, "settings");
  InviteInfo = Get<InviteInfoData>(json, "invite_info");
  Event = Get<EventInfo>(json, "event");
  TakeIfPresent(json, "active_premium_login_bonuses", ActivePremiumLoginBonuses);
  // TakeIfPresent does not drop empty entries as GetRecords does.
  std::erase(ActivePremiumLoginBonuses, nullptr);
  TakeIfPresent(json, "cost_max", CostMax);
  TakeIfPresent(json, "daily_friend_point", DailyFriendPoint);
  // Before the title has loaded the tables nobody can say what the items are.
  const bool hasTable = Master::StackItemTemplate::Dict.IsLoaded();
  if (hasTable && JsonExtension::Contains(json, "stack_items")) StackItems = GetStackItems(json);
  try {
    // When this throws, the assignment does not happen and the time from an earlier answer stays.
    LastAdViewTime = Get<DateTime>(json, "ad_last_view_at");  // stays on the server's clock
  } catch (const JsonError&) {
    // Many answers say nothing about videos.
  }
  TakeIfPresent(json, "ad_last_view_count", LastAdViewCount);
}

void UserData::TakeRateUp(const Json& json) {
  // An answer without these keys ends the rate-up, as type and description become empty. The list
  // of types, in contrast, keeps its old value.
  RateUpType = JsonExtension::GetOrDefault(json, "rate_up_type", "");
  RateUpDesc = JsonExtension::GetOrDefault(json, "rate_up_desc", "");
  TakeIfPresent(json, "rate_up_types", RateUpTypes);
  RateUpDisabledAt = JsonExtension::GetOrDefault(json, "rate_up_disabled_at", DateTime());
}

bool UserData::TakePush(const Json& push) {
  // A push that is null reads as an empty PushData and changes nothing.
  const auto news = JsonUtil::Deserialize<std::optional<PushData>>(push).value_or(PushData());
  if (news.QuestSummary) QuestSummary = *news.QuestSummary;
  if (news.FriendSummary) {
    FriendSummary = *news.FriendSummary;
    FriendChanged = true;
  }
  if (!news.CfsHash.empty()) CfsHash = news.CfsHash;
  // A new content hash alone is taken over but does not count as a summary.
  return news.QuestSummary || news.FriendSummary;
}
