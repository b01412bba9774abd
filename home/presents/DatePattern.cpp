#include "home/presents/DatePattern.h"

#include <cmath>

#include "foundation/text/Text.h"

std::string FormatDate(DateTime date, std::string pattern) {
  if (date.kind == DateTime::Kind::Utc) {
    const double minutes = double(DateTime::Now() - DateTime::UtcNow()) / DateTime::kTicksPerMinute;
    date = date + std::llround(minutes) * DateTime::kTicksPerMinute;
  }
  const std::string text = date.ToString();
  constexpr std::string_view kParts = "yyyy-MM-ddTHH:mm";  // as they stand in that text
  for (const std::string_view part : {"yyyy", "MM", "dd", "HH", "mm"}) {
    ReplaceAll(pattern, part, text.substr(kParts.find(part), part.size()));
  }
  return pattern;
}
