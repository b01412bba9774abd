#pragma once

// A moment as the server and the tables write it: 100 ns ticks since the start of year 1, and which
// clock they are on. Two dates are compared, and subtracted, as moments, also when summer time
// begins between them; where one of them does not say which clock it is on, they are taken as they
// read.

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct DateTime {
  enum class Kind : uint8_t { Unspecified, Utc, Local };
  static constexpr int64_t kTicksPerMillisecond = 10'000;
  static constexpr int64_t kTicksPerSecond = 10'000'000;
  static constexpr int64_t kTicksPerMinute = 60 * kTicksPerSecond;
  static constexpr int64_t kTicksPerHour = 60 * kTicksPerMinute;
  static constexpr int64_t kTicksPerDay = 24 * kTicksPerHour;

  int64_t ticks = 0;
  Kind kind = Kind::Unspecified;

  static DateTime UtcNow();  // on the device's clock. Its local time has one hour of a year twice

  // None for dates that the calendar does not have, also outside the years 1 to 9999.
  static std::optional<DateTime> Of(int year, int month, int day, int hour = 0, int minute = 0,
                                    int second = 0);

  // "2016-04-01T12:30:00.5+09:00" and the like: '/' or '-' in the date, 'T' or a blank before the
  // time, the time and its zone both optional. A time with an offset becomes local time.
  static std::optional<DateTime> Parse(std::string_view text);
  std::string ToString() const;  // in the form that Parse reads

  // The same moment on that clock; a date that does not say which it is on stays as it is.
  DateTime On(Kind clock) const;

  friend bool operator==(DateTime a, DateTime b) { return a - b == 0; }
  friend auto operator<=>(DateTime a, DateTime b) { return a - b <=> 0; }
  friend int64_t operator-(DateTime a, DateTime b) {
    const bool asTheyRead = a.kind == Kind::Unspecified || b.kind == Kind::Unspecified;
    return asTheyRead ? a.ticks - b.ticks : a.On(Kind::Utc).ticks - b.On(Kind::Utc).ticks;
  }
  friend DateTime operator+(DateTime a, int64_t ticks) { return {a.ticks + ticks, a.kind}; }
  friend DateTime operator-(DateTime a, int64_t ticks) { return {a.ticks - ticks, a.kind}; }

  static void Register();
};
