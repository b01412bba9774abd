#pragma once

#include "engine/object/Ref.h"

namespace RogueLib {

class CharacterData;
class EnemyClass;
class PVPEnemyManager;

// The player's role in a party battle. It is given to the member that the acting one has chosen,
// and books the kills that the dungeon's rules report to the player.
class PVPPlayerManager final : public engine::Object {
 public:
  explicit PVPPlayerManager(PVPEnemyManager& members) : members_(members) {}
  static PVPPlayerManager& Instance();

  int targetEnemyNo = 0;

  void Reset() { targetEnemyNo = 0; }
  EnemyClass& playerClass() const;

  // A kill by a skill; a blow books its own. Scripts pass three flags, which say nothing here.
  void KilledEnemy(int enemyNo, bool normalFlag = true, bool killByPlayer = false,
                   bool damage_direct = false);
  static bool IfDefenseCriticalHit(const EnemyClass& enemy, int enemyexcelId);  // may draw

  // The members of a split boss, in the party of whoever has the role.
  bool IsSplitOwner() const;  // anybody but a child
  EnemyClass* GetSplitOwner() const;
  void CopySplitAll(const CharacterData& characterData);  // onto the children
  void DamageedSplit();                                   // its own status onto all others

  static void Register();

 private:
  PVPEnemyManager& members_;
};

}  // namespace RogueLib
