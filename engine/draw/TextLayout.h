#pragma once

// How texts (UTF-8) are measured, broken into lines and turned into triangles. Labels do it by
// themselves; code that must know the size of a text without a label asks here:
//
//   Vector2 size = TextLayout::Measure("Lv 99", {.size = 24});
//
// With markup on, "[RRGGBB]" starts a colour and "[-]" returns to the one before. All other
// brackets print as they stand.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/Font.h"
#include "engine/math/Vector.h"

namespace engine {

struct TextStyle {
  std::shared_ptr<Font> font = {};  // none: the game's own
  int size = 16;
  FontStyle style = FontStyle::Normal;
  int spacingX = 0;
  int spacingY = 0;
  bool markup = false;

  bool operator==(const TextStyle&) const = default;
};

enum class TextAlignment : uint8_t { Left, Centre, Right };

struct TextLook {
  Colour32 colour;
  TextAlignment alignment = TextAlignment::Left;
  int width = 0;  // in which lines are aligned
  int outline = 0;
  Colour32 outlineColour{0, 0, 0, 255};
  float density = 1;  // screen pixels per unit: characters are drawn that much finer
};

class TextLayout {
 public:
  // The printed size in whole pixels. Lines end only at line feeds.
  static Vector2 Measure(std::string_view text, const TextStyle& style);

  // Breaks the text into lines of at most `width`. `wrapped` gets the same characters with single
  // line feeds inserted. False when it needs more than `height`, or a character is wider than a
  // line. Japanese lines end between phrases where that costs no further line.
  static bool Wrap(std::string_view text, const TextStyle& style, int width, int height,
                   std::string& wrapped);

  // Japanese text may be broken anywhere, words only after blanks; but no line begins with a mark
  // that belongs to the character before it, or ends with an opening bracket.
  static bool MayBreakBetween(char32_t before, char32_t after);
  // Whether that holds for all line feeds, whoever has set them.
  static bool BreaksWell(std::string_view wrapped, const TextStyle& style);
  static constexpr std::u32string_view kNeverFirst =
      U"）］｝〕〉》」』】≫＞)]}>，。、＝？！：；／ゝゞーァィゥェォッャュョヮヵヶ"
      U"ぁぃぅぇぉっゃゅょゎ♪　,.=?!:;/";
  static constexpr std::u32string_view kNeverLast = U"（［｛〔〈《「『【≪＜([{<";

  // Where text may be broken: whether that is the better place. Japanese has no blanks, but most of
  // its phrases end in hiragana or with a mark.
  static bool BeginsPhrase(char32_t before, char32_t after);

  // Adds the quads of a text in GlyphSheet, with x to the right and y upward from the upper left
  // corner of its first line.
  static void Fill(std::string_view text, const TextStyle& style, const TextLook& look,
                   std::vector<Vertex>& quads);

  // Makes text from outside print as it stands in a text with markup.
  static std::string Escape(std::string_view text);
};

}  // namespace engine
