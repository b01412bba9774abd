#pragma once

// How much work Lua's string functions have with a pattern. They go back at every item that can
// match in more than one way, so a short pattern can keep them busy for years, and Lua counts no
// instructions meanwhile. This goes the same way beforehand, and stops when it has seen enough.

#include <cstdint>
#include <string_view>

namespace engine::script {

enum class Until { FirstMatch, LastMatch, EachMatch };  // find and match; gsub; gmatch

// The steps of a search from a position (the first is 0), but hardly more than `most`.
int64_t StepsToMatch(std::string_view text, std::string_view pattern, size_t from, Until until,
                     int64_t most);

}  // namespace engine::script
