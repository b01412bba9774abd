#pragma once

#include "dungeon/specials/kinds/Kind.h"

namespace RogueLib::Specials {

// The plain hit of a skill.
class Attack final : public LitKind {
 public:
  bool IsAttack() const override { return true; }
  void EffectToCharacter(CharacterData& target) override;
  int DamageNum() const { return damage_.Num(); }  // of the last hit, whatever came of it

  // While a fallen boss is struck on in a party battle, each hit counts for more than the last.
  static bool IsFever();
  static void AddFever(DamageInfo& hit, const CharacterData& target);

 private:
  DamageInfo damage_;
};

}  // namespace RogueLib::Specials
