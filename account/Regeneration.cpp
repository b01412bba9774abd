/*
 * Works out both answers from the time since the last change and leaves the record as it is.
 */
#include "account/Regeneration.h"

#include <algorithm>

#include "foundation/DateTime.h"

int32_t Regeneration::Now() const {
  if (value >= most || secondsPerPoint <= 0 || ticks < 0) return value;
  const int64_t points = ticks / (secondsPerPoint * DateTime::kTicksPerSecond);
  return int32_t(std::min<int64_t>(most, value + points));
}

int32_t Regeneration::RestSeconds() const {
  if (value >= most || secondsPerPoint <= 0) return 0;
  // With 3 of 5, 60 seconds a point and 70 seconds gone, 50 seconds remain until full, so the next
  // point is 50 away.
  const int64_t ticksUntilFull =
      int64_t(most - value) * secondsPerPoint * DateTime::kTicksPerSecond - ticks;
  const int64_t seconds = std::max<int64_t>(0, ticksUntilFull / DateTime::kTicksPerSecond);
  return int32_t(seconds % secondsPerPoint);
}
