/*
 * Sends rays through the middles of grid cells, from high z to low, and keeps the nearest surface
 * met. The constructor does all the tracing: it gathers shapes into lumps, gives them boxes in the
 * grid, sorts the lumps by depth and marches through each, filling hits_. SurfaceAt then takes a
 * hit, whose lump number is a place in the sorted lumps_, and finds colour and slope there.
 */
#include "Tracer.h"

namespace Figures {

namespace {

constexpr float kTouch = 0.2f;
constexpr int kMostSteps = 64;

// Takes the box around all eight moved corners, so a turned box still lies wholly inside, if with
// room to spare.
Box Transformed(const Box& box, const Transform& by) {
  Box result;
  for (int corner = 0; corner < 8; ++corner) {
    result.Add(by({corner & 1 ? box.low.x : box.high.x, corner & 2 ? box.low.y : box.high.y,
                   corner & 4 ? box.low.z : box.high.z}));
  }
  return result;
}

}  // namespace

Box Tracer::Bounds(const std::vector<Shape>& shapes, const Transform& view) {
  Box all;
  for (const Shape& shape : shapes) {
    if (shape.role != Shape::Role::Solid || shape.onlyHides) continue;
    const Box box = Transformed(shape.Bounds().Grown(shape.melt / 4), view * shape.place);
    all.Add(box.low), all.Add(box.high);
  }
  return all;
}

Tracer::Tracer(const std::vector<Shape>& shapes, const Transform& view, int width, int height)
    : width_(width), height_(height), hits_(static_cast<size_t>(width) * height) {
  int lump = -1;
  for (const Shape& shape : shapes) {
    const Transform toGrid = view * shape.place, toShape = toGrid.Inverse();
    // toShape.z is what one grid step along the ray becomes in the shape's space. At length 0.5
    // the shape is drawn doubled, and scale is 2.
    const float scale = 1 / Length(toShape.z);
    const Seen seen{&shape, toShape, shape.Bounds(), {}, scale, shape.melt * scale};
    const bool isPaint = shape.role == Shape::Role::Paint;
    // Only neighbours in the list share a lump. Paint between them goes to paints_ and does not
    // split it.
    if (!isPaint && shape.lump != lump) lumps_.emplace_back(), lump = shape.lump;
    (isPaint ? paints_ : lumps_.back()).push_back(seen);
  }
  // A shape bends the surface of those that it melts with as far as the melt reaches.
  const auto bound = [&](std::vector<Seen>& together) {
    // The reach is in grid steps, the own box in the shape's units: a melt of 3 at scale 2 grows
    // it by 3.5 / 2 = 1.75. An empty list has no maximum, hence the test of paints_ below.
    const float reach = std::ranges::max(together, {}, &Seen::melt).melt + 0.5f;
    for (Seen& seen : together) {
      seen.own = seen.own.Grown(reach / seen.scale);
      seen.inGrid = Transformed(seen.own, view * seen.shape->place);
    }
  };
  if (!paints_.empty()) bound(paints_);
  std::ranges::for_each(lumps_, bound);
  // The nearest first: what they hide costs nothing.
  std::ranges::stable_sort(lumps_, std::greater(), [](const std::vector<Seen>& together) {
    return together.front().inGrid.low.z + together.front().inGrid.high.z;
  });
  for (size_t i = 0; i < lumps_.size(); ++i) TraceLump(static_cast<int>(i));
}

bool Tracer::Seen::Crosses(float x, float y, float& front, float& back) const {
  // The tiny addition keeps a ray parallel to a side from dividing by zero.
  const Vec start = toShape({x, y, 0}), way = toShape.z + Vec{1e-9f, 1e-9f, 1e-9f};
  if (shape->kind == Shape::Kind::Ball) {
    // Dividing by the radii makes the ball a unit sphere about the origin. With radius 5 and a ray
    // 3 off the centre, inside is 0.64 and half is 0.8 / 0.2 = 4.
    const Vec from = start / own.high, step = way / own.high;
    const float middle = -Dot(from, step) / Dot(step, step);
    const Vec nearest = from + step * middle;
    const float inside = 1 - Dot(nearest, nearest);
    const float half = std::sqrt(std::max(inside, 0.f) / Dot(step, step));
    front = middle + half, back = middle - half;
    return inside > 0;
  }
  const Vec a = (own.low - start) / way, b = (own.high - start) / way;
  const Vec low = Min(a, b), high = Max(a, b);
  front = std::min({high.x, high.y, high.z});
  back = std::max({low.x, low.y, low.z});
  return front >= back;
}

// Order matters: a cut takes away only from shapes before it. At -2 inside a solid and -1 inside a
// cut, the result is max(-2, 1) = 1, which is outside.
float Tracer::Distance(const Crossed& crossed, Vec p) {
  float nearest = 1e9f;
  for (const Seen* seen : crossed) {
    const float own = seen->Distance(p);
    nearest = seen->shape->role == Shape::Role::Cut ? std::max(nearest, -own)
                                                    : SmoothMin(nearest, own, seen->melt);
  }
  return nearest;
}

void Tracer::TraceLump(int index) {
  Box all;
  for (const Seen& seen : lumps_[index]) {
    if (seen.shape->role == Shape::Role::Solid) all.Add(seen.inGrid.low), all.Add(seen.inGrid.high);
  }
  const int right = std::min<float>(width_, all.high.x + 1),
            bottom = std::min<float>(height_, all.high.y + 1);
  for (int y = std::max(0.f, all.low.y); y < bottom; ++y) {
    for (int x = std::max(0.f, all.low.x); x < right; ++x) {
      Hit& hit = hits_[static_cast<size_t>(y) * width_ + x];
      float z = kNothing, end = -kNothing;
      crossed_.clear();
      for (const Seen& seen : lumps_[index]) {
        float front = 0, back = 0;
        if (!seen.inGrid.Covers(x + 0.5f, y + 0.5f) || seen.inGrid.high.z < hit.z ||
            !seen.Crosses(x + 0.5f, y + 0.5f, front, back)) {
          continue;
        }
        crossed_.push_back(&seen);
        if (seen.shape->role == Shape::Role::Solid)
          z = std::max(z, front), end = std::min(end, back);
      }
      // Where no solid is crossed, z is still below end and the march never starts. Otherwise it
      // ends at the farthest back, or at an earlier lump's hit.
      end = std::max(end, hit.z);
      for (int step = 0; step < kMostSteps && z > end; ++step) {
        const float free = Distance(crossed_, {x + 0.5f, y + 0.5f, z});
        if (free < kTouch) {
          hit = {z - free, index};
          break;
        }
        // The distance is how far the ray may go without passing a surface. The least step keeps
        // grazing rays from creeping; if it oversteps, free is negative and z - free leads back up
        // to the surface.
        z -= std::max(free, 0.4f);
      }
    }
  }
}

Tracer::Surface Tracer::SurfaceAt(int x, int y) const {
  const Vec p{x + 0.5f, y + 0.5f, At(x, y).z};
  const std::vector<Seen>& lump = lumps_[At(x, y).lump];
  const Shape* skin = lump.front().shape;
  float nearest = 1e9f;
  crossed_.clear();
  for (const Seen& seen : lump) {
    if (!seen.inGrid.Covers(p.x, p.y)) continue;
    crossed_.push_back(&seen);
    const float distance = lump.size() > 1 ? std::abs(seen.Distance(p)) : 0;
    if (distance < nearest) nearest = distance, skin = seen.shape;
  }
  const float here = Distance(crossed_, p);
  const auto slope = [&](Vec step) { return Distance(crossed_, p + step) - here; };
  // Distance grows outwards, so its differences over short steps along the three axes point away
  // from the surface.
  Surface surface{skin, Unit({slope({0.3f, 0, 0}), slope({0, 0.3f, 0}), slope({0, 0, 0.3f})}),
                  skin->onlyHides};
  // Paint colours only shapes earlier in the list, which the pointers show because both point into
  // the same vector. The last paint that fits wins; onlyHides stays that of the skin.
  for (const Seen& paint : paints_) {
    const bool reaches =
        paint.shape > skin && paint.shape->lump <= skin->lump && paint.inGrid.Covers(p.x, p.y);
    if (reaches && paint.Distance(p) < 0 && paint.shape->part == skin->part)
      surface.shape = paint.shape;
  }
  return surface;
}

}  // namespace Figures
