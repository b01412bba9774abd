#pragma once

// What the layout of tagged texts (TxCompiler.h) needs of fonts. Sizes are whole pixels.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace engine {
class Component;
class Font;
}  // namespace engine

namespace TextEngine {

struct TxColor {
  uint8_t R = 0, G = 0, B = 0, A = 0;

  static TxColor RGBA(uint8_t r, uint8_t g, uint8_t b, uint8_t a) { return {r, g, b, a}; }
  static TxColor Parse(std::string_view text);  // RRGGBB or RRGGBBAA; white for anything else
  static TxColor Parse(TxColor color) { return {color.R, color.G, color.B, 255}; }
  bool IsZero() const { return *this == TxColor(); }
  friend bool operator==(TxColor, TxColor) = default;
};

struct TxPoint {
  int X = 0, Y = 0;  // y downward
};

struct TxSize {
  int Width = 0, Height = 0;
};

struct TxRect {
  int X = 0, Y = 0, Width = 0, Height = 0;
};

class TxFont {
 public:
  TxFont(int size, int spacingX, int spacingY)
      : Size(size), SpacingX(spacingX), SpacingY(spacingY) {}
  virtual ~TxFont() = default;

  const int Size, SpacingX, SpacingY;

  virtual int LineSpacing() const = 0;
  virtual int WhiteSize() const = 0;  // of one blank
  virtual TxSize Measure(std::u32string_view text) const = 0;
  // `userData` is whoever has asked for the drawing.
  virtual void Draw(const std::string& id, TxRect rect, TxColor color, const std::u32string& text,
                    engine::Component* userData) const = 0;
};

class TxDevice {
 public:
  virtual ~TxDevice() = default;
  virtual std::shared_ptr<const TxFont> LoadFont(int size, int spacingX, int spacingY) = 0;
  virtual void OnRelease() {}  // another one takes its place
};

}  // namespace TextEngine
