#include "services/text/TxDevice.h"

#include <charconv>

namespace TextEngine {

TxColor TxColor::Parse(std::string_view text) {
  const char* end = text.data() + text.size();
  uint32_t packed = 0;
  if ((text.size() != 6 && text.size() != 8) ||
      std::from_chars(text.data(), end, packed, 16).ptr != end) {
    return RGBA(255, 255, 255, 255);
  }
  if (text.size() == 6) packed = packed << 8 | 255;
  const auto byte = [&](int shift) { return static_cast<uint8_t>(packed >> shift); };
  return RGBA(byte(24), byte(16), byte(8), byte(0));
}

}  // namespace TextEngine
