/*
 * Checks how text is measured, marked up, wrapped and turned into quads, mainly with kana and
 * kanji, whose width equals the font size, so that the expected numbers can be worked out by hand.
 * Measure, Wrap and Fill get the same text and style and have to agree on them. The last test also
 * draws its samples over their measured boxes and can save the picture for a look by eye.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "engine/draw/ImageRenderer.h"
#include "engine/draw/TextLayout.h"
#include "tests/engine/draw/SavePicture.h"

namespace engine {
namespace {

// Draws a text as a label would, with its upper left corner at `place`.
void AddText(DrawList& list, Vector2 place, std::string_view text, const TextStyle& style,
             const TextLook& look) {
  // Fill lays text out with y growing upwards from the first line's top, so lines lie at negative
  // y. The list counts downwards, hence both the positions and the texture's y are turned over.
  std::vector<Vertex> quads;
  TextLayout::Fill(text, style, look, quads);
  for (Vertex& vertex : quads) {
    vertex.position = {place.x + vertex.position.x, place.y - vertex.position.y};
    vertex.texture.y = 1 - vertex.texture.y;
  }
  std::ranges::copy(quads, list.Add(GlyphSheet::Sheet(), quads.size()).begin());
}

TEST(TextLayout, MeasuresWithoutALabel) {
  const TextStyle style{.size = 24};
  // Kana are as wide as the line is high.
  EXPECT_EQ(TextLayout::Measure("ぬりかべ", style), (Vector2{96, 24}));
  // The widest line counts, 2 * 24 = 48, and the line feed at the end opens a third, empty line: 3
  // * 24 = 72.
  EXPECT_EQ(TextLayout::Measure("ぬ\nりか\n", style), (Vector2{48, 72}));
  EXPECT_EQ(TextLayout::Measure("", style), (Vector2{0, 0}));
  const TextStyle spaced{.size = 24, .spacingX = 3, .spacingY = 9};
  // Spacing stands only between characters or lines, not after the last: 4 * 24 + 3 * 3 = 105, and
  // below 2 * 24 + 9 = 57.
  EXPECT_EQ(TextLayout::Measure("ぬりかべ", spaced), (Vector2{105, 24}));
  EXPECT_EQ(TextLayout::Measure("ぬ\nり", spaced), (Vector2{24, 57}));
  const float bold = TextLayout::Measure("Sword", {.size = 24, .style = FontStyle::Bold}).x;
  EXPECT_GT(bold, TextLayout::Measure("Sword", style).x);
  EXPECT_EQ(TextLayout::Measure("★", style).x, 24) << "a sign of the spare font";
}

TEST(TextLayout, DotsStandInTheMiddleOfTheLineAndAreAsBoldAsIt) {
  Font& font = *Font::Default();
  for (const FontStyle style : {FontStyle::Normal, FontStyle::Bold}) {
    // The middle dot serves as the measure for where the middle of a line is.
    const Rect dots = font.Find(U'…', 40, style).place;
    const Rect point = font.Find(U'・', 40, style).place;
    EXPECT_NEAR(dots.y + dots.height / 2, point.y + point.height / 2, 1);
    EXPECT_LT(dots.height * 3, dots.width) << "dashes";
  }
}

TEST(TextLayout, OnlyColoursAreMarkup) {
  const TextStyle plain{.size = 20}, marked{.size = 20, .markup = true};
  const auto width = [](std::string_view text, const TextStyle& style) {
    return TextLayout::Measure(text, style).x;
  };
  // One kanji at size 20 is 20 wide, so the marks themselves take no room. Digits may be of either
  // case.
  EXPECT_EQ(width("[FF0000]剣[-]", marked), 20);
  EXPECT_EQ(width("[ff00aA]剣", marked), 20);
  // What is not exactly six hexadecimal digits or a dash in closed brackets is shown as it stands.
  for (const char* text : {"剣[3]", "杖[2/4]", "[GG0000]", "[FF0000", "[]", "["}) {
    EXPECT_EQ(width(text, marked), width(text, plain)) << text;
  }
  const std::string name = "[FF0000]x[-][3]";
  // Once escaped, a name that looks like markup is as wide as its raw text without markup.
  EXPECT_EQ(width(TextLayout::Escape(name), marked), width(name, plain));

  std::vector<Vertex> quads;
  // Colours nest: [-] goes back to the one before, so d is green again and e has the look's own
  // colour. A mark gives no alpha; the look's 100 stays.
  TextLayout::Fill("a[00FF00]b[0000FF]c[-]d[-]e", marked, {.colour = {9, 9, 9, 100}}, quads);
  ASSERT_EQ(quads.size(), 20u);
  const Colour32 colours[] = {
      {9, 9, 9, 100}, {0, 255, 0, 100}, {0, 0, 255, 100}, {0, 255, 0, 100}, {9, 9, 9, 100}};
  // Five characters make 20 vertices, four each, and the marks make none. Every fourth vertex
  // starts a character.
  for (int i = 0; i < 5; ++i) EXPECT_EQ(quads[i * 4].colour, colours[i]) << i;
}

TEST(TextLayout, WrapsByInsertingLineFeeds) {
  // `fits` tells whether the wrapped text keeps within both width and height. The text is wrapped
  // even when it does not.
  struct Case {
    const char* text;
    int width, height;
    const char* wrapped;
    bool fits;
  };
  // At size 20 a width of 60 holds three kana or kanji, and 140 holds seven. A full stop or
  // closing bracket may not begin a line and an opening one may not end it, so a character moves
  // down with them. Otherwise a break goes before a word where it can: the eight characters of
  // すべて小さい字だ part after three, not after seven. Spaces stay at the end of their line, and a word
  // too long for a line is cut.
  for (const Case& c : {
           Case{"あいうえお", 40, 60, "あい\nうえ\nお", true},
           Case{"あいうえお", 40, 59, "あい\nうえ\nお", false},
           Case{"あい\nうえお", 60, 60, "あい\nうえお", true},
           Case{"[FF0000]あい[-]うえ", 40, 60, "[FF0000]あい\n[-]うえ", true},
           Case{"あ[FF0000]い[-]", 40, 20, "あ[FF0000]い[-]", true},
           Case{"the sword breaks", 90, 60, "the \nsword \nbreaks", true},
           Case{"You are never alone here.", 240, 60, "You are never \nalone here.", true},
           Case{"火事だ。逃げろ", 60, 60, "火事\nだ。\n逃げろ", true},
           Case{"家へ「帰る」", 60, 60, "家へ\n「帰\nる」", true},
           Case{"すべて小さい字だ", 140, 60, "すべて\n小さい字だ", true},
           Case{"木をひろいました", 140, 60, "木を\nひろいました", true},
           Case{"この光に立ち上がる", 140, 60, "この光に\n立ち上がる", true},
           Case{"力が一二%上がる", 140, 60, "力が一二%\n上がる", true},
           Case{"道での戦い方をえらぶ", 140, 60, "道での戦い方を\nえらぶ", true},
           Case{"新しい家に残りターン", 140, 60, "新しい家に\n残りターン", true},
           Case{"贈り物二個：まめの木", 140, 60, "贈り物二個：\nまめの木", true},
           Case{"あいう木木木木木", 80, 60, "あいう木\n木木木木", true},
           Case{"を木木木木木木木木", 140, 60, "を木木木木木\n木木木", true},
           Case{"two  ", 40, 20, "two  ", true},
           Case{"unbreakable", 50, 100, "unbr\neaka\nble", true},
           Case{"あ", 10, 100, "あ", false},
           Case{"", 10, 100, "", true},
       }) {
    std::string wrapped;
    const bool fits =
        TextLayout::Wrap(c.text, {.size = 20, .markup = true}, c.width, c.height, wrapped);
    EXPECT_EQ(wrapped, c.wrapped);
    EXPECT_EQ(fits, c.fits) << c.text;
  }
}

TEST(TextLayout, ComesToAnEndWithATextThatNoSheetCanHold) {
  std::string text;
  // The UTF-8 of 64 characters in a row; only the last byte changes, from 0x80 to 0xbf.
  for (int i = 0; i < 64; ++i) text += {'\xe9', '\xac', static_cast<char>(0x80 + i)};
  std::vector<Vertex> quads;
  // The point is that this returns at all. Some of the text must still be drawn, but not how much
  // is laid down here.
  TextLayout::Fill(text, {.size = 512}, {}, quads);
  EXPECT_GT(quads.size(), 0u);
}

TEST(TextLayout, DrawsWhereItMeasures) {
  const char* text = "ダンジョン Lv 99 [3]\n[C04000]炎の剣[-]と盾、「gjpq」";
  const Colour32 black{0, 0, 0, 255};
  struct Sample {
    float y;
    TextStyle style;
    TextLook look;
  };
  const Sample samples[] = {
      {10, {.size = 32, .markup = true}, {.colour = black}},
      {90,
       {.size = 32, .style = FontStyle::Bold, .spacingX = 2, .markup = true},
       {.colour = {255, 255, 255, 255}, .outline = 2, .outlineColour = {20, 40, 90, 255}}},
      {170,
       {.size = 32, .style = FontStyle::Italic, .spacingY = 8, .markup = true},
       {.colour = black, .alignment = TextAlignment::Right, .width = 400}},
      {260,
       {.size = 16, .markup = true},
       {.colour = black, .alignment = TextAlignment::Centre, .width = 400}},
      {310, {.size = 16, .markup = true}, {.colour = black, .density = 2}},
  };
  DrawList list(420, 360);
  for (const Sample& sample : samples) {
    const Vector2 size = TextLayout::Measure(text, sample.style);
    // The measured box lies behind the text, so that a glyph outside it can be seen in the saved
    // picture.
    list.AddRect(nullptr, {10, sample.y, size.x, size.y}, {255, 230, 180, 255});
    AddText(list, {10, sample.y}, text, sample.style, sample.look);
  }
  ImageRenderer renderer;
  renderer.Draw(list, {200, 210, 220, 255});
  SavePicture("texts", renderer.Picture());

  // Only the samples without outline, slant or alignment can be held to the box. The second of
  // them has a density of 2, which must leave the positions in the same units.
  for (const Sample& sample : {samples[0], samples[4]}) {
    const Vector2 size = TextLayout::Measure(text, sample.style);
    std::vector<Vertex> quads;
    TextLayout::Fill(text, sample.style, sample.look, quads);
    for (const Vertex& vertex : quads) {
      EXPECT_GE(vertex.position.x, -1);
      EXPECT_LE(vertex.position.x, size.x + 1);
      EXPECT_LE(vertex.position.y, 1);
      EXPECT_GE(vertex.position.y, -size.y - 5);  // the tails of g, j, p and q
    }
  }
}

}  // namespace
}  // namespace engine
