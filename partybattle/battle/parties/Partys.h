#pragma once

#include <memory>
#include <string>
#include <vector>

#include "partybattle/battle/parties/Party.h"

namespace RoguePVP {

// The parties of a battle: on the field (1), and those that cover them from outside (2), under the
// same number. Party number 1 is the player's.
class Partys final : public engine::Object {
 public:
  static constexpr size_t MAX_PLAYER = 5;  // members of a full party

  explicit Partys(Characters& roster) : roster_(roster) {}

  // The party of this number, made if need be; none when there are six already.
  Party* Add1(int partyNo) { return Add(party1list, partyNo); }
  Party* Add2(int partyNo) { return Add(party2list, partyNo); }
  Party* Get1(int partyNo) const { return Get(party1list, partyNo); }
  Party* Get2(int partyNo) const { return Get(party2list, partyNo); }
  Party* FromEnemy(int enemyNo) const;  // the field party of a member, or of one that covers it

  std::vector<Party*> FindAllParty() const { return All(party1list); }
  std::vector<Party*> FindCoverParty() const { return All(party2list); }
  std::vector<Party*> FindActiveParty() const;
  bool IsGameEnd() const;  // one has fallen
  float GetHitPointRate(int partyNo) const;

  // --- taking the field, on the enemy points of room 1 ---
  void SetFormation(int partyNo, FORMATION::TYPE type);
  bool SetParty(const Party* party);
  bool SetStageRandom(const Characters::Members& members);  // draws; may fail by bad luck
  bool SetStageFixNumber(const Characters::Members& members);

  // --- whose turn it is ---
  void SetTurnFirst();
  void SetTurnRandom();
  int NextCharacterEnemyNo(int enemyNo);  // returns its party's number, or 0
  void NextCharacterRandom(int partyNo);
  int TurnCharacterNo(int partyNo) const;
  int TurnChange(int partyNo) const;  // another party's number, or 0

  std::string ToString() const;

  static void Register();

 private:
  using List = std::vector<std::unique_ptr<Party>>;

  Party* Add(List& list, int partyNo);
  static Party* Get(const List& list, int partyNo);
  static std::vector<Party*> All(const List& list);
  std::vector<Party*> TakingTurns() const;

  Characters& roster_;
  List party1list;
  List party2list;
};

}  // namespace RoguePVP
