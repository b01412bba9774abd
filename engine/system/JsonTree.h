#pragma once

#include <string_view>

#include <nlohmann/json_fwd.hpp>

namespace engine {

// The one reader of JSON texts; throws Error for one that is malformed or nested too deeply. The
// library's own looks through all members of an object before it adds one, which takes seconds for
// large translations.
nlohmann::ordered_json ReadJsonTree(std::string_view text);

// Copying, writing and freeing a tree recurse; nothing from outside may decide how far.
inline constexpr int kMostJsonDepth = 200;
bool IsShallow(const nlohmann::ordered_json& tree, int levels = kMostJsonDepth);

}  // namespace engine
