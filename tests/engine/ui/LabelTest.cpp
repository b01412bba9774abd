/*
 * Checks how labels fit their text, and that what is drawn agrees with the sizes they report.
 * Labels are made under the sample screen's panel, measured directly, and compared with rendered
 * pixels where the picture matters. One test hides widgets while the glyph sheet, the screen size
 * or the atlas changes, since what they prepared earlier is then out of date.
 */
#include "engine/Engine.h"
#include "engine/layout/Layout.h"
#include "engine/resource/Resources.h"
#include "engine/ui/Label.h"
#include "tests/engine/ui/SampleScreen.h"

namespace engine {
namespace {

class LabelTest : public SampleScreen {
 protected:
  Label& AddLabel(Vector3 position, int width, int height, Label::Overflow overflow) {
    SceneObject* object = SceneObject::Create("Label", main);
    object->SetLocalPosition(position);
    Label& label = object->Add<Label>();
    label.SetFontSize(20);
    label.SetSize(width, height);
    label.SetOverflow(overflow);
    return label;
  }
};

TEST_F(LabelTest, ATooLongTextShrinksIsClippedOrChangesTheSize) {
  const std::string text = "あいうえおかきくけこ";  // 200 units at size 20
  Label& shrinking = AddLabel({0, 300}, 100, 20, Label::Overflow::Shrink);
  shrinking.SetText(text);
  // The line is twice as wide as the label, so the text is drawn at half its size: 200 by 20
  // becomes 100 by 10.
  EXPECT_EQ(shrinking.PrintedSize(), (Vector2{100, 10}));
  EXPECT_EQ(shrinking.Width(), 100);

  Label& clipped = AddLabel({0, 200}, 100, 30, Label::Overflow::Clip);
  clipped.SetText(text);
  // Five characters fit the width, and a height of 30 has room for one line of 20.
  EXPECT_EQ(clipped.PrintedSize(), (Vector2{100, 20}));

  Label& free = AddLabel({0, 100}, 100, 20, Label::Overflow::ResizeFreely);
  free.SetText(text);
  EXPECT_EQ(free.Width(), 200);
  EXPECT_EQ(free.Height(), 20);

  Label& growing = AddLabel({0, 0}, 80, 20, Label::Overflow::ResizeHeight);
  growing.SetText(text);
  EXPECT_EQ(growing.Width(), 80);
  // Four characters fit in 80, so ten need three lines of 20.
  EXPECT_EQ(growing.Height(), 60);
  growing.SetWidth(40);
  // Two characters to a line make five lines.
  EXPECT_EQ(growing.Height(), 100);

  std::string wrapped;
  // The result tells whether the text fits: ten characters need two lines, or 40 units, and the
  // label is 30 high.
  EXPECT_FALSE(clipped.Wrap(text, wrapped));
  EXPECT_TRUE(clipped.Wrap("あいうえお", wrapped));
  clipped.SetHeight(40);
  EXPECT_TRUE(clipped.Wrap(text, wrapped));
  EXPECT_EQ(wrapped, "あいうえお\nかきくけこ");
  SavePicture("labels", Shown());
}

// Fills the sheet of characters until it starts anew.
void MoveAllCharacters() {
  // Each new character at size 60 takes more room, until the sheet has to be started again and its
  // version changes. Places that labels looked up before are then no longer right.
  const int before = GlyphSheet::Version();
  for (char32_t kanji = 0x4e00; GlyphSheet::Version() == before; ++kanji) {
    Font::Default()->Find(kanji, 60, FontStyle::Normal);
  }
}

TEST_F(LabelTest, WhatIsHiddenWhileTheScreenChangesIsRightWhenItIsShownAgain) {
  Label& label = AddLabel({}, 300, 60, Label::Overflow::Shrink);
  label.SetText("家へ帰りますか？");
  Sprite& sprite = AddSprite(main, "red", {0, 100}, 40, 40);
  AddLabel({0, -100}, 300, 60, Label::Overflow::Shrink).SetText("はい");
  const std::string before = Shown().EncodePng();
  // Draws a frame while both widgets are hidden, so that they miss the change, and then shows them
  // again. The result is a copy of the image, not a reference, and so can be compared after later
  // frames.
  const auto meanwhile = [&](auto change) {
    label.Owner().SetActive(false);
    sprite.Owner().SetActive(false);
    change();
    Shown();
    label.Owner().SetActive(true);
    sprite.Owner().SetActive(true);
    return Shown();
  };
  EXPECT_TRUE(meanwhile(MoveAllCharacters).EncodePng() == before);

  const Image large = meanwhile([] { Screen::SetSize(1280, 2272); });
  // Emptying the text makes the label build it anew at the present screen size, as the standard
  // for the picture taken after hiding.
  label.SetText("");
  Shown();
  label.SetText("家へ帰りますか？");
  EXPECT_TRUE(Shown().EncodePng() == large.EncodePng()) << "as fine as the pixels";

  const Image green = meanwhile([&] { atlas.SetSprites({{"red", 40, 0, 40, 40}}); });
  // The screen is now twice as large, so the sprite 100 units above the middle is 200 pixels above
  // it. Its name now leads to the green part of the atlas.
  EXPECT_EQ(green.At(640, 1136 - 200), (Colour32{40, 160, 60, 255}));
}

TEST_F(LabelTest, LayoutsNameTheFont) {
  RegisterEngine();
  SceneObject* title = Layout::ReadTemplate(
      "object Title\n  Label\n    font: fonts/ipaexg\n    text: あい\n", "title", Resources::Find);
  const Label& label = *title->Get<Label>();
  EXPECT_NE(label.GetFont(), nullptr);
  // The layout gives no font size, so two characters of 16 each are expected.
  EXPECT_EQ(label.PrintedSize(), (Vector2{32, 16}));
  title->DestroyNow();
  Resources::Clear();
}

TEST_F(LabelTest, DrawnSizesAreMeasuredSizes) {
  // The reference stays valid and shows the newest frame after each later call of Shown, which the
  // loop relies on.
  const Image& image = Shown();
  for (const Pivot pivot : {Pivot::TopLeft, Pivot::Centre, Pivot::BottomRight}) {
    Label& label = AddLabel({}, 200, 100, Label::Overflow::Shrink);
    label.SetPivot(pivot);
    label.SetText("■■■");  // fills its square but for a rim
    Shown();
    // Starts inside out, so that the first bright pixel sets all four edges. Right and bottom are
    // one past the last pixel.
    int left = 640, right = 0, top = 1136, bottom = 0;
    for (int y = 0; y < 1136; ++y) {
      for (int x = 0; x < 640; ++x) {
        if (image.At(x, y).r < 150) continue;
        left = std::min(left, x), right = std::max(right, x + 1);
        top = std::min(top, y), bottom = std::max(bottom, y + 1);
      }
    }
    const Vector2 part = label.PivotPart();
    // The text touches the object's position on the side of the pivot.
    const Vector2 size = label.PrintedSize();
    // PivotPart counts from the lower left, while image rows count from the top. For TopLeft it is
    // (0, 1): the text begins at 320 and 568 and extends right and down. The tolerance of 4 allows
    // for the rim of the character.
    EXPECT_NEAR(left, 320 - part.x * size.x, 4) << static_cast<int>(pivot);
    EXPECT_NEAR(right, 320 + (1 - part.x) * size.x, 4) << static_cast<int>(pivot);
    EXPECT_NEAR(top, 568 - (1 - part.y) * size.y, 4) << static_cast<int>(pivot);
    EXPECT_NEAR(bottom, 568 + part.y * size.y, 4) << static_cast<int>(pivot);
    // Otherwise the next pivot's text would be measured together with this one.
    label.Owner().DestroyNow();
  }
}

}  // namespace
}  // namespace engine
