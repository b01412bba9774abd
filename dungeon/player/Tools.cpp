/*
 * Builds commands that start at the player's cell and reads members of content's JSON with a
 * fallback. The AtPlayer forms and FromPlayerTo meet in one function that stamps position and
 * facing, and they return the command unqueued, so the caller must call Queue. The number, flag
 * and text readers go through ValueOf, which accepts a null object, so lookups can be nested
 * without checks between them.
 */
#include "dungeon/player/Tools.h"

#include <algorithm>
#include <cmath>

#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"

namespace RogueLib {
inline namespace player_side {
namespace {

template <class T>
T ValueOf(const Json* object, std::string_view key, T fallback) {
  const Json* member = MemberOf(object, key);
  if (!member) return fallback;
  try {
    return MarloxLib::Qs::JsonUtil::Deserialize<T>(*member);
  } catch (const JsonError&) {
    return fallback;
  }
}

}  // namespace

COMMAND::DATA AtPlayer(Message message, std::string params) {
  return AtPlayer(ACTION::MESSAGE, message, std::move(params));
}

// The player is read at the time of the call, so build the command after any move it should
// reflect.
COMMAND::DATA AtPlayer(ACTION action, MessageCode message, std::string params) {
  COMMAND::DATA command(action, std::move(message), std::move(params));
  command.FromDirection(run::Player().position, run::Player().direction);
  return command;
}

COMMAND::DATA FromPlayerTo(const POINT& cell, ACTION action, MessageCode message,
                           std::string params) {
  COMMAND::DATA command = AtPlayer(action, std::move(message), std::move(params));
  // Set last, so the given cell replaces any target that FromDirection has set.
  command.toPosition = cell;
  return command;
}

void TellOfPlayer(Message message) { AtPlayer(message, Params(run::Player().name)).Queue(); }

void RefreshCounters() { COMMAND::DATA(ACTION::NOTIFICATION, Message::StatusChanged).Queue(); }

// The floor comes first, so no half is left to round: 2.7 gives 2 and -1.2 gives -2.
int Floored(float value) { return Calculation::RoundHalfEven(std::floor(value)); }

const Json* MemberOf(const Json* object, std::string_view key) {
  return object && object->is_object() ? MarloxLib::Qs::JsonExtension::Find(*object, key) : nullptr;
}

int IntOf(const Json* object, std::string_view key, int fallback) {
  return ValueOf(object, key, fallback);
}

float RealOf(const Json* object, std::string_view key, float fallback) {
  return ValueOf(object, key, fallback);
}

bool FlagOf(const Json* object, std::string_view key) { return ValueOf(object, key, false); }

std::string TextOf(const Json* object, std::string_view key, std::string_view fallback) {
  return ValueOf(object, key, std::string(fallback));
}

// Null, an empty list and values that are not text give false; the search stops at the first text
// that passes.
bool AnyText(const Json* texts, const std::function<bool(const std::string&)>& test) {
  const auto passes = [&](const Json& text) {
    return text.is_string() && test(text.get_ref<const std::string&>());
  };
  return texts && (texts->is_array() ? std::ranges::any_of(*texts, passes) : passes(*texts));
}

}  // namespace player_side
}  // namespace RogueLib
