#pragma once

// The rule that names record members in JSON: CardId is card_id, HPMax is h_pmax. Scripts and the
// server rely on it to the letter.

#include <string>
#include <string_view>

namespace MarloxLib::Qs {

class StringExtensions {
 public:
  // The first letter made small.
  static std::string ToCamelCaseString(std::string_view string);

  // A delimiter before each run of capitals, which become small letters.
  static std::string InsertDelimiterBeforeCaps(std::string_view input, char delimiter);

  static std::string ToDelimitedString(std::string_view string, char delimiter);  // both
};

class LowerCaseDelimitedPropertyNamesContractResovler {
 public:
  explicit LowerCaseDelimitedPropertyNamesContractResovler(char delimiter)
      : _delimiter(delimiter) {}

  std::string ResolvePropertyName(std::string_view propertyName) const {
    return StringExtensions::ToDelimitedString(propertyName, _delimiter);
  }

 private:
  char _delimiter;
};

}  // namespace MarloxLib::Qs
