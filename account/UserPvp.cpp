/*
 * Keeps the player's party battles in compact form and works out the rest on demand. Parties are
 * stored as ids and turned into vorns through UserData; points are stored as a count with its
 * time, from which the present count follows. Initialize expects Parties to be filled already,
 * since it checks the chosen indexes against them.
 */
#include "account/UserPvp.h"

#include <algorithm>

#include "account/MonsterVorn.h"
#include "account/Regeneration.h"
#include "account/UserData.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/RegisterRecord.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

namespace {

// Both DpNow and DpRestSeconds go through here and so start from the same values. The elapsed time
// uses the server's clock because LastDpChangedAt does.
Regeneration PointsOf(const UserPvp& pvp) {
  return {pvp.Dp, UserPvp::DpMax, Configure::GetInt("Home.RegainDpPerSec"),
          UserData::Instance().ServerNow() - pvp.LastDpChangedAt};
}

}  // namespace

void UserPvp::Initialize(const Json& json) {
  for (int32_t* current : {&CurrentParty, &CurrentSoloDuelParty}) {
    // With three parties, index 3 becomes 0. A negative index turns into a huge unsigned number
    // and is reset as well.
    if (size_t(*current) >= Parties.size()) *current = 0;
  }
  // A missing object or key leaves the present points alone, whereas missing rankings below empty
  // the list.
  if (const Json* pvp = JsonExtension::Find(json, "pvp")) {
    // The points go by two names there.
    Dp = JsonExtension::GetOrDefault(*pvp, "cp", Dp);
    LastDpChangedAt = JsonExtension::GetOrDefault(*pvp, "last_cp_changed_at", LastDpChangedAt);
  }
  Rankings = JsonExtension::GetOrDefault(json, "rankings", Records<PvpLeagueRanking>());
  std::erase(Rankings, nullptr);
}

// The count and its time belong together: a new count with an old time would add points for a span
// that is already counted.
void UserPvp::TakePoints(const Json& json) {
  Dp = JsonExtension::Get<int32_t>(json, "dp");
  LastDpChangedAt = JsonExtension::Get<DateTime>(json, "last_dp_changed_at");
}

UserPvp::Party UserPvp::GetParty(int32_t n) const {
  // An index out of range gives five empty slots instead of an error. A party that exists has as
  // many slots as its list of ids and is not padded.
  if (n < 0 || size_t(n) >= Parties.size()) return Party(PartyMax);
  return UserData::Instance().FindVornsById(Parties[n]);
}

std::vector<UserPvp::Party> UserPvp::EquipVornSets() const {
  std::vector<Party> parties;
  for (const auto& ids : Parties) parties.push_back(UserData::Instance().FindVornsById(ids));
  return parties;
}

const std::shared_ptr<Master::PvpGrade>& UserPvp::GradeClass() const {
  return Master::PvpGrade::At(Grade);
}

int32_t UserPvp::DpNow() const { return PointsOf(*this).Now(); }
int32_t UserPvp::DpRestSeconds() const { return PointsOf(*this).RestSeconds(); }

Records<PvpLeagueRanking> UserPvp::UpdateRankings(const Records<PvpLeagueRanking>& newRankings) {
  return ReplaceById(Rankings, newRankings);
}

// Subscribes to the request itself, so it is sent whether or not the caller listens to the result.
// The body is built at the call; later changes to the parties need another save.
engine::Stream<engine::Unit> UserPvp::SaveParty() const {
  const Json body = {{"ids", Parties},
                     {"current_party", CurrentParty},
                     {"current_solo_duel_party", CurrentSoloDuelParty}};
  const engine::ResultSubject<engine::Unit> saved;
  WebApiManager::Request("pvp/set_parties", body)
      .Subscribe([saved] { saved.Emit(); }, {}, [saved] { saved.Complete(); });
  return saved;
}

void UserPvp::Register() {
  // Dp and LastDpChangedAt are also offered to scripts under the names Cp and LastCpChangedAt.
  RegisterRecord<UserPvp>("UserPvp")
      .Fields<&DpMax, &PartyMax>()
      .Field("Cp", &UserPvp::Dp)
      .Field("LastCpChangedAt", &UserPvp::LastDpChangedAt)
      .Property<&UserPvp::EquipVornSets>("EquipVornSets")
      .Property<&UserPvp::GradeClass>("GradeClass")
      .Property<&UserPvp::DpNow>("DpNow")
      .Property<&UserPvp::DpRestSeconds>("DpRestSeconds")
      .Operations<&UserPvp::GetParty, &UserPvp::UpdateRankings, &UserPvp::SaveParty>();
}
