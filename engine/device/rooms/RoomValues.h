#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include <nlohmann/json_fwd.hpp>
#include <tsl/ordered_map.h>

namespace engine {

// The properties of a room or of a player, as every member sees them.
using RoomValue = std::variant<bool, int32_t, float, std::string>;

class RoomValues {
 public:
  RoomValues() = default;
  RoomValues(std::initializer_list<std::pair<std::string, RoomValue>> values) : values_(values) {}
  explicit RoomValues(const nlohmann::ordered_json& object);  // leaves out what is no such value

  // The default also when the value is of another type.
  template <typename T>
  T Get(const std::string& key, T missing) const {
    const auto found = values_.find(key);
    const T* value = found == values_.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : missing;
  }

  bool Has(const std::string& key) const { return values_.contains(key); }
  void Change(const RoomValues& changes);
  size_t Count() const { return values_.size(); }

  nlohmann::ordered_json ToJson() const;

 private:
  tsl::ordered_map<std::string, RoomValue> values_;
};

}  // namespace engine
