#pragma once

// The events at which passive skills act. The JSON of such a skill is an object by these names.

#include <string_view>
#include <vector>

#include "dungeon/specials/SkillKey.h"

namespace RogueLib {

struct PassiveEvent {
  std::string_view name;
  bool isSkill;         // a whole skill, which is run; else special objects, which are asked
  SkillKeys keys = {};  // what the event reads beside those of a skill or of a special
};

const std::vector<PassiveEvent>& PassiveEvents();

}  // namespace RogueLib
