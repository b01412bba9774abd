#pragma once

// Event commands: the JSON objects that makers of room maps put on cells. All values are texts;
// cells in them are offsets from the command's own.
//
//   {"type":"action","isVariable":"prayed==0","setvalue":"prayed=1","sound":"defenseUp",
//    "floortype":"2,-1,floor","floortypeDelay":"0.5","False_message":"Nothing happens."}
//
// An "action" runs when the player steps on it, and is then gone unless it has "oneshot":"false".
// A "message" only speaks, and takes its copies on other cells along. A "trigger" waits for a
// death. Any other type lies dormant until "execute" or "copy" makes an action of it.
//
// Keys run in the order of the lists in EventLanguage.cpp, never in that of the text. With a
// companion "…Delay" a key waits so many seconds, and the turn waits with it. What each key does
// stands in EventCommands.h. A new key is a function there, a row of kKeys, and its place in the
// lists. The packer refuses all others.

#include <string>
#include <string_view>

#include "dungeon/core/grid/POINT.h"
#include "dungeon/specials/SkillKey.h"
#include "foundation/json/JsonFwd.h"

namespace RogueLib {

class MapManager;

// Runs the keys of one command. What is malformed throws engine::Error; what ran before it stays.
class EventLanguage {
 public:
  EventLanguage(MapManager& map, const Json& command, POINT cell)
      : map_(map), command_(command), cell_(cell) {}

  // Each returns whether the command is used up.
  bool RunAction(bool isPlayerMoved, bool& isBossHouse) const;
  bool RunMessage() const;

  // For a death on `deathCell`. Raises the flag when it puts `goalCommand` on its cell at once.
  void RunTrigger(POINT deathCell, std::string_view goalCommand, bool& isGoalPlaced) const;

  // All that a command of this type may say; one of a maker's own may say what an "action" does.
  // Texts that the player reads are "message" and "False_message".
  static SkillKeys Keys(std::string_view type);

  // A key whose delay is over, by the name of its handler.
  static bool IsHandler(std::string_view function);
  static void RunDelayed(MapManager& map, std::string_view function, std::string_view value,
                         POINT cell);

 private:
  const std::string* Value(std::string_view key) const;
  bool IsConditionMet() const;
  void Run(std::string_view keyName, POINT cell, std::string_view prefix = {}) const;
  void Speak(std::string_view prefix) const;
  bool Delay(std::string_view key, std::string_view function, std::string_view value,
             POINT cell) const;

  MapManager& map_;
  const Json& command_;
  POINT cell_;
};

}  // namespace RogueLib
