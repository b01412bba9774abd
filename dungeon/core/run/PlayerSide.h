#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/characters/CharacterData.h"
#include "dungeon/core/damage/PlayerPower.h"
#include "dungeon/core/items/PlayerBag.h"

namespace RogueLib {

// The player's half of a turn, as the engine drives it; PlayerManager is the whole of it.
class PlayerSide {
 public:
  virtual ~PlayerSide() = default;

  bool isEventWaltFlag = false;       // a goal is being shown; the turn waits for its end
  bool isResetInputWaitFlag = false;  // the next decision waits until no key is held

  virtual CharacterData& Player() = 0;
  virtual std::span<PLAYER::BAG> Bag() = 0;  // 64 slots; item number n is in slot n - 1
  virtual PlayerPower Power() = 0;           // read at every hit

  // Between turns.
  virtual void Reset() = 0;                   // a new run
  virtual void ResetDecision() = 0;           // after a continue: alive, at full hit points
  virtual void GoalForStageClear() = 0;       // the floor has been left by its goal
  virtual void GoalForDungeonClear() = 0;     // the last one
  virtual bool IsCheckMoveReady() const = 0;  // stands on ground that can be left

  // The steps of a turn, in this order. Those that answer a phase say where the engine goes on; the
  // others leave that to it.
  virtual void turnFirst() = 0;                  // a floor starts
  virtual bool isEndOfTurn() const = 0;          // no action left
  virtual void turnExecuteStatusRecovery() = 0;  // once per full turn, before it starts
  virtual void turnStart(bool isFullTurn) = 0;   // a full turn gives new actions
  virtual void turnDecision() = 0;  // sets the phase; leaves it while it waits for input
  virtual void turnAction() = 0;    // the command that was decided on; sets the phase
  virtual void turnExecuteAttack() = 0;
  virtual void turnExecuteMove() = 0;
  virtual void turnExecuteTrap() = 0;
  virtual void turnExecuteEvent() = 0;      // sets ENEMY_MOVE, or EVENT_WAIT at a goal
  virtual void turnExecuteEventWait() = 0;  // sets ENEMY_MOVE once isEventWaltFlag is clear
  virtual void turnEnd() = 0;

  // The direction of an adjacent target. With `turn` the player faces it, and the scene is told
  // ("S04").
  virtual DIRECTION searchDirection(bool turn) = 0;

  // The command for the next decision. Ignored while another one is pending.
  virtual void setItemSwing(int itemNo) = 0;
  virtual void setItemShot(int itemNo) = 0;
  virtual void setItemPickUp() = 0;
  virtual void setItemUse(int itemNo) = 0;
  virtual void setItemDrop(int itemNo) = 0;
  virtual void setItemThrow(int itemNo) = 0;
  virtual void setFloorItemUse() = 0;
  virtual void setFloorItemThrow() = 0;
  virtual void setFloorItemPickupAndPutDownBagItem(int itemNo) = 0;
  virtual void setPlayerFolderItem(int targetItemNo, int folderItemNo) = 0;
  virtual void setFloorItemPlayerFolderItem(int folderItemNo) = 0;

  // At once, without a turn.
  virtual void setItemAdd(std::string_view itemCode) = 0;
  virtual void setPlayerFolderItemForSilent(int targetItemNo, int folderItemNo) = 0;
  virtual std::string getInventoryName(int itemNo) const = 0;

  // Walks, which become emulated keys. Each answers its path, empty when there is none. The near
  // one stops where an enemy comes in sight.
  virtual std::vector<POINT> setAutoNearMove(int x, int y) = 0;
  virtual std::vector<POINT> setAutoFarMove(int x, int y) = 0;
  virtual std::vector<POINT> setAutoMove(const std::vector<POINT>& path) = 0;
  virtual void setAutoAttack(DIRECTION direction) = 0;
  virtual bool checkReadyAutoMove(const POINT& from, int dx, int dy) const = 0;
};

}  // namespace RogueLib
