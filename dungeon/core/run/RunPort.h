#pragma once

#include <string>

#include "foundation/ports/Port.h"

namespace RogueLib {

// All that the rules ask of the scene and of the game around it: Port<RunPort>::Get(). The dungeon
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

  // --- The player's figure, vorns and gauges ---

  // --- Enemies' figures ---

  // --- Effects, sounds and messages ---
};

}  // namespace RogueLib
