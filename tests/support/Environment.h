#pragma once

#include <cstdlib>

// The size of a test that can be made long: the number in this variable, if it is set.
inline int FromEnvironment(const char* name, int fallback) {
  const char* text = std::getenv(name);
  return text ? std::atoi(text) : fallback;
}
