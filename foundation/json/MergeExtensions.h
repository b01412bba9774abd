#pragma once

// Lays one JSON object over another.

#include "foundation/json/JsonFwd.h"

namespace MarloxLib::Qs {

enum class MergeOptionArrayHandling { Overwrite = 0, Concat = 1 };

struct MergeOptions {
  MergeOptionArrayHandling ArrayHandling = MergeOptionArrayHandling::Overwrite;

  static const MergeOptions Default;
};

class MergeExtensions {
 public:
  // Leaves both inputs alone. When `left` is no object, the result is `right`.
  static Json Merge(const Json& left, const Json& right,
                    const MergeOptions& options = MergeOptions::Default);

  // Objects merge member by member; any other value replaces what it meets, except that it never
  // replaces an object. A member name is looked up as a path: "a.b" and "a[0]" reach into `left`.
  static void MergeInto(Json& left, const Json& right,
                        const MergeOptions& options = MergeOptions::Default);
};

}  // namespace MarloxLib::Qs
