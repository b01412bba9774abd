#pragma once

// Objects that are kept by name from one scene to the next, until the game starts anew.

#include <string_view>

#include "engine/object/Value.h"

namespace ObjectCache {

engine::Value Get(std::string_view name);  // none when there is nothing
void Set(std::string_view name, engine::Value data);
void Remove(std::string_view name);
void Clear();

}  // namespace ObjectCache
