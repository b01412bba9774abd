#pragma once

#include <cstdint>
#include <map>

class MonsterVorn;

// Which vorns stand in a party now. It goes by ids, since the server's answers replace the records.
class PartyMembers {
 public:
  enum class Party { None, Home, Duel, Friend };

  PartyMembers();

  Party PartyOf(int64_t id) const;  // the first, in that order
  bool Has(int64_t id) const { return members_.contains(id); }
  bool CanSpare(const MonsterVorn& vorn) const;  // it may be sold or used up

 private:
  std::map<int64_t, Party> members_;
};
