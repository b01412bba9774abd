#pragma once

#include <string>

namespace RogueLib {

// What a run asks of the game around it: the way it was started, the scripts, the touch controller
// and the server's log. The dungeon scene puts its own in place; by itself it is silent, so that
// runs also play without a scene.
class RunPort {
 public:
  virtual ~RunPort() = default;

  static RunPort& Instance();
  static void SetInstance(RunPort* port);  // none brings the silent one back; the caller owns it

  // The parameters with which the home scene started the dungeon.
  virtual std::string DungeonStartUuid() { return {}; }
  virtual std::string StageDropVorns() { return "[]"; }  // JSON: the vorns that may drop

  // The walk that is being replayed as emulated keys.
  virtual bool IsEmurateing() { return false; }
  virtual void ClearEmurate() {}

  virtual void SendLog(const std::string&) {}  // to the game server, fire and forget
};

}  // namespace RogueLib
