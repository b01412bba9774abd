/*
 * Finds members of JSON objects and wraps single values into arrays; Need is Find with an error in
 * place of the null pointer.
 */
#include "foundation/json/JsonExtension.h"

#include "foundation/json/Json.h"

namespace MarloxLib::Qs {

Json JsonExtension::ToJArray(const Json& json) {
  if (json.is_array()) return json;
  Json array = Json::array();
  if (!json.is_null()) array.push_back(json);
  return array;
}

const Json* JsonExtension::Find(const Json& json, std::string_view key) {
  if (!json.is_object()) throw JsonError("Only a JSON object has members");
  const auto found = json.find(key);
  // A member whose value is null still gives a pointer to it.
  return found == json.end() ? nullptr : &*found;
}

const Json& JsonExtension::Need(const Json& json, std::string_view key) {
  if (const Json* member = Find(json, key)) return *member;
  throw JsonError("The JSON object has no member '" + std::string(key) + "'");
}

}  // namespace MarloxLib::Qs
