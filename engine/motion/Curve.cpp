/*
 * Bends the even progress of a movement from 0 to 1 into the chosen curve, with both ends fixed
 * whatever the curve.
 */
#include "engine/motion/Curve.h"

namespace engine {
namespace {

// A ball that hits the floor at 1 and comes up three times, lower each time.
float Bounce(float factor) {
  constexpr float kSteep = 7.5625f;
  constexpr struct {
    float until, middle, height;
  } kHops[] = {{1 / 2.75f, 0, 0},
               {2 / 2.75f, 1.5f / 2.75f, 0.75f},
               {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f},
               {2, 2.625f / 2.75f, 0.984375f}};
  for (const auto& hop : kHops) {
    if (factor < hop.until) {
      // Each hop is a parabola with its lowest point at middle: 0.5 falls into the second, and
      // gives 0.75 + 0.0156.
      return kSteep * (factor - hop.middle) * (factor - hop.middle) + hop.height;
    }
  }
  return 1;
}

}  // namespace

float Bend(Curve curve, float factor) {
  if (factor <= 0) return 0;
  if (factor >= 1) return 1;
  float left = 1 - factor;
  switch (curve) {
    case Curve::EaseIn:
      return factor * factor;
    case Curve::EaseOut:
      return 1 - left * left;
    case Curve::EaseInOut:
      return factor < 0.5f ? 2 * factor * factor : 1 - 2 * left * left;
    case Curve::Overshoot:
      // Passes 1 and comes back: halfway it is already at about 1.088, so users must bear values
      // above 1.
      return 1 - left * left * (2.70158f * left - 1.70158f);
    case Curve::Bounce:
      return Bounce(factor);
    default:
      return factor;
  }
}

}  // namespace engine
