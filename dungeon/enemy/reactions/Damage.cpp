// What every hit does to an enemy: what it wakes from, the damage or status, and how it takes that.

#include "dungeon/enemy/World.h"

namespace RogueLib {
namespace {

// Ties a kind of hit to the counter it sets. The member pointer is called on the enemy itself,
// which has these counters as a base.
struct StatusKind {
  ELEMENT::TYPE kind;
  bool (StatusCounters::*apply)(int);
};

// A kind that is missing here is no status: ExecuteStatusDamage then returns false, and AddDamaged
// goes on to take hit points. A new status therefore needs its row, or it will act as plain
// damage.
constexpr StatusKind kStatusKinds[] = {
    {ELEMENT::TYPE::SLEEP, &StatusCounters::UpdateSleep},
    {ELEMENT::TYPE::DEEPSLEEP, &StatusCounters::UpdateDeepSleep},
    {ELEMENT::TYPE::BIND, &StatusCounters::UpdateBind},
    {ELEMENT::TYPE::STUN, &StatusCounters::UpdateStun},
    {ELEMENT::TYPE::POISON, &StatusCounters::UpdatePoison},
    {ELEMENT::TYPE::PARALYSIS, &StatusCounters::UpdateParalysis},
    {ELEMENT::TYPE::BLIND, &StatusCounters::UpdateBlind},
    {ELEMENT::TYPE::HALLUCINATORY, &StatusCounters::UpdateHallucinatory},
    {ELEMENT::TYPE::CONFUSE, &StatusCounters::UpdateConfuse},
    {ELEMENT::TYPE::PETRIFICATION, &StatusCounters::UpdatePetrification},
    {ELEMENT::TYPE::WEAKENDED, &StatusCounters::UpdateWeakened},
    {ELEMENT::TYPE::BERSERK, &StatusCounters::UpdateBerserk},
    {ELEMENT::TYPE::PROTECT, &StatusCounters::UpdateProtect},
    {ELEMENT::TYPE::SILENCE, &StatusCounters::UpdateSilence},
    {ELEMENT::TYPE::INVISIBLE, &StatusCounters::UpdateInvisible},
    {ELEMENT::TYPE::REGEN, &StatusCounters::UpdateRegen},
    {ELEMENT::TYPE::HASTE, &StatusCounters::UpdateHaste},
    {ELEMENT::TYPE::SLOW, &StatusCounters::UpdateSlow},
};

}  // namespace

// The three steps are run for their effects alone, and their results are dropped. A hidden mimic
// is uncovered first, then a lasting sleep ends, then sleep paralysis is cleared.
void EnemyClass::BeforeWasAttacked() {
  IsBeforeWasAttacked();
  IsBeforeWasAttackedSleep();
  IsBeforeWasAttackedSleepParalysis();
}

// True only for the call that uncovers a hidden mimic. One that is already revealed returns false,
// but still has its minimap flag cleared.
bool EnemyClass::IsBeforeWasAttacked() {
  if (!IsDriverParam("TRAPGOLD")) return false;
  const bool wasHidden = !IsRevelation();
  if (wasHidden) {
    COMMAND::DATA(Message::MimicBumped, Params(Name())).Target(enemyNo).Facing(direction).Queue();
    RevelationFlag(true);
    WakedUp();
    run::Scene().updateItemTrap();
    run::Scene().UpdateEnemyStatusIcon(enemyNo);
    actionMode = ENEMY::ACTION_MODE::ACTIVE;
  }
  IsMinimap = false;
  return wasHidden;
}

// A sleep that is counted in turns runs on.
bool EnemyClass::IsBeforeWasAttackedSleep() {
  // ContinuousState marks a sleep without an end. It is enough that one of the two counters holds
  // it.
  constexpr int kLasting = Calculation::ContinuousState;
  if (sleepRateCount != kLasting && deepSleepRateCount != kLasting) return false;
  world::ShowWaking(*this);
  WakedUp();
  return true;
}

// The answer is what remains after the clearing, not whether there was a paralysis before.
bool EnemyClass::IsBeforeWasAttackedSleepParalysis() {
  ClearSleepParalysis(false);
  return IsSleepParalysis();
}

// An attack without an attacker counts as the player's.
void EnemyClass::FromAttacked(CharacterData* from) {
  IsLastAttackedPlayer = !from || from->Type() != CharacterType::Enemy;
}

// Only an explosion keeps its kind, which ShrugsOff then checks for protection. Other elements are
// passed as NONE, so they cost hit points but set no status. The result tells whether the enemy is
// dead, not whether the hit got through.
bool EnemyClass::AddDamage(const DamageInfo& damage) {
  const bool isBlast = damage.Element == ELEMENT::TYPE::EXPLOSION;
  if (AddDamaged(isBlast ? damage.Element : ELEMENT::TYPE::NONE, damage, 0)) {
    AfterDamaged(false, true);
  }
  return IsDead();
}

// Leaves out the bomb check and the script call that follow in AddDamage; OnAfterDamaged does
// these for a caller that wants them later.
void EnemyClass::AddDamageNoAfterCheck(const DamageInfo& damage) {
  AddDamaged(ELEMENT::TYPE::NONE, damage, 0);
}

void EnemyClass::OnAfterDamaged(CharacterData& target) {
  if (auto* enemy = dynamic_cast<EnemyClass*>(&target)) enemy->AfterDamaged(false, true);
}

void EnemyClass::OnKillEntity(CharacterData& target, bool) {
  const auto* enemy = dynamic_cast<EnemyClass*>(&target);
  if (!enemy) return;
  PartyBattle* battle = run::Party();
  battle ? battle->KilledEnemy(enemy->enemyNo)
         : run::PlayerSide().KilledEnemy(enemy->enemyNo, true, false);
}

// Protection from the kind is tested first and shows nothing here; only invincibility is
// displayed.
bool EnemyClass::ShrugsOff(ELEMENT::TYPE kind) {
  if (IsProtectedForElementType(kind, {})) return true;
  if (IsInvincible()) world::ShowInvincible(*this);
  return IsInvincible();
}

// Whoever has more than the maximum, as a party that sets out for the tower, loses only what the
// hit takes.
void EnemyClass::LoseHitPoints(int damage, bool mayDie) {
  const int before = hitPoint;
  // The upper bound matters for negative damage. At 90 of 100, a damage of -30 gives min(120, 100)
  // = 100; at 150 of 100, a hit of 20 gives min(130, 150) = 130, so the surplus is kept. The 64
  // bits keep the subtraction from overflowing.
  const int64_t left =
      std::min(int64_t{hitPoint} - damage, int64_t{std::max(hitPoint, maxHitPoint)});
  hitPoint = static_cast<int>(std::max<int64_t>(left, 0));
  // One that was alive is spared with 1 hit point, while one already at 0 is not revived. This
  // comes before CountOverkill, so that a spared enemy counts no overkill.
  if (!mayDie && IsDead() && before > 0) hitPoint = 1;
  world::CountOverkill(*this, before, damage);
}

// True means that hit points were dealt with and the hit was shown. It is false when the enemy
// shrugged the hit off or when a status took the place of damage, and AddDamage then skips its
// aftermath.
bool EnemyClass::AddDamaged(ELEMENT::TYPE kind, const DamageInfo& damage, int turn) {
  // The first enemy hit is noted even if it turns out to shrug the hit off.
  if (run::InDungeon() && run::Player().lastTargetEnemyNo == 0) {
    run::Player().lastTargetEnemyNo = enemyNo;
  }
  IsBeforeWasAttacked();
  IsBeforeWasAttackedSleep();
  if (ShrugsOff(kind)) return false;
  const int amount = damage.Num();
  // This early call provokes the enemy while its hit points are untouched. It passes onlyStatus,
  // because a bomb must be judged by what is left after the hit. A hit of 0 provokes nobody.
  if (amount != 0) AfterDamaged(true, false);
  if (ExecuteStatusDamage(kind, turn)) return false;

  LoseHitPoints(amount, damage.InstantDeathFlag);
  world::HitOn(*this, COMMAND::ACTION::ATTACK, Message::EnemyDamaged, Params(Name(), amount),
               world::HitPoints(*this))
      .With(damage)
      .Queue();
  return true;
}

// Applies a status without taking hit points itself. Unlike AddDamaged, it does not end a lasting
// sleep first.
void EnemyClass::AddExplosionDamage(ELEMENT::TYPE kind, int turn) {
  if (IsDead()) return;
  IsBeforeWasAttacked();
  if (!ShrugsOff(kind)) ExecuteStatusDamage(kind, turn);
}

// True means that the hit is used up by its effect, so the caller takes no hit points.
bool EnemyClass::ExecuteStatusDamage(ELEMENT::TYPE kind, int turn) {
  switch (kind) {
    case ELEMENT::TYPE::SWAP:
      SwapPlayer();
      return true;
    case ELEMENT::TYPE::TELEPORT:
      Teleport(true, false);
      return true;
    case ELEMENT::TYPE::SPLIT:
      Split();
      return true;
    case ELEMENT::TYPE::REBIRTH:
      if (run::InDungeon()) run::PlayerSide().enemyRebirth(enemyNo);
      return true;
    case ELEMENT::TYPE::HASTE:
    case ELEMENT::TYPE::SLOW:
      // Haste and slow change the turn under way and then go on to the table, which sets their
      // counters as well.
      RetryTurn(kind == ELEMENT::TYPE::HASTE);
      break;
    default:
      break;
  }
  const auto* status = std::ranges::find(kStatusKinds, kind, &StatusKind::kind);
  if (status == std::end(kStatusKinds)) return false;
  (this->*status->apply)(turn);
  return true;
}

// A harmless wanderer turns on whoever has hurt it.
void EnemyClass::Provoke() {
  // ATTACKANGER is among the keys removed below, so this happens once unless the key is added
  // again.
  if (!IsDriverParam("ATTACKANGER")) return;
  for (const char* key : {"ATTACKANGER", "MOVERANDOM", "MOVERANDOM50", "ESCAPE"}) {
    RemoveDriverParam(key);
  }
  IsEscapePlayer = false;
}

void EnemyClass::AfterDamaged(bool onlyStatus, bool callAfterAddDamage) {
  if (!onlyStatus && !IsDead() && IsDriverParam("BOMB")) {
    // The lower share is tested first. A silenced bomb at or below it neither bursts nor falls
    // dormant, as the other branch is not reached.
    if (HitPointShare() <= kBombBurstShare) {
      if (!IsSilenced()) Explode();
    } else if (HitPointShare() <= kBombDormantShare && !IsDormant()) {
      UpdateDormant(Calculation::ContinuousState);
      world::ShowWaking(*this);  // which shows its status anew
    }
  }
  Provoke();
  // This has to follow Provoke, which removes ESCAPE and clears IsEscapePlayer. In the reverse
  // order, an enemy with both ATTACKANGER and ATTACKESCAPE would lose its flight at once.
  if (IsDriverParam("ATTACKESCAPE")) {
    RemoveDriverParam("ATTACKESCAPE");
    AddDriverParam("ESCAPE");
    IsEscapePlayer = true;
    isTurnAttackedFromPlayerFlag = false;
  }
  if (callAfterAddDamage) FuncLua("AfterAddDamage");
}

}  // namespace RogueLib
