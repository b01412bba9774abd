/*
 * Turns the present moment into a game day and month by shifting the clock, and shifts back to
 * give the bounds of a month in UTC.
 */
#include "tools/gameserver/world/Calendar.h"

#include <chrono>

#include "engine/system/Clock.h"

namespace gameserver {
namespace {

constexpr std::chrono::sys_days kFirstDay = std::chrono::year(1) / 1 / 1;

std::chrono::year_month_day DateOfDay(int32_t day) { return kFirstDay + std::chrono::days(day); }

}  // namespace

// With local time 9 hours ahead and days beginning at 4, the shift is 5 hours: 19:00 UTC becomes
// midnight.
Calendar::Calendar(DateTime now, int32_t dayBeginsAt)
    : shift_(engine::Clock::LocalOffsetTicks(now.ticks) - dayBeginsAt * DateTime::kTicksPerHour),
      day_(int32_t((now.ticks + shift_) / DateTime::kTicksPerDay)) {}

int32_t Calendar::Season() const {
  const auto date = DateOfDay(day_);
  return int(date.year()) * 100 + int(unsigned(date.month()));
}

DateTime Calendar::MonthBegin(int monthsAhead) const {
  const auto date = DateOfDay(day_);
  const std::chrono::sys_days first =
      (date.year() / date.month() + std::chrono::months(monthsAhead)) / 1;
  return {(first - kFirstDay).count() * DateTime::kTicksPerDay - shift_, DateTime::Kind::Utc};
}

}  // namespace gameserver
