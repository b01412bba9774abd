#pragma once

#include <string_view>
#include <vector>

#include "partybattle/battle/parties/Partys.h"

namespace RoguePVP {

// Whose turn it is, how many turns have passed, and when the battle is over.
class Rule final : public engine::Object {
 public:
  enum class BATTLETYPE : int { UNDEFINED = 0, TEAMDEATHMATCH = 1 };

  // With parties a1 a2 a3 and b1 b2, of whom a2 is dead:
  enum class TURNTYPE : int {
    UNDEFINED = 0,
    ROUNDROBIN = 1,             // a1 b1 b2 a3
    SEQUENTIAL_ENEMY_LIST = 2,  // a1 b1 a3 b2
    SEQUENTIAL_ENEMY_NO = 3,    // a1 a3 b1 b2
    SEQUENTIAL_COST = 4,        // the cheapest first
    RANDOM = 5,                 // one of each party
  };
  static TURNTYPE TurnTypeOf(std::string_view name);  // RANDOM for any other word

  Rule(Partys& parties, Characters& roster) : parties_(parties), roster_(roster) {}

  BATTLETYPE battleType = BATTLETYPE::UNDEFINED;
  TURNTYPE turnType = TURNTYPE::UNDEFINED;
  int maxTurn = 0;
  int nowTurn = 0;  // from 0
  int firstTurnPartyNo = 0;
  int turnPartyNo = 0;
  int turnCharacterNo = 0;  // who opened the battle

  // The order of a turn, and each party's members, with how far each list has come.
  std::vector<int> sequentialCharacterList;
  std::vector<int> sequentialCharacterList1;
  std::vector<int> sequentialCharacterList2;
  int sequentialIndex = 0;
  int sequentialIndex1 = -1;
  int sequentialIndex2 = -1;

  void Set(BATTLETYPE battle, TURNTYPE turns, int turnLimit);
  void GameStart();
  void FixOrder();
  void UpdateFirstMoveForSequential();
  std::vector<int> GetTurnPartyList() const;  // from the party that opens the battle

  bool IsEndGame() const { return parties_.IsGameEnd() || nowTurn >= maxTurn; }
  bool TurnChange();                  // false when this rule and these parties have no next turn
  bool CheckNextTurnRoundRobinEnd();  // whether TurnChange would begin a new turn

  static void Register();

 private:
  bool NextInOrder();
  bool NextOfSide();
  bool NextTurnRandom();
  bool HandTurnTo(int enemyNo);  // whether it lives to take it

  Partys& parties_;
  Characters& roster_;
};

}  // namespace RoguePVP
