/*
 * Gives the player a last chance to escape a plain blow that has already been rolled as a hit.
 * Avoids gathers the answers of the protecting vorns, the shield, the EMERGENCY parameters and the
 * "on_under_attack" specials, and one yes is enough. The emergency kinds depend on how few hit
 * points he has left and then on a roll. Several checks announce what saved him or use dice, so
 * their order and number are part of the result.
 */
#include "dungeon/enemy/turn/Evasion.h"

#include "account/Armament.h"
#include "dungeon/enemy/World.h"
#include "dungeon/specials/Special.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

// Used for a bare "EMERGENCY" and for a special that names no "prob".
constexpr int kEmergencyChance = 30;

// Widened to 64 bits before multiplying, so large hit points do not overflow. The fraction is
// dropped: 30 percent of 155 is 46.
int64_t PlayersHitPointsAt(int percent) {
  return int64_t{run::Player().maxHitPoint} * percent / 100;
}

bool VornsProtect(bool isSecondBlow) {
  PlayerManager& player = run::PlayerSide();
  // Both protections are asked on a second blow, even if the first has already answered.
  const int blow = player.VornProtectCheck("ATTACK", true, true, false);
  const int second = isSecondBlow ? player.VornProtectCheck("DOUBLE_ATTACK", true, true, false) : 0;
  return blow > 0 || second > 0;
}

// "EMERGENCY" with its power as the share of hit points, or "EMERGENCY:share:chance". Only the last
// one counts.
bool EmergencyParameterSaves() {
  const PLAYER::VORN* bearer = nullptr;
  int share = 0;
  int chance = 0;
  for (const PLAYER::VORN& slot : run::Player().equippedVorns) {
    if (!slot.Passive()) continue;
    if (slot.Passive()->Param == "EMERGENCY") {
      std::tie(bearer, share, chance) = std::tuple(&slot, slot.PassivePow(), kEmergencyChance);
      continue;
    }
    if (slot.PassiveParam().find("EMERGENCY") == std::string::npos) continue;
    // In "EMERGENCY:20:50" the share is 20 and the chance 50. A piece without exactly three parts
    // is skipped, and a part that is no number becomes 0.
    for (const std::string_view piece : Split(slot.PassiveParam(), ",")) {
      const std::vector<std::string_view> parts = Split(piece, ":");
      if (parts.size() != 3 || piece.find("EMERGENCY") == std::string_view::npos) continue;
      bearer = &slot;
      share = ToInt32(parts[1]).value_or(0);
      chance = ToInt32(parts[2]).value_or(0);
    }
  }
  // The hit points must be below the share: of 200 at 20 percent, 39 will do and 40 will not. A
  // share of at least 1 also means that bearer has been set.
  if (share < 1 || run::Player().hitPoint >= PlayersHitPointsAt(share)) return false;
  if (!run::Dice().Probability(chance)) return false;
  world::AnnounceSoul(*bearer->vorn, *bearer->Passive());
  return true;
}

// The try covers the whole body, so a special that can't be read is logged and simply does not
// save him.
bool IsSavedBy(const Special& special) try {
  if (special.Text("type") != "emergency") return false;
  const int64_t threshold = PlayersHitPointsAt(special.maxHpRate);
  const int chance = special.Int("prob", kEmergencyChance);
  Configure::Condition("Game.Debug.PassiveSkillLog", [&] {
    engine::Log::Write("\"type\":\"emergency\"判定");
    engine::Log::Write("発動条件:HPが" + std::to_string(threshold) + "以下");
    engine::Log::Write("発動確率:" + std::to_string(chance) + "%");
  });
  // Here the threshold itself counts, unlike for the parameter. The dice are rolled only when he
  // is weak enough.
  return run::Player().hitPoint <= threshold && run::Dice().Probability(chance);
} catch (const engine::Error&) {
  engine::Log::Exception("on_under_attack");
  return false;
}

bool EmergencySpecialSaves() {
  for (const auto& passive :
       run::PlayerSide().CollectPassiveSkills("on_under_attack", PlayerManager::kAllVorns)) {
    // The first one that saves him ends the search, so the rest make no rolls.
    if (!IsSavedBy(*passive.Special)) continue;
    world::AnnounceSoul(*passive.Vorn, *passive.PSkill);
    return true;
  }
  return false;
}

}  // namespace

bool Evasion::Avoids(const EnemyClass& attacker, bool isSecondBlow) {
  // Each is tried although an earlier one may have saved him.
  const bool isProtected =
      attacker.CalcDirectAttackToPlayer() != DIRECTION::NONE && VornsProtect(isSecondBlow);
  const bool isShielded = run::Player().IsArmamentAbility(
      ArmKind::Shield, Master::AbilityTemplate::Types::Special::GUARD, "");
  // A shield makes the parameter needless, but the specials are still asked. If the parameter
  // saves him, they are not.
  if (!isShielded && EmergencyParameterSaves()) return true;
  return EmergencySpecialSaves() || isProtected || isShielded;
}

}  // namespace RogueLib
