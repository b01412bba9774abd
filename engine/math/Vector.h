#pragma once

// Points, colours, rotations and the placement of one object in another: plain values, in 32-bit
// reals.

#include <cmath>

namespace engine {

struct Vector2 {
  float x = 0, y = 0;

  friend constexpr bool operator==(Vector2, Vector2) = default;
  friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vector3 {
  float x = 0, y = 0, z = 0;

  friend constexpr bool operator==(Vector3, Vector3) = default;
  friend constexpr Vector3 operator+(Vector3 a, Vector3 b) {
    return {a.x + b.x, a.y + b.y, a.z + b.z};
  }
  friend constexpr Vector3 operator-(Vector3 a, Vector3 b) {
    return {a.x - b.x, a.y - b.y, a.z - b.z};
  }
  friend constexpr Vector3 operator*(Vector3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
  constexpr Vector3& operator+=(Vector3 b) { return *this = *this + b; }
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

struct Colour {
  float r = 1, g = 1, b = 1, a = 1;

  friend constexpr bool operator==(Colour, Colour) = default;
  friend constexpr Colour operator*(Colour p, Colour q) {
    return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a};
  }
};

// x and y of the lower left corner (screens) or upper left corner (pictures).
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  friend constexpr bool operator==(Rect, Rect) = default;
  constexpr bool Contains(Vector2 p) const {
    return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height;
  }
};

constexpr float Lerp(float a, float b, float factor) { return a * (1 - factor) + b * factor; }
constexpr Vector3 Lerp(Vector3 a, Vector3 b, float factor) { return a * (1 - factor) + b * factor; }
constexpr Colour Lerp(Colour a, Colour b, float factor) {
  return {Lerp(a.r, b.r, factor), Lerp(a.g, b.g, factor), Lerp(a.b, b.b, factor),
          Lerp(a.a, b.a, factor)};
}

// A rotation. Euler angles are in degrees and turn about z first, then x, then y.
struct Quaternion {
  float x = 0, y = 0, z = 0, w = 1;

  static Quaternion Euler(Vector3 degrees);
  Vector3 EulerAngles() const;  // each from 0 up to 360
  Quaternion Inverse() const { return {-x, -y, -z, w}; }

  friend constexpr bool operator==(Quaternion, Quaternion) = default;
  friend Quaternion operator*(Quaternion a, Quaternion b);
  friend Vector3 operator*(Quaternion q, Vector3 v);
};

// Where an object's space lies in the space around it: p goes to columns * p + origin.
struct Placement {
  Vector3 columnX{1, 0, 0}, columnY{0, 1, 0}, columnZ{0, 0, 1}, origin;

  static Placement Of(Vector3 position, Quaternion rotation, Vector3 scale);
  Vector3 Point(Vector3 p) const { return columnX * p.x + columnY * p.y + columnZ * p.z + origin; }
  Vector3 Direction(Vector3 d) const { return columnX * d.x + columnY * d.y + columnZ * d.z; }
  // A flat (unscaled to 0) axis has no way back: its inverse maps to 0.
  Placement Inverse() const;
  friend Placement operator*(const Placement& outer, const Placement& inner);
};

}  // namespace engine
