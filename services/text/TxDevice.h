#pragma once

// What the layout of tagged texts (TxCompiler.h) needs of fonts. Sizes are whole pixels.

#include <cstdint>
#include <map>
#include <memory>
#include <string_view>

namespace engine {
class Font;
}

namespace TextEngine {

struct TxColor {
  uint8_t R = 0, G = 0, B = 0, A = 0;

  static TxColor Parse(std::string_view text);  // RRGGBB or RRGGBBAA; white for anything else
  friend bool operator==(TxColor, TxColor) = default;
};

struct TxSize {
  int Width = 0, Height = 0;
};

struct TxRect {
  int X = 0, Y = 0, Width = 0, Height = 0;  // y downward
};

// By itself it only measures: every character is half as wide as it is high.
class TxFont {
 public:
  explicit TxFont(int size) : Size(size) {}
  virtual ~TxFont() = default;

  const int Size;
  virtual int WhiteSize() const { return Size / 2; }
  virtual TxSize Measure(std::u32string_view text) const {
    return {static_cast<int>(text.size()) * WhiteSize(), Size};
  }
};

class TxDevice {
 public:
  virtual ~TxDevice() = default;
  const TxFont& LoadFont(int size);  // lives as long as the device

 private:
  virtual std::unique_ptr<TxFont> MakeFont(int size) const {
    return std::make_unique<TxFont>(size);
  }

  std::map<int, std::unique_ptr<TxFont>> fontCache;
};

// Measures as labels print, with `spacingY` between the lines.
class QwidDevice : public TxDevice {
 public:
  QwidDevice(std::shared_ptr<engine::Font> font, int spacingY)
      : font_(std::move(font)), spacingY_(spacingY) {}

 private:
  std::unique_ptr<TxFont> MakeFont(int size) const override;

  std::shared_ptr<engine::Font> font_;
  int spacingY_;
};

}  // namespace TextEngine
