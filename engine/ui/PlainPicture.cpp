/*
 * Draws its texture on one rectangle centred on its object, straight through the material and
 * without a panel. Draw and WorldBounds compute the same four corners, so a change to one must be
 * made in the other.
 */
#include "engine/ui/PlainPicture.h"

#include "engine/object/Registry.h"

namespace engine {

namespace {

// In order around the rectangle. Each serves as texture coordinate and, less a half, as place: at
// width 100, x runs from -50 to 50.
constexpr Vector2 kCorners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};

}  // namespace

void PlainPicture::Draw(DrawList& list, const View& view) {
  if (!material_) return;
  Vertex quad[4];
  for (int i = 0; i < 4; ++i) {
    const Vector2 corner = kCorners[i];
    const Vector3 world =
        Owner().ToWorld({(corner.x - 0.5f) * width, (corner.y - 0.5f) * height, 0});
    quad[i] = {{world.x, world.y}, corner, {}};
  }
  material_->Draw(list, quad, view);
}

Bounds PlainPicture::WorldBounds() const {
  Bounds bounds = Drawable::WorldBounds();
  for (const Vector2 corner : kCorners) {
    bounds.Include(Owner().ToWorld({(corner.x - 0.5f) * width, (corner.y - 0.5f) * height, 0}));
  }
  return bounds;
}

void PlainPicture::Register() {
  // The base class is registered here too, ahead of the class that names it.
  Registry::Class<Drawable, Component>("Drawable")
      .Property<&Drawable::GetQueue, &Drawable::SetQueue>("queue");
  Registry::Class<PlainPicture, Drawable>("PlainPicture")
      .Field("width", &PlainPicture::width)
      .Field("height", &PlainPicture::height)
      .Property<&PlainPicture::GetTexture, &PlainPicture::SetTexture>("texture");
}

}  // namespace engine
