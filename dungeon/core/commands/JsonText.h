#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace RogueLib {

// Writes the parameter text or the data text of a command: one compact JSON object.
//
//   JsonText().Add("enemyNo", 3).Add("noeffect", true)    {"enemyNo":3,"noeffect":true}
//   Params(name, 12)                                      {"0":"Slime","1":"12"}
class JsonText {
 public:
  JsonText& Add(std::string_view key, std::string_view text);
  JsonText& Add(std::string_view key, const char* text) { return Add(key, std::string_view(text)); }
  JsonText& Add(std::string_view key, bool truth) { return AddJson(key, truth ? "true" : "false"); }
  JsonText& Add(std::string_view key, std::integral auto number) {
    return AddJson(key, std::to_string(number));
  }
  JsonText& Add(std::string_view key, double number);
  JsonText& AddJson(std::string_view key, std::string_view json);  // a value that is JSON already

  // The next argument of a message's text: "0", "1", ... Numbers are written as texts.
  JsonText& Argument(std::string_view text) { return Add(std::to_string(arguments_++), text); }
  JsonText& Argument(int64_t number) { return Argument(std::to_string(number)); }

  std::string Text() const { return members_ + '}'; }
  operator std::string() const { return Text(); }

 private:
  std::string members_ = "{";
  int arguments_ = 0;
};

template <class... Arguments>
JsonText Params(const Arguments&... arguments) {
  JsonText params;
  (params.Argument(arguments), ...);
  return params;
}

}  // namespace RogueLib
