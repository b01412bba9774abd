#pragma once

#include <string>

#include "foundation/collections/OrderedMap.h"

// What scripts ask about the player's language.
class pqLua {
 public:
  static std::string InterpolateURL(const std::string& url);
  // Of the current locale: "Locale", "Suffix", "BannerSuffix", "ExtraURL", "Public" ("True" or
  // "False") and "DisplayName".
  static OrderedMap<std::string, std::string> GetLocaleConfig();

  static void Register();
};
