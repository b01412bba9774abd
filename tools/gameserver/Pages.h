#pragma once

#include <optional>
#include <string>
#include <string_view>

// An information page by its path below the web-view address, such as "help"; none for unknown
// ones. The empty path is the page that players see during maintenance.
std::optional<std::string> Page(std::string_view path, bool inJapanese);
