/*
 * Turns the texts in floor cells into values that event code can use. An object is parsed only if
 * its text starts with a brace; lists are split into views, so the text given to Groups or Warps
 * must outlive the result. Text of the wrong shape throws engine::Error, which
 * MapManager::RunCommand catches and logs. Target differs for an offset off the grid: it logs that
 * itself and returns nothing.
 */
#include "dungeon/map/events/EventText.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "engine/system/Error.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"

namespace RogueLib {

SharedJson EventText::Object(std::string_view text) {
  if (!Trim(text).starts_with('{')) return nullptr;
  return SkillJson::Parse(text);
}

SharedJson EventText::NeedObject(std::string_view text) {
  SharedJson object = Object(text);
  if (!object) throw engine::Error("Expected a JSON object");
  return object;
}

std::string EventText::WithQuotes(std::string_view text) {
  std::string quoted(text);
  // {@type@:@action@} becomes {"type":"action"}.
  std::ranges::replace(quoted, '@', '"');
  return quoted;
}

std::string EventText::Member(const Json& object, std::string_view key) {
  // A missing member and an empty one look alike here, so callers that must tell them apart ask
  // contains() first.
  const auto member = object.find(key);
  return member == object.end() ? "" : SkillJson::TextOf(*member);
}

std::string EventText::Write(const Json& value) {
  // -1 keeps the text on one line, and replace swaps broken UTF-8 for a substitute character where
  // dump would otherwise throw.
  return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::vector<EventText::Items> EventText::Groups(std::string_view list, size_t size,
                                                char separator) {
  const Items items = Split(Trim(list), {&separator, 1});
  // The loop below stops only when it lands exactly on the end, so a remainder must throw first.
  // Five items in groups of 2 are refused; four give two groups. The size must not be 0.
  if (items.size() % size != 0) {
    throw engine::Error("Expected groups of " + std::to_string(size) + ", not \"" +
                        std::string(list) + '"');
  }
  std::vector<Items> groups;
  for (auto first = items.begin(); first != items.end(); first += static_cast<ptrdiff_t>(size)) {
    groups.emplace_back(first, first + static_cast<ptrdiff_t>(size));
  }
  return groups;
}

std::vector<EventText::Warp> EventText::Warps(std::string_view list) {
  const Items items = Split(Trim(list), ",");
  std::vector<Warp> warps;
  for (size_t i = 0; i < items.size();) {
    // A colon in the item after the condition decides the form: "true,to:NAME" takes two items,
    // "a==1,0,5" three. Both may be mixed in one list.
    const Items place = Split(i + 1 < items.size() ? Trim(items[i + 1]) : "", ":");
    const bool isNamed = place.size() > 1;
    // The index moves on before the check, so a list that ends too early throws before items[first
    // + 2] is read.
    const size_t first = std::exchange(i, i + (isNamed ? 2 : 3));
    if (i > items.size()) throw engine::Error("Expected a condition and a place");
    warps.push_back(isNamed ? Warp{items[first], true, place[1], {}, {}}
                            : Warp{items[first], false, {}, items[first + 1], items[first + 2]});
  }
  return warps;
}

int EventText::Integer(std::string_view item) {
  const auto number = ToInt32(item);
  if (!number) throw engine::Error("Expected a whole number, not \"" + std::string(item) + '"');
  return *number;
}

std::optional<POINT> EventText::Target(POINT cell, std::string_view dx, std::string_view dy) {
  constexpr int kFar = MAP::CONST::MAX_HEIGHT;
  // Clamping comes before the addition, so that a huge offset cannot overflow the coordinates.
  const POINT target =
      cell + POINT(std::clamp(Integer(dx), -kFar, kFar), std::clamp(Integer(dy), -kFar, kFar));
  if (target.InMapArray()) return target;
  run::Map().LogMalformed(cell, std::string(dx) + ',' + std::string(dy),
                          "The offset leads off the floor");
  return std::nullopt;
}

}  // namespace RogueLib
