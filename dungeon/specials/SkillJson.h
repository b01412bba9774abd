#pragma once

// Skills are JSON texts in tables, floor events and scripts. Each text is parsed once and then
// shared read-only: whoever wants to change one copies it first.

#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "foundation/json/JsonFwd.h"

namespace RogueLib {

using SharedJson = std::shared_ptr<const Json>;

class SkillJson {
 public:
  // None for an empty text, and for one that is no JSON, which is logged the first time.
  static SharedJson Parse(std::string_view text);

  // For JSON that was made or changed by hand.
  static SharedJson Share(Json json);

  // A value inside `whole`, which it keeps alive. Nothing is copied.
  static SharedJson Inside(const SharedJson& whole, const Json& part) { return {whole, &part}; }
  static SharedJson Member(const SharedJson& object, std::string_view key);  // none when missing

  // The entries of an array; any other value is the one entry, and none or null has none.
  static std::span<const Json> Entries(const Json* value);

  // A text as it is, "True" or "False", nothing for null, anything else as JSON.
  static std::string TextOf(const Json& value);
};

}  // namespace RogueLib
