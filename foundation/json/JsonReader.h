#pragma once

#include <string_view>

#include "foundation/json/JsonFwd.h"

// The value tree of a JSON text; malformed text throws a JsonError. The library's own reader looks
// through all members of an object before it adds one, which takes seconds for large translations.
Json ReadJson(std::string_view text);

// For texts that may be missing or damaged: an empty object, unless the text is an object.
Json ReadJsonObject(std::string_view text);
