#pragma once

// The JSON value of the game, for headers. Source files that look inside one include Json.h.

#include <nlohmann/json_fwd.hpp>

using Json = nlohmann::ordered_json;
