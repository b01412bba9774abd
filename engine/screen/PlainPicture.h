#pragma once

#include "engine/screen/Drawable.h"

namespace engine {

// A picture in the world that is no widget: it has no depth, no panel and takes no touches.
class PlainPicture : public Drawable {
 public:
  float width = 100, height = 100;

  std::shared_ptr<Material> GetMaterial() const override { return material_; }
  void SetMaterial(std::shared_ptr<Material> material) { material_ = std::move(material); }
  std::shared_ptr<Texture> GetTexture() const { return material_->GetTexture(); }
  void SetTexture(std::shared_ptr<Texture> texture) { material_->SetTexture(std::move(texture)); }

  void Draw(DrawList& list, const View& view) override;
  Bounds WorldBounds() const override;

  static void Register();

 private:
  Rect Place() const { return {-width / 2, -height / 2, width, height}; }

  std::shared_ptr<Material> material_ = std::make_shared<Material>();
};

}  // namespace engine
