#pragma once

// The look of all figures: a lit tone, a shade that leans to violet, a highlight, a dark outline.

#include "Picture.h"
#include "Shape.h"

namespace Figures {

struct Camera {
  int width = 100, height = 100;
  float x = 50, y = 50;  // the pixel at which the model's origin is
  float scale = 1;       // pixels for one unit
  float turn = 0;        // degrees by which the figure is turned to its left
  float tilt = 20;       // degrees by which we look down
  float line = 1.7f;     // width of the outline, in pixels
  float contrast = 1;    // of shade, highlight and outline; grounds have little
  int fineness = 2;      // samples along the edge of a pixel

  // Sets x, y and scale so that the shapes fill the picture.
  void Fit(const std::vector<Shape>& shapes, float margin);
};

// `heights`, if given, gets how near to the viewer each sample is, in units.
Picture Paint(const std::vector<Shape>& shapes, const Camera& camera,
              std::vector<float>* heights = nullptr);

inline Vec OutlineOf(Vec colour) {
  return colour * Vec{0.22f, 0.14f, 0.22f} + Vec{0.06f, 0.03f, 0.07f};
}
// Richer in its own hue as well as darker: skin that only darkens turns grey.
inline Vec ShadeOf(Vec colour) {
  const Vec hue = colour * (1 / std::max({colour.x, colour.y, colour.z, 0.01f}));
  return colour * Mix({1, 1, 1}, hue, 0.3f) * Vec{0.83f, 0.75f, 0.88f};
}

}  // namespace Figures
