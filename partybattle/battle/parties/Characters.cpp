/*
 * Owns the vorns that take part, in the order in which they were added, and answers who is where
 * and whose turn follows whose. An entry holds only party and number; life and position belong to
 * the body in the enemy manager, so queries ask for them afresh each time. The searches are built
 * on Those and First with different tests. The orders of turns start from FindInParty, which keeps
 * the dead, so a death does not move the others from their places.
 */
#include "partybattle/battle/parties/Characters.h"

#include <algorithm>
#include <tuple>

#include "account/MonsterVorn.h"
#include "engine/object/Registry.h"
#include "partybattle/battle/members/PVPEnemyManager.h"

namespace RoguePVP {

Character& Characters::Add(std::shared_ptr<MonsterVorn> vorn, int partyNo, bool isOutside,
                           bool isLeader) {
  auto added = std::make_unique<Character>(*this);
  added->outside = isOutside;
  added->partyNo = partyNo;
  // Must come before the vorn is moved away below, or Generate would get an empty pointer. The
  // entry is added even when the number is 0, so the list also holds vorns that got no body.
  added->enemyNo = members.Generate(vorn, partyNo, isLeader, isOutside);
  added->vorn = std::move(vorn);
  // Each entry is allocated on its own, so the reference stays good when the list grows.
  return *characterlist.emplace_back(std::move(added));
}

// The pointers are only lent: the entries still belong to characterlist, and the result keeps its
// order.
template <class Test>
Characters::Members Characters::Those(Test passes) const {
  Members found;
  found.reserve(characterlist.size());
  for (const auto& character : characterlist) {
    if (passes(*character)) found.push_back(character.get());
  }
  return found;
}

template <class Test>
Character* Characters::First(Test passes) const {
  for (const auto& character : characterlist) {
    if (passes(*character)) return character.get();
  }
  return nullptr;
}

Character* Characters::Get(int enemyNo) const {
  // All vorns without a body share the number 0, so it is never taken as a match.
  return First([&](const Character& c) { return enemyNo != 0 && c.enemyNo == enemyNo; });
}

int Characters::GetPartyNo(int enemyNo) const {
  const Character* character = Get(enemyNo);
  // An unknown number gives 0, which looks the same as a partyNo of 0. Use Get where the
  // difference matters.
  return character ? character->partyNo : 0;
}

Character* Characters::GetInVornId(int64_t id) const {
  return First([&](const Character& c) { return c.vorn && c.vorn->Id == id; });
}

Character* Characters::GetInExcelId(int64_t excelId) const {
  // Several can have the same excelId; the first that was added is found.
  return First([&](const Character& c) { return c.enemyClass().excelId == excelId; });
}

Character* Characters::FindPosition(const RogueLib::POINT& point) const {
  // The dead keep their entry and may still have the position at which they fell, so only the
  // living count as standing there.
  return First([&](const Character& c) { return c.IsAlive() && c.enemyClass().position == point; });
}

Characters::Members Characters::FindAll() const {
  return Those([](const Character&) { return true; });
}

// The dead are included, and so are vorns without a body, which then appear as 0 in lists of
// numbers.
Characters::Members Characters::FindInParty(int partyNo) const {
  return Those([&](const Character& c) { return c.partyNo == partyNo && !c.outside; });
}

Characters::Members Characters::FindInCoverParty(int partyNo) const {
  return Those([&](const Character& c) { return c.partyNo == partyNo && c.outside; });
}

Characters::Members Characters::FindAliveInParty(int partyNo) const {
  return Those(
      [&](const Character& c) { return c.partyNo == partyNo && !c.outside && c.IsAlive(); });
}

Characters::Members Characters::FindAliveInCoverParty(int partyNo) const {
  return Those(
      [&](const Character& c) { return c.partyNo == partyNo && c.outside && c.IsAlive(); });
}

Characters::Members Characters::FindInPartyforDSoul(int partyNo) const {
  // Counts those on the field and those off it alike, unlike the other searches by party.
  return Those([&](const Character& c) { return c.partyNo == partyNo && c.IsAlive(); });
}

std::vector<int> Characters::FindNotMyPartyAliveEnemy(int partyNo) const {
  return NumbersOf(
      Those([&](const Character& c) { return c.partyNo != partyNo && !c.outside && c.IsAlive(); }));
}

std::vector<int> Characters::FindNotMyPartyAliveCharacter(int partyNo) const {
  std::vector<int> found;
  // Goes through the slots and not characterlist, because the stage's monsters have no entry
  // there. Asked for party 1, it gives a living monster and a member of party 2 on the field, but
  // neither a member of party 2 off the field nor anybody of party 1.
  for (const RogueLib::EnemyClass& enemy : members.enemyClasses) {
    if (enemy.IsDead()) continue;
    const Character* character = Get(enemy.enemyNo);
    if (!character || (character->partyNo != partyNo && !character->outside)) {
      found.push_back(enemy.enemyNo);
    }
  }
  return found;
}

std::vector<int> Characters::NumbersOf(const Members& some) {
  std::vector<int> numbers;
  for (const Character* character : some) numbers.push_back(character->enemyNo);
  return numbers;
}

// --- orders of turns ---

std::vector<Characters::Order> Characters::PaddedParties(const std::vector<int>& partys) const {
  std::vector<Order> parties;
  size_t largest = 0;
  for (const int partyNo : partys) {
    largest = std::max(largest, parties.emplace_back(NumbersOf(FindInParty(partyNo))).size());
  }
  // Fills the shorter parties up with 0, so that all have the same length: 3, 4, 5 and 6 alone
  // become 3, 4, 5 and 6, 0, 0. Whoever uses such an order must expect a 0 where nobody acts.
  for (Order& party : parties) party.resize(largest);
  return parties;
}

Characters::Order Characters::RoundRobin(const std::vector<int>& partys) const {
  const std::vector<Order> parties = PaddedParties(partys);
  Order order;
  // Takes the first of each party, then the second of each: 3, 4, 5 and 6, 0, 0 give 3, 6, 4, 0,
  // 5, 0. All parties are as long as the front one, which is read only if there is one.
  for (size_t place = 0; !parties.empty() && place < parties.front().size(); ++place) {
    for (const Order& party : parties) order.push_back(party[place]);
  }
  return order;
}

// One whole party after another, with the padding left in: 3, 4, 5 and 6 alone give 3, 4, 5, 6, 0,
// 0. Within a party the order is that of adding; nothing is sorted by number.
Characters::Order Characters::SequentialByEnemyNo(const std::vector<int>& partys) const {
  Order order;
  for (const Order& party : PaddedParties(partys)) {
    order.insert(order.end(), party.begin(), party.end());
  }
  return order;
}

// Among those of one cost the parties take turns.
Characters::Order Characters::SequentialByCost(const std::vector<int>& partys) const {
  struct Place {
    std::pair<int, int> rank;  // its cost, and how many of its party have had that cost before it
    int enemyNo;
  };
  std::vector<Place> places;
  for (const int partyNo : partys) {
    std::vector<int> costs;
    for (const Character* member : FindInParty(partyNo)) {
      // Say 3, 4 and 5 cost 2, 2 and 5 in one party, and 6 and 7 cost 2 and 5 in the next. The
      // ranks are (2,0), (2,1), (5,0) and (2,0), (5,0), which sort to 3, 6, 4, 5, 7. No padding is
      // added here.
      const auto before = static_cast<int>(std::ranges::count(costs, member->cost()));
      places.push_back({{member->cost(), before}, member->enemyNo});
      costs.push_back(member->cost());
    }
  }
  // Stable, so that at equal rank the party named earlier in partys goes first.
  std::ranges::stable_sort(places, {}, &Place::rank);
  Order order;
  for (const Place& place : places) order.push_back(place.enemyNo);
  return order;
}

void Characters::Register() {
  using C = Characters;
  // Under the name characterlist scripts get the list that FindAll builds on each reading, so
  // changing that list does not add or remove anybody here.
  engine::Registry::Class<C>("RoguePVP.Characters")
      .ForScripts()
      .Property<&C::FindAll>("characterlist")
      .Operations<&C::Get, &C::GetPartyNo, &C::GetInVornId, &C::GetInExcelId, &C::FindPosition,
                  &C::FindAll, &C::FindInParty, &C::FindInCoverParty, &C::FindAliveInParty,
                  &C::FindAliveInCoverParty, &C::FindInPartyforDSoul, &C::FindNotMyPartyAliveEnemy,
                  &C::FindNotMyPartyAliveCharacter, &C::RoundRobin, &C::SequentialByEnemyNo,
                  &C::SequentialByCost>();
}

}  // namespace RoguePVP
