#include "services/text/TxDevice.h"

#include <charconv>

#include "engine/draw/TextLayout.h"
#include "foundation/text/Text.h"

namespace TextEngine {

namespace {

class QwidFont : public TxFont {
 public:
  QwidFont(std::shared_ptr<engine::Font> font, int size, int spacingY)
      : TxFont(size), style_{.font = std::move(font), .size = size}, spacingY_(spacingY) {}

  int WhiteSize() const override { return Measure(U" .").Width - Measure(U".").Width; }
  TxSize Measure(std::u32string_view text) const override {
    return {static_cast<int>(engine::TextLayout::Measure(Utf8(text), style_).x), Size + spacingY_};
  }

 private:
  engine::TextStyle style_;
  int spacingY_;
};

}  // namespace

TxColor TxColor::Parse(std::string_view text) {
  const char* end = text.data() + text.size();
  uint32_t packed = 0;
  if ((text.size() != 6 && text.size() != 8) ||
      std::from_chars(text.data(), end, packed, 16).ptr != end) {
    return {255, 255, 255, 255};
  }
  if (text.size() == 6) packed = packed << 8 | 255;
  const auto byte = [&](int shift) { return static_cast<uint8_t>(packed >> shift); };
  return {byte(24), byte(16), byte(8), byte(0)};
}

const TxFont& TxDevice::LoadFont(int size) {
  std::unique_ptr<TxFont>& font = fontCache[size];
  if (!font) font = MakeFont(size);
  return *font;
}

std::unique_ptr<TxFont> QwidDevice::MakeFont(int size) const {
  return std::make_unique<QwidFont>(font_, size, spacingY_);
}

}  // namespace TextEngine
