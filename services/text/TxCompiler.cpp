#include "services/text/TxCompiler.h"

#include <algorithm>

#include "foundation/text/Text.h"
#include "services/text/TextChunk.h"

namespace TextEngine {

namespace {

constexpr std::u32string_view kinsokuTop =
    U"）］｝〕〉》」』】≫＞)]}>，。、？！；ゝゞーァィゥェォッャュョヮヵヶぁぃぅぇぉっゃゅょゎ♪　,.="
    U"?!;";
constexpr std::u32string_view kinsokuEnd = U"（［｛〔〈《「『【≪＜([{<";

bool IsAmong(char32_t c, std::u32string_view characters) {
  return characters.find(c) != std::u32string_view::npos;
}

// Of a script that sets blanks between its words.
bool IsInWord(char32_t c) { return c != U' ' && c < 0x2E80; }

// Where to end the line when only so many characters fit. A word is cut in two only when it begins
// an empty line.
size_t ChooseCut(std::u32string_view text, size_t fitting, bool isLineEmpty) {
  if (text[fitting] == U' ') return fitting;
  if (IsInWord(text[fitting])) {
    size_t start = fitting;
    while (start > 0 && IsInWord(text[start - 1])) --start;
    const bool isLooseMark = start == 0 && IsAmong(text[0], kinsokuTop);  // behind a tag
    if (isLooseMark && !isLineEmpty) return std::max<size_t>(fitting, 1);
    if (start < fitting && (start > 0 || !isLineEmpty)) return start;
  }
  const size_t before = fitting > 0 ? fitting - 1 : 0;
  if (IsAmong(text[fitting], kinsokuTop)) {
    const bool isFollowed = fitting + 1 < text.size() && IsAmong(text[fitting + 1], kinsokuTop);
    return isFollowed ? before : fitting + 1;
  }
  return IsAmong(text[before], kinsokuEnd) ? before : fitting;
}

}  // namespace

void TxCompiler::Compile(std::string_view text, int width) {
  lines_.clear();
  width_ = width;
  font_ = &device_.LoadFont(defaultFontSize_);
  color_ = defaultColor_;

  for (const TextChunk& chunk : TextChunk::Read(text)) {
    switch (chunk.kind) {
      case TextChunk::Kind::Word:
        AddWord(CodePoints(chunk.Text));
        break;
      case TextChunk::Kind::Break:
        NewLine();
        break;
      case TextChunk::Kind::Color:
        color_ = chunk.Text == "-" ? defaultColor_ : TxColor::Parse(chunk.Text);
        break;
      case TextChunk::Kind::Size:
        font_ = &device_.LoadFont(chunk.Text == "00" ? defaultFontSize_ : *ToInt32(chunk.Text));
        break;
    }
  }
  for (DeviceChunkLine& line : lines_) {
    for (DeviceChunk& chunk : line.chunks) chunk.Rect.Y = line.Y + line.Height - chunk.Rect.Height;
  }
}

void TxCompiler::AddWord(std::u32string_view text) {
  if (lines_.empty()) NewLine();
  while (!text.empty()) {
    const DeviceChunkLine& line = lines_.back();
    const bool isLineEmpty = line.chunks.empty();
    const int room = width_ - line.Width - (isLineEmpty ? 0 : line.chunks.back().Font->WhiteSize());
    const size_t fitting = FittingCharacters(text, room);
    if (fitting == text.size()) return AddChunk(text);

    const size_t cut = std::max<size_t>(ChooseCut(text, fitting, isLineEmpty), isLineEmpty ? 1 : 0);
    if (cut > 0) AddChunk(text.substr(0, cut));
    text.remove_prefix(std::min(text.find_first_not_of(U' ', cut), text.size()));
    NewLine();
  }
}

size_t TxCompiler::FittingCharacters(std::u32string_view text, int room) const {
  for (size_t i = 0; i < text.size(); ++i) {
    room -= font_->Measure(text.substr(i, 1)).Width;
    if (room < 0) return i;
  }
  return text.size();
}

void TxCompiler::AddChunk(std::u32string_view text) {
  DeviceChunkLine& line = lines_.back();
  const TxSize size = font_->Measure(text);
  line.chunks.push_back(
      {std::u32string(text), font_, color_, {line.Width, line.Y, size.Width, size.Height}});
  line.Width += size.Width;
  line.Height = std::max(line.Height, size.Height);
}

void TxCompiler::NewLine() { lines_.push_back({CompiledHeight(), 0, 0, {}}); }

void TxCompiler::Offset(int dx, int dy) {
  for (DeviceChunkLine& line : lines_) {
    for (DeviceChunk& chunk : line.chunks) {
      chunk.Rect.X += dx;
      chunk.Rect.Y += dy;
    }
  }
}

}  // namespace TextEngine
