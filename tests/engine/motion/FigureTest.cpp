/*
 * Checks figures, which are trees of sprite parts moved by named animations: the texts and the end
 * that playing reports, single pixels of the drawn picture, and errors in the text. The figure
 * stands 100 above the middle, and At measures from the middle with y upwards, so Body is looked
 * for around (0, 100) and Arm around (40, 100).
 */
#include "engine/layout/Outline.h"
#include "engine/motion/FigurePlayer.h"
#include "engine/motion/Tween.h"
#include "tests/engine/ui/SampleScreen.h"

using namespace engine;

namespace {

constexpr const char* kGuard = R"(
part Body
  sprite: red
  part Arm
    sprite: green
    position: 40 0
animation stand
  Arm.position
    0 40 0
    1 40 40
animation attack
  length: 1
  texts
    0.4 PlaySE=hit
    0.5 lua=Attack
  Arm.rotation
    0 0
    1 90
  Body.sprite
    0 red
    0.5 frame
)";

class FigureTest : public SampleScreen {
 protected:
  FigureTest() {
    Clock::Reset();
    player.figure = Figure::Read(kGuard, "Guard");
    player.atlas = &atlas;
    player.marked = [this](const std::string& text) { heard += text + " "; };
    player.ended = [this] { heard += "end "; };
    player.Owner().SetLocalPosition({0, 100, 0});
  }
  // Of the pixel at a point around the middle of the screen.
  static Colour32 At(int x, int y) { return Shown().At(320 + x, 568 - y); }

  // Built before the constructor's body but after SampleScreen, whose root it needs.
  FigurePlayer& player = SceneObject::Create("Figure", root)->Add<FigurePlayer>();
  std::string heard;
};

TEST_F(FigureTest, TellsEveryTextAndTheEnd) {
  player.Play("attack", false);
  Frame::Run(0.3);
  EXPECT_EQ(heard, "");
  Frame::Run(0.3);
  // The frame from 0.3 to 0.6 passes both texts, and they come in the order of their times.
  EXPECT_EQ(heard, "PlaySE=hit lua=Attack ");
  Frame::Run(0.3, 4);
  EXPECT_EQ(heard, "PlaySE=hit lua=Attack end ");
  heard.clear();
  player.Play("attack", true);
  Frame::Run(0.3, 6);
  // Six frames reach 1.8 and pass 0.4, 0.5, 1.4 and 1.5. A new round is no end, so ended is not
  // called.
  EXPECT_EQ(heard, "PlaySE=hit lua=Attack PlaySE=hit lua=Attack ");
  // An unknown name leaves the running animation as it is.
  player.Play("missing", false);
  EXPECT_TRUE(player.IsPlaying());
}

TEST_F(FigureTest, DrawsItsPartsWhereTheyAreAndAmongThePanels) {
  const Colour32 red{200, 40, 40, 255}, green{40, 160, 60, 255};
  EXPECT_EQ(At(5, 95), red);
  EXPECT_EQ(At(45, 100), green);
  player.Owner().SetLocalScale({2, 2, 2});
  // This point is (30, -10) from the figure, which at double scale is (15, -5) in Body.
  EXPECT_EQ(At(30, 90), red);
  player.Play("stand", false);
  Frame::Run(0.25, 8);
  // Two seconds outlast the animation, so Arm rests at (40, 40), doubled to (80, 80) and counted
  // from (0, 100).
  EXPECT_EQ(At(80, 180), green);

  Sprite& cover = AddSprite(main, "frame", {0, 100, 0}, 40, 40);
  EXPECT_EQ(At(5, 95), red);  // over the panel
  auto& queue = root->Add<FigureQueue>();
  // One below the panel's first queue number puts the figure behind it, so the cover shows.
  queue.offset = panel.StartingQueue() - 1;
  queue.Refresh();
  EXPECT_EQ(At(5, 95), (Colour32{230, 210, 170, 255}));
  cover.Owner().DestroyNow();

  player.SetBlend(FigureBlend::Mix, {0, 0, 0, 0.5});
  // Mix goes half way to black: 200 to 100 and 40 to 20. Add below puts 0.2 * 255 = 51 on top: 200
  // to 251 and 40 to 91.
  EXPECT_EQ(At(5, 95), (Colour32{100, 20, 20, 255}));
  player.SetBlend(FigureBlend::Add, {1, 1, 1, 0.2f});
  EXPECT_EQ(At(5, 95), (Colour32{251, 91, 91, 255}));
  SavePicture("figure", Shown());
  player.SetBlend(FigureBlend::None);
  EXPECT_EQ(At(5, 95), red);
}

TEST_F(FigureTest, NamesLineAndWordOfErrors) {
  try {
    Figure::Read("part A\n  colour: 1\nanimation x\n  B.alpha\n    0 1\n  A.alpha\n    0 x\n",
                 "Bad");
    FAIL();
  } catch (const TextError& error) {
    EXPECT_STREQ(error.what(),
                 "Bad:2: a part has no \"colour\"\nBad:4: unknown part \"B\"\n"
                 "Bad:7: \"x\" is no number");
  }
}

}  // namespace
