#pragma once

// The JSON value of the game: its members keep their order. For source files; headers take
// JsonFwd.h.

#include <nlohmann/json.hpp>

#include "foundation/json/JsonFwd.h"
