/*
 * Splits delimited texts into pairs or lists, or searches their items, with SplitAtFirstOf as the
 * shared step. That step needs a delimiter that is not empty, so the public methods test for it
 * first: Parse and FindString log the problem and return an empty or false result, while
 * ParseArray throws.
 */
#include "foundation/json/StringToDictionary.h"

#include <algorithm>

#include "foundation/Configure.h"
#include "foundation/text/Text.h"

namespace MarloxLib::Qs {

namespace {

std::vector<std::string_view> SplitAtFirstOf(std::string_view text, std::string_view delimiter) {
  // What TakeCodePoint leaves in rest gives the byte length of the first character: for ", " it is
  // 2 - 1 = 1, so the split is at ",".
  std::string_view rest = delimiter;
  TakeCodePoint(rest);
  return Split(text, delimiter.substr(0, delimiter.size() - rest.size()));
}

}  // namespace

OrderedMap<std::string, std::string> StringToDictionary::Parse(std::string_view text,
                                                               std::string_view delimiter) {
  OrderedMap<std::string, std::string> result;
  if (text.empty()) return result;
  bool valid = !delimiter.empty();
  if (valid) {
    const auto items = SplitAtFirstOf(text, delimiter);
    for (size_t i = 0; valid && i < items.size(); i += 2) {
      // emplace refuses a repeated key, so its first value stays: "A,1,B,2,A,3" yields A=1 and
      // B=2, then the whole text is logged.
      valid = i + 1 < items.size() &&
              result.emplace(std::string(Trim(items[i])), std::string(Trim(items[i + 1]))).second;
    }
  }
  if (!valid) Configure::Log("Dev", "StringToDictionary Parse Error /" + std::string(text));
  return result;
}

std::vector<std::string> StringToDictionary::ParseArray(std::string_view text,
                                                        std::string_view delimiter) {
  if (delimiter.empty()) throw engine::Error("A text cannot be split at nothing");
  const auto items = SplitAtFirstOf(text, delimiter);
  return {items.begin(), items.end()};
}

bool StringToDictionary::FindString(std::string_view text, std::string_view findText,
                                    std::string_view delimiter) {
  if (text.empty()) return false;
  if (delimiter.empty()) {
    Configure::Log("Dev", "StringToDictionary FindString Error /" + std::string(text) + "/" +
                              std::string(findText));
    return false;
  }
  const auto items = SplitAtFirstOf(text, delimiter);
  // Only the items are trimmed, so a findText with blanks around it matches nothing.
  return std::ranges::any_of(items, [&](std::string_view item) { return Trim(item) == findText; });
}

}  // namespace MarloxLib::Qs
