/*
 * Turns a script's table into bonuses and adds up their points, leaving out values that are no
 * bonus.
 */
#include "partybattle/scene/tower/Treasure.h"

#include <algorithm>
#include <limits>

#include "engine/object/IfItIs.h"
#include "engine/object/Registry.h"
#include "foundation/collections/OrderedMap.h"

namespace {

std::vector<engine::Value> ValuesOf(const engine::Value& table) {
  try {
    auto values = table.To<std::vector<engine::Value>>();
    if (!values.empty()) return values;
    // A table that gives an empty list may still have named keys, so it is read again as a map.
    for (const auto& [key, value] : table.To<OrderedMap<std::string, engine::Value>>()) {
      values.push_back(value);
    }
    return values;
  } catch (const engine::Error&) {
    return {};
  }
}

}  // namespace

std::vector<TreasureBonus> TreasureBonus::AllIn(const engine::Value& table) {
  std::vector<TreasureBonus> bonuses;
  for (const engine::Value& value : ValuesOf(table)) {
    if (const auto bonus = engine::IfItIs<TreasureBonus>(value)) bonuses.push_back(*bonus);
  }
  return bonuses;
}

int32_t TreasureBonus::Total(const std::vector<TreasureBonus>& bonuses) {
  int64_t total = 0;
  for (const TreasureBonus& bonus : bonuses) total += bonus.Point;
  // Added in 64 bits, then limited: 2,000,000,000 and 500,000,000 give 2,147,483,647, and a
  // negative sum gives 0.
  return int32_t(std::clamp<int64_t>(total, 0, std::numeric_limits<int32_t>::max()));
}
