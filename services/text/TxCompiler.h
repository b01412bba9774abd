#pragma once

// Lays a tagged text out as pieces in lines, without knowing how they are drawn.
//
//   [br]  a new line     [C0302C]  a colour, until [-]     [24]  a size, until [00]
//
// English breaks between words. Japanese breaks anywhere, but no line begins with a closing mark or
// ends with an opening one.

#include <string>
#include <string_view>
#include <vector>

#include "services/text/TxDevice.h"

namespace TextEngine {

struct DeviceChunk {
  std::u32string Text;
  const TxFont* Font;
  TxColor Color;
  TxRect Rect;
};

struct DeviceChunkLine {
  int Y = 0, Width = 0, Height = 0;  // an empty line has no height
  std::vector<DeviceChunk> chunks;
};

class TxCompiler {
 public:
  TxCompiler(TxDevice& device, int defaultFontSize, TxColor defaultColor)
      : device_(device), defaultFontSize_(defaultFontSize), defaultColor_(defaultColor) {}

  void Compile(std::string_view text, int width);
  void Offset(int dx, int dy);

  const std::vector<DeviceChunkLine>& Lines() const { return lines_; }
  int LineCount() const { return static_cast<int>(lines_.size()); }
  int CompiledWidth() const { return width_; }
  int CompiledHeight() const { return lines_.empty() ? 0 : lines_.back().Y + lines_.back().Height; }

 private:
  void AddWord(std::u32string_view text);
  size_t FittingCharacters(std::u32string_view text, int room) const;
  void AddChunk(std::u32string_view text);
  void NewLine();

  TxDevice& device_;
  int defaultFontSize_;
  TxColor defaultColor_;

  int width_ = 0;
  const TxFont* font_ = nullptr;
  TxColor color_;
  std::vector<DeviceChunkLine> lines_;
};

}  // namespace TextEngine
