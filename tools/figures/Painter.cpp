/*
 * Paints shapes by tracing a grid of samples, colouring each one that is hit, drawing outlines and
 * shrinking the result to pixels. Canvas does this for one picture: its constructor traces and
 * colours, and Finished does the rest. Paint runs it on a cut-out around the shapes, unless
 * heights are wanted. Camera::Fit calls Paint in turn, on a probe, to measure the shapes before it
 * sets scale and position.
 */
#include "Painter.h"

#include "Tracer.h"

namespace Figures {

namespace {

// In the grid, where y runs down.
const Vec kLight = Unit({-0.42f, -0.58f, 0.7f});
const Vec kGlint = Unit({-0.4f, -0.55f, 0.75f});

Transform ViewOf(const Camera& camera) {
  // Read from the right: turn, tilt, scale, move. The minus flips y, which runs up in the model
  // and down in the grid. Lengths are in samples, so a fineness of 2 doubles them.
  const float fine = camera.fineness, scale = camera.scale * fine;
  return Transform::Move({camera.x * fine, camera.y * fine, 0}) *
         Transform::Scale({scale, -scale, scale}) * Transform::Turn({camera.tilt, 0, 0}) *
         Transform::Turn({0, camera.turn, 0});
}

class Canvas {
 public:
  Canvas(const std::vector<Shape>& shapes, const Camera& camera)
      : camera_(camera),
        unit_(camera.scale * camera.fineness),
        width_(camera.width * camera.fineness),
        height_(camera.height * camera.fineness),
        tracer_(shapes, ViewOf(camera), width_, height_),
        picture_(width_, height_) {
    for (int y = 0; y < height_; ++y) {
      for (int x = 0; x < width_; ++x) {
        if (tracer_.At(x, y).lump >= 0) picture_.At(x, y) = Shaded(x, y);
      }
    }
  }

  Picture Finished() { return (camera_.line > 0 ? Outlined() : picture_).Shrunk(camera_.fineness); }

  std::vector<float> Heights() const {
    std::vector<float> heights;
    for (int i = 0; i < width_ * height_; ++i) heights.push_back(Z(i % width_, i / width_) / unit_);
    return heights;
  }

 private:
  bool Has(int x, int y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }
  float Z(int x, int y) const { return tracer_.At(x, y).z; }

  // Only what is seen casts shadows, and only on what is close behind it.
  bool IsInShadow(int x, int y) const {
    for (float way : {2.f, 4.f, 6.f}) {
      const Vec p = Vec{x + 0.5f, y + 0.5f, Z(x, y)} + kLight * (way * unit_);
      if (!Has(p.x, p.y)) return false;
      const Tracer::Hit& other = tracer_.At(p.x, p.y);
      // Another lump shades this sample only if it is less than 24 units in front of the point on
      // the way to the light; a lump casts nothing on itself.
      if (other.lump != tracer_.At(x, y).lump && other.z > p.z && other.z < p.z + 24 * unit_)
        return true;
    }
    return false;
  }

  Pixel Shaded(int x, int y) const {
    const auto [shape, normal, onlyHides] = tracer_.SurfaceAt(x, y);
    // The sample keeps its depth in the tracer, and so still counts for edges and shadows.
    if (onlyHides) return {};
    const Vec colour = shape->colour;
    if (shape->finish == Shape::Finish::Flat) return {colour, 1};
    const bool isShiny = shape->finish == Shape::Finish::Shiny;
    const float lit = Dot(normal, kLight);
    Vec tone = colour;
    // Shade is asked for first, so nothing in shadow gets a glint or a highlight.
    if (lit < (isShiny ? 0.4f : 0.25f) || IsInShadow(x, y)) {
      tone = ShadeOf(colour);
    } else if (isShiny && Dot(normal, kGlint) > 0.975f) {
      tone = Mix(colour, {1, 1, 1}, 0.8f);
    } else if (lit > (isShiny ? 0.85f : 0.93f)) {
      tone = Mix(colour, {1, 1, 0.9f}, isShiny ? 0.32f : 0.2f);
    }
    return {Mix(colour, tone, camera_.contrast), 1};
  }

  // Whether something lies well behind the sample, next to it.
  bool IsEdge(int x, int y) const {
    for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
      if (!Has(x + dx, y + dy)) continue;
      const Tracer::Hit& next = tracer_.At(x + dx, y + dy);
      // A step of 5 units gets a line between two lumps, but not within one.
      const float gap = next.lump == tracer_.At(x, y).lump ? 8 : 2.5f;
      if (next.z < Z(x, y) - gap * unit_) return true;
    }
    return false;
  }

  // Edges spread over what lies behind them: wide against the background, thin inside.
  Picture Outlined() const {
    Picture lined = picture_;
    const float outer = camera_.line * camera_.fineness + 0.3f, inner = outer * 0.6f;
    // The fraction is cut off: a line of 1.7 with a fineness of 2 gives 3.7 for outer, 2.22 for
    // inner and a reach of 3.
    const int reach = outer;
    for (int y = 0; y < height_; ++y) {
      for (int x = 0; x < width_; ++x) {
        if (tracer_.At(x, y).lump < 0 || !IsEdge(x, y)) continue;
        const Pixel& edge = picture_.At(x, y);
        const Pixel ink{Mix(edge.colour, OutlineOf(edge.colour), camera_.contrast) * edge.opacity,
                        edge.opacity};
        for (int dy = -reach; dy <= reach; ++dy) {
          for (int dx = -reach; dx <= reach; ++dx) {
            if (!Has(x + dx, y + dy)) continue;
            const Tracer::Hit& behind = tracer_.At(x + dx, y + dy);
            const float width = behind.lump < 0 ? outer : inner;
            const float gap = behind.lump == tracer_.At(x, y).lump ? 8 : 2.5f;
            // Ink goes only onto what lies behind, so a line never eats into the nearer shape.
            if (dx * dx + dy * dy <= width * width && behind.z < Z(x, y) - gap * unit_) {
              lined.At(x + dx, y + dy) = ink;
            }
          }
        }
      }
    }
    return lined;
  }

  const Camera camera_;
  const float unit_;
  const int width_, height_;
  const Tracer tracer_;
  Picture picture_;
};

}  // namespace

Picture Paint(const std::vector<Shape>& shapes, const Camera& camera, std::vector<float>* heights) {
  // The heights must cover the whole grid, so nothing is cut out here.
  if (heights) {
    Canvas canvas(shapes, camera);
    *heights = canvas.Heights();
    return canvas.Finished();
  }
  // Most of a sprite is empty.
  const Box box = Tracer::Bounds(shapes, ViewOf(camera)).Grown((camera.line + 1) * camera.fineness);
  const auto pixel = [&](float fine, int size) {
    // Cutting off the fraction loses less than a pixel, which the extra 1 in the margin above
    // makes up for.
    return static_cast<int>(std::clamp<float>(fine / camera.fineness, 0, size));
  };
  const int left = pixel(box.low.x, camera.width), top = pixel(box.low.y, camera.height);
  Camera close = camera;
  close.x -= left, close.y -= top;
  close.width = pixel(box.high.x, camera.width) - left;
  close.height = pixel(box.high.y, camera.height) - top;
  Picture picture(camera.width, camera.height);
  if (close.width > 0 && close.height > 0)
    picture.Draw(Canvas(shapes, close).Finished(), left, top);
  return picture;
}

void Camera::Fit(const std::vector<Shape>& shapes, float margin) {
  constexpr int kProbe = 200;
  Camera probe{kProbe, kProbe, 0, 0, 1, turn, tilt, 0, 1, 1};
  const Box rough = Tracer::Bounds(shapes, ViewOf(probe));
  // The longer side fills the 200 pixels; the next line then brings the corner of the box to 0, 0.
  probe.scale = kProbe / std::max(rough.high.x - rough.low.x, rough.high.y - rough.low.y);
  probe.x = -rough.low.x * probe.scale, probe.y = -rough.low.y * probe.scale;
  const Box exact = Paint(shapes, probe).Covered().Grown(0.5f);
  const Vec size = exact.high - exact.low, middle = Mix(exact.low, exact.high, 0.5f);
  const float zoom =
      std::min((width - 2 * (margin + line)) / size.x, (height - 2 * (margin + line)) / size.y);
  scale = probe.scale * zoom;
  // The origin keeps its zoomed distance from the middle: at 120 in the probe with the middle at
  // 100, it goes to 50 + 20 * 0.5 = 60.
  x = width / 2.f + (probe.x - middle.x) * zoom;
  y = height / 2.f + (probe.y - middle.y) * zoom;
}

}  // namespace Figures
