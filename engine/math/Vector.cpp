/*
 * Does the longer arithmetic of rotations and placements. Angles become a quaternion, the
 * quaternion turns the scaled axes of an object into the columns of a placement, and placements
 * are chained or reversed. In a product of two rotations or two placements the right-hand one acts
 * first, so their order matters.
 */
#include "engine/math/Vector.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float kDegrees = 57.29577951f;

Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

// Brings an angle into one positive turn: fmod keeps the sign, so -90 stays -90 and becomes 270
// here.
float FullTurn(float degrees) {
  float turned = std::fmod(degrees, 360.0f);
  return turned < 0 ? turned + 360.0f : turned;
}

}  // namespace

Quaternion Quaternion::Euler(Vector3 degrees) {
  Vector3 half = degrees * (0.5f / kDegrees);
  Quaternion aboutX{std::sin(half.x), 0, 0, std::cos(half.x)};
  Quaternion aboutY{0, std::sin(half.y), 0, std::cos(half.y)};
  Quaternion aboutZ{0, 0, std::sin(half.z), std::cos(half.z)};
  // The rightmost factor acts first. EulerAngles undoes just this order, so both must change
  // together.
  return aboutY * aboutX * aboutZ;
}

Vector3 Quaternion::EulerAngles() const {
  // Rounding can carry the sine a little past 1, where asin has no result.
  float sineX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
  if (std::abs(sineX) > 0.99999f) {  // looking straight up or down: y and z turn the same way
    // At x = 90 only y - z can be told, at -90 only y + z, so y takes it all: 90, 50, 20 comes
    // back as 90, 30, 0.
    return {FullTurn(std::copysign(90.0f, sineX)), FullTurn(2 * std::atan2(y, w) * kDegrees), 0};
  }
  return {FullTurn(std::asin(sineX) * kDegrees),
          FullTurn(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * kDegrees),
          FullTurn(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * kDegrees)};
}

Quaternion operator*(Quaternion a, Quaternion b) {
  return {
      a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
      a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vector3 operator*(Quaternion q, Vector3 v) {
  Vector3 axis{q.x, q.y, q.z};
  // This short form needs a quaternion of length 1.
  Vector3 twice = Cross(axis, v) * 2;
  return v + twice * q.w + Cross(axis, twice);
}

Placement Placement::Of(Vector3 position, Quaternion rotation, Vector3 scale) {
  if (rotation == Quaternion{}) {
    return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
  }
  return {rotation * Vector3{scale.x, 0, 0}, rotation * Vector3{0, scale.y, 0},
          rotation * Vector3{0, 0, scale.z}, position};
}

Placement Placement::Inverse() const {
  Vector3 rowX = Cross(columnY, columnZ);
  Vector3 rowY = Cross(columnZ, columnX);
  Vector3 rowZ = Cross(columnX, columnY);
  float volume = Dot(columnX, rowX);
  // One scale of 0 makes the volume 0, and then all columns of the inverse are 0.
  float f = volume == 0 ? 0 : 1 / volume;
  Placement inverse{{rowX.x * f, rowY.x * f, rowZ.x * f},
                    {rowX.y * f, rowY.y * f, rowZ.y * f},
                    {rowX.z * f, rowY.z * f, rowZ.z * f},
                    {}};
  inverse.origin = inverse.Direction(origin) * -1;
  return inverse;
}

Placement operator*(const Placement& outer, const Placement& inner) {
  return {outer.Direction(inner.columnX), outer.Direction(inner.columnY),
          outer.Direction(inner.columnZ), outer.Point(inner.origin)};
}

}  // namespace engine
