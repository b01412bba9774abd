#pragma once

#include <string_view>

#include "foundation/json/JsonFwd.h"

// The value at a path below `root`: member names joined by '.', an index or a quoted name in
// brackets, such as "rewards[0].card_id" or "['a.b']". The empty path is `root` itself. Null when
// nothing is there.
Json* FindJsonPath(Json& root, std::string_view path);
const Json* FindJsonPath(const Json& root, std::string_view path);
