#pragma once

#include <cstdint>

// One number that scripts can make and hand on by reference.
struct AbsClass {
  int32_t x = 0;

  static void Register();
};
