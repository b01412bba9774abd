/*
 * Finds the table row of a ranking's league by PvpLeagueId at each call, and registers it as a
 * property.
 */
#include "account/PvpLeagueRanking.h"

#include "foundation/json/RegisterRecord.h"
#include "masterdata/tables/meta/PvpLeague.h"

const std::shared_ptr<Master::PvpLeague>& PvpLeagueRanking::League() const {
  return Master::PvpLeague::Dict.At(PvpLeagueId);
}

void PvpLeagueRanking::Register() {
  RegisterRecord<PvpLeagueRanking>("PvpLeagueRanking")
      .Property<&PvpLeagueRanking::League>("League");
}
