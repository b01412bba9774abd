#pragma once

// Reads the delimited texts of the tables, such as an enemy's "DRAGONBLESS, 5". Only the first
// character of a delimiter counts.

#include <string>
#include <string_view>
#include <vector>

#include "foundation/collections/OrderedMap.h"

namespace MarloxLib::Qs {

class StringToDictionary {
 public:
  // Key, value, key, value. Ends at the first key that repeats or lacks its value; what came before
  // stays.
  static OrderedMap<std::string, std::string> Parse(std::string_view text,
                                                    std::string_view delimiter);

  // The items as they are, empty ones too. An empty delimiter throws.
  static std::vector<std::string> ParseArray(std::string_view text, std::string_view delimiter);

  // Whether one of the trimmed items is `findText`.
  static bool FindString(std::string_view text, std::string_view findText,
                         std::string_view delimiter);
};

}  // namespace MarloxLib::Qs
