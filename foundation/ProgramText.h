#pragma once

#include <optional>
#include <string>
#include <string_view>

// A text that came with the program, by its name without ending, such as "Misc/config_production".
// Straight from its file: settings and translations are asked for before resources can be loaded,
// and on loader threads.
std::optional<std::string> ReadProgramText(std::string_view name);
