/*
 * Builds the chips of the game's map from a text block and saves them as one texture with its
 * layout. Read works through the lines in order and draws onto chips that start out empty; colours
 * and contrast hold for the lines after them. Walls and banks are worked out point by point from
 * the distance to open ground and take the ground chip's colours as they are then, so that chip
 * must be drawn first. ShapeOf and kWallShapes tie a chip's number to its neighbours, and
 * SampleFloor uses both to show chips together.
 */
#include "TileSet.h"

#include "Painter.h"

namespace Figures {

namespace {

constexpr int kFine = 3, kFineChip = TileSet::kChip * kFine;
constexpr int kGround = 1, kWater = 5, kRock = 6;
constexpr float kFaceHeight = 42;

// The shapes of walls in the order of their numbers. A capital is a side at which the neighbour is
// open ground; a digit a corner at which only that is, as on a number pad.
constexpr std::string_view kWallShapes[] = {
    "",   "-",  "LRTB", "7913", "7",   "9",   "1",   "3",   "79",  "13",  "71",  "93",
    "73", "91", "791",  "713",  "913", "793", "7R",  "7B",  "9L",  "9B",  "1T",  "1R",
    "3T", "3L", "7RB",  "1RT",  "3LT", "9LB", "79B", "71R", "13T", "93L", "T",   "L",
    "B",  "R",  "RT",   "LT",   "LB",  "RB",  "TB",  "LR",  "LRT", "LTB", "LRB", "RTB"};

// How far a point of a chip is from the open ground around it. Outer corners are rounded.
float FromOpen(std::string_view shape, float x, float y, float round) {
  constexpr float kEdge = TileSet::kChip;
  const auto has = [&](char letter) { return shape.find(letter) != shape.npos; };
  const auto side = [&](char letter, float distance) { return has(letter) ? distance : 1e3f; };
  const auto corner = [&](char digit, float dx, float dy) {
    // Points below the chip are asked about too; there dy is held at 0, as if the open corner went
    // on southwards.
    return has(digit) ? Length(dx, std::max(dy, 0.f)) : 1e3f;
  };
  const float across = std::min(side('L', x), side('R', kEdge - x));
  const float along = std::min(side('T', y), side('B', kEdge - y));
  // Only where two open sides meet is the corner rounded: with a round of 20 its very tip gets 20
  // - 28.3 = -8.3 and so counts as open. A side that is not open is 1000 away and drops out.
  const float sides = std::max(across, along) < round
                          ? round - Length(round - across, round - along)
                          : std::min(across, along);
  return std::min({sides, corner('7', x, y), corner('9', kEdge - x, y), corner('1', x, kEdge - y),
                   corner('3', kEdge - x, kEdge - y)});
}

// The deeper in the rock, the darker: so the eye finds the rooms.
Vec Deepened(Vec colour, float depth) {
  // Below a depth of 15 nothing darkens; then each 7 units add a sixth, until the full share is
  // reached at 50.
  const float share = std::clamp(std::floor((depth - 8) / 7) / 6, 0.f, 1.f);
  return Mix(colour, colour * Vec{0.3f, 0.29f, 0.36f} + Vec{0.045f, 0.035f, 0.085f}, share);
}

// A chip's worth of shapes with its eight neighbours, so that it fits to itself.
std::vector<Shape> Repeated(const std::vector<Shape>& shapes) {
  std::vector<Shape> all;
  for (const bool paints : {false, true}) {
    for (int copy = 0; copy < 9; ++copy) {
      const Vec by = Vec{copy % 3 - 1.f, copy / 3 - 1.f, 0} * TileSet::kChip;
      for (Shape shape : shapes) {
        if ((shape.role == Shape::Role::Paint) != paints) continue;
        shape.place = Transform::Move(by) * shape.place;
        // Each copy needs lumps of its own, or copies would count as one lump: lump 2 becomes 18
        // to 26. Paint starts at 18, the first of them, and so reaches all nine.
        shape.lump = shape.lump * 9 + (paints ? 0 : copy);
        all.push_back(shape);
      }
    }
  }
  return all;
}

// With a rim, for the shadows and outlines that reach in from the neighbours.
Camera FromAbove(float contrast) {
  Camera camera{TileSet::kChip + 20, TileSet::kChip + 20, 60, 60};
  camera.tilt = 0, camera.contrast = contrast, camera.fineness = kFine;
  return camera;
}

template <class Colour>
Picture Composed(Colour colour) {
  // Nine points for each pixel are averaged in the end, which smooths the edges.
  Picture fine(kFineChip, kFineChip);
  for (int y = 0; y < kFineChip; ++y) {
    for (int x = 0; x < kFineChip; ++x)
      fine.At(x, y) = colour((x + 0.5f) / kFine, (y + 0.5f) / kFine);
  }
  return fine.Shrunk(kFine);
}

}  // namespace

struct TileSet::Pattern {
  Picture picture;
  std::vector<float> heights;

  Vec Colour(float x, float y) const { return picture.At(x, y).colour; }
  // How far the pattern lies below z = 0 there, from 0 to 1 for ten units: edges follow its stones.
  float Hollow(float x, float y) const {
    // The heights still have the rim of 10 units that the picture has lost, and kFine samples a
    // unit, so 0 lands on sample 30.
    const auto sample = [](float at) { return static_cast<size_t>((at + 10) * kFine); };
    return std::clamp(-heights[sample(y) * (kChip + 20) * kFine + sample(x)] / 10, 0.f, 1.f);
  }
};

int TileSet::ShapeOf(bool (&open)[3][3]) {
  std::string letters;
  for (const auto& [letter, x, y] :
       {std::tuple{'L', 0, 1}, {'R', 2, 1}, {'T', 1, 0}, {'B', 1, 2}}) {
    if (open[y][x]) letters += letter;
  }
  for (const auto& [digit, x, y] : {std::tuple{'7', 0, 0}, {'9', 2, 0}, {'1', 0, 2}, {'3', 2, 2}}) {
    // A corner counts only if both sides next to it are closed, since an open side already
    // includes it.
    if (open[y][x] && !open[1][x] && !open[y][1]) letters += digit;
  }
  const auto fits = [&](std::string_view shape) {
    // The order of the letters does not matter: open on the left and at the upper right gives
    // "L9", which matches "9L", number 20.
    return std::ranges::is_permutation(shape, letters);
  };
  return static_cast<int>(std::ranges::find_if(kWallShapes, fits) - kWallShapes);
}

TileSet::TileSet(const Block& block, Library& library)
    : library_(library), name_(block.Name()), blank_(library) {
  atlas_.path = "resources/Map/MapChip/MapChipAtlas2";
  for (int chip = 1; chip <= kChips; ++chip) {
    // These chips exist from the start, chip 1 at index 0, so lines can fill them in any order.
    atlas_.sprites.push_back({{"chip" + std::to_string(chip)}, Picture(kChip, kChip)});
  }
  Read(block, 0);
}

void TileSet::Read(const Block& block, int depth) {
  for (const Line& line : block.lines) {
    Words words(line);
    if (words.Take("colours")) {
      blank_.SetColours(words);
    } else if (words.Take("contrast")) {
      contrast_ = words.Number();
    } else if (depth == 0 && words.Take("with")) {
      // Only the outermost block may pull in another list, so lists cannot call each other for
      // ever.
      Read(library_.Get("chips", words.Word(), line), depth + 1);
    } else if (words.Take("copy")) {
      const Picture from = ChipAt(words);
      while (!words.AtEnd()) ChipAt(words) = from;
    } else if (words.Take("lay")) {
      Picture& chip = ChipAt(words);
      chip.Draw(Paint(Repeated(ShapesOf(words)), FromAbove(contrast_)), -10, -10);
    } else if (words.Take("stand")) {
      Picture& chip = ChipAt(words);
      Camera camera{kChip, kChip, 50, 76};
      camera.tilt = 30, camera.contrast = contrast_;
      chip.Draw(Paint(ShapesOf(words), camera), 0, 0);
    } else if (words.Take("walls")) {
      ReadWalls(words);
    } else if (words.Take("banks")) {
      ReadBanks(words);
    }
    words.End();
  }
}

std::vector<Shape> TileSet::ShapesOf(Words& words) const {
  // A copy, so that the colours set so far apply and no shape stays behind for the next line.
  Model model = blank_;
  model.Use(words);
  return model.shapes;
}

TileSet::Pattern TileSet::PatternOf(const Block& piece) const {
  Model model = blank_;
  model.Add(piece);
  Pattern pattern;
  pattern.picture =
      Paint(Repeated(model.shapes), FromAbove(contrast_), &pattern.heights).Centred(kChip, kChip);
  return pattern;
}

// walls TOP FACE BULGE ROUND
void TileSet::ReadWalls(Words& words) {
  const Pattern top = PatternOf(library_.Get("piece", words.Word(), words.line));
  const Pattern face = PatternOf(library_.Get("piece", words.Word(), words.line));
  const float bulge = words.Number(), round = words.Number();
  const auto wall = [&](std::string_view shape, float x, float y) -> Vec {
    const float foot = FromOpen(shape, x, y, round);
    // The top stands 42 above the floor and is drawn that much higher, so y shows what lies over y
    // + 42. With open ground 30 below the point, foot is 30 but inTop is min(30, -12) - 4 = -16:
    // the top has ended and the face shows.
    const float inTop = std::min(foot, FromOpen(shape, x, y + kFaceHeight, round)) - 4;
    // Hollows in the pattern pull the edge inwards, by up to `bulge`.
    const float rim = inTop - bulge * top.Hollow(x, y);
    if (rim > 3) return Deepened(top.Colour(x, y), inTop);
    if (rim > 0) return Mix(top.Colour(x, y), {1, 1, 0.85f}, 0.2f);
    if (rim > -2) return OutlineOf(top.Colour(x, y));
    // Only what looks south has a face.
    const bool hasFace = FromOpen(shape, x, y + kFaceHeight, round) < foot - 0.01f;
    const float inFace =
        hasFace ? FromOpen(shape, x, y + 3, round) - 4 - bulge * face.Hollow(x, y) / 2 : -9;
    // The strip of the face just under the top lies in its shade.
    if (inFace > 0) return rim > -9 ? ShadeOf(face.Colour(x, y)) : face.Colour(x, y);
    if (inFace > -2) return OutlineOf(face.Colour(x, y));
    const Vec ground = Chip(kGround).At(x, y).colour;
    // Around the foot of the wall the ground darkens, fully from 5 units in.
    return foot > 0 ? Mix(ground, ShadeOf(ground) * 0.8f, std::min(foot / 5, 1.f)) : ground;
  };
  // Number 0, with no open ground around it, goes to the rock chip. Number 1, "-", matches no set
  // of neighbours and is passed over.
  for (int shape = 0; shape <= kChips - kWalls; ++shape) {
    if (shape == 1) continue;
    atlas_.sprites[(shape == 0 ? kRock : kWalls + shape) - 1].picture =
        Composed([&](float x, float y) {
          return Pixel{wall(kWallShapes[shape], x, y), 1};
        });
  }
}

// banks WAVINESS ROUND
void TileSet::ReadBanks(Words& words) {
  const float waviness = words.Number(), round = words.Number();
  const auto bank = [&](std::string_view shape, float x, float y) -> Pixel {
    const auto inWater = [&](float down) {
      // Both waves repeat every 360 / 7.2 = 50 units, so banks run on from chip to chip if the
      // chip's size is a multiple of that.
      const float wave = std::sin(Radians(x * 7.2f)) + std::sin(Radians(down * 7.2f + 60));
      return FromOpen(shape, x, down, round) - 6 - waviness * wave;
    };
    const Vec ground = Chip(kGround).At(x, y).colour;
    // Looking 9 units up finds the land whose side shows above the water. Under an open top, with
    // no waves, y = 10 gives 4 here and -5 there, which is the side of the bank.
    const float here = inWater(y), below = std::min(here, inWater(y - 9));
    if (here < -4) return {ground, 1};
    if (here < -1.5f) return {Mix(ground, {1, 1, 0.85f}, 0.18f), 1};
    if (here < 0) return {Mix(ground, OutlineOf(ground), 0.8f), 1};
    if (below < 0) return {ShadeOf(ground) * 0.75f, 1};
    const float foam = below < 2.5f ? 0.6f : below < 10 ? 0.16f : 0;
    // Foam is thin or absent, so that a water chip drawn beneath shows through.
    return {Vec{0.85f, 1, 1} * foam, foam};
  };
  // Starts at 2, since water with no land around it needs no bank.
  for (int shape = 2; shape <= kChips - kWalls; ++shape) {
    atlas_.sprites[kBanks + shape - 1].picture =
        Composed([&](float x, float y) { return bank(kWallShapes[shape], x, y); });
  }
}

std::vector<std::string> TileSet::Save() const {
  const std::string texture = "bundles/" + name_ + "/" + name_ + "RGBA.png",
                    list = atlas_.path + ".layout";
  std::vector<Atlas::Place> places;
  atlas_.Packed(1280, places).Save(texture, 256);
  SaveText(list, atlas_.List(places, false));
  return {texture, list};
}

Picture TileSet::SampleFloor() const {
  // Letters are the chips of kProps, on the ground.
  static constexpr std::string_view kRows[] = {
      "XXXXXXXXXXXXXX", "XXXXXXXXXXXXXX", "X.......XXXXXX", "X.~~~.X.XXabXX", "X.~~..........",
      "X.~...c.XX.XXX", "X..de.f.XX.XXX", "Xgh..ij..X..kX", "XXXXlXXX.X..XX", "XXXX.XXXXXXXXX"};
  static constexpr int kProps[] = {40, 41, 43, 8, 9, 23, 21, 22, 42, 7, 33, 31};
  const int width = kRows[0].size(), height = std::size(kRows);
  const auto at = [&](int x, int y) {
    // Beyond the map its edge goes on, so the outer walls do not count as open there.
    return kRows[std::clamp(y, 0, height - 1)][std::clamp(x, 0, width - 1)];
  };
  Picture floor(width * kChip, height * kChip);
  for (int i = 0; i < width * height; ++i) {
    const int x = i % width, y = i / width;
    const char cell = at(x, y);
    bool open[3][3];
    for (int k = 0; k < 9; ++k) {
      const char next = at(x + k % 3 - 1, y + k / 3 - 1);
      // Rock is open to everything else, but water is not open to rock, so no bank is drawn along
      // a wall.
      open[k / 3][k % 3] = next != cell && (cell == 'X' || next != 'X');
    }
    const auto draw = [&](int chip) { floor.Draw(Chip(chip), x * kChip, y * kChip); };
    // The remainder runs from 0 to 6, so chip 1 takes four of the seven cases and chips 2 to 4
    // take one each.
    draw(cell == 'X' ? kRock : cell == '~' ? kWater : std::max(1, (x * 5 + y * y * 3) % 7 - 2));
    if (cell >= 'a' && cell <= 'l') draw(kProps[cell - 'a']);
    if ((cell == 'X' || cell == '~') && ShapeOf(open) > 0)
      draw((cell == 'X' ? kWalls : kBanks) + ShapeOf(open));
  }
  return floor;
}

}  // namespace Figures
