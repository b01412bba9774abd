/*
 * Changes pictures in place, pixel by pixel. Each effect hands a small function to ForEachPixel,
 * which goes through the rows from the top and through each row from the left, an order that
 * Pixelate relies on. Outline needs its neighbours unchanged and therefore reads them from a copy.
 */
#include "engine/draw/Effects.h"

#include <algorithm>

namespace engine {

namespace {

template <class Change>
void ForEachPixel(Image& image, Change change) {
  for (int y = 0; y < image.Height(); ++y) {
    Colour32* row = image.Row(y);
    for (int x = 0; x < image.Width(); ++x) change(row[x], x, y);
  }
}

// Clamps before narrowing; the cast alone would turn 300 into 44.
uint8_t Part(int value) { return static_cast<uint8_t>(std::clamp(value, 0, 255)); }

}  // namespace

void Effects::Darken(Image& image) {
  ForEachPixel(image, [](Colour32& pixel, int, int) {
    pixel = {Part(pixel.r / 2), Part(pixel.g / 2), Part(pixel.b / 2), pixel.a};
  });
}

void Effects::Paint(Image& image, Colour colour) {
  const Colour32 paint = ToColour32(colour);
  ForEachPixel(image, [&](Colour32& pixel, int, int) {
    pixel = {paint.r, paint.g, paint.b, Part(pixel.a * paint.a / 255)};
  });
}

void Effects::Invert(Image& image) {
  ForEachPixel(image, [](Colour32& pixel, int, int) {
    pixel = {Part(255 - pixel.r), Part(255 - pixel.g), Part(255 - pixel.b), pixel.a};
  });
}

void Effects::AddNoise(Image& image) {
  constexpr int kStrength = 96;
  uint32_t random = 1;
  ForEachPixel(image, [&](Colour32& pixel, int, int) {
    // Unsigned overflow is wanted here: it keeps the sequence within 32 bits. The fixed start
    // makes the noise repeatable, and the top byte is used because the low bits of such a
    // generator repeat soonest.
    random = random * 1664525u + 1013904223u;
    // Runs from -48 (0 - 48) to 48 (255 * 96 / 255 - 48). All three channels get the same shift,
    // so the noise is grey.
    const int light = static_cast<int>(random >> 24) * kStrength / 255 - kStrength / 2;
    pixel = {Part(pixel.r + light), Part(pixel.g + light), Part(pixel.b + light), pixel.a};
  });
}

void Effects::Pixelate(Image& image, int size) {
  // A size of 1 would change nothing, and 0 would divide by zero below.
  if (size < 2) return;
  ForEachPixel(image, [&](Colour32& pixel, int x, int y) {
    // Upper left corners come first and stay, so reading from the changed picture is safe.
    pixel = image.At(x - x % size, y - y % size);
  });
}

void Effects::Outline(Image& image, Colour colour) {
  constexpr int kWidth = 2;
  const Image shape = image;
  const Colour32 paint = ToColour32(colour);
  // Gives the highest alpha in the 5 by 5 square around a pixel, cut off at the picture's edges.
  // The picture does not grow, so a shape that touches an edge gets no outline beyond it.
  const auto covers = [&](int x, int y) {
    const int left = std::max(0, x - kWidth), right = std::min(image.Width() - 1, x + kWidth);
    const int top = std::max(0, y - kWidth), bottom = std::min(image.Height() - 1, y + kWidth);
    int most = 0;
    for (int row = top; row <= bottom; ++row) {
      for (int column = left; column <= right; ++column) {
        most = std::max<int>(most, shape.At(column, row).a);
      }
    }
    return most;
  };
  ForEachPixel(image, [&](Colour32& pixel, int x, int y) {
    if (pixel.a == 255) return;
    // The outline lies behind the picture and fills only what the pixel leaves open. A pixel of
    // alpha 100 beside a solid one, with an opaque colour, gets an outline of 155 and ends at 255,
    // its colours mixed 100 to 155.
    const int outline = covers(x, y) * paint.a / 255 * (255 - pixel.a) / 255;
    const int alpha = pixel.a + outline;
    // Nothing is near, and mix would divide by zero.
    if (alpha == 0) return;
    const auto mix = [&](int inside, int around) {
      return Part((inside * pixel.a + around * outline) / alpha);
    };
    pixel = {mix(pixel.r, paint.r), mix(pixel.g, paint.g), mix(pixel.b, paint.b), Part(alpha)};
  });
}

}  // namespace engine
