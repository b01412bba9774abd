/*
 * Checks that dropping what lies below a full cover removes just that. Each case stacks four
 * rectangles of four vertices, the third being the supposed cover, and counts what is left: 8 when
 * it hides the two below, 16 when it does not. The batches must then still join up without gaps.
 */
#include <gtest/gtest.h>

#include "engine/draw/DrawList.h"

namespace engine {
namespace {

TEST(DrawListTest, NothingRemainsBelowAPictureThatCoversTheScreen) {
  constexpr Colour32 kWhite{255, 255, 255, 255};
  const auto dusk = std::make_shared<Texture>(Image(2, 2, kWhite));
  const auto hole = std::make_shared<Texture>(Image(2, 2, kWhite));
  hole->Put(1, 1, Image(1, 1));
  const auto nothing = std::make_shared<Texture>(Image());
  // A cover may reach past the screen: from -1, a width of 41 ends at column 40.
  const struct {
    const char* what;
    std::shared_ptr<Texture> texture;
    Rect place;
    Colour32 colour;
    PixelRect clip;
    size_t left;
  } covers[] = {
      {"all", dusk, {-1, 0, 41, 30}, kWhite, {0, 0, 40, 30}, 8},
      {"not the last column", dusk, {0, 0, 39, 30}, kWhite, {0, 0, 40, 30}, 16},
      {"clipped", dusk, {0, 0, 40, 30}, kWhite, {0, 0, 40, 29}, 16},
      {"half clear", dusk, {0, 0, 40, 30}, {255, 255, 255, 128}, {0, 0, 40, 30}, 16},
      {"with a hole", hole, {0, 0, 40, 30}, kWhite, {0, 0, 40, 30}, 16},
      {"not there yet", nothing, {0, 0, 40, 30}, kWhite, {0, 0, 40, 30}, 16},
  };
  for (const auto& cover : covers) {
    DrawList list(40, 30);
    list.AddRect(nullptr, {5, 5, 9, 9}, kWhite);
    list.AddRect(cover.texture, {6, 6, 9, 9}, kWhite);
    list.SetClip(cover.clip);
    list.AddRect(cover.texture, cover.place, cover.colour);
    list.ClearClip();
    list.AddRect(nullptr, {7, 7, 9, 9}, kWhite);
    list.DropCovered();
    ASSERT_EQ(list.Vertices().size(), cover.left) << cover.what;
    size_t first = 0;
    for (const DrawList::Batch& batch : list.Batches()) {
      EXPECT_EQ(batch.first, first) << cover.what;
      first += batch.count;
    }
    EXPECT_EQ(first, cover.left) << cover.what;
    // The rectangle on top ends at 7 + 9 = 16 and the cover at 30, so this shows that the top one
    // is still there and still last.
    EXPECT_EQ(list.Vertices().back().position.y, 16) << cover.what;
  }
}

}  // namespace
}  // namespace engine
