/*
 * Turns a JSON object into typed values and back. The constructor leaves out null, arrays, nested
 * objects and numbers that do not fit, so Change and ToJson need no checks of their own.
 */
#include "engine/device/rooms/RoomValues.h"

#include <cmath>
#include <limits>

#include <nlohmann/json.hpp>

namespace engine {
namespace {

using Json = nlohmann::ordered_json;

bool IsInt32(const Json& value) {
  if (!value.is_number_integer()) return false;
  // Has to come before the signed read, in which 2^64 - 1 would turn into -1 and pass.
  if (value.is_number_unsigned() && value.get<uint64_t>() > INT32_MAX) return false;
  const int64_t number = value.get<int64_t>();
  return number >= INT32_MIN && number <= INT32_MAX;
}

}  // namespace

RoomValues::RoomValues(const Json& object) {
  if (!object.is_object()) return;
  for (const auto& [key, value] : object.items()) {
    if (value.is_boolean()) values_[key] = value.get<bool>();
    if (IsInt32(value)) values_[key] = value.get<int32_t>();
    if (value.is_number_float() &&
        std::abs(value.get<double>()) <= std::numeric_limits<float>::max())
      values_[key] = value.get<float>();
    if (value.is_string()) values_[key] = value.get<std::string>();
  }
}

// Adds or replaces and takes nothing away: a null in the JSON was already left out by the
// constructor.
void RoomValues::Change(const RoomValues& changes) {
  for (const auto& [key, value] : changes.values_) values_[key] = value;
}

Json RoomValues::ToJson() const {
  Json object = Json::object();
  for (const auto& [key, value] : values_) {
    std::visit([&, &name = key](const auto& held) { object[name] = held; }, value);
  }
  return object;
}

}  // namespace engine
