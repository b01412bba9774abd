/*
 * Gathers the texts of error log entries through a listener that stays registered for the life of
 * the object.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/system/Log.h"

// The errors that content gives rise to during its life.
class LoggedFaults {
 public:
  LoggedFaults() = default;
  LoggedFaults(const LoggedFaults&) = delete;
  ~LoggedFaults() { engine::Log::RemoveListener(listener_); }

  std::vector<std::string> Take() {
    engine::Log::Deliver();
    return std::exchange(lines_, {});
  }

 private:
  std::vector<std::string> lines_;
  // Declared after lines_, so the vector exists before the callback can write to it.
  const int listener_ = engine::Log::AddListener(
      [this](std::string_view text, std::string_view, engine::LogKind kind) {
        if (kind == engine::LogKind::Error) lines_.emplace_back(text);
      });
};
