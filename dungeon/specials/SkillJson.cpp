/*
 * Turns skill texts into shared JSON and gives access to its parts. Parse looks a text up in a
 * cache that lives as long as the program. Member returns a pointer that holds the whole object,
 * and Entries and TextOf let callers treat lists, single values and nulls alike.
 */
#include "dungeon/specials/SkillJson.h"

#include "engine/system/Log.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonReader.h"

namespace RogueLib {

SharedJson SkillJson::Parse(std::string_view text) {
  // Scripts can make up texts without end; the tables of a game stay far below this.
  constexpr size_t kMostTexts = 8192;
  static OrderedMap<std::string, SharedJson> parsed;

  if (text.empty()) return nullptr;
  if (const auto found = parsed.find(text); found != parsed.end()) return found->second;
  // Pointers already handed out keep their JSON; just the cache lets go of it.
  if (parsed.size() >= kMostTexts) parsed.clear();
  SharedJson json;
  try {
    json = Share(ReadJson(text));
  } catch (const JsonError&) {
    engine::Log::Error("this skill is no JSON: " + std::string(text));
  }
  // A failed text is stored too, as null, so it is not parsed again while the cache keeps it.
  parsed.emplace(std::string(text), json);
  return json;
}

SharedJson SkillJson::Share(Json json) { return std::make_shared<const Json>(std::move(json)); }

SharedJson SkillJson::Member(const SharedJson& object, std::string_view key) {
  const Json* member = object ? MarloxLib::Qs::JsonExtension::Find(*object, key) : nullptr;
  return member ? Inside(object, *member) : nullptr;
}

std::span<const Json> SkillJson::Entries(const Json* value) {
  if (!value || value->is_null()) return {};
  if (value->is_array()) return value->get_ref<const Json::array_t&>();
  // The span points at the caller's value, which must outlive it.
  return {value, 1};
}

std::string SkillJson::TextOf(const Json& value) {
  if (value.is_string()) return value.get<std::string>();
  if (value.is_boolean()) return value.get<bool>() ? "True" : "False";
  return value.is_null() ? "" : value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace RogueLib
