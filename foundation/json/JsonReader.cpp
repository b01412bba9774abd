/*
 * Reads JSON texts into trees; ReadJsonObject rests on ReadJson and swaps failures for an empty
 * object.
 */
#include "foundation/json/JsonReader.h"

#include "engine/system/JsonTree.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"

Json ReadJson(std::string_view text) {
  try {
    return engine::ReadJsonTree(text);
  } catch (const engine::Error& error) {
    // ReadJsonObject catches this type alone, so the reader's error is changed into it.
    throw JsonError(error.what());
  }
}

Json ReadJsonObject(std::string_view text) {
  try {
    Json root = ReadJson(text);
    if (root.is_object()) return root;
  } catch (const JsonError&) {
    // Counts as no object.
  }
  return Json::object();
}
