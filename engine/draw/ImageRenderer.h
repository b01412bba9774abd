#pragma once

#include "engine/draw/DrawList.h"
#include "engine/draw/Image.h"

namespace engine {

// Draws into an image, without a display. A pixel belongs to the triangle that holds its centre;
// pictures that are not shown pixel by pixel are smoothed between their four nearest texels, as in
// a window.
class ImageRenderer : public Renderer {
 public:
  void Draw(const DrawList& list, Colour32 background) override;
  const Image& Picture() const { return picture_; }

 private:
  Image picture_;
};

}  // namespace engine
