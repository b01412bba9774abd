/*
 * Checks two ways of breaking text into lines, and the typewriter that shows text bit by bit.
 * JapaneseHyphenation counts characters and returns one string with line ends, while TxCompiler
 * measures widths through a device and returns lines of placed pieces. In both, colour tags take
 * up no room and a closing mark must not begin a line where that can be helped.
 */
#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "foundation/text/Text.h"
#include "services/text/JapaneseHyphenation.h"
#include "services/text/QwidTEXT.h"
#include "services/text/TxEngine.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

// One closing mark may stand beyond the width of 3, as in the first case. Two in a row may not, so
// they take the character before them down with them.
TEST(JapaneseHyphenation, NoLineBeginsWithAClosingMark) {
  const struct {
    const char *message, *laidOut;
    // With 0 the rows are not limited. Otherwise exactly this many come back: the last ones if
    // there are more, with the colour tag of the dropped part kept, or empty ones added if there
    // are fewer.
    int rows = 0;
  } cases[] = {
      {"一二三。四", "一二三。\n四"},
      {"一二三。」四五", "一二\n三。」四\n五"},
      {"一二三\\n四\n\n五", "一二三\n四\n\n五"},
      {"一二三。\n\n」四", "一二三。\n\n」四"},
      {"一\n。二", "一\n。二"},
      {"[ff0000]一二[-]三四[-]", "[ff0000]一二[-]三\n四"},
      {"[ff0000]一二三四五六七", "[ff0000]四五六\n七", 2},
      {"𠮷𠮷𠮷𠮷", "𠮷𠮷𠮷\n𠮷\n", 3},
      {"", "\n\n", 3},
  };
  for (const auto& [message, laidOut, rows] : cases) {
    JapaneseHyphenation lines;
    ASSERT_TRUE(lines.Parse(message));
    EXPECT_EQ(lines.Build(3, rows), laidOut) << message;
  }
  // A bracket that is not closed gives the text back unbroken, although it is wider than 3.
  EXPECT_EQ(JapaneseHyphenation().Convert("一二三四[五", 3, 0), "一二三四[五");
}

// With a width of 8, moving ダメージ down leaves 6 places filled, so the word stays whole. Moving the
// long word of the last case would leave only 赤い, 2 of 8, so it is cut at the edge.
TEST(JapaneseHyphenation, BreaksAWordOnlyWhereItWouldLeaveHalfALineEmpty) {
  const struct {
    const char *message, *laidOut;
  } cases[] = {
      {"小悪魔に九のダメージ。", "小悪魔に九の\nダメージ。"},
      {"小悪魔に[ff0000]九のダメージ[-]。それで", "小悪魔に[ff0000]九の\nダメージ[-]。それで"},
      {"赤い小悪魔の道、山", "赤い小悪魔の道、\n山"},
      {"小さい「おはな」はね", "小さい「おはな」\nはね"},
      {"赤い小悪魔小悪魔小悪魔", "赤い小悪魔小悪魔\n小悪魔"},
  };
  for (const auto& [message, laidOut] : cases) {
    EXPECT_EQ(JapaneseHyphenation().Convert(message, 8, 0), laidOut);
  }
}

TextEngine::TxCompiler MeasuringCompiler() {
  using TextEngine::TxEngine;
  // These settings are static and stay in force after the test. With a size of 10 the device
  // measures each character used here as 5 wide.
  TxEngine::RegisterDevice(std::make_shared<TxEngine::GenericDevice>());
  TxEngine::DefaultFontSize = 10;
  TxEngine::DefaultColor = {1, 2, 3, 255};
  return TxEngine::GetCompiler();
}

TEST(TxCompiler, BreaksEnglishBetweenWordsAndJapaneseByItsRules) {
  const struct {
    const char* text;
    int columns;
    const char* lines;
  } cases[] = {
      {"take the stairs down", 10, "take the |stairs |down|"},
      {"take the [ff0000]stairs[-], now", 12, "take the |stairs, now|"},
      {"abcdefgh ij", 5, "abcde|fgh |ij|"},
      {"一二三。四", 3, "一二三。|四|"},
      {"一二三。」四", 3, "一二|三。」|四|"},
      {"一二「三四", 3, "一二|「三四|"},
      {"。」。", 0, "。|」|。|"},
      {"a[br]b[12345678][x\nlost", 20, "a|b[12345678][x|"},
  };
  TextEngine::TxCompiler compiler = MeasuringCompiler();
  for (const auto& [text, columns, expected] : cases) {
    // Five units a column. A width of 0 still puts one character on each line, so the compiler
    // comes to an end.
    compiler.Compile(text, columns * 5);
    std::string lines;
    for (const auto& line : compiler.Lines()) {
      for (const auto& chunk : line.chunks) lines += Utf8(chunk.Text);
      if (line.Height > 0) lines += "|";
    }
    EXPECT_EQ(lines, expected);
  }
}

TEST(TxCompiler, PiecesHaveTheirTagsAndShareTheBottomOfTheLine) {
  TextEngine::TxCompiler compiler = MeasuringCompiler();
  compiler.Compile("[FF8000][24]A[-][00]B", 100);
  const auto& pieces = compiler.Lines().at(0).chunks;
  EXPECT_EQ(pieces.at(0).Color, (TextEngine::TxColor{255, 128, 0, 255}));
  EXPECT_EQ(pieces.at(1).Color, (TextEngine::TxColor{1, 2, 3, 255}));
  // A has the size 24 and is 12 wide, so B begins at 12. B has the default size 10 and stands on
  // the same bottom: 24 - 10 = 14.
  EXPECT_THAT(pieces.at(1).Rect, testing::FieldsAre(12, 14, 5, 10));
  EXPECT_EQ(compiler.CompiledHeight(), 24);

  // Words with no tag between them have a blank, which belongs to the first.
  constexpr auto kWord = TextEngine::TextChunk::Kind::Word;
  compiler.Compile({{kWord, "ab"}, {kWord, "c"}}, 100, "name", nullptr, {9, 9, 9, 9});
  const auto& words = compiler.Lines().at(0).chunks;
  // "ab" is 10 wide and its blank 5 more, so it reaches up to but not including 15, where "c"
  // begins.
  EXPECT_TRUE(words.at(0).Contains(14, 9));
  EXPECT_FALSE(words.at(0).Contains(15, 9));
  EXPECT_EQ(words.at(1).Rect.X, 15);
  EXPECT_EQ(words.at(1).Id, "name");
  EXPECT_EQ(words.at(1).Color.A, 9);
}

using Typewriter = SmallScreen;

TEST_F(Typewriter, RevealsWholeCharactersPieceAfterPiece) {
  auto& words = engine::SceneObject::Create("Words", camera)->Add<QwidTEXT>();
  words.maxLineWidth = 500;
  const auto shown = [&] {
    std::string text;
    // Each piece has a label of its own, so the visible text is gathered from all of them.
    for (auto* label : words.Owner().GetAllInChildren<engine::Label>()) text += label->Text();
    return text;
  };
  words.SetText("[ff0000]あ[-]いう");
  EXPECT_EQ(words.StringLength(), 3);
  // One character appears every two steps and tags are not counted. The end is reported only some
  // steps after the last character.
  for (const char* expected : {"あ", "あい", "あいう"}) {
    Step(2);
    EXPECT_EQ(shown(), expected);
    EXPECT_FALSE(words.IsEnded());
  }
  Step(3);
  // Setting the same text again does not start it over.
  words.SetText("[ff0000]あ[-]いう");
  EXPECT_TRUE(words.IsEnded());
  // Without a speed the whole text is there after one step.
  words.SetSpeed(0);
  words.SetText("えお");
  Step();
  EXPECT_EQ(shown(), "えお");
}

}  // namespace
