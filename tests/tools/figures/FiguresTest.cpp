/*
 * Feeds short figure texts to the library, makes atlases of them and looks at a few pixels of the
 * sprites. Make turns a text into atlases, and Seen turns a row of pixels into letters, so that a
 * whole drawing is compared as a string such as "r...r". The other tests check the messages for
 * mistakes and the numbers of wall shapes.
 */
#include <gmock/gmock.h>

#include "masterdata/packing/MapChipTableData.h"
#include "tools/figures/Studio.h"
#include "tools/figures/TileSet.h"

namespace Figures {
namespace {

using testing::ElementsAre;

// The origin lies in the middle of a 40 by 40 picture and a unit is as long as a pixel, so an x in
// a figure can be compared directly with an x given to Seen.
constexpr const char* kTrueToScale = "atlas a\n  camera 40 40 view 0 0 origin 20 20 line 0\n";

// Uses the first block of the text alone, so a test must begin with the heading it wants drawn;
// the blocks after it are found through the library.
std::vector<Atlas> Make(const std::string& text) {
  Library library;
  library.Add("it", text);
  return MakeAtlases(*library.BlocksOf("it").front(), library);
}

// The first letter of the strongest colour at each of these x on the middle row; a dot for none.
std::string Seen(const Picture& picture, std::initializer_list<int> xs, int y = 0) {
  std::string letters;
  for (int x : xs) {
    // Rows are counted from the top, so a positive y is subtracted to go up.
    const auto [c, opacity] = picture.At(picture.width / 2 + x, picture.height / 2 - y);
    letters += opacity < 0.5f ? '.' : c.x > c.y && c.x > c.z ? 'r' : c.y > c.z ? 'g' : 'b';
  }
  return letters;
}

TEST(FiguresTest, DrawsWhatTheLinesSay) {
  // Two examples: "both" mirrors the ball at 16 to -16, which gives "r...r". The painting box
  // reaches from 4 to 20, but paint colours only what is there, so 8 turns blue and 16 stays
  // empty.
  const std::pair<const char*, const char*> cases[] = {
      {"ball 0 0 0 5 FF0000", "..r.."},
      {"ball 16 0 0 3 FF0000 both", "r...r"},
      {"ball -8 0 0 3 FF0000 row 3 8 0 0", ".rrr."},
      {"limb 0 0 0 2 0 9 0 2 FF0000 turn 0 0 90", ".rr.."},
      {"box 0 0 0 18 4 4 FF0000\n  ball 0 0 9 3 00FF00\n  ball 8 0 -9 3 0000FF", "rrgrr"},
      {"box 0 0 0 18 4 4 FF0000\n  ball 8 0 0 3 9 9 FF0000 cut", "rrr.r"},
      {"box 0 0 0 11 4 4 FF0000\n  box 12 0 0 8 9 9 0000FF paint", ".rrb."},
      {"colours skin=00FF00\n  use dot at 8 0 0\n  use dot at -8 0 0 skin=0000FF", ".b.g."},
      {"mark top at 16 0 0\n  use dot on top at -8 0 0 skin=FF0000", "...r."},
      {"ball 0 0 0 3 FF0000 when glad\n  ball 8 0 0 3 FF0000 unless glad", "...r."},
      // The stripe of a piece leaves its neighbours alone.
      {"ball -8 0 0 3 FF0000\n  use striped", ".rb.."},
  };
  for (const auto& [lines, expected] : cases) {
    const auto made = Make(std::string(kTrueToScale) + "  picture p it\npiece it\n  " + lines +
                           "\npiece dot\n  ball 0 0 0 3 skin\n"
                           "piece striped\n  ball 0 0 0 3 00FF00\n  box 0 0 0 20 0000FF paint\n");
    EXPECT_EQ(Seen(made[0].sprites[0].picture, {-16, -8, 0, 8, 16}), expected) << lines;
  }
}

TEST(FiguresTest, MirrorsAPoseForTheRightOfAPair) {
  const auto made = Make(std::string(kTrueToScale) +
                         "  pose up\n  picture p it\n  pose wave\n  picture q it\n"
                         "piece it\n  part arm 4 0 0\n  ball 4 -12 0 3 FF0000 both\n"
                         "pose up\n  arm turn 0 0 90\npose wave\n  right-arm turn 0 0 90\n");
  // The arm turns about x 4: its ball hangs 12 below, and a quarter turn takes it to 4 + 12 = 16.
  // The mirrored arm lands at -16. With right-arm alone turned, the other ball stays below the
  // middle row.
  EXPECT_EQ(Seen(made[0].sprites[0].picture, {-16, 16}), "rr");
  EXPECT_EQ(Seen(made[0].sprites[1].picture, {-16, 16}), "r.");
}

TEST(FiguresTest, GivesAllFramesOfAMonsterOneSizeAndSharesEqualOnes) {
  const Atlas atlas = Make(
      "monster 12 size 0.5\n  ball 0 9 30 6 FF0000\npose rest\n"
      "frames monster\n  move_*_1 rest BC ML\n  damage rest ML\n")[0];
  EXPECT_EQ(atlas.path, "bundles/Enemy0012Atlas/Enemy0012Atlas");
  // The star stands for the direction. The damage frame looks the same as the move to ML, so one
  // sprite carries both names.
  EXPECT_THAT(atlas.sprites[1].names, ElementsAre("move_ML_1", "damage"));
  const Picture &front = atlas.sprites[0].picture, &left = atlas.sprites[1].picture;
  EXPECT_EQ(front.width, left.width);
  EXPECT_EQ(front.height, left.height);
  // The ball sits 30 in front, so from the side it shows at about half of that, 15, left of the
  // middle.
  EXPECT_EQ(Seen(left, {-16, 16}, -51), "r.");
}

TEST(FiguresTest, LeavesOutOfAnOverlayWhatTheHeroHides) {
  const Atlas worn = Make(
      "armament 3 offhand\n  ball 0 0 0 5 FF0000\npose rest\n"
      "piece hero\n  ball 0 0 0 14 00FF00\n  mark offhand at 0 0 18\n"
      "frames armament\n  move_*_1 rest BC TC\n")[1];
  // From the front the armament is seen at 0, while the hero's own ball, which would cover -10, is
  // not drawn. From behind the hero hides the armament, so nothing is left.
  EXPECT_EQ(Seen(worn.sprites[0].picture, {-10, 0}, -61), ".r");
  EXPECT_EQ(Seen(worn.sprites[1].picture, {-10, 0}, -47), "..");
}

TEST(FiguresTest, NamesTheLineOfAMistake) {
  const std::pair<const char*, const char*> cases[] = {
      {"  bowl 0 0 0 5 FF0000", "it:2: no line begins with \"bowl\""},
      {"  ball 0 0 0 FF0000", "it:2: a ball is X Y Z R, or X Y Z RX RY RZ"},
      {"  ball 0 0 0 0 FF0000", "it:2: a radius must be above 0"},
      {"\n  ball 0 0 0 5 mauve", "it:3: there is no colour mauve"},
      {"  ball 0 0 0 5 FF0000 at 1 2", "it:2: something is missing at the end of this line"},
      {"  ball 0 0 0 5 FF0000 shinny", "it:2: \"shinny\" means nothing here"},
      {"  ball 0 0 0 5 FF0000 cut", "it:2: there is no shape before this one"},
      {"  use hat", "it:2: there is no piece hat"},
      {"  use hat on head\npiece hat", "it:2: this figure has no mark head"},
      {"  use hat\npiece hat\n  use hat", "it:4: hat uses itself"},
      {"ball 0 0 0 5 FF0000", "it:2: this is no heading"},
      {"monster 1", "it:2: 1 is there already"},
      {"  ball 0 0 0 5 FF0000\nframes monster\n  move rest BC", "it:4: there is no pose rest"},
  };
  for (const auto& [lines, expected] : cases) {
    EXPECT_THAT([lines = lines] { Make(std::string("monster 1\n") + lines); },
                testing::ThrowsMessage<Mistake>(testing::StartsWith(expected)));
  }
}

TEST(FiguresTest, NumbersTheShapesOfWallsAsTheGameDoes) {
  typedef RogueLib::MAP::Generator::MapChipTableData Table;
  std::vector<int> others;
  // Goes through the 256 ways in which eight neighbours can be open or not.
  for (int key = 0; key < 256; ++key) {
    bool open[3][3] = {};
    for (int i = 0; i < 8; ++i) {
      // The first neighbour is the highest bit: key 0x4C opens neighbours 1, 4 and 5. Adding 1
      // moves offsets of -1 to 1 into the array's 0 to 2.
      open[Table::AreaDiff[i][1] + 1][Table::AreaDiff[i][0] + 1] = key >> (7 - i) & 1;
    }
    if (TileSet::ShapeOf(open) != static_cast<int>(Table::ChipTable[key])) others.push_back(key);
  }
  // Where the game's table takes a shape that is only near.
  EXPECT_THAT(others, ElementsAre(0x4C, 0x6E, 0xA6, 0xCC, 0xEE));
}

}  // namespace
}  // namespace Figures
