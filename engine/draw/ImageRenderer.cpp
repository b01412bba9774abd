/*
 * Paints a draw list into an image on the processor. Draw divides the picture into bands, and
 * PaintBand goes through the whole list for each band, with one Painter per batch. The Painter
 * finds how texture and colour change across a triangle or rectangle, then breaks it into rows.
 * For each row it picks a texel source, a tint and a blend, and FillRow runs the three as one
 * loop. Prepare must have succeeded before a row is drawn, because the rows read the slopes it
 * leaves behind.
 */
#include "engine/draw/ImageRenderer.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <thread>
#include <utility>
#include <vector>

#include "engine/draw/Tiles.h"

namespace engine {

namespace {

// A pixel as one number: red in the lowest byte, alpha in the highest.
static_assert(std::endian::native == std::endian::little);
using Pixel = uint32_t;

// Keeps bytes 0 and 2, or 1 and 3 after a shift by 8. Each channel then has 16 bits to itself, and
// one multiplication serves two of them.
constexpr Pixel kOddBytes = 0x00ff00ff;
constexpr Pixel kHalf = 0x00800080;

// Two products of bytes, each in 16 bits, divided by 255 and rounded.
Pixel DivideBy255(Pixel products) {
  // For 255 * 128 = 32640: adding 128 gives 32768, adding its own upper byte 128 gives 32896, and
  // the shift leaves 128. The inner mask stops bits of the upper channel from falling into the
  // lower one.
  products += kHalf;
  return ((products + ((products >> 8) & kOddBytes)) >> 8) & kOddBytes;
}

// The two weights add up to 255, so a channel's sum is at most 255 * 255 = 65025. That fits in 16
// bits even after the rounding, and nothing carries into the next channel.
Pixel Mix(Pixel under, Pixel over, uint32_t alpha) {
  const uint32_t rest = 255 - alpha;
  const Pixel odd = DivideBy255((over & kOddBytes) * alpha + (under & kOddBytes) * rest);
  const Pixel even =
      DivideBy255(((over >> 8) & kOddBytes) * alpha + ((under >> 8) & kOddBytes) * rest);
  return odd | even << 8;
}

// A sum over 255 sets bit 8 of its half. That bit times 255 fills the whole byte: 200 + 100 = 300
// becomes 255, not 44.
Pixel AddUpTo255(Pixel a, Pixel b) {
  const auto add = [](Pixel p, Pixel q) {
    const Pixel sum = p + q;
    const Pixel over = (sum >> 8) & 0x00010001;
    return (sum | over * 255) & kOddBytes;
  };
  return add(a & kOddBytes, b & kOddBytes) | add((a >> 8) & kOddBytes, (b >> 8) & kOddBytes) << 8;
}

// Rounds like DivideBy255, one channel at a time, since each has its own factor. A factor of 255
// leaves the channel as it is.
Pixel Multiply(Pixel texel, Colour32 tint) {
  const auto part = [&](int shift, uint32_t by) {
    const uint32_t product = ((texel >> shift) & 255) * by + 128;
    return ((product + (product >> 8)) >> 8) << shift;
  };
  return part(0, tint.r) | part(8, tint.g) | part(16, tint.b) | part(24, tint.a);
}

// --- where the texels of a row come from ---

struct OneColour {
  Pixel texel;
  Pixel operator()() { return texel; }
};

// One texel for each pixel, also mirrored and in quarter turns.
struct Texels {
  const Pixel* next;
  // 1 or -1 along a row of texels, plus or minus the texture's width when the picture is turned by
  // a quarter.
  ptrdiff_t step;
  Pixel operator()() {
    const Pixel texel = *next;
    next += step;
    return texel;
  }
};

// The channels of two pixels, side by side, for the processor's vector instructions.
using Bytes8 [[gnu::vector_size(8)]] = uint8_t;
using Words8 [[gnu::vector_size(16)]] = uint16_t;

// Between the texels a and b and those below them, c and d. The shares are of 256.
[[gnu::always_inline]] inline Pixel Between(Pixel a, Pixel b, Pixel c, Pixel d, uint16_t shareX,
                                            uint16_t shareY) {
  // With no alpha in any of the four the result has none either, and FillRow skips it whatever its
  // colour.
  if ((a | b | c | d) >> 24 == 0) return 0;
  const auto pair = [](Pixel left, Pixel right) {
    return __builtin_convertvector(__builtin_bit_cast(Bytes8, left | uint64_t{right} << 32),
                                   Words8);
  };
  // First blends downward for the left and right pixel at once, then across. The weights add up to
  // 256, so a channel reaches at most 255 * 256 = 65280 and stays within its 16 bits.
  const Words8 both = (pair(a, b) * uint16_t(256 - shareY) + pair(c, d) * shareY) >> 8;
  // Brings the right pixel into the lower half, beside the left one. Only the lower half of the
  // last result is kept.
  const Words8 swapped = __builtin_shufflevector(both, both, 4, 5, 6, 7, 0, 1, 2, 3);
  const Words8 mixed = (both * uint16_t(256 - shareX) + swapped * shareX) >> 8;
  return static_cast<Pixel>(__builtin_bit_cast(uint64_t, __builtin_convertvector(mixed, Bytes8)));
}

// In 16.16 fixed point, from the centre of the first texel.
struct Smoothed {
  const Pixel* texels;
  int width, height;
  // The upper 16 bits name the texel, the next 8 are the share of its neighbour: 2.25 is 147456,
  // which gives texel 2 and share 64. For -0.25 the texel is -1, and clamping both neighbours to 0
  // repeats the edge.
  int32_t u, v, du, dv;

  Pixel operator()() {
    const int x = u >> 16, y = v >> 16;
    const int left = std::clamp(x, 0, width - 1), right = std::clamp(x + 1, 0, width - 1);
    const Pixel* above = texels + static_cast<ptrdiff_t>(std::clamp(y, 0, height - 1)) * width;
    const Pixel* below = texels + static_cast<ptrdiff_t>(std::clamp(y + 1, 0, height - 1)) * width;
    const uint16_t shareX = (u >> 8) & 255, shareY = (v >> 8) & 255;
    u += du;
    v += dv;
    return Between(above[left], above[right], below[left], below[right], shareX, shareY);
  }
};

// The common case: a row that lies between the same two rows of texels, and never leaves them.
struct SmoothedRow {
  // Nothing is clamped here: ChooseSource must make sure that x, x + 1 and the row below exist for
  // the whole run.
  const Pixel *above, *below;
  uint16_t shareY;
  int32_t u, du;

  [[gnu::always_inline]] Pixel operator()() {
    const int x = u >> 16;
    const uint16_t shareX = (u >> 8) & 255;
    u += du;
    return Between(above[x], above[x + 1], below[x], below[x + 1], shareX, shareY);
  }
};

// --- what colours them ---

struct Untinted {
  Pixel operator()(Pixel texel) { return texel; }
};

struct Tinted {
  Colour32 tint;
  Pixel operator()(Pixel texel) { return Multiply(texel, tint); }
};

// The tint at the centre of the current pixel, in steps of 0 to 255, moved on by one pixel after
// each use. Clamping comes before the conversion because rounding can carry a value slightly out
// of the range of a byte.
struct Shaded {
  float now[4], step[4];
  Pixel operator()(Pixel texel) {
    const auto byte = [](float part) {
      return static_cast<uint8_t>(std::clamp(part, 0.0f, 255.0f) + 0.5f);
    };
    const Colour32 tint{byte(now[0]), byte(now[1]), byte(now[2]), byte(now[3])};
    for (int i = 0; i < 4; ++i) now[i] += step[i];
    return Multiply(texel, tint);
  }
};

// The source, tint and blend are fixed at compile time, so that no pixel pays for choosing them.
// The source must be called once for each pixel, even a transparent one, because the call also
// moves it on. `count` must not be negative, or the loop would miss its end.
template <Blend blend, class Source, class Tint>
void FillRow(Pixel* out, int count, Source source, Tint tint) {
  for (Pixel* end = out + count; out != end; ++out) {
    const Pixel over = tint(source());
    const uint32_t alpha = over >> 24;
    if (alpha == 0) continue;
    // Additive light is first scaled by its own alpha, as a mix over black, and then added. Either
    // way the written pixel ends up opaque.
    if constexpr (blend == Blend::Additive) {
      *out = AddUpTo255(*out, Mix(0, over, alpha));
    } else {
      *out = alpha == 255 ? over : Mix(*out, over, alpha);
    }
    *out |= 0xff000000;
  }
}

// A value that changes evenly over the screen.
struct Slope {
  float origin = 0, dx = 0, dy = 0;
  float At(float x, float y) const { return origin + dx * x + dy * y; }
};

// Where the corners 0, 1 and 2 of a triangle lie, ready to find slopes.
struct Plane {
  // `a` and `b` are the edges from corner 0, and `area` is twice the triangle's area, negative for
  // one of the two windings. It must not be zero when Through divides by it.
  Vector2 start, a, b;
  float area;

  Plane(Vector2 p0, Vector2 p1, Vector2 p2)
      : start(p0), a(p1 - p0), b(p2 - p0), area(a.x * b.y - a.y * b.x) {}

  // Solves for the one even change that meets all three values. With corners (0,0), (10,0), (0,10)
  // and values 0, 20, 0 the area is 100, dx is 20 * 10 / 100 = 2 and dy is 0.
  Slope Through(float at0, float at1, float at2) const {
    const float da = at1 - at0, db = at2 - at0;
    Slope slope;
    slope.dx = (da * b.y - db * a.y) / area;
    slope.dy = (db * a.x - da * b.x) / area;
    slope.origin = at0 - slope.dx * start.x - slope.dy * start.y;
    return slope;
  }
};

// The first pixel whose centre is not before `edge`.
int FirstPixel(float edge) { return static_cast<int>(std::ceil(edge - 0.5f)); }

// The tolerance is one step of the shares that smoothing uses; a smaller shift could hardly show.
bool IsNear(float a, float b) { return std::abs(a - b) < 1.0f / 256; }

class Painter {
 public:
  // `clip` must lie within the picture, as rows are held to it and to no other limit. The texel
  // pointer is kept for the painter's whole life, so the texture's pixels must stay in place.
  Painter(Image& picture, const DrawList::Batch& batch, PixelRect clip)
      : picture_(picture),
        clip_(clip),
        blend_(batch.blend),
        texels_(reinterpret_cast<const Pixel*>(batch.texture->Pixels().Row(0))),
        width_(batch.texture->Width()),
        height_(batch.texture->Height()) {}

  void DrawQuad(const Vertex* quad) {
    const Vertex &a = quad[0], &b = quad[1], &c = quad[2], &d = quad[3];
    const auto IsUpright = [](Vector2 p, Vector2 q, Vector2 r, Vector2 s) {
      return p.x == q.x && q.y == r.y && r.x == s.x && s.y == p.y;
    };
    // Zero when the texture corners form a parallelogram. Only then do the slopes found from a, b
    // and c also hold at d.
    const Vector2 skew = a.texture + c.texture - b.texture - d.texture;
    const bool isRect = (IsUpright(a.position, b.position, c.position, d.position) ||
                         IsUpright(b.position, c.position, d.position, a.position)) &&
                        std::abs(skew.x) + std::abs(skew.y) < 1e-5f && HasOneColour(a, b, c) &&
                        a.colour == d.colour;
    // Anything else is split along the diagonal from a to c.
    if (!isRect) {
      DrawTriangle(a, b, c);
      DrawTriangle(a, c, d);
      return;
    }
    if (!Prepare(a, b, c)) return;
    const auto [left, right] = std::minmax(a.position.x, c.position.x);
    const auto [top, bottom] = std::minmax(a.position.y, c.position.y);
    // `end` is not painted. Edges at 2.5 and 5.5 give pixels 2 to 4, and a neighbour that starts
    // at 5.5 begins with pixel 5, so nothing is painted twice or left out.
    const int first = FirstPixel(left), end = FirstPixel(right);
    const int lastRow = std::min(FirstPixel(bottom), clip_.bottom);
    for (int y = std::max(FirstPixel(top), clip_.top); y < lastRow; ++y) DrawRow(y, first, end);
  }

 private:
  static bool HasOneColour(const Vertex& a, const Vertex& b, const Vertex& c) {
    return a.colour == b.colour && a.colour == c.colour;
  }

  void DrawTriangle(const Vertex& a, const Vertex& b, const Vertex& c) {
    if (!Prepare(a, b, c)) return;
    // Three swaps sort the corners by height. The slopes are already set and do not depend on this
    // order.
    Vector2 top = a.position, middle = b.position, bottom = c.position;
    if (middle.y < top.y) std::swap(middle, top);
    if (bottom.y < middle.y) std::swap(bottom, middle);
    if (middle.y < top.y) std::swap(middle, top);
    // Two triangles that share an edge compute it from the same end, so they leave no gap.
    const auto edge = [](Vector2 from, Vector2 to, float y) {
      // A level edge has no height to divide by, so its start serves.
      return to.y == from.y ? from.x : from.x + (to.x - from.x) * ((y - from.y) / (to.y - from.y));
    };
    const int end = std::min(FirstPixel(bottom.y), clip_.bottom);
    for (int y = std::max(FirstPixel(top.y), clip_.top); y < end; ++y) {
      const float centre = static_cast<float>(y) + 0.5f;
      const float longSide = edge(top, bottom, centre);
      // The short side bends at the middle corner, so the edge depends on which side of it the
      // row's centre lies. The long side may be left or right of it, hence the min and max below.
      const float shortSide =
          centre < middle.y ? edge(top, middle, centre) : edge(middle, bottom, centre);
      DrawRow(y, FirstPixel(std::min(longSide, shortSide)),
              FirstPixel(std::max(longSide, shortSide)));
    }
  }

  // False when nothing of the triangle can be seen.
  bool Prepare(const Vertex& a, const Vertex& b, const Vertex& c) {
    const Plane plane(a.position, b.position, c.position);
    // Written as a negation so that an area that is not a number is refused too.
    if (!(std::abs(plane.area) > 1e-6f) || !std::isfinite(plane.area)) return false;
    const auto w = static_cast<float>(width_), h = static_cast<float>(height_);
    // The slopes count in texels, not in parts of the texture, so a dx of 1 means one texel per
    // pixel.
    u_ = plane.Through(a.texture.x * w, b.texture.x * w, c.texture.x * w);
    v_ = plane.Through(a.texture.y * h, b.texture.y * h, c.texture.y * h);
    hasOneColour_ = HasOneColour(a, b, c);
    tint_ = a.colour;
    if (hasOneColour_) return tint_.a != 0;
    const auto shade = [&](uint8_t Colour32::*part) {
      return plane.Through(a.colour.*part, b.colour.*part, c.colour.*part);
    };
    shades_[0] = shade(&Colour32::r);
    shades_[1] = shade(&Colour32::g);
    shades_[2] = shade(&Colour32::b);
    shades_[3] = shade(&Colour32::a);
    return true;
  }

  void DrawRow(int y, int first, int end) {
    first = std::max(first, clip_.left);
    end = std::min(end, clip_.right);
    if (first >= end) return;
    const float x = static_cast<float>(first) + 0.5f, centreY = static_cast<float>(y) + 0.5f;
    auto* out = reinterpret_cast<Pixel*>(picture_.Row(y)) + first;
    ChooseSource(out, end - first, x, centreY);
  }

  void ChooseSource(Pixel* out, int count, float x, float y) {
    const float u = u_.At(x, y), v = v_.At(x, y);
    // A single texel looks the same at every coordinate, so u and v are not needed.
    if (width_ == 1 && height_ == 1) return ChooseTint(out, count, x, y, OneColour{texels_[0]});

    const float steps = static_cast<float>(count - 1);
    // u and v change evenly, so the two ends of the row bound everything between them.
    const float lastU = u + u_.dx * steps, lastV = v + v_.dx * steps;
    const auto [lowU, highU] = std::minmax(u, lastU);
    const auto [lowV, highV] = std::minmax(v, lastV);
    const auto w = static_cast<float>(width_), h = static_cast<float>(height_);
    const bool isInside = lowU >= 0 && lowV >= 0 && highU < w && highV < h;
    const float stepU = std::round(u_.dx), stepV = std::round(v_.dx);
    // Plain copying needs exactly one of the two steps to be 1 or -1 and the other 0, a start at a
    // texel's centre, and a drift below the tolerance over the whole row.
    const bool showsTexels = std::abs(stepU) + std::abs(stepV) == 1 &&
                             IsNear(u_.dx * steps, stepU * steps) &&
                             IsNear(v_.dx * steps, stepV * steps) &&
                             IsNear(u - std::floor(u), 0.5f) && IsNear(v - std::floor(v), 0.5f);
    if (isInside && showsTexels) {
      const Pixel* texel = texels_ + static_cast<ptrdiff_t>(v) * width_ + static_cast<ptrdiff_t>(u);
      const auto step = static_cast<ptrdiff_t>(stepU) + static_cast<ptrdiff_t>(stepV) * width_;
      return ChooseTint(out, count, x, y, Texels{texel, step});
    }

    // With a width of 64, u stays below 63, so u - 0.5 stays below 62.5 and x + 1 is at most 63.
    // The same limits on v make sure that the row below exists.
    if (v_.dx == 0 && lowU >= 0.5f && highU < w - 1 && lowV >= 0.5f && highV < h - 1) {
      const int32_t fixedV = Fixed(v - 0.5f);
      const Pixel* above = texels_ + static_cast<ptrdiff_t>(fixedV >> 16) * width_;
      const auto share = static_cast<uint16_t>((fixedV >> 8) & 255);
      return ChooseTint(out, count, x, y,
                        SmoothedRow{above, above + width_, share, Fixed(u - 0.5f), Fixed(u_.dx)});
    }

    // The half is taken off because the smoothed sources count from the first texel's centre, not
    // from its edge.
    ChooseTint(out, count, x, y,
               Smoothed{texels_, width_, height_, Fixed(u - 0.5f), Fixed(v - 0.5f), Fixed(u_.dx),
                        Fixed(v_.dx)});
  }

  // 32000 * 65536 is about 2.097 billion, just within 32 bits; the conversion of a larger value
  // would be undefined.
  static int32_t Fixed(float value) {
    return static_cast<int32_t>(std::clamp(value, -32000.0f, 32000.0f) * 65536);
  }

  template <class Source>
  void ChooseTint(Pixel* out, int count, float x, float y, Source source) {
    if (!hasOneColour_) {
      Shaded shaded;
      for (int i = 0; i < 4; ++i) {
        shaded.now[i] = shades_[i].At(x, y);
        shaded.step[i] = shades_[i].dx;
      }
      // The shades start at the centre of the first visible pixel, after clipping, so a clipped
      // row keeps its colours in place.
      ChooseBlend(out, count, source, shaded);
    } else if (tint_ == Colour32{}) {
      // The default colour is opaque white, by which multiplying changes nothing.
      ChooseBlend(out, count, source, Untinted{});
    } else {
      ChooseBlend(out, count, source, Tinted{tint_});
    }
  }

  // The last of the choices made once per row: four sources, three tints and two blends give 24
  // separate loops.
  template <class Source, class Tint>
  void ChooseBlend(Pixel* out, int count, Source source, Tint tint) {
    if (blend_ == Blend::Additive) {
      FillRow<Blend::Additive>(out, count, source, tint);
    } else {
      FillRow<Blend::Normal>(out, count, source, tint);
    }
  }

  Image& picture_;
  PixelRect clip_;
  Blend blend_;
  const Pixel* texels_;
  int width_, height_;

  // Of the triangle at work: texels, colour.
  Slope u_, v_;
  // Set only when the corners differ in colour; otherwise they are left from an earlier triangle
  // and `tint_` counts.
  Slope shades_[4];
  Colour32 tint_;
  bool hasOneColour_ = true;
};

// All of the list, as far as it lies in the rows from `top` to before `bottom`.
void PaintBand(Image& picture, const DrawList& list, Colour32 background, int top, int bottom) {
  for (int y = top; y < bottom; ++y) std::fill_n(picture.Row(y), picture.Width(), background);
  for (const DrawList::Batch& batch : list.Batches()) {
    // Without texels there is nothing to read, and clamping to a last index of -1 would be
    // undefined.
    if (batch.texture->Width() == 0 || batch.texture->Height() == 0) continue;
    PixelRect clip = batch.clip;
    // Keeps each thread to its own rows, so that the bands need no lock.
    clip.top = std::max(clip.top, top);
    clip.bottom = std::min(clip.bottom, bottom);
    Painter painter(picture, batch, clip);
    const Vertex* vertices = list.Vertices().data() + batch.first;
    // Fewer than four vertices left at the end are ignored.
    for (size_t i = 0; i + 4 <= batch.count; i += 4) {
      // The texel sources repeat the edge and do not wrap around, so a quad that repeats its
      // texture is cut into pieces first.
      if (!Tiles::Repeats(vertices + i)) {
        painter.DrawQuad(vertices + i);
        continue;
      }
      std::vector<Vertex> pieces;
      Tiles::Cut(vertices + i, pieces);
      for (size_t piece = 0; piece < pieces.size(); piece += 4) painter.DrawQuad(&pieces[piece]);
    }
  }
}

}  // namespace

// Rows do not depend on each other, so a few threads paint a band each.
void ImageRenderer::Draw(const DrawList& list, Colour32 background) {
  constexpr int kBands = 4;
  // An image of the right size is used again; the bands overwrite all of it with the background.
  if (picture_.Width() != list.Width() || picture_.Height() != list.Height()) {
    picture_ = Image(list.Width(), list.Height());
  }
  const auto paint = [&](int band) {
    // Each band ends where the next begins, also when the height is not divisible by 4: 1082 rows
    // split at 270, 541 and 811.
    PaintBand(picture_, list, background, list.Height() * band / kBands,
              list.Height() * (band + 1) / kBands);
  };
  // The threads join when this vector is destroyed, so Draw returns only after the whole picture
  // is done. Until then the list must not change.
  std::vector<std::jthread> others;
  for (int band = 1; band < kBands; ++band) others.emplace_back(paint, band);
  paint(0);
}

}  // namespace engine
