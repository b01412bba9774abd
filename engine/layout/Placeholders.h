#pragma once

#include <map>
#include <string>
#include <string_view>

namespace engine {

// Replaces "$name" by that value and "$(width / 2 - 8)" by its result; "$$" is the sign itself.
// Throws Error for an unknown name and for what cannot be computed.
std::string FillPlaceholders(std::string_view text,
                             const std::map<std::string, std::string, std::less<>>& values);

}  // namespace engine
