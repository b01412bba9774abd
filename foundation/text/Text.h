#pragma once

// UTF-8 text: code points, blanks, pieces and numbers. Nothing here depends on the locale.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Takes the first code point off the text. Bytes that are no UTF-8 come out one by one as U+FFFD.
char32_t TakeCodePoint(std::string_view& text);
void AppendCodePoint(std::string& text, char32_t codePoint);
std::u32string CodePoints(std::string_view text);
std::string Utf8(std::u32string_view codePoints);
bool IsUtf8(std::string_view text);

bool IsWhiteSpace(char32_t codePoint);  // the wide blank of Japanese texts included
std::string_view Trim(std::string_view text);
std::string_view TrimEnd(std::string_view text);

std::vector<std::string_view> Split(std::string_view text, std::string_view separator);
void ReplaceAll(std::string& text, std::string_view from, std::string_view to);
std::string PercentDecoded(std::string_view text);  // as addresses have it: "%41" is "A"
std::string AsciiLower(std::string_view text);
std::string AsciiUpper(std::string_view text);
std::string Narrowed(std::string_view text);  // letters and digits as wide as Japanese ones
bool EqualIgnoringCase(std::string_view a, std::string_view b);  // ASCII letters

// Decimal numbers with '.', a sign and blanks around them; none for anything else.
std::optional<int32_t> ToInt32(std::string_view text);
std::optional<int64_t> ToInt64(std::string_view text);
std::optional<float> ToFloat(std::string_view text);
std::optional<double> ToDouble(std::string_view text);

// In general decimal form, with at most 7 or 15 digits: 0.5, 100, 1E-05.
std::string FloatText(float value);
std::string DoubleText(double value);
