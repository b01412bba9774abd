/*
 * Supplies the player's default name and the damage curve. The curve's values are read from the
 * settings at each call, not kept.
 */
#include "dungeon/core/run/CONST.h"

#include "dungeon/core/run/Battle.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLang.h"

namespace RogueLib {
namespace {

// Needs a current battle, whose kind picks the key; the fallback is the same for both kinds.
float Tuned(const char* dungeonKey, const char* partyBattleKey, float fallback) {
  return Configure::GetFloat(Battle::Current().IsDungeon() ? dungeonKey : partyBattleKey, fallback);
}

}  // namespace

std::string CONST::PLAYER_DEFAULT_NAME() { return pqLang::T("プレイヤー"); }

float CONST::DAMAGE_GRADIENT_1() {
  return Tuned("Game.DamageGradient1", "Pvp.DamageGradient1", 0.33f);
}
float CONST::DAMAGE_GRADIENT_2() {
  return Tuned("Game.DamageGradient2", "Pvp.DamageGradient2", 1.0f);
}
float CONST::DAMAGE_GRADIENT_3() {
  return Tuned("Game.DamageGradient3", "Pvp.DamageGradient3", 0.33f);
}
// With the fallbacks, a ratio of 1.0 lies between 0.6 and 1.3, on the middle piece.
float CONST::DAMAGE_TH_1_2() { return Tuned("Game.DamageTh1_2", "Pvp.DamageTh1_2", 0.6f); }
float CONST::DAMAGE_TH_2_3() { return Tuned("Game.DamageTh2_3", "Pvp.DamageTh2_3", 1.3f); }

}  // namespace RogueLib
