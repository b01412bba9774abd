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

// Plain skills have a type, and words in place of JSON: "STATUS" with "HP", "BOW:5" with any type.
struct PassiveWords {
  std::string_view type;  // empty for words that are read whatever the type is
  std::vector<std::string_view> words;
  bool withKinds = false;  // of attack as well; then the type may have more around it
};

const std::vector<PassiveWords>& PlainPassives();

}  // namespace RogueLib
