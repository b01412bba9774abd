#include "engine/draw/Image.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>

#include <SDL_image.h>

#include "engine/system/Error.h"

namespace engine {

namespace {

constexpr int kLargestSide = 8192;
// Neither format packs more than about a thousand bytes of pixels into one byte of file.
constexpr int64_t kLargestPacking = 1100;

struct FreeSurface {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

struct Size {
  int width = 0, height = 0;
};

int BigEndian(std::string_view bytes, size_t at, int count) {
  int value = 0;
  for (int i = 0; i < count; ++i) value = value << 8 | static_cast<uint8_t>(bytes[at + i]);
  return value;
}

Size PngSize(std::string_view file) {
  if (file.size() < 24) return {};
  return {BigEndian(file, 16, 4), BigEndian(file, 20, 4)};
}

// The size stands in the first frame header, behind any number of other segments.
Size JpegSize(std::string_view file) {
  size_t at = 2;
  while (at + 9 <= file.size() && static_cast<uint8_t>(file[at]) == 0xff) {
    const int marker = static_cast<uint8_t>(file[at + 1]);
    if (marker == 0xff) {
      ++at;
      continue;
    }
    const bool isFrame =
        marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
    if (isFrame) return {BigEndian(file, at + 7, 2), BigEndian(file, at + 5, 2)};
    at += 2 + BigEndian(file, at + 2, 2);
  }
  return {};
}

void CheckSize(Size size, std::string_view file) {
  if (size.width <= 0 || size.height <= 0) throw Error("picture: no size");
  if (size.width > kLargestSide || size.height > kLargestSide) throw Error("picture: too large");
  const int64_t bytes = int64_t{4} * size.width * size.height;
  if (bytes > kLargestPacking * static_cast<int64_t>(file.size()) + 65536) {
    throw Error("picture: larger than its file can hold");
  }
}

}  // namespace

Colour32 ToColour32(Colour colour) {
  const auto byte = [](float part) {
    return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
  };
  return {byte(colour.r), byte(colour.g), byte(colour.b), byte(colour.a)};
}

Image::Image(int width, int height, Colour32 fill)
    : width_(width), height_(height), pixels_(static_cast<size_t>(width) * height, fill) {}

Image Image::Decode(std::string_view file) {
  const bool isPng = file.starts_with("\x89PNG\r\n\x1a\n");
  const bool isJpeg = file.starts_with("\xff\xd8\xff");
  if (!isPng && !isJpeg) throw Error("picture: neither PNG nor JPEG");
  CheckSize(isPng ? PngSize(file) : JpegSize(file), file);

  SDL_RWops* bytes = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  Surface loaded(isPng ? IMG_LoadPNG_RW(bytes) : IMG_LoadJPG_RW(bytes));
  SDL_RWclose(bytes);
  if (!loaded) throw Error("picture: broken file");
  if (loaded->format->format != SDL_PIXELFORMAT_RGBA32) {
    loaded.reset(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!loaded) throw Error("picture: unknown pixels");
  }

  // Rows of four bytes a pixel lie without gaps.
  const auto* first = static_cast<const Colour32*>(loaded->pixels);
  Image image;
  image.width_ = loaded->w;
  image.height_ = loaded->h;
  image.pixels_.assign(first, first + static_cast<size_t>(loaded->w) * loaded->h);
  return image;
}

std::string Image::EncodePng() const {
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Colour32*>(pixels_.data()),
                                                           width_, height_, 32, width_ * 4,
                                                           SDL_PIXELFORMAT_RGBA32));
  if (!surface) throw Error("picture: nothing to write");
  // What cannot be packed grows by a few bytes a row.
  std::string file(pixels_.size() * 4 + static_cast<size_t>(height_) * 16 + 65536, '\0');
  SDL_RWops* bytes = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
  const bool written = IMG_SavePNG_RW(surface.get(), bytes, 0) == 0;
  file.resize(static_cast<size_t>(std::max<Sint64>(SDL_RWtell(bytes), 0)));
  SDL_RWclose(bytes);
  if (!written) throw Error("picture: cannot be written as PNG");
  return file;
}

void Image::Put(int x, int y, const Image& part) {
  for (int row = 0; row < part.height_; ++row) {
    std::copy_n(part.Row(row), part.width_, Row(y + row) + x);
  }
}

}  // namespace engine
