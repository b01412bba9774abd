/*
 * Turns member names into delimited small letters, first lowering the leading letter and then
 * marking each run of capitals. Only ASCII capitals count; other bytes pass through unchanged.
 */
#include "foundation/json/StringExtensions.h"

namespace MarloxLib::Qs {

namespace {

bool IsCapital(char c) { return c >= 'A' && c <= 'Z'; }
char Small(char c) { return IsCapital(c) ? char(c + ('a' - 'A')) : c; }

}  // namespace

std::string StringExtensions::ToCamelCaseString(std::string_view string) {
  std::string result(string);
  if (!result.empty()) result[0] = Small(result[0]);
  return result;
}

std::string StringExtensions::InsertDelimiterBeforeCaps(std::string_view input, char delimiter) {
  std::string result;
  bool afterCapital = false;
  for (char c : input) {
    if (IsCapital(c) && !afterCapital) result += delimiter;
    afterCapital = IsCapital(c);
    result += Small(c);
  }
  return result;
}

std::string StringExtensions::ToDelimitedString(std::string_view string, char delimiter) {
  // Lowering the first letter beforehand avoids a leading delimiter: HPMax becomes hPMax, then the
  // run PM gives h_pmax.
  return InsertDelimiterBeforeCaps(ToCamelCaseString(string), delimiter);
}

}  // namespace MarloxLib::Qs
