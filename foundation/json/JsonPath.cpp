/*
 * Walks a JSON tree along a path: FindJsonPath lets TakeStep cut one step off the path and Follow
 * take it, until the path is empty or a step leads nowhere.
 */
#include "foundation/json/JsonPath.h"

#include <algorithm>
#include <optional>

#include "foundation/json/Json.h"
#include "foundation/text/Text.h"

namespace {

// Takes the next step off a path: a name, or what stands in brackets.
struct Step {
  std::string_view name;
  bool isIndex = false;
};

// The path must not be empty. "rewards[0].card_id" gives rewards, index 0, then card_id; a dot
// goes with the step before it, a bracket stays for the next.
std::optional<Step> TakeStep(std::string_view& path) {
  if (path.front() != '[') {
    const size_t end = std::min(path.find_first_of(".["), path.size());
    const Step step{path.substr(0, end)};
    path.remove_prefix(end < path.size() && path[end] == '.' ? end + 1 : end);
    return step;
  }
  const bool quoted = path.starts_with("['");
  const size_t start = quoted ? 2 : 1;
  const std::string_view closing = quoted ? "']" : "]";
  const size_t end = path.find(closing, start);
  if (end == path.npos) return std::nullopt;
  const Step step{path.substr(start, end - start), !quoted};
  path.remove_prefix(end + closing.size());
  if (path.starts_with('.')) path.remove_prefix(1);
  return step;
}

Json* Follow(Json& from, const Step& step) {
  if (step.isIndex) {
    const auto index = ToInt32(step.name);
    // The size test matters: on a Json that is not const, operator[] past the end would lengthen
    // the array.
    const bool there = from.is_array() && index && *index >= 0 && size_t(*index) < from.size();
    return there ? &from[size_t(*index)] : nullptr;
  }
  if (!from.is_object()) return nullptr;
  const auto found = from.find(step.name);
  return found == from.end() ? nullptr : &*found;
}

}  // namespace

Json* FindJsonPath(Json& root, std::string_view path) {
  Json* found = &root;
  while (found && !path.empty()) {
    const auto step = TakeStep(path);
    found = step ? Follow(*found, *step) : nullptr;
  }
  return found;
}

const Json* FindJsonPath(const Json& root, std::string_view path) {
  // Casting const away holds because Follow looks up without adding.
  return FindJsonPath(const_cast<Json&>(root), path);
}
