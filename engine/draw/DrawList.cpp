#include "engine/draw/DrawList.h"

#include <algorithm>

namespace engine {

void DrawList::Begin(int width, int height) {
  width_ = width;
  height_ = height;
  vertices_.clear();
  batches_.clear();
  ClearClip();
}

std::span<Vertex> DrawList::Add(const std::shared_ptr<Texture>& texture, size_t count,
                                Blend blend) {
  const size_t first = vertices_.size();
  if (count == 0) return {};
  const auto& shown = texture ? texture : Texture::White();
  Batch* last = batches_.empty() ? nullptr : &batches_.back();
  if (last && last->texture == shown && last->blend == blend && last->clip == clip_) {
    last->count += count;
  } else {
    batches_.push_back({shown, blend, clip_, first, count});
  }
  vertices_.resize(first + count);
  return {vertices_.data() + first, count};
}

void DrawList::AddRect(const std::shared_ptr<Texture>& texture, Rect place, Colour32 colour,
                       Rect textureRect) {
  const auto quad = Add(texture, 4);
  const auto corner = [&](float x, float y) {
    return Vertex{{place.x + x * place.width, place.y + y * place.height},
                  {textureRect.x + x * textureRect.width, textureRect.y + y * textureRect.height},
                  colour};
  };
  quad[0] = corner(0, 0);
  quad[1] = corner(1, 0);
  quad[2] = corner(1, 1);
  quad[3] = corner(0, 1);
}

void DrawList::SetClip(PixelRect clip) {
  clip_.left = std::clamp(clip.left, 0, width_);
  clip_.top = std::clamp(clip.top, 0, height_);
  clip_.right = std::clamp(clip.right, clip_.left, width_);
  clip_.bottom = std::clamp(clip.bottom, clip_.top, height_);
}

}  // namespace engine
