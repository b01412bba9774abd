#include "foundation/text/Text.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>

namespace {

constexpr char32_t kReplacement = 0xFFFD;
constexpr char32_t kInvalid = 0xFFFFFFFF;

// Takes the first code point off the text, or one byte when that is no UTF-8.
char32_t Decode(std::string_view& text) {
  const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned char first = byte(0);
  const size_t length = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
  char32_t codePoint = length == 1 ? first : first & (0x7F >> length);
  bool valid = length == 1 || (first >= 0xC2 && first <= 0xF4 && text.size() >= length);
  for (size_t i = 1; valid && i < length; ++i) {
    valid = (byte(i) & 0xC0) == 0x80;
    codePoint = codePoint << 6 | (byte(i) & 0x3F);
  }
  constexpr char32_t kLeast[] = {0, 0, 0x80, 0x800, 0x10000};
  valid = valid && codePoint >= kLeast[length] && codePoint <= 0x10FFFF &&
          (codePoint < 0xD800 || codePoint > 0xDFFF);
  text.remove_prefix(valid ? length : 1);
  return valid ? codePoint : kInvalid;
}

char Lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c; }
char Upper(char c) { return c >= 'a' && c <= 'z' ? char(c - ('a' - 'A')) : c; }

template <class Number>
std::optional<Number> ToNumber(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  Number number = 0;
  const char* end = text.data() + text.size();
  const auto [stop, error] = std::from_chars(text.data(), end, number);
  if (error != std::errc() || stop != end) return std::nullopt;
  return number;
}

// General decimal form: plain digits from 0.0001 up to the number of digits that the kind of real
// holds, else an exponent of at least two digits.
template <class Real>
std::string RealText(Real value, int digits) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  if (value == 0) return "0";  // never "-0": players see these texts
  char buffer[32];
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, value,
                                 std::chars_format::scientific, digits - 1);
  const std::string_view text(buffer, end.ptr - buffer);
  const size_t e = text.find('e');
  const int exponent = *ToInt32(text.substr(e + 1));

  std::string result(text.substr(0, e));
  result.erase(result.find_last_not_of('0') + 1);
  if (result.ends_with('.')) result.pop_back();
  if (exponent < -4 || exponent >= digits) return result + 'E' + std::string(text.substr(e + 1));

  const size_t start = value < 0;  // behind the sign
  std::erase(result, '.');
  if (exponent < 0) return result.insert(start, "0." + std::string(-exponent - 1, '0'));
  const size_t whole = start + exponent + 1;
  if (result.size() <= whole) return result.append(whole - result.size(), '0');
  return result.insert(whole, 1, '.');
}

}  // namespace

char32_t TakeCodePoint(std::string_view& text) {
  const char32_t codePoint = Decode(text);
  return codePoint == kInvalid ? kReplacement : codePoint;
}

void AppendCodePoint(std::string& text, char32_t c) {
  if (c < 0x80) {
    text += char(c);
    return;
  }
  const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  text += char((0xFF00 >> (more + 1) & 0xFF) | c >> 6 * more);
  for (int i = more - 1; i >= 0; --i) text += char(0x80 | (c >> 6 * i & 0x3F));
}

std::u32string CodePoints(std::string_view text) {
  std::u32string result;
  while (!text.empty()) result += TakeCodePoint(text);
  return result;
}

std::string Utf8(std::u32string_view codePoints) {
  std::string result;
  for (char32_t c : codePoints) AppendCodePoint(result, c);
  return result;
}

bool IsUtf8(std::string_view text) {
  while (!text.empty()) {
    if (Decode(text) == kInvalid) return false;
  }
  return true;
}

bool IsWhiteSpace(char32_t c) {
  return c == ' ' || (c >= 0x09 && c <= 0x0D) || c == 0x85 || c == 0xA0 || c == 0x1680 ||
         (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F ||
         c == 0x3000;
}

std::string_view Trim(std::string_view text) {
  while (!text.empty()) {
    std::string_view rest = text;
    if (!IsWhiteSpace(TakeCodePoint(rest))) break;
    text = rest;
  }
  return TrimEnd(text);
}

std::string_view TrimEnd(std::string_view text) {
  while (!text.empty()) {
    size_t start = text.size() - 1;
    while (start > 0 && (text[start] & 0xC0) == 0x80) --start;
    std::string_view last = text.substr(start);
    if (!IsWhiteSpace(TakeCodePoint(last)) || !last.empty()) break;
    text = text.substr(0, start);
  }
  return text;
}

std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string_view> pieces;
  for (size_t end; (end = text.find(separator)) != text.npos;) {
    pieces.push_back(text.substr(0, end));
    text.remove_prefix(end + separator.size());
  }
  pieces.push_back(text);
  return pieces;
}

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
  if (from.empty()) return;
  for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) {
    text.replace(at, from.size(), to);
  }
}

std::string PercentDecoded(std::string_view text) {
  const auto digit = [](char c) { return c >= '0' && c <= '9' ? c - '0' : (c | 0x20) - 'a' + 10; };
  const auto isDigit = [](char c) { return std::isxdigit(static_cast<unsigned char>(c)); };
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '%' && i + 2 < text.size() && isDigit(text[i + 1]) && isDigit(text[i + 2])) {
      plain += char(digit(text[i + 1]) * 16 + digit(text[i + 2]));
      i += 2;
    } else {
      plain += text[i];
    }
  }
  return plain;
}

std::string AsciiLower(std::string_view text) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), Lower);
  return result;
}

std::string AsciiUpper(std::string_view text) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), Upper);
  return result;
}

std::string Narrowed(std::string_view text) {
  constexpr char32_t kFirstWide = U'！', kLastWide = U'～', kWidth = kFirstWide - U'!';
  std::u32string letters = CodePoints(text);
  for (char32_t& letter : letters) {
    if (letter >= kFirstWide && letter <= kLastWide) letter -= kWidth;
  }
  return Utf8(letters);
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, {}, Lower, Lower);
}

std::optional<int32_t> ToInt32(std::string_view text) { return ToNumber<int32_t>(text); }
std::optional<int64_t> ToInt64(std::string_view text) { return ToNumber<int64_t>(text); }
std::optional<float> ToFloat(std::string_view text) { return ToNumber<float>(text); }
std::optional<double> ToDouble(std::string_view text) { return ToNumber<double>(text); }

std::string FloatText(float value) { return RealText(value, 7); }
std::string DoubleText(double value) { return RealText(value, 15); }
