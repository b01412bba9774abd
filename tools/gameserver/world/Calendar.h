#pragma once

#include <cstdint>

#include "foundation/DateTime.h"

namespace gameserver {

// The days and seasons of the game: local days that begin at some hour, and their months.
class Calendar {
 public:
  Calendar(DateTime now, int32_t dayBeginsAt);

  int32_t Day() const { return day_; }  // counted from year 1
  int32_t Season() const;               // 202604 for April 2026
  DateTime SeasonBegin() const { return MonthBegin(0); }
  DateTime SeasonEnd() const { return MonthBegin(1); }

 private:
  DateTime MonthBegin(int monthsAhead) const;

  int64_t shift_;  // from UTC to a clock whose midnight begins the day
  int32_t day_;
};

}  // namespace gameserver
