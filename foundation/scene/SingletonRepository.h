#pragma once

#include <string_view>

#include "engine/object/Value.h"

// The live single instances by the simple names of their classes, for code that knows only a name:
// above all scripts. Keeps nothing alive.
class SingletonRepository {
 public:
  static void SetInstance(std::string_view className, const engine::Value& instance);
  static engine::Value GetInstance(std::string_view className);  // none when it is gone

  static void Register();
};
