/*
 * Gives the fallback texts for message codes and holds the one set of neighbours that the program
 * shares.
 */
#include "foundation/ports/Neighbours.h"

#include "foundation/text/Text.h"

std::string MessageTexts::TextOf(const engine::Value& value) {
  if (const auto* text = std::get_if<std::string>(&value.content)) return *text;
  if (const auto* integer = std::get_if<int64_t>(&value.content)) return std::to_string(*integer);
  if (const auto* real = std::get_if<double>(&value.content)) {
    // Most reals of the game are single: 0.1 is to look like that.
    const auto single = static_cast<float>(*real);
    // A float 0.1 widened to double survives the round trip and is written as single; the double
    // 0.1 does not and keeps its own digits.
    return single == *real ? FloatText(single) : DoubleText(*real);
  }
  if (const auto* truth = std::get_if<bool>(&value.content)) return *truth ? "True" : "False";
  return value.IsNone() ? "" : value.KindName();
}

std::string MessageTexts::T(std::string_view messageCode, Arguments arguments) {
  std::string text(messageCode);
  text += " {";
  for (const engine::Value& argument : arguments) {
    // Comparing addresses finds the first argument: 3 and true give "{3,True}", none gives "{}".
    if (&argument != &arguments.front()) text += ',';
    text += TextOf(argument);
  }
  return text + '}';
}

std::string MessageTexts::Format(std::string_view messageCode, Arguments arguments) {
  // Calls the virtual T, so overriding T alone changes both.
  return T(messageCode, arguments);
}

Neighbours& Neighbours::Get() {
  static Neighbours neighbours;
  return neighbours;
}
