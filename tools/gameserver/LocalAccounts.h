#pragma once

// The accounts of the local server, each in a file of its own: a JSON object that is nearly what
// "user/get_all" answers, so that people can read and change it.

#include <optional>
#include <string_view>

#include "engine/system/Files.h"
#include "foundation/json/JsonFwd.h"

class LocalAccounts {
 public:
  explicit LocalAccounts(engine::Path folder) : folder_(std::move(folder)) {}

  std::optional<Json> Find(std::string_view deviceId) const;
  void Keep(std::string_view deviceId, const Json& account) const;

  // What a player begins with: vorns, armaments and items of the sample tables.
  static Json NewAccount();

 private:
  engine::Path FileOf(std::string_view deviceId) const;

  engine::Path folder_;
};
