#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "foundation/ports/Port.h"

// Texts among the downloaded content, by their file name.
class ContentTexts {
 public:
  virtual ~ContentTexts() = default;
  virtual std::optional<std::string> Read(std::string_view /*fileName*/) { return std::nullopt; }
};
