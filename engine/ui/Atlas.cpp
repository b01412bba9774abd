/*
 * Looks up sprites by name and turns their pixel rectangles into parts of the texture. The list
 * and its name index are replaced together, and the texture is reached through the material. One
 * counter, raised by the setters, lets a cached result be checked by comparing numbers.
 */
#include "engine/ui/Atlas.h"

#include "engine/object/Registry.h"

namespace engine {

namespace {

uint32_t version = 0;

}  // namespace

uint32_t Atlas::Version() { return version; }

void Atlas::SetSprites(std::vector<AtlasSprite> sprites) {
  sprites_ = std::move(sprites);
  // The index holds positions in sprites_, so it must be rebuilt whenever the list is replaced.
  byName_.clear();
  // Of equal names the first counts.
  for (size_t i = 0; i < sprites_.size(); ++i) byName_.try_emplace(sprites_[i].name, i);
  ++version;
}

const AtlasSprite* Atlas::Find(std::string_view name) const {
  const auto found = byName_.find(name);
  // Points into sprites_, so the result is good only until the next SetSprites.
  return found == byName_.end() ? nullptr : &sprites_[found->second];
}

void Atlas::SetMaterial(std::shared_ptr<Material> material) {
  if (material_ == material) return;
  material_ = std::move(material);
  ++version;
}

std::shared_ptr<Texture> Atlas::GetTexture() const {
  return material_ ? material_->GetTexture() : nullptr;
}

void Atlas::SetTexture(std::shared_ptr<Texture> texture) {
  if (!material_) material_ = std::make_shared<Material>();
  if (material_->GetTexture() == texture) return;
  // The material is changed in place, so whoever shares it gets the new texture too.
  material_->SetTexture(std::move(texture));
  ++version;
}

Material::Kind Atlas::MaterialKind() const {
  return material_ ? material_->GetKind() : Material::Kind::Plain;
}

void Atlas::SetMaterialKind(Material::Kind kind) {
  // The material is replaced, not changed, so others that hold the old one keep their kind.
  if (MaterialKind() != kind) SetMaterial(std::make_shared<Material>(GetTexture(), kind));
}

Rect Atlas::TextureRect(Rect pixels) const {
  const std::shared_ptr<Texture> texture = GetTexture();
  if (!texture) return {};
  const auto width = static_cast<float>(texture->Width());
  const auto height = static_cast<float>(texture->Height());
  // Pixels count down from the top, the result counts up from the bottom. In a texture of 256 by
  // 128 the pixels 0, 0, 64, 32 become 0, 0.75, 0.25, 0.25.
  return {pixels.x / width, 1 - (pixels.y + pixels.height) / height, pixels.width / width,
          pixels.height / height};
}

void Atlas::Register() {
  Registry::Enumeration<Material::Kind>("Material+Kind")
      .Entry("Plain", Material::Kind::Plain)
      .Entry("Additive", Material::Kind::Additive)
      .Entry("Flash", Material::Kind::Flash)
      .Entry("Portrait", Material::Kind::Portrait);
  Registry::Class<AtlasSprite>("AtlasSprite")
      .Fields<&AtlasSprite::name, &AtlasSprite::x, &AtlasSprite::y, &AtlasSprite::width,
              &AtlasSprite::height, &AtlasSprite::borderLeft, &AtlasSprite::borderRight,
              &AtlasSprite::borderTop, &AtlasSprite::borderBottom>();
  Registry::Class<Atlas, Component>("Atlas")
      .ForScripts()
      .Property<&Atlas::MaterialKind, &Atlas::SetMaterialKind>("materialKind")
      .Property<&Atlas::GetTexture, &Atlas::SetTexture>("texture")
      .Property<&Atlas::Sprites, &Atlas::SetSprites>("sprites")
      .Operations<&Atlas::Has>();
}

}  // namespace engine
