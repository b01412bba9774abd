#pragma once

#include <string>
#include <string_view>

namespace engine {

// Keeps the text for itself; with a window, the desktop's clipboard takes its place.
class Clipboard {
 public:
  virtual ~Clipboard() = default;

  virtual void SetText(std::string_view text) { text_ = text; }
  virtual std::string Text() { return text_; }

 private:
  std::string text_;
};

}  // namespace engine
