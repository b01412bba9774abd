#pragma once

#include <cstdint>
#include <memory>

#include "foundation/json/Members.h"

namespace Master {
class PvpLeague;
}

// Where the player stands in one season of a league.
struct PvpLeagueRanking {
  int64_t Id = 0;
  int32_t UserId = 0;
  int32_t PvpLeagueId = 0;
  int32_t Season = 0;
  int32_t Point = 0;
  int32_t Rank = 0;
  DateTime EnabledAt, DisabledAt;
  JSON_MEMBERS(PvpLeagueRanking, Id, UserId, PvpLeagueId, Season, Point, Rank, EnabledAt,
               DisabledAt)

  const std::shared_ptr<Master::PvpLeague>& League() const;  // throws when there is none

  static void Register();
};
