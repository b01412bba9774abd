/*
 * Collects the ids of the vorns in the home, duel and friend parties once, at construction. The
 * answers describe that moment, so a new object is needed after a party changes.
 */
#include "home/vorns/party/PartyMembers.h"

#include "account/MonsterVorn.h"
#include "account/UserData.h"

PartyMembers::PartyMembers() {
  const UserData& user = UserData::Instance();
  for (const UserData::VornSet& set : user.EquipVornSets) {
    for (const UserData::Vorn& vorn : set) {
      // emplace leaves an existing entry alone, so the first kind wins: a vorn in both a home and
      // a duel party is reported as Home.
      if (vorn) members_.emplace(vorn->Id, Party::Home);
    }
  }
  for (const auto& [parties, kind] :
       {std::pair{&user.Pvp.Parties, Party::Duel}, {&user.FriendParties, Party::Friend}}) {
    for (const std::vector<int64_t>& ids : *parties) {
      for (const int64_t id : ids) {
        // These lists hold plain ids, with 0 for an empty slot.
        if (id != 0) members_.emplace(id, kind);
      }
    }
  }
}

PartyMembers::Party PartyMembers::PartyOf(int64_t id) const {
  return Has(id) ? members_.at(id) : Party::None;
}

bool PartyMembers::CanSpare(const MonsterVorn& vorn) const {
  return !vorn.Protected && !Has(vorn.Id);
}
