#pragma once

// Many small pictures on one texture, by name. All sprites of an atlas share its material.

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/draw/Material.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Pixels of the texture, from its upper left corner.
struct AtlasSprite {
  std::string name;
  int x = 0, y = 0, width = 0, height = 0;
  // What keeps its size when a sliced sprite is stretched.
  int borderLeft = 0, borderRight = 0, borderTop = 0, borderBottom = 0;
};

class Atlas : public Component {
 public:
  const std::vector<AtlasSprite>& Sprites() const { return sprites_; }
  void SetSprites(std::vector<AtlasSprite> sprites);
  const AtlasSprite* Find(std::string_view name) const;  // exactly that name; null when missing
  bool Has(std::string_view name) const { return Find(name); }

  const std::shared_ptr<Material>& GetMaterial() const { return material_; }
  void SetMaterial(std::shared_ptr<Material> material);
  // The texture of the material; there is one from the first texture on.
  std::shared_ptr<Texture> GetTexture() const;
  void SetTexture(std::shared_ptr<Texture> texture);
  Material::Kind MaterialKind() const;
  void SetMaterialKind(Material::Kind kind);  // a new material with the same texture

  // Parts of the texture, from its lower left corner.
  Rect TextureRect(Rect pixels) const;

  // Changes when the material, the texture or the list does; counts for all atlases together.
  static uint32_t Version();

  static void Register();

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  std::vector<AtlasSprite> sprites_;
  std::unordered_map<std::string, size_t, Hash, std::equal_to<>> byName_;
  std::shared_ptr<Material> material_;
};

}  // namespace engine
