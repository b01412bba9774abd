/*
 * Gives the values with which shapes are placed and measured: a vector that serves for points and
 * colours, a box that grows by points, and an affine transform. A transform holds the images of
 * the three axes and of the origin. Transforms are chained with *, and Inverse leads back from the
 * result.
 */
#pragma once

// Points, colours and affine transforms. x is to the right, y up, z towards the viewer.

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Figures {

struct Vec {
  float x = 0, y = 0, z = 0;

  Vec operator+(Vec o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec operator-(Vec o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec operator*(Vec o) const { return {x * o.x, y * o.y, z * o.z}; }
  Vec operator/(Vec o) const { return {x / o.x, y / o.y, z / o.z}; }
  Vec operator*(float f) const { return {x * f, y * f, z * f}; }
};

inline float Dot(Vec a, Vec b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec Cross(Vec a, Vec b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Length(Vec a) { return std::sqrt(Dot(a, a)); }
inline float Length(float x, float y) { return std::sqrt(x * x + y * y); }
// The lower limit keeps a vector of length 0 at 0 instead of dividing by it.
inline Vec Unit(Vec a) { return a * (1 / std::max(Length(a), 1e-9f)); }
inline Vec Mix(Vec a, Vec b, float share) { return a + (b - a) * share; }
inline Vec Min(Vec a, Vec b) {
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}
inline Vec Max(Vec a, Vec b) {
  return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
}
inline float Radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// The smaller of two distances, with the crease between them filled as wide as `melt`.
inline float SmoothMin(float a, float b, float melt) {
  // For distances 1 and 2 with a melt of 2, overlap is 0.5 and the result 1 - 0.25 * 2 / 4 =
  // 0.875. Equal distances sink the most, by a quarter of the melt.
  const float overlap = melt > 0 ? std::max(melt - std::abs(a - b), 0.f) / melt : 0;
  return std::min(a, b) - overlap * overlap * melt / 4;
}

struct Box {
  // Inside out at first, so the first point added sets both corners and an empty box covers
  // nothing.
  Vec low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};

  void Add(Vec p) { low = Min(low, p), high = Max(high, p); }
  Box Grown(float by) const { return {low - Vec{by, by, by}, high + Vec{by, by, by}}; }
  bool Covers(float x, float y) const {
    return x >= low.x && x <= high.x && y >= low.y && y <= high.y;
  }
};

struct Transform {
  Vec x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  static Transform Move(Vec by) { return {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, by}; }
  static Transform Scale(Vec by) { return {{by.x, 0, 0}, {0, by.y, 0}, {0, 0, by.z}, {}}; }
  // Degrees: first about z, then about x, then about y.
  static Transform Turn(Vec by) {
    const Vec a{Radians(by.x), Radians(by.y), Radians(by.z)};
    const Vec c{std::cos(a.x), std::cos(a.y), std::cos(a.z)};
    const Vec s{std::sin(a.x), std::sin(a.y), std::sin(a.z)};
    return Transform{{c.y, 0, -s.y}, {0, 1, 0}, {s.y, 0, c.y}, {}} *
           Transform{{1, 0, 0}, {0, c.x, s.x}, {0, -s.x, c.x}, {}} *
           Transform{{c.z, s.z, 0}, {-s.z, c.z, 0}, {0, 0, 1}, {}};
  }

  Vec Direction(Vec v) const { return x * v.x + y * v.y + z * v.z; }
  Vec operator()(Vec p) const { return Direction(p) + origin; }
  // `inner` works first.
  Transform operator*(const Transform& inner) const {
    return {Direction(inner.x), Direction(inner.y), Direction(inner.z), (*this)(inner.origin)};
  }

  Transform Inverse() const {
    // a, b and c are the rows of the inverse, so each of its axes takes one coordinate from all
    // three. The axes must span space: with a scale factor of 0 the determinant is 0.
    const float scale = 1 / Dot(x, Cross(y, z));
    const Vec a = Cross(y, z) * scale, b = Cross(z, x) * scale, c = Cross(x, y) * scale;
    Transform inverse{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
    // Chosen so that the old origin maps to 0.
    inverse.origin = inverse.Direction(origin) * -1;
    return inverse;
  }
};

}  // namespace Figures
