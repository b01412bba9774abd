#pragma once

// What the source files of the player's side share. Nobody else includes this.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "dungeon/Run.h"
#include "dungeon/core/damage/Calculation.h"

namespace RogueLib {
inline namespace player_side {

using COMMAND::ACTION;

// --- commands ---

// From the player's cell with his facing; the last one leads to another cell.
COMMAND::DATA AtPlayer(Message message, std::string params = {});
COMMAND::DATA AtPlayer(ACTION action, MessageCode message = {}, std::string params = {});
COMMAND::DATA FromPlayerTo(const POINT& cell, ACTION action, MessageCode message,
                           std::string params = {});

void TellOfPlayer(Message message);  // a message at his cell whose one argument is his name
void RefreshCounters();              // gold, arrows and souls on the screen

int Floored(float value);  // beyond 32 bits the nearest limit

// --- members of content's JSON; one of the wrong kind counts as missing ---

const Json* MemberOf(const Json* object, std::string_view key);
int IntOf(const Json* object, std::string_view key, int fallback = 0);
float RealOf(const Json* object, std::string_view key, float fallback = 0);
bool FlagOf(const Json* object, std::string_view key);
std::string TextOf(const Json* object, std::string_view key, std::string_view fallback = {});
// Whether a text passes the test: the value itself, or one in the list that it is.
bool AnyText(const Json* texts, const std::function<bool(const std::string&)>& test);

inline bool Contains(std::string_view text, std::string_view part) {
  return text.find(part) != std::string_view::npos;
}

}  // namespace player_side
}  // namespace RogueLib
