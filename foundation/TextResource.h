#pragma once

#include <optional>
#include <string>
#include <string_view>

// A text that came with the program, by its name without ending, such as "Misc/config_production".
std::optional<std::string> LoadTextResource(std::string_view name);
