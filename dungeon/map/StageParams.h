#pragma once

#include "dungeon/specials/SkillKey.h"

namespace RogueLib {

// The keys of a stage's driver parameters, when these are a JSON object.
SkillKeys StageParams();

}  // namespace RogueLib
