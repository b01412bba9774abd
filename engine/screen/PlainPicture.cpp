/*
 * Draws a material on a rectangle centred on its object, placed by the object's world placement.
 */
#include "engine/screen/PlainPicture.h"

#include "engine/object/Registry.h"

namespace engine {

void PlainPicture::Draw(DrawList& list, const View& view) {
  if (material_) material_->Draw(list, Quad(Owner().WorldPlacement(), Place()), view);
}

Bounds PlainPicture::WorldBounds() const {
  Bounds bounds = Drawable::WorldBounds();
  // Starts from the object's position and takes in each placed corner, so rotation and scale
  // count. Quad corners have no z, so that of the position is used.
  for (const Vertex& corner : Quad(Owner().WorldPlacement(), Place())) {
    bounds.Include({corner.position.x, corner.position.y, bounds.min.z});
  }
  return bounds;
}

void PlainPicture::Register() {
  Registry::Class<Drawable, Component>("Drawable")
      .Property<&Drawable::GetQueue, &Drawable::SetQueue>("queue");
  Registry::Class<PlainPicture, Drawable>("PlainPicture")
      .Fields<&PlainPicture::width, &PlainPicture::height>()
      .Property<&PlainPicture::GetTexture, &PlainPicture::SetTexture>("texture");
}

}  // namespace engine
