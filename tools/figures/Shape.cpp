/*
 * Turns the numbers of a text line into shapes and tells how far a point is from their surface.
 * Read picks a reader by the word and gives each shape its place and its measures. Distance and
 * Bounds work in the shape's own space and must take those measures in the same way as Read stored
 * them, since the meaning of `radii` changes with the kind.
 */
#include "Shape.h"

#include "Library.h"

namespace Figures {

namespace {

// Of a body that two distances bound, each measured to edges that are then rounded.
float RoundedCorner(float a, float b, float round) {
  // Both edges are drawn in by `round`, and the final subtraction swells the body again, which
  // rounds its corner. With a round of 1 the sharp corner, a = b = 0, gets Length(1, 1) - 1 = 0.41
  // and so lies outside.
  a += round, b += round;
  return std::min(std::max(a, b), 0.f) + Length(std::max(a, 0.f), std::max(b, 0.f)) - round;
}

float PolygonDistance(const std::vector<Vec>& corners, Vec p) {
  float nearest = 1e18f;
  bool inside = false;
  Vec previous = corners.back();
  for (const Vec& corner : corners) {
    const Vec edge = previous - corner, way = p - corner;
    const float along = std::clamp(Dot(way, edge) / std::max(Dot(edge, edge), 1e-6f), 0.f, 1.f);
    const Vec away = way - edge * along;
    nearest = std::min(nearest, Dot(away, away));
    // Each edge that passes the point's height on one side of it flips the answer. The first test
    // is false for level edges, so edge.y is not zero in the division.
    if ((corner.y > p.y) != (previous.y > p.y) && way.x < edge.x * way.y / edge.y) inside = !inside;
    previous = corner;
  }
  return inside ? -std::sqrt(nearest) : std::sqrt(nearest);
}

float DrumDistance(const Shape& drum, Vec p) {
  float out = Length(p.x, p.z);
  if (drum.facets > 0) {
    // The angle is folded to the middle of the nearest facet, so the radius is measured to the
    // flat faces: with 6 facets, 70 degrees becomes 10.
    out *= std::cos(std::remainder(std::atan2(p.x, p.z), Radians(360) / drum.facets));
  }
  const float slope = (drum.radii.z - drum.radii.x) / (2 * drum.radii.y);
  // The gap is first taken level, from the radius at this height; the division makes it square to
  // the slanting side.
  const float side = (out - drum.radii.x - slope * (p.y + drum.radii.y)) / Length(1, slope);
  return RoundedCorner(side, std::abs(p.y) - drum.radii.y, drum.round);
}

struct Joint {
  Vec at;
  float radius;
};

// Cuts every corner off, so that a limb of several joints bends as a curve does.
std::vector<Joint> Smoothed(const std::vector<Joint>& joints) {
  const auto towards = [](const Joint& from, const Joint& to) {
    return Joint{Mix(from.at, to.at, 0.27f), std::lerp(from.radius, to.radius, 0.2f)};
  };
  std::vector<Joint> smooth{joints.front()};
  // The ends stay and each joint between them becomes two, so 3 joints make 4 and hence 3 bones.
  for (size_t i = 1; i + 1 < joints.size(); ++i) {
    smooth.push_back(towards(joints[i], joints[i - 1]));
    smooth.push_back(towards(joints[i], joints[i + 1]));
  }
  smooth.push_back(joints.back());
  return smooth;
}

std::vector<Shape> ReadLimb(const std::vector<float>& n, const Line& line) {
  if (n.size() < 8 || n.size() % 4 != 0) line.Fail("a limb is X Y Z R, twice or more");
  std::vector<Joint> joints;
  for (size_t i = 0; i < n.size(); i += 4) joints.push_back({{n[i], n[i + 1], n[i + 2]}, n[i + 3]});
  joints = Smoothed(joints);
  std::vector<Shape> bones;
  for (size_t i = 0; i + 1 < joints.size(); ++i) {
    const Vec axis = joints[i + 1].at - joints[i].at, y = Unit(axis);
    if (Length(axis) == 0) line.Fail("two joints of this limb are in one place");
    // A bone along z has no cross product with z, so it is crossed with x instead.
    const Vec x = Unit(Cross(y, std::abs(y.z) < 0.9f ? Vec{0, 0, 1} : Vec{1, 0, 0}));
    Shape& bone = bones.emplace_back();
    bone.kind = Shape::Kind::Limb;
    bone.place = {x, y, Cross(x, y), joints[i].at};
    bone.radii = {joints[i].radius, Length(axis), joints[i + 1].radius};
  }
  return bones;
}

Shape ReadPlate(const std::vector<float>& n, const Line& line) {
  if (n.size() < 7 || n.size() % 2 != 1) line.Fail("a plate is RZ, then X Y three times or more");
  Shape plate;
  plate.kind = Shape::Kind::Plate;
  plate.radii = {0, 0, n[0]};
  plate.round = std::min(n[0], 1.5f);
  for (size_t i = 1; i < n.size(); i += 2) plate.corners.push_back({n[i], n[i + 1], 0});
  return plate;
}

struct Form {
  std::string_view word;
  Shape::Kind kind;
  size_t fewest;  // numbers; with fewer than six, the first radius stands for the missing ones
  const char* numbers;
};

constexpr Form kForms[] = {
    {"ball", Shape::Kind::Ball, 4, "X Y Z R, or X Y Z RX RY RZ"},
    {"box", Shape::Kind::Box, 4, "X Y Z R, or X Y Z RX RY RZ"},
    {"drum", Shape::Kind::Drum, 5, "X Y Z R RY, and the radius of its top if that differs"},
    {"ring", Shape::Kind::Ring, 5, "X Y Z R THICKNESS"},
};

}  // namespace

std::vector<Shape> Shape::Read(const std::string& kind, Words& words) {
  if (kind == "limb") return ReadLimb(words.Numbers(), words.line);
  if (kind == "plate") return {ReadPlate(words.Numbers(), words.line)};
  const auto form = std::ranges::find(kForms, kind, &Form::word);
  if (form == std::end(kForms)) return {};

  std::vector<float> n = words.Numbers();
  if (n.size() != form->fewest && n.size() != 6)
    words.line.Fail("a " + kind + " is " + form->numbers);
  const float first = n[3];
  // A drum given R 5 and RY 8 gets the radii 5, 8, 5, and so straight sides.
  n.resize(6, first);
  Shape shape;
  shape.kind = form->kind;
  shape.place = Transform::Move({n[0], n[1], n[2]});
  shape.radii = {n[3], n[4], n[5]};
  // A drum may end in a point.
  const float least = shape.kind == Kind::Drum ? std::min(std::max(n[3], n[5]), n[4])
                                               : std::min({n[3], n[4], n[5]});
  if (least <= 0) words.line.Fail("a radius must be above 0");
  shape.round = std::min(least, 1.f);
  return {shape};
}

float Shape::Distance(Vec p) const {
  switch (kind) {
    case Kind::Ball: {
      const float scaled = Length(p / radii), slope = Length(p / (radii * radii));
      // An estimate for ellipsoids that is exact for a ball: with radius 2 and a point 3 from the
      // middle, 1.5 * 0.5 / 0.75 = 1. The slope vanishes in the middle, which therefore has its
      // own answer.
      return slope < 1e-6f ? -radii.x : scaled * (scaled - 1) / slope;
    }
    case Kind::Limb: {
      const float along = std::clamp(p.y, 0.f, radii.y);
      const float radius = radii.x + (radii.z - radii.x) * along / radii.y;
      // On a tapering limb the gap square to the axis can overstate the nearest way to the
      // surface, so it is cut by a tenth.
      return (Length(p - Vec{0, along, 0}) - radius) * 0.9f;
    }
    case Kind::Box: {
      const Vec out = Max(p, p * -1) - radii + Vec{round, round, round};
      return Length(Max(out, {})) + std::min(std::max({out.x, out.y, out.z}), 0.f) - round;
    }
    case Kind::Drum:
      return DrumDistance(*this, p);
    case Kind::Ring:
      return Length(Length(p.x, p.z) - radii.x, p.y) - radii.y;
    case Kind::Plate:
      return RoundedCorner(PolygonDistance(corners, {p.x, p.y, 0}) - round / 2,
                           std::abs(p.z) - radii.z, round);
  }
  return 0;
}

Box Shape::Bounds() const {
  Box box;
  const auto add = [&](Vec middle, Vec half) { box.Add(middle - half), box.Add(middle + half); };
  if (kind == Kind::Limb) {
    add({}, Vec{1, 1, 1} * radii.x);
    add({0, radii.y, 0}, Vec{1, 1, 1} * radii.z);
  } else if (kind == Kind::Plate) {
    for (const Vec& corner : corners) add(corner, {round, round, radii.z});
  } else if (kind == Kind::Ring) {
    add({}, {radii.x + radii.y, radii.y, radii.x + radii.y});
  } else if (kind == Kind::Drum) {
    // The radii reach to the middle of a facet and its corners lie further out: at 10 / cos 30° =
    // 11.5 for radius 10 and 6 facets.
    const float widest =
        std::max(radii.x, radii.z) / (facets ? std::cos(Radians(180) / facets) : 1);
    add({}, {widest, radii.y, widest});
  } else {
    add({}, radii);
  }
  return box;
}

}  // namespace Figures
