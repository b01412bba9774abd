#include "foundation/text/ValueText.h"

#include "foundation/text/Text.h"

std::string ValueText(const engine::Value& value) {
  if (const auto* text = std::get_if<std::string>(&value.content)) return *text;
  if (const auto* integer = std::get_if<int64_t>(&value.content)) return std::to_string(*integer);
  if (const auto* real = std::get_if<double>(&value.content)) {
    // Most reals of the game are single: 0.1 is to look like that.
    const auto single = static_cast<float>(*real);
    return single == *real ? FloatText(single) : DoubleText(*real);
  }
  if (const auto* truth = std::get_if<bool>(&value.content)) return *truth ? "True" : "False";
  return value.IsNone() ? "" : value.KindName();
}
