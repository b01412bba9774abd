#pragma once

#include <cstddef>
#include <string_view>

#include "engine/object/Value.h"

// Looks into the objects and the memory of a running developer's build.
class N3dsUtil {
 public:
  class Debug {
   public:
    // Logs the class of the object and its registered fields, and those of all elements of a list.
    static void DebugPrintObjectVars(const engine::Value& obj);
    // Logs how much of the heap is in use, and its size.
    static void PrintMemoryState(std::string_view tag);
  };

  // Bytes of the heap that all objects live in.
  class GcUtil {
   public:
    static size_t GetHeapSize();
    static size_t GetFreeSize();
  };
};
