#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "account/UserRecords.h"
#include "dungeon/core/characters/ElementType.h"
#include "partybattle/battle/parties/Characters.h"

namespace RoguePVP {

// How a party takes the field: on any free points of its side, or each member on its own.
struct FORMATION {
  enum class TYPE : int { UNDEFINED = 0, RANDOM = 1, FIXNUMBER = 2 };
};

// One side of a battle: whose turn it is, and what it has achieved for the missions. Its members
// are those of the roster that have its number and stand on the field, dead or alive.
class Party final : public engine::Object {
 public:
  static constexpr int kFullAssistGauge = 1200;

  Party(Characters& roster, int number) : partyNo(number), roster_(roster) {}

  std::vector<int> partySoulNo;  // granted for what its members have in common

  // For the missions; each stops at the largest number.
  int countSkill3 = 0;
  int countSkill5 = 0;
  int countSkill8 = 0;
  int countProperty = 0;
  int countTurn5 = 0;
  int countTurn10 = 0;
  int countMaxHitpoint = 0;  // the highest total that was ever asked for
  int countWinTurn8 = 0;
  int countNoDead = 0;
  int countNoDamage = 0;
  int countSkillFinished = 0;  // the scene counts this and the boss itself
  bool IsKilledBoss = false;
  int countUseAssistSkill = 0;

  int partyNo;
  int nowCharacterNo = 0;  // whose turn it is
  int totalHitPoint = 0;   // at the start
  FORMATION::TYPE formation = FORMATION::TYPE::UNDEFINED;

  // Each answers whether it has changed the count.
  bool countupSkill3() { return CountUp(countSkill3); }
  bool countupSkill5() { return CountUp(countSkill5); }
  bool countupSkill8() { return CountUp(countSkill8); }
  bool countupTurn5() { return CountUp(countTurn5); }
  bool countupTurn10() { return CountUp(countTurn10); }
  bool countupWinTurn8() { return CountUp(countWinTurn8); }
  bool countupNoDead() { return CountUp(countNoDead); }
  bool countupNoDamage() { return CountUp(countNoDamage); }
  bool _countupSkillFinished() { return CountUp(countSkillFinished); }
  bool countupUseAssistSkill() { return CountUp(countUseAssistSkill); }
  bool countupProperty();  // counts only once the battle is won: updateProperty
  void updateProperty() { countProperty = _countPropertyNew; }
  bool updatedMaxHitPoint(int val);

  // --- its members together ---
  int brave() const;
  int maxRarity() const;
  int cost() const;
  RogueLib::ELEMENT::TYPE elementType() const;  // that most have; NONE in a tie
  bool IsVornCardId(int cardId) const;
  bool IsSameProperty() const;
  bool IsMaxHitPoint() const;
  bool IsMaxMember() const;
  bool IsNoDead() const;
  int64_t GetMvpVornId() const;  // the living one that has dealt the most damage

  // The children of a split boss do not count.
  int GetTotalHitPointNow();
  int GetTotalMaxHitPoint();
  int GetTotalHitPointNowExclude(int exclude_no);  // as their figures show them
  float GetHitPointRate();                         // percent of totalHitPoint

  // --- turns ---
  void SetFormation(FORMATION::TYPE type);
  void SetTurnFirst();
  void SetTurnRandom();              // draws
  bool SetTurnEnemyNo(int enemyNo);  // false, and it is nobody's turn, when that is no member
  void SetFirstMoveCharacter(const std::vector<int>& sequentialCharacterList);
  void Update();  // the one whose turn it is chooses its target

  // --- items, between two stages of the tower ---
  void UseItem(const UserRecords::StackItem& item);
  void UseItem_Heal(int val);  // these three by percent
  void UseItem_Attack(int val);
  void UseItem_Defense(int val);
  void UseItem__Resurrect(int val);
  void UseItem__Assist(int val);
  void UseItem__Overkill(int val);

  std::string ToString() const;

  static void Register();

 private:
  static bool CountUp(int& count);

  Characters::Members Members() const { return roster_.FindInParty(partyNo); }
  std::vector<const MonsterVorn*> Vorns() const;
  bool HasMember(int enemyNo) const;
  template <class Points>
  int CalcHitPoint(Points pointsOf);

  Characters& roster_;
  int _countPropertyNew = 0;
};

}  // namespace RoguePVP
