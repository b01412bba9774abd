/*
 * Reads a reward out of a server answer, takes its totals into the account and reports what
 * changed. Read filters out answers without a reward, and its result can go on to Take and
 * Describe. ReportSpending stands apart from these and touches no account data.
 */
#include "home/presents/Rewards.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/device/Devices.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/FiveRocksHelper.h"

std::optional<Rewards::Result> Rewards::Read(const Json* result) {
  if (!result || !result->is_object()) return std::nullopt;
  const Json* action = MarloxLib::Qs::JsonExtension::Find(*result, "action");
  // A missing action and a null one both count as no reward, so callers test the optional alone.
  if (!action || action->is_null()) return std::nullopt;
  return MarloxLib::Qs::JsonUtil::Deserialize<Result>(*result);
}

void Rewards::Take(const Result& result, std::string_view source, std::string_view code) {
  UserData& user = UserData::Instance();
  // The old totals must be copied before UpdateUserData overwrites them, or no difference would be
  // left to report.
  const struct {
    std::string_view name;
    int32_t before, now;
    void (*updateCohort)(int32_t);
  } currencies[] = {{"emerald", user.Emerald, result.Emerald, FiveRocksHelper::Emerald},
                    {"gold", user.Gold, result.Gold, FiveRocksHelper::Gold},
                    {"scale", user.Scale, result.Scale, FiveRocksHelper::Scale}};
  result.UpdateUserData(user);
  for (const auto& currency : currencies) {
    if (currency.now == currency.before) continue;
    currency.updateCohort(currency.now);
    // The amount is a difference, not a total: 50 emeralds before and 80 now report 30, and a drop
    // reports a negative number.
    FiveRocks::TrackEvent(currency.name, source, code, "", currency.now - currency.before);
  }
}

std::string Rewards::Describe(const Result& result) {
  return result.Action.ToPresentCommand()->ToDescriptionString(false);
}

void Rewards::ReportSpending(const std::string& itemId, int32_t emeralds) {
  const std::string value = std::to_string(emeralds);
  const engine::Devices& devices = engine::Devices::Get();
  devices.analytics->Track(
      "spend_virtual_currency",
      {{"item_id", itemId}, {"virtual_currency_name", "emerald"}, {"value", value}});
  devices.appEvents->Track(
      "fb_mobile_spent_credits",
      {{"value", value}, {"fb_currency", "emerald"}, {"fb_content_id", itemId}});
}
