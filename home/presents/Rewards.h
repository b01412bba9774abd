#pragma once

// Presents, and what all screens share that hand a reward over or take emeralds for one. The server
// grants; these screens take its totals over and tell the player and the statistics.

#include <optional>
#include <string>
#include <string_view>

#include "account/UserRecords.h"

namespace engine {
class Sprite;
}

class Rewards {
 public:
  using Result = UserRecords::PresentCommandResult;

  // None for a result that grants nothing.
  static std::optional<Result> Read(const Json* result);
  // Takes it into the account, and reports each currency that changes under `source`.
  static void Take(const Result& result, std::string_view source, std::string_view code = "");
  static std::string Describe(const Result& result);  // on one line
  static void ReportSpending(const std::string& itemId, int32_t emeralds);
};
