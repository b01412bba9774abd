#pragma once

#include <cmath>
#include <string_view>
#include <vector>

#include "foundation/text/Text.h"

// In the parameters of a dialogue's tags, what is no number counts as 0.
inline float NumberOrZero(std::string_view text) {
  const float number = ToFloat(text).value_or(0);
  return std::isfinite(number) ? number : 0;
}

inline std::vector<float> NumbersOf(std::string_view list) {  // "1,0.5,0"
  std::vector<float> numbers;
  for (std::string_view part : Split(list, ",")) numbers.push_back(NumberOrZero(part));
  return numbers;
}
