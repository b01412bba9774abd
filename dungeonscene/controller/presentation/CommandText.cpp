/*
 * Parses a command's text once as a JSON object; Real, Int and Flag then all convert what Text
 * returns for a key.
 */
#include "dungeonscene/controller/presentation/CommandText.h"

#include "dungeon/specials/SkillJson.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonReader.h"
#include "foundation/text/Text.h"

CommandText::CommandText(std::string_view text) : members_(ReadJsonObject(text)) {}

std::string CommandText::Text(std::string_view key, std::string_view fallback) const {
  const Json* member = MarloxLib::Qs::JsonExtension::Find(members_, key);
  if (!member) return std::string(fallback);
  std::string text = RogueLib::SkillJson::TextOf(*member);
  // Without the quotes, a number that was quoted inside the text still converts.
  std::erase(text, '"');
  return text;
}

std::optional<float> CommandText::Real(std::string_view key) const { return ToFloat(Text(key)); }

int CommandText::Int(std::string_view key) const { return ToInt32(Text(key)).value_or(0); }

bool CommandText::Flag(std::string_view key, bool fallback) const {
  const std::string text = Text(key);
  // An empty text gives the fallback; any other ignores it, so "0" is false even with a fallback
  // of true.
  return text.empty() ? fallback : EqualIgnoringCase(text, "true") || Int(key) != 0;
}
