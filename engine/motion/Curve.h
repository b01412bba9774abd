#pragma once

namespace engine {

// How a change runs its course. All curves begin at 0 and end at 1.
enum class Curve { Linear, EaseIn, EaseOut, EaseInOut, Overshoot, Bounce };

float Bend(Curve curve, float factor);

}  // namespace engine
