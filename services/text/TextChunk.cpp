/*
 * Splits a tagged text into tags and the text between them, in one pass from left to right.
 */
#include "services/text/TextChunk.h"

#include <algorithm>

#include "foundation/text/Text.h"

namespace TextEngine {

// Case does not matter. "20" is a size, "ffcc00" and "123456" are colours, and "200" is no tag,
// since the length must match exactly.
static TextChunk::Kind KindOfTag(std::string_view written) {
  const std::string tag = AsciiLower(written);
  const auto consistsOf = [&](size_t length, const char* digits) {
    return tag.size() == length && tag.find_first_not_of(digits) == std::string::npos;
  };
  if (tag == "br") return TextChunk::Kind::Break;
  if (tag == "-" || consistsOf(6, "0123456789abcdef")) return TextChunk::Kind::Color;
  return consistsOf(2, "0123456789") ? TextChunk::Kind::Size : TextChunk::Kind::Word;
}

std::vector<TextChunk> TextChunk::Read(std::string_view text) {
  const auto control = std::ranges::find_if(text, [](unsigned char c) { return c < 0x20; });
  text = {text.begin(), control};

  std::vector<TextChunk> chunks;
  while (!text.empty()) {
    const size_t close = text.front() == '[' ? text.find(']') : std::string_view::npos;
    const Kind kind =
        close == std::string_view::npos ? Kind::Word : KindOfTag(text.substr(1, close - 1));
    if (kind != Kind::Word) {
      chunks.push_back({kind, std::string(text.substr(1, close - 1))});
      text.remove_prefix(close + 1);
      continue;
    }
    // The search starts at 1, so a bracket that opens no tag is taken as text and the loop moves
    // on.
    const std::string_view word = text.substr(0, text.find('[', 1));
    // "a[b]c" becomes one Word. Two Words thus never stand side by side, which TxCompiler would
    // take as a reason to set a blank.
    if (chunks.empty() || chunks.back().kind != Kind::Word) chunks.push_back({Kind::Word, {}});
    chunks.back().Text += word;
    text.remove_prefix(word.size());
  }
  return chunks;
}

}  // namespace TextEngine
