#pragma once

#include <cstddef>
#include <string_view>

#include "engine/object/Value.h"

namespace engine {
class Camera;
}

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
    // When less than that is free, merges the freed blocks and returns unused pages to the system.
    // Objects end when they are destroyed, so there is never anything pending to wait for.
    static void CollectIfFewMemory(size_t requireFreeMemoryKiB, bool waitforpending);
    static void GcPreparedAllocate(size_t /*memory*/) {}  // this heap grows by itself
  };

  // The two displays of a handheld console. Here there is one window, and no camera has either.
  class N3DSCameraUtil {
   public:
    enum class Display { Disable, Upper, Lower };

    static constexpr int UPPER_LCD_DISPLAY_NUMBER = 0, LOWER_LCD_DISPLAY_NUMBER = 1;
    static constexpr int UPPER_LCD_WIDTH = 400, UPPER_LCD_HEIGHT = 240;
    static constexpr int LOWER_LCD_WIDTH = 320, LOWER_LCD_HEIGHT = 240;

    static Display GetTargetDisplay(const engine::Camera& /*cam*/) { return Display::Disable; }
  };
};
