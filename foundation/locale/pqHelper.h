#pragma once

// Finds translation files: JSON objects from a source text to its translation by locale.

#include <string>
#include <string_view>

#include "foundation/collections/OrderedMap.h"

class pqHelper {
 public:
  // The downloaded file when there is one, else the program's own; empty without either.
  static std::string LoadPatchData(std::string_view name);
  static std::string LoadResText(std::string_view path);
  static std::string LoadTextFromCfs(std::string_view path);

  // The translations for one locale, empty ones too. Nothing for a text that is no JSON object.
  static OrderedMap<std::string, std::string> Json2StringTable(std::string_view json,
                                                               std::string_view locale);
};
