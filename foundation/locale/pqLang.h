#pragma once

// Translates the texts that are written into the program. The Japanese text is the key; without a
// translation it is also the result. Layouts' texts go the same way. Translations stand in
// "Translate/Texts/", in a file for each subject; a few files with fixed names, which downloaded
// content can replace, go before those.

#include <string>
#include <string_view>
#include <vector>

#include "foundation/collections/OrderedMap.h"

class pqLang {
 public:
  using Translations = OrderedMap<std::string, std::string>;

  static void Enable(bool on);  // off at first; switching on loads the current locale's texts
  static void LoadEmbedTable(std::string_view locale);

  // The two halves of LoadEmbedTable. Reading may happen on any thread, using only on the main one.
  static Translations ReadEmbedTable(std::string_view locale);
  static void Use(Translations translations);

  static std::string T(std::string_view text);
  static std::vector<std::string> T(const std::vector<std::string>& texts);
  static const Translations& Table();
};
