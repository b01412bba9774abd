/*
 * Measures texts, breaks them into lines and turns them into quads. All three walk the text with
 * Reader, which decodes UTF-8 and swallows colour tags, and all take their advances from Width, so
 * that a measured, a wrapped and a drawn line agree. Wrapper gathers one paragraph at a time and
 * plans its lines from the end backward. Writer works in whole units like the others and turns to
 * screen pixels only to place and pick glyphs. Wrapping is a separate step: Fill and Measure start
 * a new line only at a line feed.
 */
#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>
#include <utility>

namespace engine {

namespace {

constexpr char32_t kLineFeed = '\n';
// Stands for bytes that are not valid UTF-8, so that broken text still prints and the walk goes
// on.
constexpr char32_t kUnreadable = 0xfffd;
constexpr std::string_view kNothing = "\u2060";  // takes no room and is not drawn

int HexDigit(char digit) {
  if (digit >= '0' && digit <= '9') return digit - '0';
  if (digit >= 'a' && digit <= 'f') return digit - 'a' + 10;
  if (digit >= 'A' && digit <= 'F') return digit - 'A' + 10;
  return -1;
}

// The colour of "[RRGGBB]" at the start of `text`.
std::optional<Colour32> ColourTag(std::string_view text) {
  // "[FF8000]" gives 255, 128, 0. Anything but six hex digits between the brackets is no tag and
  // prints as text.
  if (text.size() < 8 || text[0] != '[' || text[7] != ']') return {};
  uint8_t parts[3];
  for (int i = 0; i < 3; ++i) {
    const int high = HexDigit(text[1 + 2 * i]), low = HexDigit(text[2 + 2 * i]);
    if (high < 0 || low < 0) return {};
    parts[i] = static_cast<uint8_t>(high * 16 + low);
  }
  return Colour32{parts[0], parts[1], parts[2], 255};
}

// Walks through a text: characters, and the colours that its markup gives them.
class Reader {
 public:
  Reader(std::string_view text, bool markup) : text_(text), markup_(markup) {}

  // False at the end. Tags stand in front of the character that follows them.
  bool Next() {
    // Set before the tags are skipped, so Bytes() holds the tags together with their character.
    // Wrapper can then copy a text piece by piece without losing markup. At the end Bytes() holds
    // the tags that are left over.
    begin_ = at_;
    while (markup_ && SkipTag()) {
    }
    if (at_ >= text_.size()) return false;
    character_ = Decode();
    return true;
  }

  char32_t Character() const { return character_; }
  std::string_view Bytes() const { return text_.substr(begin_, at_ - begin_); }
  // Points into the stack of colours, so it is good only until the next call of Next().
  const Colour32* MarkedColour() const { return colours_.empty() ? nullptr : &colours_.back(); }

 private:
  bool SkipTag() {
    const std::string_view rest = text_.substr(at_);
    // Colours are stacked: in "[FF0000]a[00FF00]b[-]c" the c is red again. A "[-]" with no colour
    // open is swallowed and changes nothing.
    if (rest.starts_with("[-]")) {
      if (!colours_.empty()) colours_.pop_back();
      at_ += 3;
      return true;
    }
    const auto colour = ColourTag(rest);
    if (!colour) return false;
    colours_.push_back(*colour);
    at_ += 8;
    return true;
  }

  // Needs at least one byte left, which Next() has checked. It consumes one byte or more, so the
  // walk ends on any input.
  char32_t Decode() {
    const auto first = static_cast<uint8_t>(text_[at_++]);
    if (first < 0x80) return first;
    const int more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : first >= 0xc0 ? 1 : 0;
    if (more == 0) return kUnreadable;
    // Keeps the payload bits of the first byte: five, four or three of them for one, two or three
    // bytes that follow. E3 81 82 gives 3, then 0xC1, then 0x3042.
    char32_t code = first & (0x3f >> more);
    for (int i = 0; i < more; ++i) {
      // The byte that does not fit is left where it is and read as the start of the next
      // character, so a cut sequence does not swallow its neighbour.
      if (at_ >= text_.size() || (text_[at_] & 0xc0) != 0x80) return kUnreadable;
      code = code << 6 | (text_[at_++] & 0x3f);
    }
    return code;
  }

  std::string_view text_;
  bool markup_;
  size_t begin_ = 0, at_ = 0;
  char32_t character_ = 0;
  std::vector<Colour32> colours_;
};

Font& FontOf(const TextStyle& style) { return style.font ? *style.font : *Font::Default(); }

bool IsPrinted(char32_t character) {
  return character >= ' ' && character != 0x7f && character != 0x2060 && character != 0xfeff;
}

// The spacing is part of every printed character, the last one of a line too; whoever needs the
// width of a line takes one spacing off again.
int Width(Font& font, char32_t character, const TextStyle& style) {
  if (!IsPrinted(character)) return 0;
  return font.Advance(character, style.size, style.style) + style.spacingX;
}

bool IsBlank(char32_t character) { return character == ' ' || character == 0x3000; }

// Spacing stands only between lines: 3 lines of size 20 with spacing 4 are 68 high.
int HeightOf(int lines, const TextStyle& style) {
  return lines * style.size + (lines - 1) * style.spacingY;
}

// Turns a text into quads. Texels fall on pixels of the screen, or characters would blur.
class Writer {
 public:
  Writer(const TextStyle& style, const TextLook& look, std::vector<Vertex>& quads)
      : font_(FontOf(style)),
        style_(style),
        look_(look),
        quads_(quads),
        pixel_(1 / look.density),
        size_(ToPixels(style.size)) {}

  void Write(std::string_view text, int outline) {
    const int drawnOutline = outline > 0 ? ToPixels(outline) : 0;
    pen_ = 0;
    // The origin is the upper left corner and y goes upward, so all base lines of ordinary text
    // lie below zero.
    baseLine_ = -font_.Ascent(style_.size);
    // Quads that were there before, such as those of the outline, are already aligned and must not
    // be shifted again.
    lineBegin_ = quads_.size();
    for (Reader reader(text, style_.markup); reader.Next();) {
      const char32_t character = reader.Character();
      if (character == kLineFeed) {
        EndLine();
      } else if (IsPrinted(character)) {
        const Colour32* marked = reader.MarkedColour();
        Colour32 colour = look_.colour;
        // Markup sets only the hue. The alpha stays that of the look, so a text that fades takes
        // its marked words along.
        if (marked) colour = {marked->r, marked->g, marked->b, colour.a};
        // The glyph is picked in screen pixels, but the pen moves in units. Line widths are
        // therefore the same at every density.
        Put(font_.Find(character, size_, style_.style, drawnOutline),
            outline > 0 ? look_.outlineColour : colour);
        pen_ += Width(font_, character, style_);
      }
    }
    // The last line has no line feed behind it and would otherwise stay unaligned.
    EndLine();
  }

 private:
  int ToPixels(int units) const {
    return std::max(1, static_cast<int>(std::lround(static_cast<float>(units) * look_.density)));
  }
  // At density 1.5, 3 units are 4.5 pixels; that is rounded to 5 and comes back as 3.33 units.
  float OnPixel(int units) const {
    return std::round(static_cast<float>(units) * look_.density) * pixel_;
  }

  void Put(const Glyph& glyph, Colour32 colour) {
    // A glyph without a picture, as a blank may have, adds no quad; the pen moves on all the same.
    if (glyph.place.width <= 0) return;
    const float left = OnPixel(pen_) + glyph.place.x * pixel_;
    const float bottom = OnPixel(baseLine_) + glyph.place.y * pixel_;
    const float right = left + glyph.place.width * pixel_;
    const float top = bottom + glyph.place.height * pixel_;
    const Rect& t = glyph.texture;
    // The corners go lower left, upper left, upper right, lower right. Tiles::Cut and the window's
    // index list count on this order.
    quads_.push_back({{left, bottom}, {t.x, t.y}, colour});
    quads_.push_back({{left, top}, {t.x, t.y + t.height}, colour});
    quads_.push_back({{right, top}, {t.x + t.width, t.y + t.height}, colour});
    quads_.push_back({{right, bottom}, {t.x + t.width, t.y}, colour});
  }

  void EndLine() {
    // The spacing after the last character does not count. With a width of 100, a pen at 64 and
    // spacing 4, the line is 60 wide, leaves 40, and is shifted by 20 to be centred.
    const int room = look_.width - (pen_ > 0 ? pen_ - style_.spacingX : 0);
    if (look_.alignment != TextAlignment::Left) {
      const float shift = OnPixel(look_.alignment == TextAlignment::Right ? room : room / 2);
      for (; lineBegin_ < quads_.size(); ++lineBegin_) quads_[lineBegin_].position.x += shift;
    }
    lineBegin_ = quads_.size();
    pen_ = 0;
    baseLine_ -= style_.size + style_.spacingY;
  }

  Font& font_;
  const TextStyle& style_;
  const TextLook& look_;
  std::vector<Vertex>& quads_;
  float pixel_;  // in units
  int size_;     // in pixels
  int pen_ = 0, baseLine_ = 0;
  size_t lineBegin_ = 0;
};

// Breaks a text into as few lines as it needs. Of all ways to do that it takes one that breaks the
// fewest words in two, then one that leaves no short word alone on the last line, and then the one
// whose first lines are the longest.
class Wrapper {
 public:
  Wrapper(const TextStyle& style, int width) : style_(style), width_(width) {}

  void Write(std::string_view given) {
    Font& font = FontOf(style_);
    char32_t before = kLineFeed;
    Reader reader(given, style_.markup);
    for (; reader.Next(); before = reader.Character()) {
      const char32_t character = reader.Character();
      if (character == kLineFeed) {
        EndParagraph();
        text += reader.Bytes();
      } else {
        characters_.push_back({reader.Bytes(), Width(font, character, style_), IsBlank(character),
                               TextLayout::MayBreakBetween(before, character),
                               TextLayout::BeginsPhrase(before, character)});
      }
    }
    EndParagraph();
    text += reader.Bytes();  // tags that no character follows
  }

  std::string text;
  int lines = 0;
  bool fits = true;  // no character is wider than a line

 private:
  struct Character {
    // A view into the text given to Write, which has to live until the paragraph has been copied
    // out.
    std::string_view bytes;
    int width;
    bool isBlank, mayBeginLine, beginsPhrase;
  };

  // How the rest of a paragraph is broken best from one of its characters on.
  struct Way {
    int lines = 0, brokenWords = 0;
    bool isLonely = false;  // the last line
    size_t end = 0;         // of the first one

    bool IsWorseThan(const Way& other) const {
      // Compared in this order: one line less outweighs any number of broken words, and a lonely
      // last word matters only between ways that are otherwise equal.
      return std::tie(lines, brokenWords, isLonely) >
             std::tie(other.lines, other.brokenWords, other.isLonely);
    }
  };

  void EndParagraph() {
    const int shortWord = std::max(2 * style_.size, width_ / 4);
    // The extra entry stands for the end of the paragraph: no lines, nothing broken. Each way is
    // built on one that begins later, hence the loop from back to front.
    ways_.assign(characters_.size() + 1, {});
    // Takes off the spacing after the last character in advance.
    int rest = -style_.spacingX;
    for (size_t begin = characters_.size(); begin-- > 0;) {
      rest += characters_[begin].width;
      const bool isLastLine = rest <= width_;
      // What fits on one line is never broken; otherwise all permitted ends of the first line are
      // tried.
      ways_[begin] = isLastLine ? WithLineTo(characters_.size()) : BestFrom(begin);
      // Marks a last line that is too short to look well. Ways that lead to this line inherit the
      // mark through WithLineTo.
      ways_[begin].isLonely |= isLastLine && rest <= shortWord;
    }
    // An empty paragraph has no way to take but still fills a line, as between two line feeds.
    lines += std::max(ways_[0].lines, 1);
    // Follows the chain: each way names the end of its first line, and the way stored there names
    // the next.
    for (size_t at = 0, end = ways_[0].end; at < characters_.size(); ++at) {
      if (at == end) {
        text += '\n';
        end = ways_[at].end;
      }
      text += characters_[at].bytes;
    }
    characters_.clear();
  }

  Way BestFrom(size_t begin) {
    std::optional<Way> best;
    size_t end = begin;
    for (int width = 0; end < characters_.size();) {
      const Character& next = characters_[end];
      // Blanks at the end of a line may stand beyond its width.
      if (width + next.width - style_.spacingX > width_ && !next.isBlank) {
        // A line takes at least one character, even one that is too wide, or the paragraph would
        // never come to an end.
        if (end > begin) break;
        fits = false;
      }
      width += next.width;
      ++end;
      if (end < characters_.size() && !characters_[end].mayBeginLine) continue;
      Way way = WithLineTo(end);
      // A break in front of a character that begins no phrase counts as one broken word. The end
      // of the paragraph breaks nothing.
      way.brokenWords += end < characters_.size() && !characters_[end].beginsPhrase;
      // Of equal ways the later one wins, and that is the one with the longer first line.
      if (!best || !way.IsWorseThan(*best)) best = way;
    }
    return best ? *best : WithLineTo(end);  // a word that is longer than a line
  }

  Way WithLineTo(size_t end) const {
    Way way = ways_[end];
    ++way.lines;
    way.end = end;
    return way;
  }

  const TextStyle& style_;
  int width_;
  std::vector<Character> characters_;  // of the paragraph
  std::vector<Way> ways_;              // from each of them, and from its end
};

}  // namespace

bool TextLayout::MayBreakBetween(char32_t before, char32_t after) {
  constexpr char32_t kFirstIdeographic = 0x2e80;
  // The bans come first, since the last line alone would permit a break before "。" or after "「".
  if (IsBlank(after) || kNeverFirst.find(after) != kNeverFirst.npos) return false;
  if (kNeverLast.find(before) != kNeverLast.npos) return false;
  return IsBlank(before) || before >= kFirstIdeographic || after >= kFirstIdeographic;
}

bool TextLayout::BeginsPhrase(char32_t before, char32_t after) {
  constexpr std::u32string_view kEnds = U"、。！？…：を";
  constexpr std::u32string_view kMayEnd = U"%％」』)）";  // unless a particle follows
  // After these a word mostly goes on: お金, ご飯, 助っ人, 残りターン, 受け取る.
  constexpr std::u32string_view kInsideWords = U"おごっきぎしちびみりえけげめれ";
  constexpr char32_t kSuffix = U'方';  // it belongs to the word before it
  const auto isHiragana = [](char32_t c) { return c >= U'ぁ' && c <= U'ゟ'; };
  // Blanks and marks decide before the hiragana rule, so a phrase may begin with hiragana after
  // "、". In 私は行く a phrase begins at 行, but not at は.
  if (IsBlank(before) || kEnds.find(before) != kEnds.npos) return true;
  if (isHiragana(after) || after == kSuffix) return false;
  if (kInsideWords.find(before) != kInsideWords.npos) return false;
  return isHiragana(before) || kMayEnd.find(before) != kMayEnd.npos;
}

bool TextLayout::BreaksWell(std::string_view wrapped, const TextStyle& style) {
  // Neither a mark nor a line feed, so the first character of the text is not judged as if a break
  // stood before it.
  char32_t before = 0;
  for (Reader reader(wrapped, style.markup); reader.Next(); before = reader.Character()) {
    const char32_t character = reader.Character();
    if (before == kLineFeed && kNeverFirst.find(character) != kNeverFirst.npos) return false;
    if (character == kLineFeed && kNeverLast.find(before) != kNeverLast.npos) return false;
  }
  return true;
}

Vector2 TextLayout::Measure(std::string_view text, const TextStyle& style) {
  // An empty text has no height, while a lone line feed makes two lines.
  if (text.empty()) return {};
  Font& font = FontOf(style);
  int widest = 0, width = 0, lines = 1;
  for (Reader reader(text, style.markup); reader.Next();) {
    if (reader.Character() == kLineFeed) {
      width = 0;
      ++lines;
    } else {
      width += Width(font, reader.Character(), style);
      widest = std::max(widest, width - style.spacingX);
    }
  }
  return {static_cast<float>(widest), static_cast<float>(HeightOf(lines, style))};
}

bool TextLayout::Wrap(std::string_view text, const TextStyle& style, int width, int height,
                      std::string& wrapped) {
  Wrapper wrapper(style, width);
  wrapper.Write(text);
  // Set even when the answer is false, so the caller can still use the text that is too large.
  wrapped = std::move(wrapper.text);
  return wrapper.fits && HeightOf(wrapper.lines, style) <= height;
}

void TextLayout::Fill(std::string_view text, const TextStyle& style, const TextLook& look,
                      std::vector<Vertex>& quads) {
  const size_t begin = quads.size();
  GlyphSheet::DrawOn([&] {
    // Starts again from the length at entry, so running this more than once replaces the quads of
    // the text and leaves those of the caller.
    quads.resize(begin);
    Writer writer(style, look, quads);
    // The outline comes first in the list, so that the characters are drawn over it.
    if (look.outline > 0) writer.Write(text, look.outline);
    writer.Write(text, 0);
  });
}

std::string TextLayout::Escape(std::string_view text) {
  std::string escaped;
  for (size_t i = 0; i < text.size(); ++i) {
    escaped += text[i];
    const std::string_view rest = text.substr(i);
    // The filler goes right behind the bracket and breaks the tag: Reader then finds neither "-]"
    // nor a hex digit there, and prints the bracket.
    if (rest.starts_with("[-]") || ColourTag(rest)) escaped += kNothing;
  }
  return escaped;
}

}  // namespace engine
