#pragma once

#include <string_view>

#include "foundation/ports/Port.h"

namespace engine {
class SceneObject;
}

// What screens and sounds ask of a run or a party battle; open while its scene is up.
class DungeonController {
 public:
  virtual ~DungeonController() = default;

  virtual void SetPaused(bool /*paused*/) {}     // the main loop and the player's input wait
  virtual void SetTouchShown(bool /*shown*/) {}  // the controls that the player touches
  virtual bool IsGameOver() { return false; }
  virtual void OpenItemMenu(bool /*openMenu*/) {}
  virtual void SetMusicAfterContinue(std::string_view /*soundName*/) {}
  virtual void ExitApplication() {}  // what a run needs before the game quits

  // Tutorials.
  virtual void GoToHome() {}                        // ends the run, by way of the result
  virtual void GoBackHome() {}                      // records the tutorial and goes straight home
  virtual int InRoomNo() { return -1; }             // where the player stands; -1 outside the rooms
  virtual bool IsMoving() { return false; }         // the map scrolls with a step of the player
  virtual void StopWalking() {}                     // the rest of a walk that a tap has begun
  virtual bool IsPlayerDamaged() { return false; }  // the player's figure shows a hit
  virtual void AddItem(std::string_view /*itemCode*/) {}  // into the bag
  virtual void GiveGold(int /*amount*/) {}
  virtual void RestrictMoves(int /*x*/, int /*y*/) {}  // to that cell; 0, 0 lifts it
  // Closes what the player has opened over it.
  virtual void ClearWayTo(const engine::SceneObject& /*target*/) {}
};
