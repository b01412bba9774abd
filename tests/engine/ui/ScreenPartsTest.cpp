/*
 * Loads small screens from layout text and checks the parts that act on them: grids, panel depths,
 * translated labels and the search for visible faults. Show reads the tree, enters it into the
 * scene and runs a frame, after which the parts have arranged themselves. A test that changes the
 * tree runs another frame where the part needs it to follow.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/layout/Assembly.h"
#include "engine/layout/Copy.h"
#include "engine/layout/Layout.h"
#include "engine/screen/ScreenFaults.h"
#include "engine/ui/Label.h"
#include "tests/engine/ui/SampleScreen.h"

namespace engine {
namespace {

class ScreenPartsTest : public SampleScreen {
 protected:
  // The translator is shared by all labels and would otherwise change the texts of later tests.
  ~ScreenPartsTest() override { Label::SetTranslator(nullptr); }

  static SceneObject& Show(const char* layout) {
    RegisterEngine();
    SceneObject* tree = Layout::ReadTemplate(layout, "screen", nullptr);
    Assembly::Enter({&tree, 1});
    Frame::Run(0.01);
    return *tree;
  }
};

TEST_F(ScreenPartsTest, AGridFollowsItsChildrenAndSaysWhenThereAreNone) {
  SceneObject& screen = Show(R"(
object Screen
  object Notice
  object Cells
    Grid
      columns: 2
      gap: 10 20
      pivot: Top
      emptyNotice: Notice
    object A
      Widget
    object B
      Widget
        pivot: TopLeft
        width: 50
        height: 140
    object C
      Widget
)");
  const auto place = [&](const char* path) { return screen.Find(path)->LocalPosition(); };
  // The columns are as wide as their widest cells, 100 and 50, which with the gap of 10 makes 160,
  // from -80 to 80. A is centred in the first column at -30. The first row is 140 high because of
  // B, which puts A's middle at -70.
  EXPECT_EQ(place("Cells/A"), (Vector3{-30, -70, 0}));
  // B is placed by its upper left corner, where the second column begins: -80 + 100 + 10.
  EXPECT_EQ(place("Cells/B"), (Vector3{30, 0, 0}));
  // The second row starts at -140 - 20, and half of 100 below that is C's middle.
  EXPECT_EQ(place("Cells/C"), (Vector3{-30, -210, 0}));
  EXPECT_FALSE(screen.Find("Notice")->IsActive());

  screen.Find("Cells/B")->SetActive(false);
  Frame::Run(0.01);
  // A hidden cell takes no room. A and C now share a row of 210 from -105 to 105, with C's centre
  // at 55.
  EXPECT_EQ(place("Cells/C"), (Vector3{55, -50, 0}));
  screen.Find("Cells/A")->DestroyNow();
  screen.Find("Cells/C")->DestroyNow();
  Frame::Run(0.01);
  // B still exists but is inactive, so the grid counts as empty.
  EXPECT_TRUE(screen.Find("Notice")->IsActive());
}

TEST_F(ScreenPartsTest, AListStaysRightAboveItsWindowWhereverThatIsPut) {
  SceneObject& screen = Show(R"(
object Screen
  object Window
    Panel
    object List
      Panel
        hasRelativeDepth: yes
  object Dialog
    Panel
      depth: 50
)");
  const auto queue = [&](const char* path) {
    return screen.Find(path)->Get<Panel>()->StartingQueue();
  };
  // A relative depth is counted from the panel around it, so the list stays close above its window
  // and below the dialog.
  EXPECT_LT(queue("Window/List"), queue("Dialog"));
  screen.Find("Window")->Get<Panel>()->SetDepth(60);
  EXPECT_GT(queue("Window/List"), queue("Window"));
}

TEST_F(ScreenPartsTest, TextsOfLayoutsAreTranslatedAndThoseOfCodeAreNot) {
  SceneObject& original = Show("object Word\n  Label\n    text: 火\n");
  Label::SetTranslator([](std::string_view text) { return "<" + std::string(text) + ">"; });
  // The original was shown before there was a translator; the copy is translated from the layout's
  // text as it is made.
  EXPECT_EQ(Copy(original).Get<Label>()->Text(), "<火>");
  SceneObject& named = Copy(original);
  // Text set by code is left alone, and a copy made from this label inherits that.
  named.Get<Label>()->SetText("火");
  Frame::Run(0.01);
  EXPECT_EQ(named.Get<Label>()->Text(), "火");
  EXPECT_EQ(Copy(named).Get<Label>()->Text(), "火");
}

TEST_F(ScreenPartsTest, FaultsAreWhatAPlayerWouldNotice) {
  SceneObject& screen = Show(R"(
object Screen
  object Shrunk
    Label
      text: 100
      fontSize: 40
      height: 30
  object Tiny
    Label
      text: Much too long for it
      fontSize: 40
      height: 30
  object Word
    Label
      text: 火「\n水」
      height: 60
  object Blank
    Sprite
  object Lost
    Sprite
      spriteName: lost
)");
  // The list must match exactly and in order. "100" is no fault though it shrinks, nor is a sprite
  // without a name. "Word" fails twice, for the opening bracket that ends its first line and for
  // its untranslated text.
  EXPECT_THAT((ScreenFaults{.needsTranslation = true}.Of(screen)),
              testing::ElementsAre("Screen/Tiny: \"Much too long for it\" does not fit",
                                   "Screen/Word: \"火「\n水」\" is broken at a mark",
                                   "Screen/Word: \"火「\n水」\" is not translated",
                                   "Screen/Lost: there is no sprite \"lost\""));
}

}  // namespace
}  // namespace engine
