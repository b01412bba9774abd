#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "dungeon/specials/SkillJson.h"

namespace RogueLib {

// Reads the texts that content puts on floors. What is malformed throws engine::Error.
class EventText {
 public:
  using Items = std::vector<std::string_view>;

  static SharedJson Object(std::string_view text);  // parsed once; none unless it is an object
  static SharedJson NeedObject(std::string_view text);
  static std::string WithQuotes(std::string_view text);  // for its at signs

  // As SkillJson::TextOf has it; empty for a missing member.
  static std::string Member(const Json& object, std::string_view key);
  static std::string Write(const Json& value);

  // A list in groups of so many items.
  static std::vector<Items> Groups(std::string_view list, size_t size, char separator = ',');
  static int Integer(std::string_view item);

  // The targets of "directteleport": "a==1,0,5" is an offset, "true,to:NAME" a named command.
  struct Warp {
    std::string_view condition;
    bool isNamed;
    std::string_view name, dx, dy;
  };
  static std::vector<Warp> Warps(std::string_view list);

  // The cell at an offset. None, and a line in the log, off the grid.
  static std::optional<POINT> Target(POINT cell, std::string_view dx, std::string_view dy);
};

}  // namespace RogueLib
