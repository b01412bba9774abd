#pragma once

// Lays a tagged text out as pieces in lines, with the fonts of TxEngine's device.
//
//   [br]  a new line     [C0302C]  a colour, until [-]     [24]  a size, until [00]
//
// English breaks between words. Japanese breaks anywhere, but no line begins with a closing mark or
// ends with an opening one.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "services/text/TextChunk.h"
#include "services/text/TxDevice.h"

namespace TextEngine {

// Text of one font and colour, on one line.
struct DeviceChunk {
  std::u32string Text;
  std::shared_ptr<const TxFont> Font;
  TxColor Color;
  std::string Id;
  TxRect Rect = {};
  int ExtraSpace = 0;  // the blank between it and a word that follows without a tag

  int TotalWidth() const { return Rect.Width + ExtraSpace; }
  int TotalHeight() const { return Rect.Height; }
  bool Contains(int x, int y) const;
  void MeasureSize();
  void Draw(engine::Component* userData) const { Font->Draw(Id, Rect, Color, Text, userData); }
};

struct DeviceChunkLine {
  int Y = 0, MaxWidth = 0, Width = 0, Height = 0;  // an empty line has no height
  std::vector<DeviceChunk> chunks = {};

  int AvailWidth() const;  // after a blank
  void AddChunk(DeviceChunk chunk, bool prevIsWord);
  void FinishLine();  // its pieces share its bottom
};

class TxCompiler {
 public:
  void Compile(std::string_view text, int width);
  // Every piece gets the `id`. Without a font or a colour, those of TxEngine hold.
  void Compile(const TextChunkCollection& tokens, int width, const std::string& id,
               std::shared_ptr<const TxFont> font, TxColor color);
  void Offset(int dx, int dy);
  void Draw(engine::Component* userData) const;  // line by line, from the left

  const std::vector<DeviceChunkLine>& Lines() const { return lines_; }
  int LineCount() const { return static_cast<int>(lines_.size()); }
  int CompiledWidth() const { return width_; }
  int CompiledHeight() const { return lines_.empty() ? 0 : lines_.back().Y + lines_.back().Height; }

 private:
  void AddWord(const DeviceChunk& word, bool prevIsWord);
  void NewLine();

  int width_ = 0;
  std::vector<DeviceChunkLine> lines_;
};

}  // namespace TextEngine
