#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "account/PvpLeagueRanking.h"
#include "account/Records.h"
#include "engine/stream/Stream.h"
#include "foundation/json/Members.h"

namespace Master {
class PvpGrade;
}
class MonsterVorn;

// The player's party battles: parties, grade, league standings, and the points that a battle costs.
// Screens change the parties in place and save them.
class UserPvp {
 public:
  using Party = Records<MonsterVorn>;  // none in an empty slot

  static constexpr int32_t DpMax = 3;  // that come back by themselves
  static constexpr int32_t PartyMax = 5;

  std::vector<std::vector<int64_t>> Parties;  // 0 in an empty slot
  int32_t CurrentParty = 0;                   // for duels
  int32_t CurrentSoloDuelParty = 0;           // for the tower
  int32_t Grade = 0;                          // a place in the list of grades
  int32_t BestGrade = 0;
  int32_t Point = 0;
  int32_t Dp = 0;            // at the time of the last change
  DateTime LastDpChangedAt;  // by the server's clock
  Records<PvpLeagueRanking> Rankings;
  JSON_MEMBERS(UserPvp, Parties, CurrentParty, CurrentSoloDuelParty, Grade, BestGrade, Point, Dp,
               LastDpChangedAt, Rankings)

  void Initialize(const Json& json);  // with the whole answer of the login
  void TakePoints(const Json& json);  // Dp and its time, from any answer that has them

  Party GetParty(int32_t n) const;
  std::vector<Party> EquipVornSets() const;  // all parties
  const std::shared_ptr<Master::PvpGrade>& GradeClass() const;

  int32_t DpNow() const;
  int32_t DpRestSeconds() const;  // until the next point

  // Takes newer standings in the place of those with the same ids, and returns the old ones.
  Records<PvpLeagueRanking> UpdateRankings(const Records<PvpLeagueRanking>& newRankings);

  engine::Stream<engine::Unit> SaveParty() const;  // sends them at once

  static void Register();
};
