#include "foundation/DateTime.h"

#include <chrono>
#include <cstdio>

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "foundation/text/Text.h"

namespace {

using std::chrono::days;
using std::chrono::sys_days;

constexpr sys_days kFirstDay = std::chrono::year(1) / 1 / 1;
constexpr int64_t kEnd =
    (sys_days(std::chrono::year(10000) / 1 / 1) - kFirstDay).count() * DateTime::kTicksPerDay;

// What was added to universal time to get this local time. The first look is hours off, which
// matters only where summer time begins or ends: hence the second one.
int64_t OffsetOfLocal(int64_t localTicks) {
  const int64_t near = engine::Clock::LocalOffsetTicks(localTicks);
  return engine::Clock::LocalOffsetTicks(localTicks - near);
}

// Takes pieces off the front of a text; the first one that does not fit spoils the whole.
class Reader {
 public:
  explicit Reader(std::string_view text) : rest_(text) {}

  bool Next(std::string_view anyOf) {
    if (rest_.empty() || anyOf.find(rest_.front()) == anyOf.npos) return false;
    rest_.remove_prefix(1);
    return true;
  }

  int Number(size_t mostDigits) {
    size_t length = 0;
    int number = 0;
    for (; length < mostDigits && length < rest_.size(); ++length) {
      if (rest_[length] < '0' || rest_[length] > '9') break;
      number = number * 10 + (rest_[length] - '0');
    }
    valid_ = valid_ && length > 0;
    rest_.remove_prefix(length);
    return number;
  }

  // The digits after a point, as ticks.
  int64_t Fraction() {
    int64_t ticks = 0;
    int64_t unit = DateTime::kTicksPerSecond;
    for (; !rest_.empty() && rest_.front() >= '0' && rest_.front() <= '9'; rest_.remove_prefix(1)) {
      unit /= 10;
      ticks += (rest_.front() - '0') * unit;
    }
    return ticks;
  }

  void Need(bool there) { valid_ = valid_ && there; }
  bool AtEnd() const { return rest_.empty(); }
  bool Valid() const { return valid_ && rest_.empty(); }

 private:
  std::string_view rest_;
  bool valid_ = true;
};

// Reads the zone that ends a text and puts the date on its clock.
void ReadZone(Reader& reader, DateTime& date) {
  reader.Next(" ");
  if (reader.Next("Z")) {
    date.kind = DateTime::Kind::Utc;
    return;
  }
  if (reader.AtEnd()) return;
  const bool behind = reader.Next("-");
  reader.Need(behind || reader.Next("+"));
  const int hours = reader.Number(2);
  reader.Next(":");
  const int minutes = reader.AtEnd() ? 0 : reader.Number(2);
  const int64_t offset = hours * DateTime::kTicksPerHour + minutes * DateTime::kTicksPerMinute;
  date.ticks += behind ? offset : -offset;
  date.ticks += engine::Clock::LocalOffsetTicks(date.ticks);
  date.kind = DateTime::Kind::Local;
}

}  // namespace

DateTime DateTime::UtcNow() { return {engine::Clock::UtcNowTicks(), Kind::Utc}; }

std::optional<DateTime> DateTime::Of(int year, int month, int day, int hour, int minute,
                                     int second) {
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                         std::chrono::day(day)};
  if (year < 1 || year > 9999 || !date.ok()) return std::nullopt;
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) {
    return std::nullopt;
  }
  return DateTime{(sys_days(date) - kFirstDay).count() * kTicksPerDay + hour * kTicksPerHour +
                  minute * kTicksPerMinute + second * kTicksPerSecond};
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  Reader reader(Trim(text));
  const int year = reader.Number(4);
  reader.Need(reader.Next("-/"));
  const int month = reader.Number(2);
  reader.Need(reader.Next("-/"));
  const int day = reader.Number(2);

  int hour = 0, minute = 0, second = 0;
  int64_t fraction = 0;
  const bool timed = reader.Next("T ");
  if (timed) {
    hour = reader.Number(2);
    reader.Need(reader.Next(":"));
    minute = reader.Number(2);
    if (reader.Next(":")) second = reader.Number(2);
    if (reader.Next(".")) fraction = reader.Fraction();
  }

  auto date = Of(year, month, day, hour, minute, second);
  if (!date) return std::nullopt;
  date->ticks += fraction;
  if (timed) ReadZone(reader, *date);
  if (!reader.Valid() || date->ticks < 0 || date->ticks >= kEnd) return std::nullopt;
  return date;
}

DateTime DateTime::On(Kind clock) const {
  if (clock == kind || clock == Kind::Unspecified || kind == Kind::Unspecified) return *this;
  const int64_t offset =
      kind == Kind::Utc ? engine::Clock::LocalOffsetTicks(ticks) : -OffsetOfLocal(ticks);
  return {ticks + offset, clock};
}

std::string DateTime::ToString() const {
  const sys_days day = kFirstDay + days(ticks / kTicksPerDay);
  const std::chrono::year_month_day date(day);
  const int64_t time = ticks % kTicksPerDay;
  char buffer[64];
  std::snprintf(buffer, sizeof buffer, "%04d-%02u-%02uT%02d:%02d:%02d", int(date.year()),
                unsigned(date.month()), unsigned(date.day()), int(time / kTicksPerHour),
                int(time / kTicksPerMinute % 60), int(time / kTicksPerSecond % 60));
  std::string text = buffer;
  if (const int fraction = int(time % kTicksPerSecond)) {
    std::snprintf(buffer, sizeof buffer, ".%07d", fraction);
    text += buffer;
    text.erase(text.find_last_not_of('0') + 1);
  }
  if (kind == Kind::Utc) text += 'Z';
  if (kind == Kind::Local) {
    const int offset = int(OffsetOfLocal(ticks) / kTicksPerMinute);
    std::snprintf(buffer, sizeof buffer, "%c%02d:%02d", offset < 0 ? '-' : '+',
                  std::abs(offset) / 60, std::abs(offset) % 60);
    text += buffer;
  }
  return text;
}

void DateTime::Register() {
  engine::Registry::Class<DateTime>("DateTime")
      .ForScripts()
      .Fields<&DateTime::ticks>()
      .Operations<&DateTime::ToString>();
}
