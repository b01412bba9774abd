// Runs, floors, and the two ends of a turn.

#include <algorithm>

#include "dungeon/combat/Notices.h"
#include "dungeon/generation/spawn/Player.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/turn/Rooms.h"
#include "foundation/Configure.h"

namespace RogueLib {
namespace {

// Sets the flags that a new floor and a loaded one share. isStateLoadFlag then lasts until the end
// of the first turnStart, and the steps before that read it.
void BeginFloor(PlayerManager& m, bool isResumed) {
  m.isResetInputWaitFlag = m.beforeTurnStartFlag = true;
  m.isEventWaltFlag = m.isSendDeadCommandFlag = m.isGanaratedFlag = false;
  m.isStateLoadFlag = isResumed;
  m.commandParams[0] = 0;
}

void GiveActions(PlayerClass& player) {
  // Reads and clears the debt in one go, so an owed action is granted once. While it is owed,
  // haste and slowness are not used up.
  const bool isOwedAction = std::exchange(player.IsCompulsionTurnRecovery, false);
  if (!isOwedAction) {
    if (player.hasteRateCount != 0 && !player.DigestionHaste()) player.agilityCounter = 0;
    if (player.slowRateCount != 0 && !player.DigestionSlow()) player.agilityCounter = 0;
  }

  int speed = player.agility;
  // Haste and slowness together cancel out. Alone they turn an agility of 100 into 200 or 50.
  if (player.IsSlow() != player.IsHaste()) {
    speed = Calculation::CalcPercent(speed, player.IsSlow() ? 50 : 200);
  }
  player.CalculateTurnCount(speed);

  if (isOwedAction) {
    // An owed action guarantees at least one, even if the speed gave none.
    player.turnCounter = std::max(player.turnCounter, 1);
    player.agilityCounter = 0;
  }
}

void AnnounceSneaking(PlayerManager& m) {
  if (m.playerClass.adjust.sneak <= 0) return;
  // A reference, so a table calculated here stays in the manager for later use.
  PlayerManager::SoulTable& souls = m.skillSoulInvokeTableData;
  if (souls.empty()) souls = m.calcStatusByVornSkill(false, false);
  const auto soul =
      std::ranges::find(souls, "SNEAK", &PlayerManager::SkillSoulInvokeTableData::name);
  if (soul == souls.end()) return;
  m.soulInvoke(soul->monster_name, soul->skill_name);
  Say(Message::Sneaking);
}

void GiveDeveloperHitPoints(PlayerManager& m) {
  constexpr int kPlenty = 9999;
  PlayerClass& player = m.playerClass;
  if (!Configure::GetBool("Dev") || !Configure::GetBool("Game.Debug.PlayerMaxHp9999")) return;
  if (player.maxHitPoint >= kPlenty) return;
  // The gap is added as an adjustment: a maximum of 120 gets 9879. calcEquipPlayer must follow to
  // bring it into his values.
  player.adjust.maxHP = kPlenty - player.maxHitPoint;
  player.hitPoint = kPlenty;
  m.calcEquipPlayer();
  run::Scene().UpdateStatusAll();
}

// Looks for a visible enemy that can be targeted: over the whole view in a room, but only on the
// cells next to him in a corridor or doorway.
bool SeesTarget(const PlayerClass& player) {
  const bool isInRoom = player.inRoomNo != 0 && !run::Underfoot().isDoorBit;
  const POINT reach =
      isInRoom ? POINT(MAP::CONST::MAP_VIEW_DX, MAP::CONST::MAP_VIEW_DY) : POINT(1, 1);
  const MapManager& map = run::Map();
  bool sees = false;
  ForEachCell(player.position - reach, player.position + reach, [&](const POINT& cell) {
    const MAP::FLOOR& floor = map.mapArray[cell];
    sees = sees || (floor.isViewmapBit && floor.enemyNo != 0 &&
                    EnemyManager::Instance().IsAutoTargetReady(floor.enemyNo));
  });
  return sees;
}

}  // namespace

void PlayerManager::Reset(bool isStateLoad) {
  playerClass.ResetTarget();
  playerClass.Reset();
  skillSoulInvokeTableData = calcStatusByVornSkill(true, false);
  calcEquipPlayer();
  // Comes after calcEquipPlayer, so that he is filled up to the newly calculated maximum.
  playerClass.hitPoint = playerClass.maxHitPoint;
  if (!isStateLoad) CollectInvokePskills("on_calc_status");
  RefreshBraveGauge();
}

void PlayerManager::Generate() {
  // A set flag skips one generation and is cleared by doing so; the next call generates again.
  if (std::exchange(isGanaratedFlag, false)) return;
  BeginFloor(*this, false);
  playerClass.StageStartReset();
  MAP::Spawn::Player::generate();
  playerClass.position = run::Map().startPoint;
  playerClass.inRoomNo = run::Underfoot().roomNo;
}

void PlayerManager::GenerateFromStateLoad() { BeginFloor(*this, true); }

void PlayerManager::CheckFromStateLoad() {
  if (playerClass.IsTrapEye() || playerClass.IsNightEye) run::Map().SetDrawMapMode("VIEWTRAP");
  // Corridors are left out, so loading in one does not feed him.
  if (!run::Underfoot().IsAisle()) EnterRoomOrAisle();
}

void PlayerManager::ResetDecision() {
  isResetInputWaitFlag = true;
  isEventWaltFlag = isSendDeadCommandFlag = false;
  playerClass.ContinueReset();
  calcStatusByVornSkill(true, true);
  calcEquipPlayer();
  playerClass.hitPoint = playerClass.maxHitPoint;
}

void PlayerManager::turnFirst() {
  // A loaded run keeps the actions that its record holds.
  if (!isStateLoadFlag) playerClass.turnCounter = 0;
}

void PlayerManager::turnStart(bool turnRecoveryFlag) {
  // Runs once on each floor, and before isStateLoadFlag is cleared below, because BeforeTurnStart
  // must tell a resumed floor from a new one.
  if (beforeTurnStartFlag) {
    BeforeTurnStart();
    beforeTurnStartFlag = false;
  }
  calcEquipPlayer();
  playerClass.isMoved = playerClass.isLockDirectionFlag = false;
  playerClass.isCounterSoulAttackFlag = playerClass.IsBraveZoneSoul = false;
  commandParams[0] = 0;

  if (turnRecoveryFlag) {
    playerClass.IsActiveTurn = true;
    playerClass.ResetTarget();
    GiveActions(playerClass);
  } else if (!isStateLoadFlag) {
    playerClass.IsActiveTurn = false;
  }
  isStateLoadFlag = false;
}

void PlayerManager::BeforeTurnStart() {
  bool isAnnounced = false;
  // The events run on a new floor, and on a resumed one unless he stands in a doorway.
  if (!isStateLoadFlag || !run::Underfoot().isDoorBit) {
    isAnnounced = RunEventsUnderfoot(run::Underfoot().roomNo, false);
  }
  // Kept for CheckNewRoom below: waking has cleared the bit on the cell, so the room could no
  // longer be recognised as a monster house.
  const bool isEventRoom = WakeMonsterHouse(isAnnounced);

  if (!isStateLoadFlag) {
    vornMapCheck();
    vornBowPlus();
    if (!run::Underfoot().IsAisle()) CheckNewRoom(run::Underfoot().roomNo, isEventRoom);
    ExecuteFolderAction(run::Engine().IsFirstStage() ? "start_stage" : "new_stage");
    AnnounceSneaking(*this);
  }
  GiveDeveloperHitPoints(*this);
  isOnStartRoomFlag = true;
}

void PlayerManager::turnEnd() {
  // Spends one action without going below zero: 3 becomes 2, and 0 stays 0.
  playerClass.turnCounter = std::max(playerClass.turnCounter, 1) - 1;
  if (isSkipFlag && SeesTarget(playerClass)) {
    AtPlayer(ACTION::SYSTEM, Message::GoalsChanged).Queue();
  }
  COMMAND::DATA(ACTION::IDLE).Queue();
}

}  // namespace RogueLib
