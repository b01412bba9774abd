// The blow and the step that the decision has chosen, and what every spent turn costs.

#include <algorithm>

#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/core/run/CONST.h"
#include "dungeon/player/Tools.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

// The handle is taken before the blow, because the reference may later stand for another enemy in
// the same slot. After WasAttacked, the enemy is touched only once the handle has confirmed it.
void Strike(PlayerManager& m, EnemyClass& enemy) {
  const EnemyHandle target = enemy.Handle();
  m.playerClass.lastTargetEnemyNo = enemy.enemyNo;
  enemy.IsLastAttackedPlayer = true;
  if (enemy.WasAttacked(true)) {
    // A soul's skill can kill it, and what then comes onto the floor can take its slot.
    if (target.Get()) m.InvokeEnchantSoul(enemy);
    if (target.Get()) enemy.AfterAttacked();
    if (target.Alive()) {
      m.BootAbilityOnAttack();
    } else {
      m.BootAbilityOnKilledEnemy();
    }
  }
  // A survivor stays the last target, so the next search prefers it. For a dead one the number is
  // cleared, as a newcomer could bear it.
  if (target.Alive()) return;
  BookIfDead(target);
  m.playerClass.lastTargetEnemyNo = 0;
}

// A blow at an empty cell uncovers a hidden trap there. With no trap, or one already in view, he
// just idles.
void StrikeAir(PlayerClass& player) {
  player.lastTargetEnemyNo = 0;
  COMMAND::Helper::AddSE("playerAttackMiss");
  const POINT cell = player.saveAttackPosition;
  const int trapId = run::Cell(cell).trapExcelId;
  if (trapId == 0 || run::Cell(cell).isViewTrapBit) return AtPlayer(ACTION::IDLE).Queue();

  run::Map().findTrap(cell.x, cell.y);
  const std::string trapName = ExcelDataManager::Instance()->GetTrapName(trapId).value_or("");
  FromPlayerTo(cell, ACTION::MESSAGE, Message::TrapUncovered, Params(player.name, trapName))
      .Trap(trapId)
      .Queue();
}

void TakeStep(PlayerManager& m) {
  PlayerClass& player = m.playerClass;
  const POINT to = player.saveNewPosition;
  COMMAND::Helper::AddSE(m.isSkipFlag ? "skip" : run::Map().getWakeSoundName());
  FromPlayerTo(to, ACTION::MOVEPLAYER, {}).Facing(player.saveNewDirection).Queue();
  // A turn passed in place has his own cell as its goal, so it does not loosen a bind.
  if (to != player.position) {
    player.ClearBind();
    player.isMoved = true;
  }

  // Must be read before the position changes, since Underfoot follows the player.
  const MAP::FLOOR& left = run::Underfoot();
  player.position = to;
  player.direction = player.saveNewDirection;
  run::Engine().AddStepCount();
  if (!player.isMoved || m.isSkipFlag) return;

  const MAP::FLOOR& entered = run::Underfoot();
  // A cell inside a room reports the room, and a door reports the aisle only when he comes from a
  // cell that is no door. inRoomNo still has its old number when these checks are called.
  if (left.roomNo != 0 && entered.roomNo != 0) {
    if (!entered.isDoorBit) {
      m.CheckNewRoom(entered.roomNo, entered.isMonsterHouseBit != 0);
    } else if (!left.isDoorBit) {
      m.CheckNewAisle(to.x, to.y);
    }
  }
  player.inRoomNo = run::Underfoot().roomNo;
}

float Regeneration(PlayerManager& m) {
  const PlayerClass& player = m.playerClass;
  float base = static_cast<float>(player.maxHitPoint) / CONST::RECOVERY_HP_RATE;
  if (player.adjust.cureRate > 0) {
    base = base * (static_cast<float>(player.adjust.cureRate) + 100.0f) / 100.0f;
  }
  // The souls' percentages add up and do not compound: with a base of 2, souls of 20 and 30
  // percent give 2 + 0.4 + 0.6 = 3.
  float gain = base;
  for (const auto& soul : m.CollectPassiveSkills("on_walk_recover", PlayerManager::kAllVorns)) {
    if (const auto percent = AskNumber(*soul.Special)) gain += base * *percent / 100.0f;
  }
  return gain;
}

// Hunger and poison add up. With 250 maximum hit points each takes 2.5 a turn, together 5; a hardy
// player loses 1 to hunger, so 3.5 with poison. A brave chain holds off the loss from hunger, not
// that from poison.
void Waste(PlayerClass& player) {
  const float hundredth = static_cast<float>(player.maxHitPoint) * 0.01f;
  if (player.satiety == 0 && player.braveChainCount == 0) {
    const bool isHardy = std::ranges::any_of(player.equippedVorns, [](const PLAYER::VORN& slot) {
      return slot.PassiveType() == "STATUS" && slot.Passive()->Param == "HP";
    });
    player.recoveryPoint -= isHardy ? 1.0f : hundredth;
  }
  if (player.IsPoison()) player.recoveryPoint -= hundredth;
}

// False when this step was his last.
bool SettleHitPoints(PlayerManager& m) {
  PlayerClass& player = m.playerClass;
  if (player.satiety != 0 && !player.IsPoison()) {
    player.recoveryPoint += Regeneration(m);
  } else {
    Waste(player);
  }

  // Only whole points reach the hit points and the rest waits: 0.6 and then another 0.6 make 1.2,
  // so one point is paid and 0.2 is kept.
  const int whole = Calculation::Truncate(player.recoveryPoint);
  player.recoveryPoint -= static_cast<float>(whole);
  if (whole > 0 && !player.IsDead()) {
    player.hitPoint = std::min(Bounded(int64_t{player.hitPoint} + whole), player.maxHitPoint);
  }
  if (whole >= 0) return true;

  AddTo(player.hitPoint, whole);
  if (Survives()) return true;
  if (AnnounceDefeat()) {
    AtPlayer(ACTION::KNOCKOUT).Event(static_cast<int>(COMMAND::KNOCKOUT_EVENT::HUNGER)).Queue();
  }
  m.StopDashMode();
  return false;
}

// A brave chain only puts hunger off.
void GetHungry(PlayerClass& player) {
  // At the default rate the counter is full each time, which costs one satiety a turn; at half of
  // it, every second turn. It restarts from 0, so what piled up during a chain costs a single
  // point afterwards.
  AddTo(player.hungerCounter, player.additionalHunger);
  if (player.hungerCounter < PLAYER::CONST::HUNGERCOUNT || player.braveChainCount != 0) return;
  player.hungerCounter = 0;
  player.satiety = std::max(player.satiety, 1) - 1;
}

}  // namespace

void PlayerManager::turnExecuteAttack() {
  // An attack ends a walk by tap; the keys left over would lead on from here.
  StopDashMode();
  if (playerClass.direction != playerClass.saveNewDirection) {
    playerClass.direction = playerClass.saveNewDirection;
    AtPlayer(ACTION::SYSTEM, Message::PlayerTurned).Queue();
  }
  // Tested after the turn above, because the bit belongs to the new direction.
  const bool isInReach = run::Underfoot().directAttackBit & ToBit(playerClass.direction);
  if (EnemyClass* enemy = isInReach ? run::EnemyOn(playerClass.saveAttackPosition) : nullptr) {
    Strike(*this, *enemy);
  } else {
    StrikeAir(playerClass);
  }
  CheckZoneSoulsOnce();
}

// Hit points and hunger are settled even when no step was chosen.
void PlayerManager::turnExecuteMove() {
  if (isEndOfTurn()) return;
  if (!std::exchange(isOnStartRoomFlag, false)) playerClass.wakeupCall = 0;
  if (isMoveFlag) {
    // If the goal cannot be walked on, he stays and the rest of the walk is dropped, but the turn
    // still has its cost.
    if (run::Map().FloorIsWalkable(playerClass.saveNewPosition)) {
      TakeStep(*this);
    } else {
      StopDashMode();
    }
    CheckZoneSoulsOnce();
  }
  if (SettleHitPoints(*this)) {
    GetHungry(playerClass);
    ResetCombo();
  }
  run::Map().UpdatePlayer();
}

}  // namespace RogueLib
