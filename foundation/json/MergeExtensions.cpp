/*
 * Overlays JSON objects by recursion: Merge works on a copy of the left object, MergeInto changes
 * it in place. To MergeInto, a right side that is no object changes nothing, which also ends the
 * recursion where an object meets a plain value.
 */
#include "foundation/json/MergeExtensions.h"

#include "foundation/json/Json.h"
#include "foundation/json/JsonPath.h"
#include "foundation/json/JsonUtil.h"

namespace MarloxLib::Qs {

const MergeOptions MergeOptions::Default;

Json MergeExtensions::Merge(const Json& left, const Json& right, const MergeOptions& options) {
  if (!left.is_object()) return right;
  Json result = left;
  MergeInto(result, right, options);
  return result;
}

void MergeExtensions::MergeInto(Json& left, const Json& right, const MergeOptions& options) {
  if (!right.is_object()) return;
  for (const auto& [name, value] : right.items()) {
    Json* found = FindJsonPath(left, name);
    if (!found) {
      if (!left.is_object()) throw JsonError("Only a JSON object takes new members");
      // Stored under the whole name: a missing "a.b" becomes one member called "a.b", not a nested
      // one.
      left[name] = value;
    } else if (found->is_array() && value.is_array() &&
               options.ArrayHandling == MergeOptionArrayHandling::Concat) {
      // Duplicates stay: [1, 2] and [2, 3] give [1, 2, 2, 3].
      found->insert(found->end(), value.begin(), value.end());
    } else if (found->is_object()) {
      MergeInto(*found, value, options);
    } else {
      *found = value;
    }
  }
}

}  // namespace MarloxLib::Qs
