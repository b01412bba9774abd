/*
 * Decides who acts next and counts the turns. Set, GameStart, FixOrder and
 * UpdateFirstMoveForSequential build on each other in that order: the turn type, the opening
 * party, the list, then the opener taken from the list. After that TurnChange either draws from
 * another party or walks the list from sequentialIndex. It does not rebuild the list when somebody
 * dies, so life is tested as the turn is handed over.
 */
#include "partybattle/battle/parties/Rule.h"

#include <algorithm>

#include "engine/object/Registry.h"
#include "partybattle/battle/members/PVPEnemyManager.h"

namespace RoguePVP {
namespace {

using TurnType = Rule::TURNTYPE;

// UNDEFINED has no entry, so TurnTypeOf cannot return it, and Register adds it separately.
constexpr std::pair<const char*, TurnType> kTurnTypes[] = {
    {"ROUNDROBIN", TurnType::ROUNDROBIN},
    {"SEQUENTIAL_ENEMY_LIST", TurnType::SEQUENTIAL_ENEMY_LIST},
    {"SEQUENTIAL_ENEMY_NO", TurnType::SEQUENTIAL_ENEMY_NO},
    {"SEQUENTIAL_COST", TurnType::SEQUENTIAL_COST},
    {"RANDOM", TurnType::RANDOM},
};

// A gap for a place that a script has put outside the list.
int EntryAt(const std::vector<int>& list, int index) {
  return index >= 0 && index < std::ssize(list) ? list[index] : 0;
}

}  // namespace

// Case matters: "roundrobin" gives RANDOM.
TurnType Rule::TurnTypeOf(std::string_view name) {
  for (const auto& [known, type] : kTurnTypes) {
    if (name == known) return type;
  }
  return TurnType::RANDOM;
}

void Rule::Set(BATTLETYPE battle, TURNTYPE turns, int turnLimit) {
  battleType = battle;
  turnType = turns;
  maxTurn = turnLimit;
  // NextInOrder steps on before it reads, so 0 means that the first entry has already acted, and
  // -1 that a side has not begun.
  sequentialIndex = 0;
  sequentialIndex1 = sequentialIndex2 = -1;
}

void Rule::GameStart() {
  nowTurn = turnPartyNo = turnCharacterNo = 0;
  const std::vector<Party*> parties = parties_.FindAllParty();
  if (parties.empty()) return;
  firstTurnPartyNo = turnPartyNo = parties.front()->partyNo;
  if (turnType == TurnType::RANDOM) {
    parties_.SetTurnRandom();
  } else if (turnType != TurnType::UNDEFINED) {
    parties_.SetTurnFirst();
  }
  turnCharacterNo = parties_.TurnCharacterNo(turnPartyNo);
  sequentialIndex1 = 0;  // the opening action takes no change of turn
}

std::vector<int> Rule::GetTurnPartyList() const {
  std::vector<int> numbers;
  for (const Party* party : parties_.FindAllParty()) numbers.push_back(party->partyNo);
  // Parties 1 and 2 with 2 opening become 2, 1. If the opener is not listed, find gives the end
  // and rotate changes nothing.
  std::rotate(numbers.begin(), std::ranges::find(numbers, firstTurnPartyNo), numbers.end());
  return numbers;
}

void Rule::FixOrder() {
  const std::vector<int> parties = GetTurnPartyList();
  // SEQUENTIAL_ENEMY_LIST shares the round robin, but NextOfSide uses just the parity of its
  // places and takes members from the two side lists. RANDOM leaves the lists alone.
  if (turnType == TurnType::ROUNDROBIN || turnType == TurnType::SEQUENTIAL_ENEMY_LIST) {
    sequentialCharacterList = roster_.RoundRobin(parties);
  } else if (turnType == TurnType::SEQUENTIAL_ENEMY_NO) {
    sequentialCharacterList = roster_.SequentialByEnemyNo(parties);
  } else if (turnType == TurnType::SEQUENTIAL_COST) {
    sequentialCharacterList = roster_.SequentialByCost(parties);
  }
  if (turnType == TurnType::SEQUENTIAL_ENEMY_LIST || turnType == TurnType::SEQUENTIAL_ENEMY_NO) {
    sequentialCharacterList1 = Characters::NumbersOf(roster_.FindInParty(1));
    sequentialCharacterList2 = Characters::NumbersOf(roster_.FindInParty(2));
  }
}

void Rule::UpdateFirstMoveForSequential() {
  // The first in the list, such as the cheapest, may belong to another party than the one
  // GameStart chose.
  if (const int opener = roster_.GetPartyNo(EntryAt(sequentialCharacterList, 0)); opener != 0) {
    firstTurnPartyNo = turnPartyNo = opener;
  }
  for (Party* party : parties_.FindAllParty())
    party->SetFirstMoveCharacter(sequentialCharacterList);
}

bool Rule::TurnChange() { return turnType == TurnType::RANDOM ? NextTurnRandom() : NextInOrder(); }

bool Rule::HandTurnTo(int enemyNo) {
  if (enemyNo == 0) return false;
  // The turn moves before life is tested, so after a dead enemy the next call overwrites
  // turnPartyNo. A gap has returned by now and moves nothing.
  turnPartyNo = parties_.NextCharacterEnemyNo(enemyNo);
  return roster_.members.FindAlive(enemyNo) != nullptr;
}

// Once round the list at most. Passing its end counts a turn, whether or not anybody is found.
bool Rule::NextInOrder() {
  const int size = static_cast<int>(sequentialCharacterList.size());
  const bool alternates = turnType == TurnType::SEQUENTIAL_ENEMY_LIST;
  for (int moves = 1; moves <= size; ++moves) {
    // From place 2 of 4 the moves go to 3, 0, 1 and 2, and the one to 0 counts the turn. The
    // fourth is back at the start, so it hands out nothing.
    if (++sequentialIndex >= size || sequentialIndex < 0) {
      sequentialIndex = 0;
      if (alternates) sequentialIndex1 = sequentialIndex2 = -1;
      ++nowTurn;
    }
    if (moves == size) break;
    if (alternates ? NextOfSide() : HandTurnTo(sequentialCharacterList[sequentialIndex])) break;
  }
  return size > 0;
}

// The order only gives the beat here: each place of a party goes to its next living member.
bool Rule::NextOfSide() {
  // In the example at TURNTYPE, a1 has opened at place 0. Place 1 gives b1, place 2 passes the
  // dead a2 and gives a3, and place 3 gives b2.
  const bool isFirst = sequentialIndex % 2 == 0;
  const std::vector<int>& side = isFirst ? sequentialCharacterList1 : sequentialCharacterList2;
  int& index = isFirst ? sequentialIndex1 : sequentialIndex2;
  // When nobody is left the index stays past the end, so this side's later places fail until
  // NextInOrder resets it.
  for (index = std::max(index, -1); ++index < std::ssize(side);) {
    if (HandTurnTo(EntryAt(side, index))) return true;
  }
  return false;
}

bool Rule::NextTurnRandom() {
  turnPartyNo = parties_.TurnChange(turnPartyNo);
  parties_.NextCharacterRandom(turnPartyNo);
  // With party 1 opening, the change to 2 counts nothing and the change back to 1 counts a turn.
  if (turnPartyNo == firstTurnPartyNo) ++nowTurn;
  return turnPartyNo != 0;
}

bool Rule::CheckNextTurnRoundRobinEnd() {
  const int index = sequentialIndex;
  const int turn = nowTurn;
  // Makes a trial step and then puts back the type, the index and the count. Walking as ROUNDROBIN
  // keeps NextOfSide out, so the two side indexes do not move.
  const TurnType type = std::exchange(turnType, TurnType::ROUNDROBIN);
  NextInOrder();
  turnType = type;
  sequentialIndex = index;
  return std::exchange(nowTurn, turn) != turn;
}

void Rule::Register() {
  engine::Registry::Enumeration<BATTLETYPE>("RoguePVP.Rule.BATTLETYPE")
      .ForScripts()
      .Entry("UNDEFINED", BATTLETYPE::UNDEFINED)
      .Entry("TEAMDEATHMATCH", BATTLETYPE::TEAMDEATHMATCH);
  auto turnTypes = engine::Registry::Enumeration<TURNTYPE>("RoguePVP.Rule.TURNTYPE");
  turnTypes.ForScripts().Entry("UNDEFINED", TURNTYPE::UNDEFINED);
  // Scripts get the same words that TurnTypeOf accepts, as both read this table.
  for (const auto& [name, type] : kTurnTypes) turnTypes.Entry(name, type);

  engine::Registry::Class<Rule>("RoguePVP.Rule")
      .ForScripts()
      .Fields<&Rule::battleType, &Rule::turnType, &Rule::maxTurn, &Rule::nowTurn,
              &Rule::firstTurnPartyNo, &Rule::turnPartyNo, &Rule::turnCharacterNo,
              &Rule::sequentialCharacterList, &Rule::sequentialCharacterList1,
              &Rule::sequentialCharacterList2, &Rule::sequentialIndex, &Rule::sequentialIndex1,
              &Rule::sequentialIndex2>()
      .Operations<&Rule::Set, &Rule::GetTurnPartyList, &Rule::IsEndGame, &Rule::TurnChange,
                  &Rule::CheckNextTurnRoundRobinEnd>();
}

}  // namespace RoguePVP
