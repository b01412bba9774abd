/*
 * Turns bytes into Base64 digits and back by shifting them through an integer, three bytes to four
 * digits.
 */
#include <cstdint>

#include "services/developer/DebugPanel.h"

namespace {

constexpr std::string_view kDigits =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string DebugPanel::Encode(std::string_view text) {
  std::string digits;
  for (size_t start = 0; start < text.size(); start += 3) {
    const std::string_view part = text.substr(start, 3);
    uint32_t bits = 0;
    for (size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < part.size() ? uint8_t(part[i]) : 0);
    for (size_t i = 0; i < 4; ++i) {
      // A part of n bytes fills n + 1 digits, and "=" pads the rest: "A" becomes "QQ==".
      digits += i <= part.size() ? kDigits[bits >> (18 - 6 * i) & 63] : '=';
    }
  }
  return digits;
}

// Ends at the first character that is no digit.
std::string DebugPanel::Decode(std::string_view text) {
  std::string bytes;
  uint32_t bits = 0;
  int count = 0;
  for (char character : text) {
    const size_t digit = kDigits.find(character);
    if (digit == kDigits.npos) break;
    bits = bits << 6 | static_cast<uint32_t>(digit);
    count += 6;
    // Two digits bring 12 bits: one byte leaves, and 4 bits wait for the next digit.
    if (count >= 8) bytes += static_cast<char>(bits >> (count -= 8) & 255);
  }
  return bytes;
}
