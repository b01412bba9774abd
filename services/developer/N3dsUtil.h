#pragma once

#include "engine/object/Value.h"

// Looks into objects while a developer's build runs.
class N3dsUtil {
 public:
  class Debug {
   public:
    // Logs the class of the object and its registered fields, and those of all elements of a list.
    static void DebugPrintObjectVars(const engine::Value& obj);
  };
};
