/*
 * Fills a date pattern with parts cut from the local time's text.
 */
#include "home/presents/DatePattern.h"

#include "foundation/text/Text.h"

std::string FormatDate(DateTime date, std::string pattern) {
  const std::string text = date.On(DateTime::Kind::Local).ToString();
  constexpr std::string_view kParts = "yyyy-MM-ddTHH:mm";  // as they stand in that text
  // MM is cut at 5, mm at 14; only letter case separates them.
  for (const std::string_view part : {"yyyy", "MM", "dd", "HH", "mm"}) {
    ReplaceAll(pattern, part, text.substr(kParts.find(part), part.size()));
  }
  return pattern;
}
