/*
 * Turns the lines of blocks into a flat list of placed shapes. A Setting carries place, part,
 * side, colours and moods down by value through AddLines and UsePiece, which call each other for
 * nested pieces, so a piece can't change the setting of its user. Marks, pivots, shapes and the
 * count of lumps belong to the whole model and grow as lines are read. The order of lines
 * therefore matters: a mark must be set before it is used, and melting, cutting or painting refers
 * to shapes already added.
 */
#include "Model.h"

#include <cstdint>

namespace Figures {

namespace {

constexpr int kDeepestUse = 16;
constexpr int kMostCopies = 200;

// Within half a unit of the middle counts as no side: 0.3 gives 0, and -12 gives -1.
int SideOf(Vec p) { return p.x > 0.5f ? 1 : p.x < -0.5f ? -1 : 0; }

// From -1 to 1, and the same on every machine.
float Chance(uint32_t& state) {
  state = state * 747796405u + 2891336453u;
  const uint32_t mixed = ((state >> ((state >> 28) + 4)) ^ state) * 277803737u;
  // The low 16 bits run from 0 to 65535: 0 gives -1, 32768 gives 0, and 65535 just less than 1.
  return static_cast<float>((mixed >> 22 ^ mixed) & 0xffff) / 0x8000 - 1;
}

bool ReadMood(Words& words, std::vector<std::string>& when, std::vector<std::string>& unless) {
  std::vector<std::string>* list = words.Take("when")     ? &when
                                   : words.Take("unless") ? &unless
                                                          : nullptr;
  if (list) list->push_back(words.Word());
  return list;
}

void ReadLook(Words& words, Shape& look) {
  if (words.Take("flat")) {
    look.finish = Shape::Finish::Flat;
  } else if (words.Take("shiny")) {
    look.finish = Shape::Finish::Shiny;
  } else if (words.Take("paint")) {
    look.role = Shape::Role::Paint;
  } else if (words.Take("cut")) {
    look.role = Shape::Role::Cut;
  } else if (words.Take("melt")) {
    look.melt = words.Number();
  } else if (words.Take("round")) {
    look.round = words.Number();
  } else if (words.Take("facets")) {
    look.facets = std::max(words.Count(32), 3);
  } else if (!ReadMood(words, look.when, look.unless)) {
    words.End();
  }
}

}  // namespace

// Where a shape or a piece goes, and how often.
struct Model::Placement {
  Transform move, turn, scale;
  // One copy that changes nothing, so a line without options for copies still places its shape
  // once.
  std::vector<Transform> copies{{}};

  // Reads one option, if one of these comes next.
  bool Read(Words& words) {
    if (words.Take("at")) {
      move = Transform::Move(words.Triple());
    } else if (words.Take("turn")) {
      turn = Transform::Turn(words.Triple());
    } else if (words.Take("size")) {
      std::vector<float> n = words.Numbers();
      if (n.size() == 1) n = {n[0], n[0], n[0]};
      // The count is tested first, so that n[2] exists. A factor of 0 would flatten the shape and
      // leave its transform without an inverse.
      if (n.size() != 3 || n[0] * n[1] * n[2] == 0)
        words.line.Fail("a size is one factor or three, none 0");
      scale = Transform::Scale({n[0], n[1], n[2]});
    } else {
      return ReadCopies(words);
    }
    return true;
  }

  bool ReadCopies(Words& words) {
    if (words.Take("both")) {
      Repeat(2, [](float i) { return Transform::Scale({1 - 2 * i, 1, 1}); });
    } else if (words.Take("around")) {
      const int count = words.Count(kMostCopies);
      Repeat(count, [&](float i) { return Transform::Turn({0, 360 * i / count, 0}); });
    } else if (words.Take("fan")) {
      const int count = words.Count(kMostCopies);
      const float step = words.Number();
      Repeat(count, [&](float i) {
        // Spread evenly to both sides: 3 copies with a step of 10 turn by -10, 0 and 10 degrees, 2
        // copies by -5 and 5.
        return Transform::Turn({0, 0, step * (i - (count - 1) / 2.f)});
      });
    } else if (words.Take("row")) {
      const int count = words.Count(kMostCopies);
      const Vec step = words.Triple();
      Repeat(count, [&](float i) { return Transform::Move(step * i); });
    } else if (words.Take("scatter")) {
      const int count = words.Count(kMostCopies);
      uint32_t state = words.Count(9999);
      const Vec reach = words.Triple();
      Repeat(count, [&](float) {
        return Transform::Move(reach * Vec{Chance(state), Chance(state), Chance(state)});
      });
    } else {
      return false;
    }
    return true;
  }

  // Puts each step around all copies made so far, so options multiply and their order matters:
  // "both" and then a row of 3 gives 6 copies, the mirrored pair moved along as one.
  template <class Step>
  void Repeat(int count, Step step) {
    std::vector<Transform> more;
    for (int i = 0; i < count; ++i) {
      const Transform next = step(static_cast<float>(i));
      for (const Transform& copy : copies) more.push_back(next * copy);
    }
    copies = more;
  }
};

void Model::Add(const Block& block, const std::string& mark) {
  Setting setting = top_;
  if (!mark.empty()) MoveToMark(mark, block.heading, setting);
  AddLines(block, setting);
}

void Model::Use(Words& words) { UsePiece(words, top_); }

void Model::SetColours(Words& words) {
  while (!words.AtEnd()) SetColour(words.Word(), words.line, top_.colours);
}

void Model::AddLines(const Block& block, Setting setting) {
  // The number that the next lump will get, by which JoinLumps tells this piece's own lumps from
  // older ones.
  setting.firstLump = lumps_ + 1;
  for (const Line& line : block.lines) {
    Words words(line);
    const std::string& verb = words.Word();
    if (verb == "use") {
      UsePiece(words, setting);
    } else if (verb == "colours") {
      while (!words.AtEnd()) SetColour(words.Word(), line, setting.colours);
    } else if (verb == "part") {
      SetPart(words, setting);
    } else if (verb == "mark") {
      SetMark(words, setting);
    } else if (verb == "on") {
      MoveToMark(words.Word(), line, setting);
    } else if (verb == "gait") {
      gait = words.Word();
      library_->Get("pose", gait + "-step1", line);
    } else if (std::vector<Shape> joints = Shape::Read(verb, words); !joints.empty()) {
      AddShapes(std::move(joints), words, setting);
    } else {
      line.Fail("no line begins with \"" + verb + "\"");
    }
    words.End();
  }
}

void Model::AddShapes(std::vector<Shape> joints, Words& words, const Setting& setting) {
  Shape look = joints.front();
  look.colour = Colour(words.Word(), words.line, setting.colours);
  look.part = setting.part, look.when = setting.when, look.unless = setting.unless;
  Placement placement;
  while (!words.AtEnd()) {
    if (!placement.Read(words)) ReadLook(words, look);
  }
  // A shape turns and grows about the first point that its line names.
  const Vec start = joints.front().place.origin;
  // Read from the right: size comes before turn, so it stretches along the shape's own axes, in
  // whatever order the line has the two options.
  const Transform own = placement.move * Transform::Move(start) * placement.turn * placement.scale *
                        Transform::Move(start * -1);
  const bool beginsLumps = look.role == Shape::Role::Solid && look.melt == 0;
  if (beginsLumps) firstLumpOfLine_ = lumps_ + 1;
  // Comes before the loop, since all copies share the one lump found here.
  if (!beginsLumps) JoinLumps(look, words.line, setting);
  for (const Transform& copy : placement.copies) {
    // Each copy is a lump of its own, and its joints share the number.
    if (beginsLumps) look.lump = ++lumps_;
    for (const Shape& joint : joints) {
      Shape& shape = shapes.emplace_back(look);
      shape.radii = joint.radii;
      shape.place = setting.place * copy * own * joint.place;
      shape.side = setting.side != 0 ? setting.side : SideOf((setting.place * copy * own)(start));
    }
  }
}

// What melts or cuts makes one lump with all copies of the shape before it. Paint stays within
// its piece, unless that has nothing to paint on, as a face.
void Model::JoinLumps(Shape& shape, const Line& line, const Setting& setting) {
  if (lumps_ == 0) line.Fail("there is no shape before this one to paint, cut or melt into");
  if (shape.role == Shape::Role::Paint) {
    // Lumps count from 1, which leaves 0 free for a piece that has begun none so far.
    shape.lump = lumps_ >= setting.firstLump ? setting.firstLump : 0;
    return;
  }
  shape.lump = firstLumpOfLine_;
  // If a row of 3 made lumps 5, 6 and 7, all become 5, as the new shape does. lumps_ stays at 7,
  // so the next lump is 8 and no number is given out twice.
  for (Shape& earlier : shapes) earlier.lump = std::min(earlier.lump, firstLumpOfLine_);
}

void Model::UsePiece(Words& words, Setting setting) {
  const std::string& name = words.Word();
  const size_t colon = name.find(':');
  const Block& piece =
      colon == name.npos ? library_->Get("piece", name, words.line)
                         : library_->Get(name.substr(0, colon), name.substr(colon + 1), words.line);
  // The setting is a copy, so this counts nesting and not uses in a row: the 17th level fails.
  if (++setting.depth > kDeepestUse) words.line.Fail(name + " uses itself");
  Placement placement;
  while (!words.AtEnd()) {
    if (words.Take("on")) {
      MoveToMark(words.Word(), words.line, setting);
    } else if (!placement.Read(words) && !ReadMood(words, setting.when, setting.unless)) {
      SetColour(words.Word(), words.line, setting.colours);
    }
  }
  for (const Transform& copy : placement.copies) {
    Setting inner = setting;
    inner.place = setting.place * copy * placement.move * placement.turn * placement.scale;
    // A piece placed off the middle hands its side to its shapes, even those that reach across,
    // until a "part" line sets it back to 0.
    if (inner.side == 0 && inner.part != "body") inner.side = SideOf(inner.place.origin);
    AddLines(piece, inner);
  }
}

void Model::SetPart(Words& words, Setting& setting) {
  setting.part = words.Word();
  setting.side = 0;
  if (words.AtEnd()) {
    if (setting.part != "body" && !pivots.contains(setting.part)) {
      words.line.Fail("a new part needs the point about which it turns");
    }
    return;
  }
  Vec pivot = setting.place(words.Triple());
  // Left and right share one entry, so x loses its sign: -12 and 12 both store 12.
  pivot.x = std::abs(pivot.x);
  pivots[setting.part] = pivot;
}

// Works on a copy of the setting, so the lines after the mark stay where they were.
void Model::SetMark(Words& words, Setting setting) {
  const std::string& name = words.Word();
  Placement placement;
  while (placement.Read(words)) continue;
  setting.place = setting.place * placement.move * placement.turn * placement.scale;
  setting.side = SideOf(setting.place.origin);
  marks_[name] = setting;
}

void Model::MoveToMark(const std::string& name, const Line& line, Setting& setting) const {
  const auto mark = marks_.find(name);
  if (mark == marks_.end()) line.Fail("this figure has no mark " + name);
  // Colours, moods and depth stay those of the line that moves, not of the mark.
  setting.place = mark->second.place, setting.part = mark->second.part;
  setting.side = mark->second.side;
}

void Model::SetColour(const std::string& assignment, const Line& line, Colours& colours) {
  const size_t sign = assignment.find('=');
  if (sign == assignment.npos) line.Fail("\"" + assignment + "\" means nothing here");
  // Worked out before it is stored, so "cloth=cloth-" darkens the value that cloth had.
  const Vec colour = Colour(assignment.substr(sign + 1), line, colours);
  colours[assignment.substr(0, sign)] = colour;
}

Vec Model::Colour(std::string word, const Line& line, const Colours& colours) {
  // The last sign is taken off first but works last: "skin+-" is lightened, then darkened.
  if (word.ends_with('+') || word.ends_with('-')) {
    const Vec colour = Colour(word.substr(0, word.size() - 1), line, colours);
    return word.ends_with('+') ? Mix(colour, {1, 1, 0.94f}, 0.3f)
                               : colour * Vec{0.8f, 0.76f, 0.84f};
  }
  if (IsHexColour(word)) {
    const int rgb = std::stoi(word, nullptr, 16);
    return Vec{static_cast<float>(rgb >> 16), static_cast<float>(rgb >> 8 & 255),
               static_cast<float>(rgb & 255)} *
           (1 / 255.f);
  }
  if (const auto found = colours.find(word); found != colours.end()) return found->second;
  if (const Block* palette = library_->Find("palette", "common")) {
    for (const Line& entry : palette->lines) {
      for (const std::string& named : entry.words) {
        // With the sign in the comparison, "red" doesn't match "redder=".
        if (!named.starts_with(word + "=")) continue;
        const std::string value = named.substr(word.size() + 1);
        // Plain digits only, so entries can't refer to each other and go round without end.
        if (!IsHexColour(value)) entry.Fail("the palette's colours are six digits, RRGGBB");
        return Colour(value, entry, {});
      }
    }
  }
  line.Fail("there is no colour " + word);
}

}  // namespace Figures
