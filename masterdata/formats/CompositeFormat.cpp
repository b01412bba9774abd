/*
 * Fills the numbered placeholders of a text with values. `CompositeFormat` copies plain characters
 * and hands what stands between two braces to `FormatItem`, which picks the value, has it
 * formatted and pads it to the width. Numbers with a format are built as digits without a sign,
 * then trimmed, filled with zeros or grouped, and get their sign last. Malformed items throw
 * instead of showing a broken text.
 */
#include "masterdata/formats/CompositeFormat.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "foundation/text/Text.h"
#include "foundation/text/ValueText.h"

namespace {

using engine::Error;

constexpr int kMostDigits = 15;

// The sign is dropped here and put back by `FormatNumber`. The buffer holds the largest double:
// 309 digits, the point and at most 15 decimals.
std::string Digits(double number, int decimals) {
  char buffer[400];
  const int length = std::snprintf(buffer, sizeof buffer, "%.*f", decimals, std::abs(number));
  return {buffer, static_cast<size_t>(length)};
}

// Works leftwards from the point, so decimals stay untouched and an insertion does not shift the
// places still to come: "1234567.8" becomes "1234,567.8", then "1,234,567.8".
void Group(std::string& digits) {
  for (size_t i = std::min(digits.find('.'), digits.size()); i > 3; i -= 3)
    digits.insert(i - 3, ",");
}

// A pattern such as "000.0" or "#,##0.##".
std::string ByPattern(double number, std::string_view pattern) {
  const size_t point = std::min(pattern.find('.'), pattern.size());
  const std::string_view whole = pattern.substr(0, point), part = pattern.substr(point);
  // After the point, each '0' is a decimal that must show and each '#' one that may.
  const auto least = static_cast<size_t>(std::ranges::count(part, '0'));
  const auto most = least + static_cast<size_t>(std::ranges::count(part, '#'));
  std::string digits = Digits(number, static_cast<int>(std::min<size_t>(most, kMostDigits)));
  // Zeros are cut only behind the point, down to the required decimals. With "0.##", 2.5 goes from
  // "2.50" to "2.5", and 3 from "3.00" to "3." and then "3". A whole "100" has no point and keeps
  // its zeros.
  const size_t wholeSize = std::min(digits.find('.'), digits.size());
  while (digits.size() > wholeSize + 1 + least && digits.back() == '0') digits.pop_back();
  if (digits.back() == '.') digits.pop_back();
  const auto zeros = static_cast<size_t>(std::ranges::count(whole, '0'));
  if (zeros > wholeSize) digits.insert(0, zeros - wholeSize, '0');
  if (whole.find(',') != std::string_view::npos) Group(digits);
  return digits;
}

std::string FormatNumber(double number, std::string_view format) {
  // Needs a format of at least one character, which `FormatValue` ensures.
  const char kind = AsciiUpper(format.substr(0, 1))[0];
  const int count =
      std::clamp(ToInt32(format.substr(1)).value_or(kind == 'D' ? 1 : 2), 0, kMostDigits);
  std::string digits;
  if (kind == 'D') {
    // "D4" becomes the pattern "0000", so 7 gives "0007".
    digits = ByPattern(number, std::string(static_cast<size_t>(count), '0'));
  } else if (kind == 'F' || kind == 'N') {
    digits = Digits(number, count);
    if (kind == 'N') Group(digits);
  } else {
    digits = ByPattern(number, format);
  }
  // A negative number that rounds to zero loses its sign: -0.04 with "F1" gives "0.0".
  const bool isZero = digits.find_first_of("123456789") == std::string::npos;
  return number < 0 && !isZero ? '-' + digits : digits;
}

// A format applies to numbers only; other values ignore it.
std::string FormatValue(const engine::Value& value, std::string_view format) {
  if (!format.empty()) {
    if (const auto* whole = std::get_if<int64_t>(&value.content)) {
      return FormatNumber(static_cast<double>(*whole), format);
    }
    if (const auto* real = std::get_if<double>(&value.content)) return FormatNumber(*real, format);
  }
  return ValueText(value);
}

// What stands between two braces: "index,width:format".
std::string FormatItem(std::string_view item, std::span<const engine::Value> values) {
  const size_t colon = std::min(item.find(':'), item.size());
  // A comma behind the colon belongs to the format, so "0:#,##0" has no width.
  const size_t comma = std::min(item.find(','), colon);
  const auto index = ToInt32(item.substr(0, comma));
  if (!index || *index < 0 || static_cast<size_t>(*index) >= values.size()) {
    throw Error("A text asks for a value that it does not get");
  }
  std::string text = FormatValue(values[static_cast<size_t>(*index)],
                                 colon < item.size() ? item.substr(colon + 1) : "");
  if (comma == colon) return text;
  const auto width = ToInt32(item.substr(comma + 1, colon - comma - 1));
  if (!width || std::abs(*width) > 1000) throw Error("A text has a malformed width");
  // Counts code points, not bytes, so that text beyond ASCII is padded correctly.
  const auto size = static_cast<int32_t>(CodePoints(text).size());
  const auto missing = static_cast<size_t>(std::max(std::abs(*width) - size, 0));
  return text.insert(*width < 0 ? text.size() : 0, missing, ' ');
}

}  // namespace

std::string CompositeFormat(std::string_view text, std::span<const engine::Value> values) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c != '{' && c != '}') {
      result += c;
    } else if (text.substr(i + 1, 1) == text.substr(i, 1)) {
      result += text[++i];
    } else {
      const size_t end = text.find('}', i);
      if (c == '}' || end == std::string_view::npos) throw Error("A text has a brace alone");
      result += FormatItem(text.substr(i + 1, end - i - 1), values);
      // Stops on the closing brace; the loop's step then moves past it.
      i = end;
    }
  }
  return result;
}
