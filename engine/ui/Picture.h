#pragma once

#include "engine/ui/Widget.h"

namespace engine {

// Shows a texture of its own, or a part of it. A part larger than the texture repeats it.
class Picture : public Widget {
 public:
  std::shared_ptr<Texture> GetTexture() const;
  void SetTexture(std::shared_ptr<Texture> texture);
  // A plain one of its own, unless it was given another.
  std::shared_ptr<Material> GetMaterial() const override { return material_; }
  void SetMaterial(std::shared_ptr<Material> material);
  Material::Kind MaterialKind() const;
  void SetMaterialKind(Material::Kind kind);  // a new material with the same texture

  // In parts of the texture, from its lower left corner.
  Rect TextureRect() const { return textureRect_; }
  void SetTextureRect(Rect rect);

  void MakePixelPerfect() override;
  void Fill(std::vector<Vertex>& quads) override;

  static void Register();

 private:
  std::shared_ptr<Material> material_;
  Rect textureRect_{0, 0, 1, 1};
};

}  // namespace engine
