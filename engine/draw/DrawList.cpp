/*
 * Gathers a frame's vertices in one array and divides it into batches that share texture, blend
 * and clip. The batches lie end to end in the array, in drawing order, and each method keeps it
 * so. Begin starts a frame, Add and SetClip build it up, and DropCovered shortens it at the end.
 */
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
  // Only the last batch may grow; joining an earlier one would change what covers what.
  if (last && last->texture == shown && last->blend == blend && last->clip == clip_) {
    last->count += count;
  } else {
    batches_.push_back({shown, blend, clip_, first, count});
  }
  vertices_.resize(first + count);
  // Points into vertices_, which the next Add may move.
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

// Each end is clamped to its own start, so a clip off the screen becomes empty, not negative: 900
// to 950 on a width of 800 gives 800 to 800.
void DrawList::SetClip(PixelRect clip) {
  clip_.left = std::clamp(clip.left, 0, width_);
  clip_.top = std::clamp(clip.top, 0, height_);
  clip_.right = std::clamp(clip.right, clip_.left, width_);
  clip_.bottom = std::clamp(clip.bottom, clip_.top, height_);
}

bool DrawList::CoversScreen(const Vertex* quad) const {
  constexpr float kNothing = 0.01f;  // of a pixel
  const auto right = static_cast<float>(width_), bottom = static_cast<float>(height_);
  int corners = 0;
  for (int i = 0; i < 4; ++i) {
    const Vector2 at = quad[i].position;
    const bool isLeft = at.x < kNothing, isTop = at.y < kNothing;
    if (quad[i].colour.a != 255 || (!isLeft && at.x < right - kNothing) ||
        (!isTop && at.y < bottom - kNothing)) {
      return false;
    }
    // One bit for each corner of the screen: 3 top left, 2 bottom left, 1 top right, 0 bottom
    // right. Four vertices crowded into fewer corners leave a bit unset.
    corners |= 1 << (2 * isLeft + isTop);
  }
  return corners == 0b1111;
}

void DrawList::DropCovered() {
  const PixelRect screen{0, 0, width_, height_};
  // Searches from the top down, so the first hit is the covering quad that hides the most.
  // Additive batches let what is below shine through, and clipped ones reach only a part of the
  // screen.
  for (size_t i = batches_.size(); i-- > 0;) {
    Batch& batch = batches_[i];
    if (batch.blend != Blend::Normal || batch.clip != screen) continue;
    // The steps of four need batches of whole quads, or they would miss batch.first.
    for (size_t quad = batch.first + batch.count; quad > batch.first;) {
      quad -= 4;
      if (!CoversScreen(&vertices_[quad]) || !batch.texture->IsOpaque()) continue;
      // The covering quad itself stays. With first 8, count 12 and the quad at 12, the batch keeps
      // 8 vertices; 12 go from the front of the array, and its first becomes 0.
      batch.count -= quad - batch.first;
      batch.first = quad;
      vertices_.erase(vertices_.begin(), vertices_.begin() + static_cast<ptrdiff_t>(quad));
      batches_.erase(batches_.begin(), batches_.begin() + static_cast<ptrdiff_t>(i));
      for (Batch& left : batches_) left.first -= quad;
      return;
    }
  }
}

}  // namespace engine
