/*
 * Works out by how much a run multiplies its gains and hands the rates to the player's data. Of
 * starts at 1, lets running events of the dungeon's area set the rates, and then applies the
 * user's boost. GiveTo combines the result with the dungeon's own percentages.
 */
#include "dungeonscene/controller/run/RunRates.h"

#include <algorithm>

#include "account/UserData.h"
#include "dungeon/player/records/PlayerData.h"
#include "masterdata/formats/StageDataManager.h"

namespace {

// An event gives each rate in tenths; a boost of its kind doubles it instead.
struct RateSource {
  float RunRates::*rate;
  int32_t UserData::EventDungeon::*tenths;
  std::string_view boost;
};

constexpr RateSource kRateSources[] = {
    {&RunRates::gold, &UserData::EventDungeon::GoldRate, "gold_up"},
    {&RunRates::burst, &UserData::EventDungeon::BurstRate, "burst_up"},
    {&RunRates::exp, &UserData::EventDungeon::ExpRate, "exp_up"},
    {&RunRates::item, &UserData::EventDungeon::ItemRate, "item_up"},
    {&RunRates::arm, &UserData::EventDungeon::ArmRate, "arm_up"},
    {&RunRates::stackItem, &UserData::EventDungeon::ExStackItemRate, "exstackitem_up"},
};

bool IsInArea(int dungeonId, int areaId) {
  const auto area = engine::Ref(StageDataManager::Instance())->areaDataDict.Find(areaId);
  return area && std::ranges::count(area->dungeons, dungeonId, &Master::DungeonData::Id) > 0;
}

}  // namespace

RunRates RunRates::Of(int dungeonId, const UserData& user) {
  const DateTime now = user.ServerNow();
  RunRates rates;
  for (const auto& event : user.Event.EventDungeons) {
    // Both ends of the period are included, and null entries are skipped.
    if (!event || event->EnabledAt > now || event->DisabledAt < now) continue;
    if (!IsInArea(dungeonId, event->AreaId)) continue;
    // Rates are assigned, not multiplied: 15 tenths give 1.5, and of two matching events the later
    // one in the list wins.
    for (const RateSource& source : kRateSources)
      rates.*source.rate = float(*event.*source.tenths) / 10;
  }
  for (const RateSource& source : kRateSources) {
    // Runs after the events, so a boost replaces their rate: 1.5 becomes 2, not 3.
    if (user.RateUpDisabledAt >= now && user.RateUpType == source.boost) rates.*source.rate = 2;
  }
  return rates;
}

void RunRates::GiveTo(RogueLib::PLAYER::DATA& player, const Master::DungeonData& dungeon) const {
  // The dungeon's values are percentages: a burst of 2 with a BurstRate of 150 gives 3.
  player.burstRate = burst * (float(dungeon.BurstRate) / 100);
  player.stepRate = float(dungeon.StepRate) / 100;
  player.goldRate = gold * (float(dungeon.GoldRate) / 100);
  player.expRate = exp;
  player.itemRate = item;
  player.armRate = arm;
  player.exStackItemRate = stackItem;
}
