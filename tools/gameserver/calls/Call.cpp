/*
 * Reads the trickier members of a call's body and builds the parts of answers that several
 * handlers share. A body that doesn't fit is refused by throwing, before the handler sees a value.
 * The parts only read the account, so they must be built after the handler's changes to show them.
 */
#include "tools/gameserver/calls/Call.h"

#include "foundation/text/Text.h"

namespace gameserver {

std::string Call::GetTyped(std::string_view key) const {
  // Narrowed comes before AsciiLower, which would pass over wide capitals.
  return AsciiLower(Narrowed(Trim(Get<std::string>(key))));
}

Sets Call::GetSets(size_t fewest, size_t most, size_t slots, std::string_view currentKey) const {
  const Sets sets{Get<std::vector<Ids>>("ids"), Get<int32_t>(currentKey)};
  Need(sets.Slots.size() >= fewest && sets.Slots.size() <= most, kMalformed);
  // A negative index becomes huge as size_t and fails here too.
  Need(size_t(sets.Current) < sets.Slots.size(), kMalformed);
  for (const Ids& set : sets.Slots) {
    Need(set.size() == slots, kMalformed);
    // 0 may repeat: {5, 0, 0} passes, {5, 5, 0} doesn't.
    for (const int64_t id : set) Need(id == 0 || std::ranges::count(set, id) == 1, kUnfit);
  }
  return sets;
}

Json Currencies(const Account& account) {
  return {{"emerald", account.Emerald}, {"gold", account.Gold}, {"scale", account.Scale}};
}

Json Clocks(const Account& account) {
  return {{"now", account.world.now.ToString()},
          {"stamina", account.Stamina.Value},
          {"last_stamina_changed_at", account.Stamina.ChangedAt.ToString()},
          {"dp", account.Dp.Value},
          {"last_dp_changed_at", account.Dp.ChangedAt.ToString()}};
}

Json RateUp(const Account& account) {
  if (account.RateUpUntil <= account.world.now) return {{"rate_up_types", Json::array()}};
  return {{"rate_up_type", account.RateUp + "_up"},
          {"rate_up_desc", account.world.Text("Server:RATE_UP_" + AsciiUpper(account.RateUp))},
          {"rate_up_types", Json::array({"normal", "event"})},
          {"rate_up_disabled_at", account.RateUpUntil.ToString()}};
}

Json StackItems(const Account& account) {
  Json items = Json::array();
  for (const auto& [key, count] : account.Items) {
    // Keys are text; one that is no number is looked up as 0.
    const int32_t id = ToInt32(key).value_or(0);
    if (Master::StackItemTemplate::Dict.Contains(id)) items.push_back(ToJson(account.Item(id)));
  }
  return items;
}

}  // namespace gameserver
