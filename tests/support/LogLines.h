/*
 * Collects log lines through a listener that lasts as long as the object, and hands them over in
 * batches.
 */
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/system/Log.h"

// Keeps what is logged while it lives.
class LogLines {
 public:
  LogLines() = default;
  explicit LogLines(engine::LogKind only) : only_(only) {}
  LogLines(const LogLines&) = delete;
  ~LogLines() { engine::Log::RemoveListener(listener_); }

  std::vector<std::string> Take() {
    engine::Log::Deliver();
    return std::exchange(lines_, {});
  }

 private:
  const std::optional<engine::LogKind> only_;
  std::vector<std::string> lines_;
  // Declared last, so the filter and the list exist before the listener can use them.
  const int listener_ =
      engine::Log::AddListener([this](std::string_view text, auto, engine::LogKind kind) {
        // Without a chosen kind this compares the kind with itself, so every line is kept.
        if (kind == only_.value_or(kind)) lines_.emplace_back(text);
      });
};
