/*
 * Decides which pictures a block of text gets and gathers them into atlases. MakeAtlases chooses a
 * maker by the kind of block; the maker builds a Model, lets Posed move its shapes, and orders
 * pictures from an Easels, which adds the sprite at once but paints it in PaintAll. So whatever an
 * order refers to must live until PaintAll, and pixels can be read only after it. Frames for play
 * share one scale and keep their middle, while stills are usually fitted to their size.
 */
#include "Studio.h"

#include <cstdio>
#include <iterator>
#include <utility>

#include "Easels.h"
#include "Painter.h"
#include "Pose.h"

namespace Figures {

namespace {

// The game holds a figure's sprite by its middle, 40 above the middle of its cell.
constexpr int kFeetBelowMiddle = 54;
constexpr float kScaleOfPlay = 1.13f;
constexpr int kWidestFrame = 260;  // for each 1 of a monster's size
// Menus show the hero 216 wide and his armaments 300: both one and a half times as large.
constexpr int kHeroFrame = 144, kArmamentFrame = 200;
constexpr int kIcon = 104, kPortrait = 320;
constexpr int kFigureColours = 80;

struct Direction {
  std::string_view code;
  float turn;
};
// From the side a figure still shows a little of its face.
constexpr Direction kDirections[] = {{"BC", 0},   {"BL", -40}, {"ML", -75}, {"TL", -135},
                                     {"TC", 180}, {"TR", 135}, {"MR", 75},  {"BR", 40}};

std::string Bundle(const char* kind, int number) {
  char name[64];
  std::snprintf(name, sizeof name, "%s%04dAtlas", kind, number);
  return std::string("bundles/") + name + "/" + name;
}

void AddGroundShadow(Picture& frame, const Camera& camera, float radius) {
  // The shadow is a circle seen at a slant, 2.4 times as wide as it is high, with a paler rim. A
  // radius of 0 leaves no row to draw, so worn armaments cast none.
  for (int y = std::max(0.f, camera.y - radius);
       y < std::min<float>(frame.height, camera.y + radius); ++y) {
    for (int x = 0; x < frame.width; ++x) {
      const float out = Length(x + 0.5f - camera.x, (y + 0.5f - camera.y) * 2.4f) - radius;
      Pixel& pixel = frame.At(x, y);
      const float opacity = (out < -1 ? 0.3f : out < 0.5f ? 0.15f : 0) * (1 - pixel.opacity);
      pixel = {pixel.colour + Vec{0.1f, 0.04f, 0.16f} * opacity, pixel.opacity + opacity};
    }
  }
}

struct Framing {
  int size;
  float shadow;
  bool trims = false;  // to what is drawn, around the same middle
};

Picture Frame(const std::vector<Shape>& shapes, float turn, Framing framing) {
  const float half = framing.size / 2.f;
  Camera camera{framing.size, framing.size, half, half + kFeetBelowMiddle};
  camera.turn = turn, camera.scale = kScaleOfPlay;
  Picture frame = Paint(shapes, camera);
  AddGroundShadow(frame, camera, framing.shadow * kScaleOfPlay);
  if (!framing.trims) return frame;
  const Box box = frame.Covered().Grown(1);
  // The picture may shrink but its middle must not shift, so the longer reach counts on both
  // sides: with the middle at 130 and a box from 100 to 150, the width becomes 2 * 30 = 60.
  const Vec middle{half, half, 0}, reach = Max({}, Max(middle - box.low, box.high - middle));
  return frame.Centred(2 * reach.x, 2 * reach.y);
}

// Each line of the list is NAME POSE DIRECTION...; a star in the name stands for the direction.
void AddFrames(Atlas& atlas, Easels& easels, const Model& model, const Block& list,
               Library& library, Framing framing) {
  // The sprite of each pose and direction; asking for the same one again just adds a name to it.
  std::map<std::pair<std::string, std::string>, size_t> taken;
  for (const Line& line : list.lines) {
    Words words(line);
    const std::string &pattern = words.Word(), &pose = words.Word();
    const std::vector<Shape> shapes = Posed(model, pose, library, line);
    while (!words.AtEnd()) {
      const std::string& code = words.Word();
      const auto direction = std::ranges::find(kDirections, code, &Direction::code);
      if (direction == std::end(kDirections)) line.Fail("there is no direction " + code);
      const auto [sprite, isNew] = taken.try_emplace({pose, code}, atlas.sprites.size());
      if (isNew) {
        // Copies, since `shapes` is gone by the time this is painted.
        easels.Order(atlas, {}, [=] { return Frame(shapes, direction->turn, framing); });
      }
      std::string name = pattern;
      // With BL, "walk*" becomes "walkBL"; without a star all directions of the line share one
      // name.
      if (const size_t star = name.find('*'); star != name.npos) name.replace(star, 1, code);
      atlas.sprites[sprite->second].names.push_back(name);
    }
  }
}

// All frames keep one size and their middle, since the game changes them without looking.
void EqualiseFrames(Atlas& atlas, int most, const Line& heading) {
  int width = 0, height = 0;
  for (const Atlas::Sprite& sprite : atlas.sprites) {
    width = std::max(width, sprite.picture.width);
    height = std::max(height, sprite.picture.height);
  }
  // The trimmed box has a margin of 1, so a figure that touches the edge of a 260 frame comes out
  // at 262 and fails.
  if (std::max(width, height) > most) heading.Fail("this figure is too large for its frames");
  Easels easels;
  // Emptied first, because the orders below fill the same atlas anew.
  const std::vector<Atlas::Sprite> trimmed = std::exchange(atlas.sprites, {});
  for (const Atlas::Sprite& sprite : trimmed) {
    // These orders refer to `trimmed` and to both sizes, so they must be painted before this
    // function ends.
    easels.Order(atlas, sprite.names, [&] { return sprite.picture.Centred(width, height); });
  }
  easels.PaintAll();
}

Camera StillCamera(int width, int height) {
  Camera camera{width, height};
  // Pictures narrower than a portrait get the higher fineness. The line grows with the shorter
  // side: 1.8 for an icon, 3.1 for a portrait.
  camera.turn = -25, camera.tilt = 12, camera.fineness = width < kPortrait ? 4 : 2;
  camera.line = 1.2f + std::min(width, height) / 170.f;
  return camera;
}

Picture Still(const std::vector<Shape>& shapes, Camera camera) {
  camera.Fit(shapes, 2);
  return Paint(shapes, camera);
}

Model ModelOf(const Block& block, Library& library) {
  Model model(library);
  model.Add(block);
  if (model.shapes.empty()) block.heading.Fail("there is nothing to see");
  return model;
}

// monster NUMBER [size FACTOR]
Atlas MakeMonster(const Block& block, Library& library, bool asSample) {
  Words heading(block.heading, 1);
  Atlas atlas{Bundle("Enemy", heading.Count(99999)), {}, kFigureColours};
  const float size = heading.Take("size") ? heading.Number() : 1;
  heading.End();
  if (size < 0.2f || size > 3) block.heading.Fail("a monster's size is between 0.2 and 3");
  Model model = ModelOf(block, library);
  for (Shape& shape : model.shapes)
    shape.place = Transform::Scale({size, size, size}) * shape.place;
  // Pivots grow with the shapes, or limbs would turn about points of the unscaled body.
  for (auto& [part, pivot] : model.pivots) pivot = pivot * size;

  const Block& frames = library.Get("frames", asSample ? "sample" : "monster", block.heading);
  const std::vector<Shape> shapes = Posed(model, "", library, block.heading);
  Easels easels;
  // Stills wait in an atlas of their own, since EqualiseFrames brings all sprites of its atlas to
  // one size.
  Atlas stills;
  const auto orderStill = [&](const char* name, int side) {
    easels.Order(stills, {name}, [=] { return Still(shapes, StillCamera(side, side)); });
  };
  if (!asSample) orderStill("icon", kIcon);
  orderStill("portrait", asSample ? kPortrait / 2 : kPortrait);
  // Halved, cut and doubled so that it stays even and centring shifts by whole pixels. Size 1
  // gives 260 and size 2 gives 520; sizes below 0.9 count as 0.9.
  const int widest = 2 * static_cast<int>(kWidestFrame / 2 * std::max(size, 0.9f));
  AddFrames(atlas, easels, model, frames, library, {widest, 27 * size, true});
  easels.PaintAll();
  EqualiseFrames(atlas, widest, block.heading);
  std::ranges::move(stills.sprites, std::back_inserter(atlas.sprites));
  return atlas;
}

// armament NUMBER [MARK]: on that mark of the hero it is worn.
std::vector<Atlas> MakeArmament(const Block& block, Library& library) {
  Words heading(block.heading, 1);
  const int number = heading.Count(99999);
  const std::string mark = heading.AtEnd() ? "" : heading.Word();
  heading.End();
  std::vector<Shape> shapes = ModelOf(block, library).shapes;
  if (mark == "hand") {
    // Only the large still is tilted; the worn armament is read from the block again below.
    for (Shape& shape : shapes) shape.place = Transform::Turn({0, 0, -42}) * shape.place;
  }
  const Picture large = Still(shapes, StillCamera(kPortrait, kPortrait));
  std::vector<Atlas> atlases{{Bundle("ArmLarge", number), {{{"armlarge"}, large}}, kFigureColours}};
  if (mark.empty()) return atlases;

  Model hero = ModelOf(library.Get("piece", "hero", block.heading), library);
  // This must come before the armament is added: the hero then covers it where he is in front, but
  // is not drawn himself.
  for (Shape& shape : hero.shapes) shape.onlyHides = true;
  hero.Add(block, mark);
  // Nothing may join `atlases` after this, as `worn` refers into it.
  Atlas& worn = atlases.emplace_back(Atlas{Bundle("ArmAnimation", number), {}, kFigureColours / 2});
  Easels easels;
  AddFrames(worn, easels, hero, library.Get("frames", "armament", block.heading), library,
            {kArmamentFrame, 0});
  easels.PaintAll();
  return atlases;
}

// The lines of a block "atlas". Those that set the camera hold for the pictures after them.
class AtlasReader {
 public:
  AtlasReader(const Block& block, Library& library) : library_(library) {
    atlas.path = block.Name();
    for (const Line& line : block.lines) {
      Words words(line);
      Read(words);
      // Read leaves a word that it does not know, and End then turns the line down.
      words.End();
    }
    if (atlas.sprites.empty()) block.heading.Fail("this atlas has no picture");
    easels_.PaintAll();
  }

  Atlas atlas;

 private:
  void Read(Words& words) {
    if (words.Take("camera")) return ReadCamera(words);
    if (words.Take("picture")) return AddPicture(words);
    if (words.Take("pose")) return void(pose_ = words.Word());
    if (words.Take("frames")) {
      const Block& list = library_.Get("frames", words.Word(), words.line);
      Model model(library_);
      model.Use(words);
      return AddFrames(atlas, easels_, model, list, library_, {kHeroFrame, 24});
    }
    // The words below act on the last picture; with none yet, the line is treated like one with an
    // unknown word.
    if (atlas.sprites.empty()) words.End();
    if (words.Take("also")) {
      while (!words.AtEnd()) atlas.sprites.back().names.push_back(words.Word());
    } else if (words.Take("white")) {
      // The last picture may only be ordered so far, and its pixels are needed now.
      easels_.PaintAll();
      Picture white = atlas.sprites.back().picture;
      for (int i = 0; i < white.width * white.height; ++i) {
        Pixel& pixel = white.At(i % white.width, i / white.width);
        // White has to be multiplied by opacity like any other stored colour.
        pixel.colour = Vec{1, 1, 1} * pixel.opacity;
      }
      atlas.sprites.push_back({{words.Word()}, white});
    }
  }

  void ReadCamera(Words& words) {
    const int width = words.Count(2048), height = words.Count(2048);
    camera_ = StillCamera(width, height);
    fits_ = true;
    while (!words.AtEnd()) {
      if (words.Take("view")) {
        camera_.turn = words.Number(), camera_.tilt = words.Number();
      } else if (words.Take("origin")) {
        camera_.x = words.Number(), camera_.y = words.Number();
        // Fitting the camera to the shapes would override an origin given by hand.
        fits_ = false;
      } else if (words.Take("scale")) {
        camera_.scale = words.Number();
      } else if (words.Take("line")) {
        camera_.line = words.Number();
      } else {
        words.End();
      }
    }
  }

  void AddPicture(Words& words) {
    const std::string& name = words.Word();
    Model model(library_);
    model.Use(words);
    const std::vector<Shape> shapes = Posed(model, pose_, library_, words.line);
    if (shapes.empty()) words.line.Fail("there is nothing to see");
    // The camera and its fitting are copied, because later lines may change them before this is
    // painted.
    easels_.Order(atlas, {name}, [shapes, camera = camera_, fits = fits_] {
      return fits ? Still(shapes, camera) : Paint(shapes, camera);
    });
  }

  Library& library_;
  Easels easels_;
  Camera camera_ = StillCamera(kIcon, kIcon);
  bool fits_ = true;
  std::string pose_;
};

}  // namespace

std::vector<Atlas> MakeAtlases(const Block& block, Library& library, bool asSample) {
  if (block.Kind() == "monster") return {MakeMonster(block, library, asSample)};
  if (block.Kind() == "armament") return MakeArmament(block, library);
  if (block.Kind() == "atlas") return {AtlasReader(block, library).atlas};
  return {};
}

}  // namespace Figures
