/*
 * Lets the player take part in combat as a character: hits, kills and protection checks are passed
 * to the PlayerManager, and changes of position or status go out as queued commands. Attackers are
 * noted on the way in, so that facing can later be chosen from them. Position is changed first and
 * reported afterwards, because the queued move reads its end point from the player himself.
 */
#include "dungeon/player/PlayerClass.h"

#include <algorithm>

#include "account/Armament.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/turn/Rooms.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/log/Debug.h"

namespace RogueLib {
namespace {

EnemyClass* AsEnemy(CharacterData* character) { return dynamic_cast<EnemyClass*>(character); }

// Call it after the player has been moved: `from` is the old cell, while the new cell and the
// direction are read from the player.
void QueueDirectMove(const POINT& from, const PlayerClass& player, bool damaged) {
  COMMAND::DATA(Message::PlayerMovedDirectly)
      .FromToDirection(from, player.position, player.direction)
      .Item(damaged ? 1 : 0)
      .Queue();
}

}  // namespace

PlayerClass::PlayerClass() { Reset(); }

PlayerManager& PlayerClass::m() const { return run::PlayerSide(); }

void PlayerClass::GoalForStageClear() {
  ClearPoison();
  ClearWeakened();
  ClearPowerUp();
  ClearKeepBrave();
  braveChainCount = 0;
  braveChainInTurn = false;
}

// FromAttacked writes only where it finds 0, so without this reset the first attackers would stay
// noted and later ones be ignored.
void PlayerClass::ResetTarget() {
  isLockDirectionFlag = false;
  lastTargetEnemyNo = playerDamagedEnemyNo = playerDamagedRangeEnemyNo = playerDamagedRange = 0;
}

// Adds up over all equipped slots, passing over empty ones and other kinds; the name parameter has
// no influence. Two matching abilities of 10 and 15 give num 25 and count 2, which
// IsArmamentAbility rolls once as 25, not as two separate chances.
void PlayerClass::_ArmamentAbility(ArmKind armKind, Master::AbilityTemplate::Types::Special special,
                                   std::string_view, float& num, int& count) const {
  num = 0;
  count = 0;
  for (const PLAYER::ARMAMENT& slot : equippedArmament) {
    if (!slot.armament || slot.armament->ArmKind() != armKind) continue;
    for (const Ability& ability : slot.armament->Abilities()) {
      if (ability.Special() != special) continue;
      num += ability.Num();
      ++count;
    }
  }
}

bool PlayerClass::IsArmamentAbility(ArmKind armKind,
                                    Master::AbilityTemplate::Types::Special special,
                                    std::string_view paramName) const {
  float chance = 0;
  int count = 0;
  _ArmamentAbility(armKind, special, paramName, chance, count);
  return run::Dice().Probability(chance);
}

// Keeps the first neighbour and the first distant attacker apart, the latter with its distance.
// Attackers that are not enemies, and distances below 1, leave no trace.
void PlayerClass::FromAttacked(CharacterData* from) {
  const EnemyClass* enemy = AsEnemy(from);
  if (!enemy) return;
  const int distance = DirectionHelper::CalcRayLine(position, enemy->position);
  if (distance == 1 && playerDamagedEnemyNo == 0) playerDamagedEnemyNo = enemy->enemyNo;
  if (distance > 1 && playerDamagedRangeEnemyNo == 0) {
    playerDamagedRangeEnemyNo = enemy->enemyNo;
    playerDamagedRange = distance;
  }
}

bool PlayerClass::AddDamage(const DamageInfo& damage) {
  AddDamageNoAfterCheck(damage);
  return IsDead();
}

void PlayerClass::AddDamageNoAfterCheck(const DamageInfo& damage) { m().addDamage(damage, true); }

void PlayerClass::OnKillEntity(CharacterData& target, bool) {
  if (const EnemyClass* enemy = AsEnemy(&target)) m().KilledEnemy(enemy->enemyNo, true, false);
}

void PlayerClass::OnAfterDamaged(CharacterData& target) {
  if (EnemyClass* enemy = AsEnemy(&target)) enemy->AfterDamaged(false, true);
}

// The order decides: the setting for names ending in MAGIC answers before invincibility is looked
// at, and invincibility before the vorns and armaments. Teleports, missiles and blowbacks pass by
// invincibility and can be stopped only by the last check.
bool PlayerClass::IsProtected(std::string_view element, bool showMessage) {
  if (element.ends_with("MAGIC") && Configure::GetBool("QT-1153")) {
    if (Configure::GetBool("Dev")) {
      Marlox::Qs::Debug::Log("Check PLAYER Protect:" + std::string(element) + " BLOCK !!");
    }
    return false;
  }
  if (IsInvincible() && element != "TELEPORT" && element != "MISSILE" && element != "BLOWBACK") {
    if (showMessage) {
      AnnounceInvincible();
    } else {
      Say(Message::Guarded);
    }
    return true;
  }
  const int protection = m().VornProtectCheck(element, true, showMessage, false);
  if (showMessage && IsByVorn(protection)) Say(Message::Protected);
  return protection != 0;
}

void PlayerClass::MoveTo(POINT to, bool damaged) {
  if (!to.InMapArray()) return;
  MapManager& map = run::Map();
  // Asked before the player is put there, so that his own presence cannot affect the answer.
  const bool isFree = map.FloorIsWalkableNow(to);
  const POINT from = position;
  PutPlayerOn(to);
  QueueDirectMove(from, *this, damaged);
  if (!isFree) {
    // The landing on the taken cell has been queued already, so this second move starts from `to`.
    // When no cell within 10 columns and rows is free, FindNearest gives back `to` and he stays
    // there.
    PutPlayerOn(PathFinder::FindNearest(to, 10, false, map.FloorIsMovableNow(WALKFLY::WALK)));
    QueueDirectMove(to, *this, damaged);
  }
  if (EnterRoomOrAisle()) m().isOnStartRoomFlag = true;
  // Taken last, so that it holds the final cell even after the second move.
  saveNewPosition = position;
}

// Start and end are the same cell, so this reports where he stands and faces without a step.
void PlayerClass::Update() { QueueDirectMove(position, *this, false); }

void PlayerClass::UpdateStatusIcon() {
  const JsonText counters = JsonText()
                                .Add("sleepRateCount", sleepRateCount)
                                .Add("poisonRateCount", poisonRateCount)
                                .Add("bindRateCount", bindRateCount)
                                .Add("stunRateCount", stunRateCount)
                                .Add("hasteRateCount", hasteRateCount)
                                .Add("slowRateCount", slowRateCount)
                                .Add("blindRateCount", blindRateCount)
                                .Add("weakenedRateCount", weakenedRateCount)
                                .Add("protectRateCount", protectRateCount)
                                .Add("silenceRateCount", silenceRateCount)
                                .Add("invincibleRateCount", invincibleRateCount)
                                .Add("confuseRateCount", confuseRateCount)
                                .Add("hallucinatoryRateCount", hallucinatoryRateCount)
                                .Add("powerUpRateCount", powerUpRateCount)
                                .Add("keepBraveRateCount", keepBraveRateCount)
                                .Add("player", true);
  COMMAND::DATA(ACTION::SYSTEM, Message::StatusIcons, counters).Queue();
}

// Turns left are at least halved away but not below n: from 6, n = 2 leaves 3 and n = 5 leaves 5.
// With -1 none are left, which isEndOfTurn takes as the end.
void PlayerClass::SkipTurn(int n) { turnCounter = n == -1 ? 0 : std::max(n, turnCounter / 2); }

void PlayerClass::Register() {
  using P = PlayerClass;
  engine::Registry::Class<P, PLAYER::DATA>("RogueLib.PlayerClass")
      .ForScripts()
      .Fields<&P::saveAttackPosition, &P::saveNewPosition, &P::saveNewDirection,
              &P::lastTargetEnemyNo, &P::playerDamagedEnemyNo, &P::playerDamagedRangeEnemyNo,
              &P::playerDamagedRange, &P::isMoved, &P::isLockDirectionFlag,
              &P::isCounterSoulAttackFlag>()
      .Property<&P::m>("m")
      .Operations<&P::GoalForStageClear, &P::GoalForDungeonClear, &P::ResetTarget,
                  &P::IsArmamentAbility>();
}

}  // namespace RogueLib
