#pragma once

// Finds what is nearest to the viewer at each point of a grid. Each lump of shapes is traced only
// where it can be, and each ray meets only the shapes whose boxes it crosses.

#include <vector>

#include "Shape.h"

namespace Figures {

class Tracer {
 public:
  static constexpr float kNothing = -1e9f;

  struct Hit {
    float z = kNothing;
    int lump = -1;
  };
  struct Surface {
    const Shape* shape;  // whose colour shows: a solid one, or paint on it
    Vec normal;
    bool onlyHides;
  };

  // `view` leads from the model into the grid, where y runs down. The shapes must outlive this.
  Tracer(const std::vector<Shape>& shapes, const Transform& view, int width, int height);

  const Hit& At(int x, int y) const { return hits_[static_cast<size_t>(y) * width_ + x]; }
  Surface SurfaceAt(int x, int y) const;  // where there is a hit

  // Around all that is drawn of the shapes, with room to spare.
  static Box Bounds(const std::vector<Shape>& shapes, const Transform& view);

 private:
  struct Seen {
    const Shape* shape;
    Transform toShape;
    Box own, inGrid;
    float scale;  // steps of the grid for one of the shape's, along a ray
    float melt;

    float Distance(Vec p) const { return shape->Distance(toShape(p)) * scale; }
    bool Crosses(float x, float y, float& front, float& back) const;
  };
  using Crossed = std::vector<const Seen*>;

  static float Distance(const Crossed& crossed, Vec p);
  void TraceLump(int index);

  int width_, height_;
  std::vector<std::vector<Seen>> lumps_;
  std::vector<Seen> paints_;
  std::vector<Hit> hits_;
  mutable Crossed crossed_;  // kept for its memory
};

}  // namespace Figures
