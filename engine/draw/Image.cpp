#include "engine/draw/Image.h"

#include <algorithm>
#include <cmath>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <memory>

#include <SDL_image.h>
#include <jpeglib.h>
#include <png.h>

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

// As the library will find it: a file may hold bytes that only look like its header. None when it
// is broken.
Size JpegSize(std::string_view file) {
  struct Errors : jpeg_error_mgr {
    std::jmp_buf found;
  } errors;
  jpeg_decompress_struct jpeg{};
  jpeg.err = jpeg_std_error(&errors);
  errors.error_exit = [](j_common_ptr reader) {
    std::longjmp(static_cast<Errors*>(reader->err)->found, 1);
  };
  errors.output_message = [](j_common_ptr) {};  // it would write to the console
  if (setjmp(errors.found) != 0) {
    jpeg_destroy_decompress(&jpeg);
    return {};
  }
  jpeg_create_decompress(&jpeg);
  jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
  jpeg_read_header(&jpeg, TRUE);
  const Size size{static_cast<int>(jpeg.image_width), static_cast<int>(jpeg.image_height)};
  jpeg_destroy_decompress(&jpeg);
  return size;
}

// Each scan of a JPEG goes over the whole picture, and may take but a few bytes of the file.
// Cameras write a dozen.
void CheckScans(std::string_view file) {
  constexpr std::string_view kStart = "\xff\xda";
  int scansLeft = 100;
  for (size_t at = 0; (at = file.find(kStart, at)) != file.npos; at += kStart.size()) {
    if (--scansLeft < 0) throw Error("picture: too many scans");
  }
}

void CheckSize(Size size, std::string_view file) {
  if (size.width <= 0 || size.height <= 0) throw Error("picture: no size");
  if (size.width > kLargestSide || size.height > kLargestSide) throw Error("picture: too large");
  const int64_t bytes = int64_t{4} * size.width * size.height;
  if (bytes > kLargestPacking * static_cast<int64_t>(file.size()) + 65536) {
    throw Error("picture: larger than its file can hold");
  }
}

// Straight into the image: SDL would fill a surface of the same size first.
Image DecodePng(std::string_view file) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  const std::unique_ptr<png_image, decltype(&png_image_free)> reading(&png, png_image_free);
  if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) {
    throw Error("picture: broken file");
  }
  // As the library has read it: the header need not be the file's first chunk.
  const Size size{static_cast<int>(png.width), static_cast<int>(png.height)};
  CheckSize(size, file);
  png.format = PNG_FORMAT_RGBA;
  png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
  Image image(size.width, size.height);
  if (!png_image_finish_read(&png, nullptr, image.Row(0), 0, nullptr)) {
    throw Error("picture: broken file");
  }
  return image;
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
  if (file.starts_with("\x89PNG\r\n\x1a\n")) return DecodePng(file);
  if (!file.starts_with("\xff\xd8\xff")) throw Error("picture: neither PNG nor JPEG");
  CheckSize(JpegSize(file), file);
  CheckScans(file);

  SDL_RWops* bytes = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  const Surface loaded(IMG_LoadJPG_RW(bytes));
  SDL_RWclose(bytes);
  if (!loaded) throw Error("picture: broken file");
  Image image(loaded->w, loaded->h);
  const Surface pixels(SDL_CreateRGBSurfaceWithFormatFrom(
      image.Row(0), image.width_, image.height_, 32, image.width_ * 4, SDL_PIXELFORMAT_RGBA32));
  if (SDL_BlitSurface(loaded.get(), nullptr, pixels.get(), nullptr) != 0) {
    throw Error("picture: unknown pixels");
  }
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
