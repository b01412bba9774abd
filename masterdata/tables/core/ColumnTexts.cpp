/*
 * Turns the small texts inside columns into numbers, names and pairs. The parsers cut a text at
 * its separators and hand the number pieces to one strict reader, which throws with the offending
 * piece; seeds alone skip what is no number. Results own their strings, so they may outlive the
 * text.
 */
#include "masterdata/tables/core/ColumnTexts.h"

#include <numeric>

#include "engine/system/Error.h"
#include "foundation/text/Text.h"

namespace Master {
namespace {

[[noreturn]] void Fail(const char* expected, std::string_view text) {
  throw engine::Error("Expected " + std::string(expected) + ", not \"" + std::string(text) + '"');
}

int32_t Integer(std::string_view text) {
  const auto number = ToInt32(text);
  if (!number) Fail("a whole number", text);
  return *number;
}

}  // namespace

IntRange ParseRange(std::string_view text, char separator) {
  text = Trim(text);
  if (text.empty()) return {};
  // Never the first character: that one may be a sign.
  const size_t end = text.find(separator, 1);
  // One number is both ends: "3" gives 3 to 3. With '-' as separator, "-3-8" is cut at the second
  // sign and gives -3 to 8.
  if (end == std::string_view::npos) return {Integer(text), Integer(text)};
  return {Integer(text.substr(0, end)), Integer(text.substr(end + 1))};
}

std::vector<int32_t> ParseIntegers(std::string_view text, char separator) {
  std::vector<int32_t> integers;
  if (Trim(text).empty()) return integers;
  for (std::string_view piece : Split(text, {&separator, 1})) integers.push_back(Integer(piece));
  return integers;
}

int32_t WeightedNames::Total() const { return std::accumulate(weights.begin(), weights.end(), 0); }

WeightedNames ParseWeightedNames(std::string_view text) {
  WeightedNames entries;
  if (Trim(text).empty()) return entries;
  const std::vector<std::string_view> pieces = Split(text, ",");
  // An odd count means a name without its weight; the check also keeps pieces[i + 1] in range
  // below.
  if (pieces.size() % 2 != 0) Fail("names with their weights", text);
  for (size_t i = 0; i < pieces.size(); i += 2) {
    entries.names.emplace_back(Trim(pieces[i]));
    entries.weights.push_back(Integer(pieces[i + 1]));
  }
  return entries;
}

WeightedNames ParseLayouts(std::string_view text) {
  const bool isAlone = text.find(',') == std::string_view::npos;
  // A lone name leaves the weights empty, so only a text with a comma gives both lists the same
  // length.
  return isAlone ? WeightedNames{{std::string(Trim(text))}, {}} : ParseWeightedNames(text);
}

int32_t NextStages::At(int32_t number) const {
  // Zero must be stopped here: it would pass the size check and read before the first stage.
  const bool isThere = number > 0 && static_cast<size_t>(number) <= stages.size();
  return isThere ? stages[static_cast<size_t>(number - 1)] : 0;
}

NextStages ParseNextStages(std::string_view text) {
  NextStages next;
  const std::vector<int32_t> numbers = ParseIntegers(text, ',');
  if (numbers.empty()) return next;
  // The total and whole pairs make an odd count: "20,105,12,106,3" has five numbers and leaves 20
  // - 12 - 3 = 5 to stage 0.
  if (numbers.size() % 2 == 0) Fail("a total, then stages with their weights", text);
  next.total = numbers[0];
  for (size_t i = 1; i < numbers.size(); i += 2) {
    next.stages.push_back(numbers[i]);
    next.weights.push_back(numbers[i + 1]);
  }
  return next;
}

std::vector<int32_t> ParseRoomGroups(std::string_view text) {
  std::string groups(text);
  std::erase_if(groups, [](char c) { return c == '(' || c == ')'; });
  return ParseIntegers(groups, ':');
}

std::vector<int32_t> ParseSeeds(std::string_view text) {
  std::vector<int32_t> seeds;
  for (std::string_view piece : Split(text, ",")) {
    if (const auto seed = ToInt32(piece)) seeds.push_back(*seed);
  }
  return seeds;
}

EnemyEntry ParseEnemyEntry(std::string_view text) {
  const std::vector<std::string_view> pieces = Split(text, ":");
  return {Integer(pieces[0]), pieces.size() > 1 ? std::string(Trim(pieces[1])) : ""};
}

ItemEntry ParseItemEntry(std::string_view text) {
  const std::vector<std::string_view> pieces = Split(text, ",");
  if (pieces.size() < 2) Fail("an item code and an amount", text);
  // A single amount is a range too: "HERB,2" gives 2 to 2.
  return {std::string(Trim(pieces[0])), ParseRange(pieces[1], '~')};
}

}  // namespace Master
