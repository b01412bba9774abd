#pragma once

#include <cstdint>

// A number that grows by itself, one point every so many seconds, up to a limit.
struct Regeneration {
  int32_t value = 0;  // at the last change
  int32_t most = 0;
  int32_t secondsPerPoint = 0;  // 0: nobody has said it, and nothing comes back
  int64_t ticks = 0;            // since the last change; below 0 when the clock was set back

  int32_t Now() const;
  int32_t RestSeconds() const;  // until the next point; 0 when there is none to come
};
