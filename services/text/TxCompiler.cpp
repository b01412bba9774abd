/*
 * Breaks a tagged text into lines for a given width, places its chunks and draws them. Compile
 * walks the tokens with a current font and colour; AddWord fills the last line, cuts what does not
 * fit and opens further lines. A line's height is final only when all its chunks are in, so
 * FinishLine runs at the end of Compile, and Offset and Draw belong after that. Fonts come from
 * TxEngine::Device, which has to be there first.
 */
#include "services/text/TxCompiler.h"

#include <algorithm>
#include <optional>

#include "engine/draw/TextLayout.h"
#include "foundation/text/Text.h"
#include "services/text/TxEngine.h"

namespace TextEngine {

namespace {

constexpr std::u32string_view kinsokuTop =
    U"）］｝〕〉》」』】≫＞)]}>，。、？！；ゝゞーァィゥェォッャュョヮヵヶぁぃぅぇぉっゃゅょゎ♪　,.="
    U"?!;";
constexpr std::u32string_view kinsokuEnd = engine::TextLayout::kNeverLast;

bool IsAmong(char32_t c, std::u32string_view characters) {
  return characters.find(c) != std::u32string_view::npos;
}

// Of a script that sets blanks between its words.
bool IsInWord(char32_t c) { return c != U' ' && c < 0x2E80; }

// Where the line ends that has no room for the whole word around `fitting`. None when the word has
// to be cut in two, since it begins an empty line.
std::optional<size_t> CutBeforeWord(std::u32string_view text, size_t fitting, bool isLineEmpty) {
  // Commas and full stops are below 0x2E80 too, so they move together with the word before them.
  size_t start = fitting;
  while (start > 0 && IsInWord(text[start - 1])) --start;
  const bool isLooseMark = start == 0 && IsAmong(text[0], kinsokuTop);  // behind a tag
  // A mark right behind a tag belongs to what this line already holds, so it stays here even if it
  // hangs over.
  if (isLooseMark && !isLineEmpty) return std::max<size_t>(fitting, 1);
  // A start of 0 in a line that holds something sends the whole piece to the next line.
  if (start < fitting && (start > 0 || !isLineEmpty)) return start;
  return {};
}

// Where to end the line when only so many characters fit.
size_t ChooseCut(std::u32string_view text, size_t fitting, bool isLineEmpty) {
  // AddWord asks only when some text is left over, so text[fitting] exists.
  if (text[fitting] == U' ') return fitting;
  if (IsInWord(text[fitting])) {
    if (const auto cut = CutBeforeWord(text, fitting, isLineEmpty)) return *cut;
  }
  const size_t before = fitting > 0 ? fitting - 1 : 0;
  if (IsAmong(text[fitting], kinsokuTop)) {
    // One mark may hang over; with two, the character before them goes along. Where 5 characters
    // fit, あいうえお。 is cut at 6, but あいうえお。」 at 4.
    const bool isFollowed = fitting + 1 < text.size() && IsAmong(text[fitting + 1], kinsokuTop);
    return isFollowed ? before : fitting + 1;
  }
  return IsAmong(text[before], kinsokuEnd) ? before : fitting;
}

size_t FittingCharacters(const TxFont& font, std::u32string_view text, int room) {
  for (size_t i = 0; i < text.size(); ++i) {
    // Widths are summed character by character: with room for 30 and 12 each, the third leaves -6,
    // so 2 fit.
    room -= font.Measure(text.substr(i, 1)).Width;
    if (room < 0) return i;
  }
  return text.size();
}

std::shared_ptr<const TxFont> FontOfSize(int size) {
  return TxEngine::Device->LoadFont(size != 0 ? size : TxEngine::DefaultFontSize, 0, 0);
}

}  // namespace

bool DeviceChunk::Contains(int x, int y) const {
  return x >= Rect.X && x < Rect.X + TotalWidth() && y >= Rect.Y && y < Rect.Y + TotalHeight();
}

void DeviceChunk::MeasureSize() {
  const TxSize size = Font->Measure(Text);
  Rect.Width = size.Width;
  Rect.Height = size.Height;
}

int DeviceChunkLine::AvailWidth() const {
  // Room for a blank is held back even if none will be set. The result can be below 0, and then
  // nothing fits.
  return MaxWidth - Width - (chunks.empty() ? 0 : chunks.back().Font->WhiteSize());
}

void DeviceChunkLine::AddChunk(DeviceChunk chunk, bool prevIsWord) {
  // The blank is charged to the chunk before, and has to be in Width before the new chunk takes
  // its X from it.
  if (prevIsWord && !chunks.empty()) {
    chunks.back().ExtraSpace = chunks.back().Font->WhiteSize();
    Width += chunks.back().ExtraSpace;
  }
  chunk.MeasureSize();
  chunk.Rect.X = Width;
  Width += chunk.Rect.Width;
  Height = std::max(Height, chunk.Rect.Height);
  chunks.push_back(std::move(chunk));
}

void DeviceChunkLine::FinishLine() {
  // Chunks of different sizes share their bottom edge: in a line at Y 0 with Height 40, one that
  // is 24 high gets Y 16.
  for (DeviceChunk& chunk : chunks) chunk.Rect.Y = Y + Height - chunk.TotalHeight();
}

void TxCompiler::Compile(std::string_view text, int width) {
  Compile(TextChunk::Read(text), width, {}, nullptr, {});
}

void TxCompiler::Compile(const TextChunkCollection& tokens, int width, const std::string& id,
                         std::shared_ptr<const TxFont> font, TxColor color) {
  lines_.clear();
  width_ = width;
  if (!font) font = FontOfSize(0);
  if (color.IsZero()) color = TxEngine::DefaultColor;

  bool prevIsWord = false;
  for (const TextChunk& token : tokens) {
    switch (token.kind) {
      case TextChunk::Kind::Word:
        AddWord({CodePoints(token.Text), font, color, id}, prevIsWord);
        break;
      case TextChunk::Kind::Break:
        NewLine();
        break;
      case TextChunk::Kind::Color:
        // "-" leads back to the default colour, not to the one passed in.
        color = token.Text == "-" ? TxEngine::DefaultColor : TxColor::Parse(token.Text);
        break;
      case TextChunk::Kind::Size:
        font = FontOfSize(ToInt32(token.Text).value_or(0));
        break;
    }
    prevIsWord = token.kind == TextChunk::Kind::Word;
  }
  for (DeviceChunkLine& line : lines_) line.FinishLine();
}

void TxCompiler::AddWord(const DeviceChunk& word, bool prevIsWord) {
  if (lines_.empty()) NewLine();
  for (std::u32string_view text = word.Text; !text.empty(); NewLine()) {
    DeviceChunkLine& line = lines_.back();
    const auto add = [&](std::u32string_view part) {
      line.AddChunk({std::u32string(part), word.Font, word.Color, word.Id}, prevIsWord);
    };
    const size_t fitting = FittingCharacters(*word.Font, text, line.AvailWidth());
    if (fitting == text.size()) return add(text);

    const bool isLineEmpty = line.chunks.empty();
    // An empty line takes at least one character, however narrow it is, or the loop would not end.
    // In a line already begun, 0 leaves everything to the next.
    const size_t cut = std::max<size_t>(ChooseCut(text, fitting, isLineEmpty), isLineEmpty ? 1 : 0);
    if (cut > 0) add(text.substr(0, cut));
    // Blanks at the cut are dropped, so that the next line does not begin with them.
    text.remove_prefix(std::min(text.find_first_not_of(U' ', cut), text.size()));
  }
}

void TxCompiler::NewLine() { lines_.push_back({CompiledHeight(), width_}); }

void TxCompiler::Offset(int dx, int dy) {
  for (DeviceChunkLine& line : lines_) {
    for (DeviceChunk& chunk : line.chunks) {
      chunk.Rect.X += dx;
      chunk.Rect.Y += dy;
    }
  }
}

// Goes line by line and from left to right, the order in which QwidTEXT then reveals the pieces.
void TxCompiler::Draw(engine::Component* userData) const {
  for (const DeviceChunkLine& line : lines_) {
    for (const DeviceChunk& chunk : line.chunks) chunk.Draw(userData);
  }
}

}  // namespace TextEngine
