/*
 * Keeps a material and a texture rectangle for a widget and turns them into one quad in Fill. The
 * material may be missing, which the getters read as no texture and the plain kind. Setters return
 * early when nothing differs and otherwise end in Changed.
 */
#include "engine/ui/Picture.h"

#include "engine/object/Registry.h"

namespace engine {

std::shared_ptr<Texture> Picture::GetTexture() const {
  return material_ ? material_->GetTexture() : nullptr;
}

void Picture::SetTexture(std::shared_ptr<Texture> texture) {
  if (GetTexture() == texture) return;
  // Made on first need. Setting null on a picture without a material returns above and makes none.
  if (!material_) material_ = std::make_shared<Material>();
  // Alters the material in place, so others that share it through SetMaterial get the texture too.
  material_->SetTexture(std::move(texture));
  Changed();
}

void Picture::SetMaterial(std::shared_ptr<Material> material) {
  if (material_ == material) return;
  material_ = std::move(material);
  Changed();
}

Material::Kind Picture::MaterialKind() const {
  return material_ ? material_->GetKind() : Material::Kind::Plain;
}

void Picture::SetMaterialKind(Material::Kind kind) {
  if (MaterialKind() != kind) SetMaterial(std::make_shared<Material>(GetTexture(), kind));
}

void Picture::SetTextureRect(Rect rect) {
  if (textureRect_ == rect) return;
  textureRect_ = rect;
  Changed();
}

void Picture::MakePixelPerfect() {
  if (const auto texture = GetTexture()) SetSize(texture->Width(), texture->Height());
}

void Picture::Fill(std::vector<Vertex>& quads) {
  // Without a texture the widget adds no vertices.
  if (GetTexture()) AddRect(quads, LocalRect(), textureRect_, ToColour32(GetColour()));
}

void Picture::Register() {
  Registry::Class<Picture, Widget>("Picture")
      .ForScripts()
      .Property<&Picture::MaterialKind, &Picture::SetMaterialKind>("materialKind")
      .Property<&Picture::GetTexture, &Picture::SetTexture>("texture")
      .Property<&Picture::TextureRect, &Picture::SetTextureRect>("textureRect");
}

}  // namespace engine
