/*
 * Keeps the queue that places a drawable among the panels, and gives derived classes default
 * bounds and a coloured, textured quad.
 */
#include "engine/screen/Drawable.h"

namespace engine {

void Drawable::SetQueue(int queue) {
  // An unchanged queue must not mark the order, which would cost another walk of the tree.
  if (queue_ == queue) return;
  queue_ = queue;
  Canvas::OrderChanged();
}

Bounds Drawable::WorldBounds() const {
  const Vector3 position = Owner().WorldPosition();
  return {position, position};
}

std::array<Vertex, 4> Drawable::Quad(const Placement& world, Rect place, Rect texture,
                                     Colour32 colour) {
  // Goes around the rectangle, so neighbours share an edge.
  constexpr Vector2 kCorners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  std::array<Vertex, 4> quad;
  for (size_t i = 0; i < quad.size(); ++i) {
    const auto [x, y] = kCorners[i];
    const Vector3 point = world.Point({place.x + x * place.width, place.y + y * place.height, 0});
    quad[i] = {{point.x, point.y},
               {texture.x + x * texture.width, texture.y + y * texture.height},
               colour};
  }
  return quad;
}

}  // namespace engine
