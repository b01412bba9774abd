#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/system/Log.h"

// Keeps what is logged while it lives.
class LogLines {
 public:
  LogLines() = default;
  LogLines(const LogLines&) = delete;
  ~LogLines() { engine::Log::RemoveListener(listener_); }

  std::vector<std::string> Take() {
    engine::Log::Deliver();
    return std::exchange(lines_, {});
  }

 private:
  std::vector<std::string> lines_;
  const int listener_ = engine::Log::AddListener(
      [this](std::string_view text, auto, auto) { lines_.emplace_back(text); });
};
