#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/object/Convert.h"

// Fills "{0}", "{1,8}" (at least 8 characters, -8 for the left), "{0:D4}" (a whole number with 4
// digits), "{0:F1}", "{0:N0}" (with commas between thousands) and "{0:000.0}". "{{" and "}}" stand
// for braces. Throws engine::Error when a brace is alone or a value is missing.
std::string CompositeFormat(std::string_view text, std::span<const engine::Value> values);

// The same with the values as they come: Composed("Area{0:D3}", 7) is "Area007".
template <class... Values>
std::string Composed(std::string_view text, const Values&... values) {
  const engine::Value list[] = {engine::Value(values)...};
  return CompositeFormat(text, list);
}
