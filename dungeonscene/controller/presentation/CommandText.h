#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "foundation/json/Json.h"

// The members of a command's parameter text or data text. Scripts and content write these too, so
// nothing here throws: what is missing or unreadable counts as the fallback.
class CommandText {
 public:
  explicit CommandText(std::string_view text);

  const Json& Members() const { return members_; }
  std::string Text(std::string_view key, std::string_view fallback = {}) const;
  std::optional<float> Real(std::string_view key) const;  // also out of a text, quoted or not
  int Int(std::string_view key) const;
  bool Flag(std::string_view key, bool fallback = false) const;

 private:
  Json members_;
};
