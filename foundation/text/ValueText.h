#pragma once

#include <string>

#include "engine/object/Value.h"

// A value as texts show it; empty for none.
std::string ValueText(const engine::Value& value);
