// Stack items and their use, presents, missions and statistics.

#include <algorithm>

#include "account/UserData.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Uri.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "services/dialogs/MessageBox.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;
using Master::UserStat;
using Master::UserStatTemplate;

namespace {

// Why an item would be wasted now, or waste another one.
std::optional<MessageBox::Text> RefusalOf(const UserData& user, const UserData::StackItem& item) {
  constexpr const char* kTitle = "System:USE_ITEM_CANNOT_USE";
  // No refusal means that the item may be used. Tickets and exchange items are not judged here.
  if (item.Type() != "consume") return std::nullopt;
  if (item.Special() == "stamina") {
    if (user.StaminaNow() < user.StaminaMax) return std::nullopt;
    return MessageBox::Text("System:USE_ITEM_STAMINA_ALREADY_MAX", {}, kTitle);
  }
  if (item.Special() == "dp") {
    if (user.Pvp.DpNow() < UserPvp::DpMax) return std::nullopt;
    return MessageBox::Text("System:USE_ITEM_DP_ALREADY_MAX", {}, kTitle);
  }
  // An item with another special replaces the running rate-up, so it is refused while one of a
  // different kind runs. With a special of "gold", a running "gold_up" lets it through and a
  // running "exp_up" does not. Items without a special are never refused here.
  const bool burns = !item.Special().empty() && user.RateUpDisabledAt > user.ServerNow();
  if (!burns || user.RateUpType == item.Special() + "_up") return std::nullopt;
  const std::string rest = TavrolinUtil::RestTimeString(user.RateUpDisabledAt);
  return MessageBox::Text("System:USE_ITEM_OTHER_INCENSE", {user.RateUpDesc, rest}, kTitle);
}

void OpenExchange(HomeController& home, const UserData::StackItem& item) {
  // The device id is the login: it goes to the game's own server only.
  const std::string& own = WebApiManager::WEBAPI_URL();
  const std::string site(Configure::Get("site_url", ""));
  // The configured site is used only when it has the same origin as the game's server; otherwise
  // the server's own address takes its place. Item 12 gives a path of /exchange/list/12, and the
  // encoding keeps characters such as & in the device id from splitting the query.
  const std::string address = (Uri(site).HasOriginOf(own) ? site : own) + "/exchange/list/" +
                              std::to_string(item.StackItemId) +
                              "?device_id=" + PercentEncoded(WebApiManager::DeviceId());
  home.OpenWebView(address, StringManager::T("System:PORTAL_EXCHANGE_SHOP"));
}

// A script may have passed none.
void NeedRecord(const std::shared_ptr<void>& record) {
  if (!record) throw engine::MissingReference();
}

template <class Dict, class Key>
std::shared_ptr<UserStat> FindStat(UserData& user, const Dict& rows, const Key& key) {
  // Finds by id or by name, depending on the table given. Either way the record is kept under the
  // row's id, so both ways reach the same one. It is made when first asked for, and an unknown key
  // adds nothing to Stat.
  const std::shared_ptr<UserStatTemplate> row = rows.Find(key);
  if (!row) return nullptr;
  std::shared_ptr<UserStat>& stat = user.Stat[row->Id];
  if (!stat) stat = std::make_shared<UserStat>(UserStat{row->Id});
  return stat;
}

}  // namespace

std::shared_ptr<UserData::StackItem> UserData::FindStackItemById(int32_t stack_item_id) const {
  const auto found = StackItems.find(stack_item_id);
  if (found != StackItems.end()) return found->second;
  auto none = std::make_shared<StackItem>();
  none->StackItemId = stack_item_id;
  none->Template = Master::StackItemTemplate::Dict.Find(stack_item_id);
  return none;
}

int32_t UserData::FriendPoint() const {
  constexpr int32_t kFriendPoints = 2015;
  return FindStackItemById(kFriendPoints)->Num;
}

void UserData::UpdateStackItem(const std::shared_ptr<StackItem>& item) {
  NeedRecord(item);
  StackItems[item->StackItemId] = item;
  // Comes after the store, so that listeners who look the item up find the new record.
  OnChange.Emit();
}

engine::Stream<bool> UserData::UseItem(const std::shared_ptr<StackItem>& item, bool confirm) {
  NeedRecord(item);
  // A refusal gives its result before the caller even has the stream, while a confirmed use gives
  // it much later, from a callback. Every path below has to end in one result on this subject.
  const UsedSubject used;
  if (const auto refusal = RefusalOf(*this, *item)) {
    MessageBox::Tell(*refusal);
    used.Emit(false);
  } else if (confirm) {
    MessageBox::Choose(
        {"System:USE_ITEM_CONFIRM", {item->Name(), item->Desc()}, "System:CONFIRM"},
        [this, item, used](bool isYes) { isYes ? Use(item, used) : used.Emit(false); });
  } else {
    Use(item, used);
  }
  return used;
}

void UserData::Use(const std::shared_ptr<StackItem>& item, const UsedSubject& used) {
  const std::string& type = item->Type();
  // Can be none when no home screen is there. Tickets and exchange items then fall through to the
  // last branch and give false.
  HomeController* home = Port<HomeController>::Find();
  if (type == "consume" || type == "soloduel") {
    const auto take = [this, item, used](const Json& answer) { TakeUse(*item, answer, used); };
    // A failed request completes without a value, and then the completion has to give false. After
    // an answer, TakeUse gives the result itself, perhaps only when a message is closed, so the
    // completion must stay silent. The flag is shared because both callbacks outlive this call.
    const auto isTaken = std::make_shared<bool>(false);
    WebApiManager::Demand("user/use_item", {{"stack_item_id", item->StackItemId}}, take)
        .Subscribe([isTaken] { *isTaken = true; }, {},
                   [used, isTaken] {
                     if (!*isTaken) used.Emit(false);
                   });
  } else if (type == "gacha" && home) {
    home->gachaTicketPlay("TICKET" + std::to_string(item->StackItemId));
    // No answer with a new count is awaited on this path, so the shared record is lowered here.
    --item->Num;
    used.Emit(true);
  } else if (type == "event" && home) {
    OpenExchange(*home, *item);
    used.Emit(true);
  } else {
    used.Emit(false);
  }
}

void UserData::TakeUse(const StackItem& item, const Json& answer, const UsedSubject& used) {
  if (item.Type() == "consume") {
    // A stamina item refreshes stamina only, and a dp item the points only. Any other consumable
    // takes stamina, points and the rate-up from the answer.
    const bool isForAll = item.Special() != "stamina" && item.Special() != "dp";
    if (isForAll || item.Special() == "stamina") TakeStamina(answer, ServerNow());
    if (isForAll || item.Special() == "dp") Pvp.TakePoints(answer);
    if (isForAll) TakeRateUp(answer);
    Port<HomeController>::Get().updateStaminaInfo(true);
    if (JsonExtension::GetOrDefault(answer, "used", false)) SoundManager::PlaySE("recoveryHp");
  } else if (item.Type() != "soloduel") {
    throw engine::Error("Invalid item type.Type=" + item.Type());
  }
  // The server's record replaces the old one, so the count is not worked out here. It comes after
  // the values above, so that listeners of OnChange see both up to date.
  UpdateStackItem(std::make_shared<StackItem>(JsonExtension::Get<StackItem>(answer, "stack_item")));
  // Without a message the use is over at once. With one, the result waits until the player has
  // closed it.
  if (!JsonExtension::Contains(answer, "message")) return used.Emit(true);
  MessageBox::Tell(MessageBox::Ready(StringManager::T("System:ITEM_USED"),
                                     JsonExtension::Get<std::string>(answer, "message")),
                   [used] { used.Emit(true); });
}

int32_t UserData::NewPresent() const {
  return int32_t(std::ranges::count(Presents, false, &Present::Read));
}

Records<UserData::Present> UserData::UnreadPresents() const { return PresentsRead(false); }
Records<UserData::Present> UserData::ReadDonePresents() const { return PresentsRead(true); }

Records<UserData::Present> UserData::PresentsRead(bool read) const {
  Records<Present> presents;
  // Keeps the order of Presents, the oldest first, and shares its records, so marking one as read
  // changes it in both lists.
  std::ranges::copy_if(Presents, std::back_inserter(presents),
                       [read](const auto& present) { return present->Read == read; });
  return presents;
}

bool UserData::IsMissionAchieved(int32_t dungeon_id, int32_t mission_idx) const {
  // A record in Missions is itself the proof: the list holds only what has been achieved, so no
  // flag is looked at.
  return std::ranges::any_of(Missions, [=](const std::shared_ptr<Mission>& mission) {
    return mission->DungeonId == dungeon_id && mission->MissionIdx == mission_idx;
  });
}

void UserData::AchieveMission(const std::shared_ptr<Mission>& mission) {
  NeedRecord(mission);
  Missions.push_back(mission);
}

std::shared_ptr<UserStat> UserData::GetStatById(int32_t id) {
  // Not const, since asking for a known statistic for the first time adds it to Stat.
  auto stat = FindStat(*this, UserStatTemplate::Dict, id);
  if (!stat) engine::Log::Warning("Unknown user stat id " + std::to_string(id));
  return stat;
}

std::shared_ptr<UserStat> UserData::GetStatByName(const std::string& name) {
  auto stat = FindStat(*this, UserStatTemplate::DictByName, name);
  if (!stat) engine::Log::Warning("Unknown user stat name " + name);
  return stat;
}

int32_t UserData::GetStatNum(const std::string& name) {
  const auto stat = GetStatByName(name);
  return stat ? stat->Num : 0;
}

void UserData::IncreaseStat(const std::string& name, int32_t num) {
  // OrigNum stays as the server reported it. After a reported 10 and an increase by 2, Num is 12
  // and OrigNum still 10. A name the tables do not know is logged and otherwise ignored.
  if (const auto stat = GetStatByName(name)) stat->Num += num;
}

void UserData::UpdateStat(const Json& data) {
  const auto counts = JsonUtil::Deserialize<std::vector<std::vector<int32_t>>>(data);
  // Checked for the whole list before anything is cleared, so a damaged answer leaves the old
  // statistics alone, and count[1] below is sure to exist.
  const bool isWhole =
      std::ranges::all_of(counts, [](const auto& count) { return count.size() == 2; });
  if (!isWhole) throw JsonError("A statistic is an id and a count");
  // The answer is taken as the full list: a statistic that it leaves out loses its old count.
  Stat.clear();
  for (const std::vector<int32_t>& count : counts) {
    // An id that the tables do not know is skipped, and the others are still taken.
    if (const auto stat = GetStatById(count[0])) {
      stat->Num = stat->OrigNum = count[1];
    } else {
      engine::Log::Warning("Unknown user stat id = " + std::to_string(count[0]));
    }
  }
}
