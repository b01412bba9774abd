#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace TextEngine {

// A tag of a text, or all that stands between two tags.
struct TextChunk {
  enum class Kind { Word, Break, Color, Size };

  Kind kind;
  std::string Text;  // of a tag: without its brackets

  // Brackets that are no tag are text. A control character, such as a line feed, ends the text.
  static std::vector<TextChunk> Read(std::string_view text);
};

using TextChunkCollection = std::vector<TextChunk>;

}  // namespace TextEngine
