/*
 * Draws small lists without a window and compares single pixels with colours worked out by hand,
 * then gives one list to both renderers and compares their pictures. A test fills a DrawList,
 * hands it to Drawn or to a WindowRenderer and reads the pixels back. The window tests choose
 * SDL's dummy video driver before they make their window, so they need no display.
 */
#include <cmath>
#include <cstdlib>

#include <gtest/gtest.h>

#include "engine/draw/ImageRenderer.h"
#include "engine/draw/WindowRenderer.h"
#include "tests/engine/draw/SavePicture.h"

namespace engine {
namespace {

constexpr Colour32 kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255};
constexpr Colour32 kWhite{255, 255, 255, 255}, kBlack{0, 0, 0, 255};

// Two by two texels: red, green / blue, white.
std::shared_ptr<Texture> FourColours() {
  Image image(2, 2, kWhite);
  image.At(0, 0) = kRed;
  image.At(1, 0) = kGreen;
  image.At(0, 1) = kBlue;
  return std::make_shared<Texture>(std::move(image));
}

Image Drawn(const DrawList& list, Colour32 background = kBlack) {
  // A new renderer for each call keeps an earlier picture out of this one. The result goes out by
  // value, as the renderer ends here.
  ImageRenderer renderer;
  renderer.Draw(list, background);
  return renderer.Picture();
}

TEST(ImageRenderer, ShowsTexelsAsTheyAreInEveryQuarterTurn) {
  // The texels in the order of `corners`, so a turn by one corner shifts this row by one: at turn
  // 1 the upper left pixel is green.
  const Colour32 clockwise[] = {kRed, kGreen, kWhite, kBlue};
  const Vector2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  for (int turn = 0; turn < 4; ++turn) {
    DrawList list(4, 4);
    const auto quad = list.Add(FourColours(), 4);
    for (int i = 0; i < 4; ++i) {
      quad[i] = {Vector2{1, 1} + corners[i] * 2, corners[(i + turn) % 4], kWhite};
    }
    const Image image = Drawn(list);
    EXPECT_EQ(image.At(1, 1), clockwise[turn]) << turn;
    EXPECT_EQ(image.At(2, 1), clockwise[(1 + turn) % 4]) << turn;
    EXPECT_EQ(image.At(2, 2), clockwise[(2 + turn) % 4]) << turn;
    EXPECT_EQ(image.At(1, 2), clockwise[(3 + turn) % 4]) << turn;
    EXPECT_EQ(image.At(3, 3), kBlack);
    EXPECT_EQ(image.At(0, 1), kBlack);
  }
}

TEST(ImageRenderer, BlendsAddsAndClips) {
  DrawList list(4, 1);
  list.AddRect(nullptr, {0, 0, 4, 1}, {200, 0, 100, 255});
  list.SetClip({1, 0, 3, 1});
  list.AddRect(nullptr, {0, 0, 2, 1}, {0, 255, 100, 51});
  const auto added = list.Add(nullptr, 4, Blend::Additive);
  const Vector2 corners[] = {{2, 0}, {9, 0}, {9, 1}, {2, 1}};
  for (int i = 0; i < 4; ++i) added[i] = {corners[i], {}, {100, 10, 0, 255}};
  const Image image = Drawn(list);
  EXPECT_EQ(image.At(0, 0), (Colour32{200, 0, 100, 255}));
  // 51 / 255 is a fifth: 200 * 4/5 = 160, 255 / 5 = 51, and 100 mixed with 100 stays 100.
  EXPECT_EQ(image.At(1, 0), (Colour32{160, 51, 100, 255}));
  // 200 + 100 stops at 255 instead of running over.
  EXPECT_EQ(image.At(2, 0), (Colour32{255, 10, 100, 255}));
  // The clip holds edges, not a size: it ends before column 3, though the added quad runs on to 9.
  EXPECT_EQ(image.At(3, 0), (Colour32{200, 0, 100, 255}));
}

TEST(ImageRenderer, LeavesNoGapAndNoOverlapBetweenTurnedNeighbours) {
  // A half transparent fan around a point: a pixel drawn twice or not at all would show.
  DrawList list(64, 64);
  const Vector2 centre{31.3f, 32.1f};
  const auto rim = [&](int i) {
    // `i % 7` gives the last wedge exactly the corner of the first, not one that differs by
    // rounding. At a radius of 200 the rim lies well outside the picture.
    const float angle = static_cast<float>(i % 7) * 6.2831853f / 7;
    return centre + Vector2{std::cos(angle), std::sin(angle)} * 200;
  };
  for (int i = 0; i < 7; ++i) {
    const auto quad = list.Add(nullptr, 4);
    const Colour32 grey{255, 255, 255, 128};
    quad[0] = {centre, {}, grey};
    quad[1] = {rim(i), {}, grey};
    // Two corners in one place make a triangle of the quad.
    quad[2] = quad[3] = {rim(i + 1), {}, grey};
  }
  const Image image = Drawn(list);
  // Drawn once, white at 128 / 255 over black gives 128. Drawn twice it would give about 192, and
  // not at all 0.
  for (int y = 0; y < 64; ++y) {
    for (int x = 0; x < 64; ++x) ASSERT_EQ(image.At(x, y).r, 128) << x << ", " << y;
  }
}

TEST(ImageRenderer, RepeatsATextureThatIsTooSmall) {
  DrawList list(8, 2);
  list.AddRect(FourColours(), {0, 0, 8, 2}, kWhite, {-1.5f, 0, 4, 1});
  const Image image = Drawn(list);
  // A pixel is half a texture wide. The centre of the first lies at -1.5 + 0.25 = -1.25, which
  // repeats as 0.75, in the green half.
  for (int x = 0; x < 8; ++x) EXPECT_EQ(image.At(x, 0), x % 2 ? kRed : kGreen) << x;
}

TEST(ImageRenderer, SmoothsAnEdgeWithoutADarkSeam) {
  Image image(4, 4);
  for (int y = 1; y < 3; ++y) image.At(1, y) = image.At(2, y) = kWhite;
  DrawList list(32, 32);
  list.AddRect(Texture::FromFile(image.EncodePng()), {0, 0, 32, 32}, kWhite);
  const Image drawn = Drawn(list, kWhite);
  // White over white must stay white; a darker pixel would mean that the clear texels lend their
  // own colour to the edge. Row 16 crosses the sides, the diagonal the corners.
  for (int x = 0; x < 32; ++x) {
    EXPECT_GE(drawn.At(x, 16).r, 250) << x;
    EXPECT_GE(drawn.At(x, x).r, 250) << x << " at the corner";
  }
}

// The same list in a window: the only difference may be rounding.
TEST(ImageRenderer, DrawsWhatAWindowShows) {
  ASSERT_EQ(setenv("SDL_VIDEODRIVER", "dummy", 1), 0);
  DrawList list(96, 96);
  const auto texture = FourColours();
  // A start a hair above the texture must still show its first row, not the one from the far end.
  list.AddRect(texture, {10, 10, 2, 2}, kWhite, {0, -1e-6f, 1, 1});
  list.AddRect(texture, {2, 60, 8, 6}, kWhite, {-1.5f, 0, 4, 3});
  list.AddRect(nullptr, {20, 5.5f, 30.5f, 30}, {255, 200, 0, 128});
  list.SetClip({30, 0, 60, 80});
  const auto quad = list.Add(nullptr, 4, Blend::Additive);
  const Vector2 corners[] = {{40, 20}, {80, 50}, {50, 90}, {10, 60}};
  for (int i = 0; i < 4; ++i) quad[i] = {corners[i], {}, {0, 90, 200, 255}};

  WindowRenderer window("test", 96, 96, false);
  window.Draw(list, {20, 30, 40, 255});
  const Image expected = window.Picture(), image = Drawn(list, {20, 30, 40, 255});
  SavePicture("window", expected);
  SavePicture("image", image);
  // Checks the window by itself, since two pictures with the same mistake would agree.
  EXPECT_EQ(expected.At(10, 10), kRed);
  for (int x = 2; x < 10; ++x) EXPECT_EQ(expected.At(x, 60), x % 2 ? kRed : kGreen) << x;
  int different = 0;
  for (int y = 0; y < 96; ++y) {
    for (int x = 0; x < 96; ++x) {
      const Colour32 a = image.At(x, y), b = expected.At(x, y);
      // A pixel counts when its three channels together are off by more than 6. Fewer than 96 of
      // the 9,216 may be.
      different += std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) > 6;
    }
  }
  EXPECT_LT(different, 96) << "more than some pixels on the edges";
}

TEST(ImageRenderer, PaintsAWindowWithoutAGraphicsCard) {
  ASSERT_EQ(setenv("SDL_VIDEODRIVER", "dummy", 1), 0);
  WindowRenderer window("test", 6400, 11360);
  const int width = window.Width(), height = window.Height();
  EXPECT_LT(height, 11360);  // as large as fits, in its shape
  EXPECT_NEAR(width, height * 640 / 1136, 1);
  const auto texture = std::make_shared<Texture>(Image());
  DrawList list(width, height);
  list.AddRect(texture, {0, 0, float(width), float(height)}, kWhite);
  for (const Colour32 colour : {kRed, kWhite}) {  // the same triangles, but another picture
    // The list still holds this same texture, so only the new contents can tell the window that it
    // must paint something else.
    texture->Replace(Image(width, height, colour));
    window.Draw(list, {});
    EXPECT_EQ(window.Picture().At(width - 1, height - 1), colour);
  }
}

}  // namespace
}  // namespace engine
