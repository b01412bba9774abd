#pragma once

#include <cstdint>
#include <optional>

#include "foundation/ports/Port.h"

// How far the player has come, as the account's preferences keep it; none where they say nothing.
class TutorialProgress {
 public:
  virtual ~TutorialProgress() = default;

  virtual std::optional<int32_t> FinishedNo() { return std::nullopt; }  // -1 before the first
  virtual std::optional<bool> IsSequenceOn() { return std::nullopt; }
  virtual void EndSequence() {}  // and tells the server
};
