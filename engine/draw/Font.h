#pragma once

// TrueType fonts. Sizes are whole pixels of the em square, which is also the height of a line.
// Widths come from the font file alone, so they are the same with and without a display.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/math/Vector.h"

namespace engine {

enum class FontStyle : uint8_t { Normal, Bold, Italic, BoldAndItalic };

// One picture of a character in GlyphSheet. `place` is relative to the pen on the base line, with y
// upward from the lower edge.
struct Glyph {
  Rect place;
  Rect texture;  // parts of the sheet, from its lower left corner
};

class Font {
 public:
  // Throws Error when the bytes are no font.
  explicit Font(std::string file);
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  // The game's own font, with Japanese characters: all texts use it unless they name another. It
  // has a bold face of its own, and takes the signs that it lacks from a plainer one.
  static const std::shared_ptr<Font>& Default();

  bool CanShow(char32_t character) const;  // false for one that leaves no ink, such as a blank
  int Advance(char32_t character, int size, FontStyle style);
  int Ascent(int size) const;  // from the base line to the top of the line

  // `outline` widens the character by so many pixels on every side.
  const Glyph& Find(char32_t character, int size, FontStyle style, int outline = 0);

 private:
  struct File;
  void Choose(int size, FontStyle style, int outline);
  Glyph Draw(char32_t character);
  float Height(char32_t character) const;  // of its middle above the base line
  // The font that has the character in that style; `style` becomes what is left for it to do.
  Font& FaceFor(char32_t character, FontStyle& style);

  std::unique_ptr<File> file_;
  std::shared_ptr<Font> bold_, spare_;
  std::unordered_map<uint64_t, int> advances_;
  std::unordered_map<uint64_t, Glyph> glyphs_;
  int sheetVersion_ = 0;
  float ascent_ = 1;  // the part of a line that lies above its base line
};

// The texture that holds the characters drawn so far, of all fonts. It grows as needed.
class GlyphSheet {
 public:
  static const std::shared_ptr<Texture>& Sheet();
  // Rises when all characters have moved: geometry made before shows wrong ones.
  static int Version();
  // Runs what draws characters again when that has moved them. What is too much even for the
  // largest sheet stays wrong.
  template <class Action>
  static void DrawOn(Action draw) {
    constexpr int kSheets = 4;  // the present one, two that are larger, and the last one emptied
    int before;
    int tries = 0;
    do {
      before = Version();
      draw();
    } while (before != Version() && ++tries < kSheets);
  }

 private:
  friend class Font;
  static Rect Add(const Image& glyph);
};

}  // namespace engine
