#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "partybattle/battle/parties/Character.h"

namespace RoguePVP {

// All vorns of a battle, in the order in which they were added. Nobody is ever taken out: the dead
// stay. Searches answer in that order, and "in a party" means on the field.
class Characters final : public engine::Object {
 public:
  using Members = std::vector<Character*>;
  using Order = std::vector<int>;  // enemy numbers; 0 is a gap

  explicit Characters(RogueLib::PVPEnemyManager& table) : members(table) {}

  RogueLib::PVPEnemyManager& members;

  Character& Add(std::shared_ptr<MonsterVorn> vorn, int partyNo, bool isOutside, bool isLeader);

  Character* Get(int enemyNo) const;
  int GetPartyNo(int enemyNo) const;  // 0 for a monster of the stage
  Character* GetInVornId(int64_t id) const;
  Character* GetInExcelId(int64_t excelId) const;
  Character* FindPosition(const RogueLib::POINT& point) const;  // a living one

  Members FindAll() const;
  Members FindInParty(int partyNo) const;
  Members FindInCoverParty(int partyNo) const;
  Members FindAliveInParty(int partyNo) const;
  Members FindAliveInCoverParty(int partyNo) const;
  Members FindInPartyforDSoul(int partyNo) const;  // the living, on the field or off it
  std::vector<int> FindNotMyPartyAliveEnemy(int partyNo) const;
  std::vector<int> FindNotMyPartyAliveCharacter(int partyNo) const;  // monsters too; by slot
  static std::vector<int> NumbersOf(const Members& some);

  // Orders of turns over these parties: member by member, party by party, the cheapest first.
  Order RoundRobin(const std::vector<int>& partys) const;
  Order SequentialByEnemyNo(const std::vector<int>& partys) const;
  Order SequentialByCost(const std::vector<int>& partys) const;

  static void Register();

 private:
  template <class Test>
  Members Those(Test passes) const;
  template <class Test>
  Character* First(Test passes) const;
  std::vector<Order> PaddedParties(const std::vector<int>& partys) const;

  std::vector<std::unique_ptr<Character>> characterlist;
};

}  // namespace RoguePVP
