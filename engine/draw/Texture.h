#pragma once

// A picture that triangles are drawn with. It stays in memory, so that it can be drawn in software,
// changed, and measured without a display; a window keeps a copy of its own up to date.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/Image.h"

namespace engine {

class Texture {
 public:
  explicit Texture(Image image);
  static std::shared_ptr<Texture> FromFile(std::string_view pngOrJpeg);
  static const std::shared_ptr<Texture>& White();  // for plain colours

  int Width() const { return image_.Width(); }
  int Height() const { return image_.Height(); }
  const Image& Pixels() const { return image_; }

  void Replace(Image image);
  void Put(int x, int y, const Image& part);

  // For what is derived from the pixels: rises with each change.
  uint32_t Version() const { return version_; }
  bool IsOpaque() const;  // nothing shows through any part of it

  // For the window's copy: a number of its own, and the part that has changed since the last call.
  uint64_t Id() const { return id_; }
  struct Part {
    int x = 0, y = 0, width = 0, height = 0;
  };
  Part TakeChange();

 private:
  uint64_t id_;
  uint32_t version_ = 1;
  mutable uint32_t examined_ = 0;  // the version of which is known whether it is opaque
  mutable bool isOpaque_ = false;
  Part changed_;
  Image image_;
};

}  // namespace engine
