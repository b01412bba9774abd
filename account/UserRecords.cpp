/*
 * Adds to the account's records what plain reading of JSON does not give. The OnDeserialized steps
 * drop null entries and link a stack item to its table row, so that later code can rely on both. A
 * present's action is read only when asked for, and a reward's result is carried over into
 * UserData.
 */
#include "account/UserRecords.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/system/Log.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/json/RegisterRecord.h"
#include "masterdata/formats/pqMasterDataPatch.h"

using MarloxLib::Qs::JsonUtil;
using Master::StackItemTemplate;

// The result is kept after the first call, so a later change of Action is not seen. A present
// without an Action gives a PresentAction with its default values.
const Master::PresentAction& UserRecords::Present::ActionInfo() const {
  if (!actionInfo_) {
    auto action = std::make_shared<Master::PresentAction>();
    if (Action) *action = JsonUtil::Deserialize<Master::PresentAction>(*Action);
    // Stored only once the reading is done, so an exception on the way leaves nothing half read in
    // the cache.
    actionInfo_ = std::move(action);
  }
  return *actionInfo_;
}

// StackItemId keeps the unknown id even when the row of 1001 stands in, so the item's own number
// is not lost. Template stays null if that row is absent too.
void UserRecords::StackItem::OnDeserialized() {
  constexpr int32_t kStandIn = 1001;
  Template = StackItemTemplate::Dict.Find(StackItemId);
  if (Template) return;
  engine::Log::Warning("StackItemが見つかりません。 ID=" + std::to_string(StackItemId));
  Template = StackItemTemplate::Dict.Find(kStandIn);
}

// The last fallback, which lets the accessors for name, type and the like work without a test. It
// also serves items made in code, for which OnDeserialized has not run.
const StackItemTemplate& UserRecords::StackItem::Row() const {
  return Template ? *Template : *StackItemTemplate::DefaultInstance();
}

std::string UserRecords::StackItem::Name() const { return pqMasterDataPatch::pqNameOrBase(Row()); }

std::string UserRecords::StackItem::ToString() const { return JsonUtil::Serialize(*this); }

void UserRecords::PresentCommandResult::OnDeserialized() {
  std::erase(Vorns, nullptr);
  std::erase(StackItems, nullptr);
  std::erase(Arms, nullptr);
}

// The three currencies come as totals and are assigned, not added: a player with 100 Gold who
// gains 30 gets 130 here. Vorns and armaments are merged by id, so they must not contain null;
// OnDeserialized sees to that.
void UserRecords::PresentCommandResult::UpdateUserData(UserData& user) const {
  user.Emerald = Emerald;
  user.Gold = Gold;
  user.Scale = Scale;
  ReplaceById(user.Vorns, Vorns);
  for (const auto& item : StackItems) user.UpdateStackItem(item);
  ReplaceById(user.Armaments, Arms);
}

void UserRecords::EventInfo::OnDeserialized() {
  std::erase(EventAreas, nullptr);
  std::erase(EventDungeons, nullptr);
}

void UserRecords::Register() {
  // The plus sign marks a nested type, as in .NET type names. The records are registered as nested
  // in UserData although the C++ types sit in UserRecords.
  RegisterRecord<SettingsData>("UserData+SettingsData");
  RegisterRecord<Present>("UserData+Present").Property<&Present::ActionInfo>("ActionInfo");
  // Template is not among the JSON_MEMBERS of StackItem, so it is listed by hand.
  RegisterRecord<StackItem>("UserData+StackItem")
      .Fields<&StackItem::Template>()
      .Property<&StackItem::Type>("Type")
      .Property<&StackItem::Special>("Special")
      .Property<&StackItem::Param>("Param")
      .Property<&StackItem::Name>("Name")
      .Property<&StackItem::NameZhTw>("NameZhTw")
      .Property<&StackItem::NameZhHk>("NameZhHk")
      .Property<&StackItem::Order>("Order")
      .Property<&StackItem::Desc>("Desc")
      .Operations<&StackItem::ToString>();
  RegisterRecord<PresentCommandResult>("UserData+PresentCommandResult")
      .Operations<&PresentCommandResult::UpdateUserData>();
  RegisterRecord<EventArea>("UserData+EventArea");
  RegisterRecord<EventDungeon>("UserData+EventDungeon");
  RegisterRecord<EventInfo>("UserData+EventInfo");
  RegisterRecord<TimeTable>("UserData+TimeTable");
  RegisterRecord<Banner>("UserData+Banner");
  RegisterRecord<InviteInfoData>("UserData+InviteInfoData");
  RegisterRecord<RuzududData>("UserData+RuzududData");
  RegisterRecord<TrophyData>("UserData+TrophyData");
  RegisterRecord<Mission>("UserData+Mission");
  RegisterRecord<FriendStatInfo>("UserData+FriendStatInfo");
  RegisterRecord<QuestSummaryClass>("UserData+QuestSummaryClass");
  RegisterRecord<FriendSummaryClass>("UserData+FriendSummaryClass");
}
