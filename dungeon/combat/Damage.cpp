// Hits that land on the player. The attacker has done the arithmetic and rolled for the hit.

#include <optional>

#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/player/Tools.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

// Runs only for a player who has survived the hit.
void AnswerDamage(PlayerManager& m, int taken) {
  PlayerClass& player = m.playerClass;
  if (const int turns = m.VornProtectCheck("INVISIBLE", true, true, false); turns > 0) {
    player.invisibleRateCount = turns;
    Say(Message::TurnedInvisible, player.name);
  }
  m.CollectInvokePskills("on_damage", PlayerManager::kAllVorns, [&](const auto& skill) {
    // Widened before multiplying, so large values can't overflow. With 55 maxHitPoint and below_hp
    // 30 the limit is 1650 / 100 = 16, rounded down.
    const int64_t limit = int64_t{player.maxHitPoint} * IntOf(skill.Param.get(), "below_hp") / 100;
    return taken > 0 && player.hitPoint <= limit;
  });
}

void TakeDamage(PlayerManager& m, const DamageInfo& damage, int taken, bool isShown,
                std::optional<float> waitTime) {
  PlayerClass& player = m.playerClass;
  // Without InstantDeathFlag a hit leaves one hit point: at 10, a hit of 25 becomes 9. A player at
  // 0 must be left out, or `taken` would be -1 and give a point back.
  if (!damage.InstantDeathFlag && taken >= player.hitPoint && !player.IsDead()) {
    taken = player.hitPoint - 1;
  }
  AddTo(player.hitPoint, -int64_t{taken});

  // Tests the original damage, so a hit cut down to 0 is still shown.
  if (isShown && damage.Num() > 0) {
    JsonText params = Params(player.name, taken);
    if (waitTime) params.Add("WaitTime", FloatText(*waitTime));
    DamageInfo shown = damage;
    // The shown copy carries what was really lost, with an amplifier of 1 so that nothing scales
    // it again.
    shown.BaseNum = static_cast<float>(taken);
    shown.Amplifier = 1;
    COMMAND::DATA(Message::PlayerDamaged, params).With(std::move(shown)).Queue();
  }

  // Asked after the subtraction, since Survives may run the skills that answer a death.
  if (Survives()) {
    AnswerDamage(m, taken);
  } else {
    AnnounceDefeat();
  }
}

// Breath and arrows: they always may kill, and no vorn answers them.
void TakeMissile(int excelId, int damage) {
  PlayerClass& player = run::Player();
  AddTo(player.hitPoint, -int64_t{damage});
  Say(Message::PlayerDamaged, player.name, damage);
  // The knockout is queued only if AnnounceDefeat answers true.
  if (!player.IsDead() || !AnnounceDefeat()) return;
  AtPlayer(ACTION::KNOCKOUT)
      .Target(excelId)
      .Event(static_cast<int>(COMMAND::KNOCKOUT_EVENT::MONSTER_KILL))
      .Queue();
}

// Has a side effect: each call on an invincible player announces it, so ask once per hit.
bool ShrugsOff() {
  if (run::Player().IsInvincible()) AnnounceInvincible();
  return run::Player().IsInvincible();
}

}  // namespace

bool player_side::Survives() {
  PlayerManager& m = run::PlayerSide();
  const auto isDead = [&](const auto&) { return m.playerClass.IsDead(); };
  // A defeat that has been announced stands.
  if (m.playerClass.IsDead() && !m.isSendDeadCommandFlag) {
    m.CollectInvokePskills("on_dead", PlayerManager::kAllVorns, isDead);
  }
  // Read afresh, because a skill may have brought the player back.
  return !m.playerClass.IsDead();
}

void PlayerManager::addDamage(const DamageInfo& damage, bool damageMessageFlag) {
  StopDashMode();
  isResetInputWaitFlag = true;
  if (!ShrugsOff()) TakeDamage(*this, damage, damage.Num(), damageMessageFlag, std::nullopt);
}

void PlayerManager::addDamage(PLAYER::DAMAGESOURCE, int, int damage, bool, bool instantDeathFlag,
                              bool damageMessageFlag) {
  // Source and the other unnamed arguments play no part; the damage goes on with no element.
  addDamage(DamageInfo(static_cast<float>(damage), 1, ELEMENT::TYPE::NONE, instantDeathFlag),
            damageMessageFlag);
}

void PlayerManager::addDamageNonStop(const DamageInfo& damage, bool isFloor, bool damageMessageFlag,
                                     float waitTime) {
  // Floor damage gets past invincibility, and testing isFloor first also keeps the announcement
  // away.
  if (!isFloor && ShrugsOff()) return;
  const int taken = playerClass.IsProtect() ? damage.Num() / 2 : damage.Num();
  TakeDamage(*this, damage, taken, damageMessageFlag, waitTime);
}

void PlayerManager::EnemySkillAttackDragonBless(int excelid, int damage, std::string_view) {
  StopDashMode();
  // Protection against missiles stops the breath entirely, before the halving below is considered.
  if (ShrugsOff() || VornProtectCheck("MISSILE", true, true, false) > 0) return;
  if (const int protection = VornProtectCheck("DRAGONBLESS", true, true, false); protection > 0) {
    damage /= 2;
    if (IsByVorn(protection)) Say(Message::Protected);
  }
  // The two halvings add up: 21 becomes 10 by the vorn's protection and 5 by the status.
  TakeMissile(excelid, playerClass.IsProtect() ? damage / 2 : damage);
}

void PlayerManager::EnemySkillAttackShotArrow(int excelid, int damage, std::string_view) {
  StopDashMode();
  if (ShrugsOff()) return;
  const int protection = VornProtectCheck("MISSILE", true, true, false);
  if (IsByVorn(protection)) Say(Message::Protected);
  // Any protection stops the arrow whole, but only one from a vorn is announced. The protect
  // status doesn't halve arrows.
  if (protection == 0) TakeMissile(excelid, damage);
}

}  // namespace RogueLib
