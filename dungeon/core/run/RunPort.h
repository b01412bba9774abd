#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/core/grid/POINT.h"
#include "foundation/ports/Port.h"

namespace RogueLib {

struct EffectCue;

// All that the rules ask of the scene and of the game around it: run::Scene(). The dungeon
// scene and the scene of a party battle implement it; by itself it is silent, so that runs and
// battles also play without a screen. No result depends on whether anything is shown.
class RunPort {
 public:
  virtual ~RunPort() = default;

  // The parameters with which the home scene started the dungeon.
  virtual std::string DungeonStartUuid() { return {}; }
  virtual std::string StageDropVorns() { return "[]"; }  // JSON: the vorns that may drop

  // What the touch controller holds, as the bits of InputManager. Asking uses its pushes up.
  virtual int PollInput() { return 0; }

  virtual void SendLog(const std::string&) {}  // to the game server, fire and forget

  // --- The floor and the mini map ---
  virtual void updateItemTrap() {}  // shows the floor's items and traps anew

  // The cell has been changed already.
  virtual void ChangeMapchip(MAP::ChipLayer, POINT, int /*chip*/) {}
  virtual void RemoveMapchip(MAP::ChipLayer, POINT) {}
  virtual void UpdateFloor(POINT, FLOOR::TYPE) {}  // on the mini map

  virtual void DrawOneshotAnimation2(POINT) {}
  virtual void ChangeMapChipAnimationSpeed(float) {}
  virtual void ResetMapChipAnimationSpeed() {}  // to that of the speed mode
  virtual void RefreshMapBG() {}                // the background reads its variables again

  // --- The player's figure, vorns and gauges ---

  // At once, in the middle of an update; the last two at the start of every turn.
  virtual bool IsSkipButtonPress() { return false; }
  virtual void DressPlayer() {}  // with his weapon and shield
  virtual void SetBraveGauge(int /*size*/, int /*count*/, float /*bonus*/) {}

  // In their turn on the queue.
  virtual void ShowPlayerSlash(DIRECTION) {}
  virtual void EndPlayerSlash() {}
  virtual void ShowVornAttack(int /*slot*/, DIRECTION) {}
  virtual void UpdateVornBurstPoint(int /*slot*/, int /*points*/) {}
  virtual void ShowBraveCharge(int /*count*/, float /*bonus*/) {}  // flies to the gauge
  virtual void ShowBraveChain(int /*count*/, float /*bonus*/) {}   // after a turn without one
  virtual void ShowBraveSkill() {}
  virtual void ShowZoneSoul() {}
  virtual void UpdateTrap(const POINT&) {}
  virtual void ShowTrapHit() {}  // the effect of a trap's skill, and the player flinching

  virtual void SetSlash() {}
  virtual void SetSleep(float /*wait*/) {}
  virtual void SetDamegeMotion() {}
  virtual void UpdateStatus() {}     // draws the status line again
  virtual void UpdateStatusAll() {}  // and takes the player's values as they are now
  virtual void updateArrowInfo() {}
  virtual void UpdateBurstPoint(bool /*withBursts*/) {}

  // --- Enemies' figures ---
  virtual void ShowEnemy(int /*enemyNo*/, bool /*isInView*/) {}
  virtual void TurnEnemy(int /*enemyNo*/, DIRECTION) {}
  virtual void UpdateEnemyStatusIcon(int /*enemyNo*/) {}
  virtual void WarpEnemy(int /*enemyNo*/, POINT /*from*/, POINT /*to*/, bool /*landsInView*/) {}
  // It also leaves the mini map. One that was invisible is shown for its last moment.
  virtual void ShowEnemyDying(int /*enemyNo*/, bool /*wasInvisible*/) {}
  virtual void PlayBossPose(const std::string& /*animName*/, bool /*isLoop*/) {}
  virtual void ResetVornChange(int /*enemyNo*/) {}  // a cover member steps back behind its leader

  // --- Effects, sounds and messages ---
  virtual void AddMessage(const std::string& /*text*/) {}
  virtual void MessageWait(float /*seconds*/) {}
  virtual void ShowAllEnemys() {}  // each by whether its cell is in view
  virtual void PlayEffect(const EffectCue&) {}
  virtual void PlaySE(std::string_view /*name*/, float /*after*/) {}
  virtual void Delay(float /*seconds*/, std::function<void()> /*shown*/) {}
  virtual void PlayDialogue(const std::vector<std::string>& /*lines*/, bool /*fades*/) {}
  virtual void BeginScriptWait() {}  // the scene stands still until each of these has ended
  virtual void EndScriptWait() {}
  virtual bool IsUnity() { return false; }       // in such an area, confusion has other words
  virtual bool IsSilentDemo() { return false; }  // a party battle runs ahead, without waits
};

}  // namespace RogueLib
