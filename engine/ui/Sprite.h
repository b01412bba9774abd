#pragma once

#include <string>

#include "engine/ui/Atlas.h"
#include "engine/ui/Widget.h"

namespace engine {

// Shows one picture of an atlas. An empty or unknown name draws nothing.
class Sprite : public Widget {
 public:
  // Simple: stretched to the size. Sliced: the borders keep their size. Filled: only the part that
  // the fill amount gives.
  enum class Kind { Simple, Sliced, Filled };
  enum class FillDirection { Horizontal, Vertical };

  Atlas* GetAtlas() const { return atlas_.Get(); }
  void SetAtlas(Ref<Atlas> atlas);
  const std::string& SpriteName() const { return spriteName_; }
  void SetSpriteName(const std::string& name);
  const AtlasSprite* GetSprite() const { return atlas_ ? atlas_->Find(spriteName_) : nullptr; }

  Kind GetKind() const { return kind_; }
  void SetKind(Kind kind) { Set(kind_, kind); }
  bool IsMirroredX() const { return mirroredX_; }
  void SetMirroredX(bool mirrored) { Set(mirroredX_, mirrored); }
  bool IsMirroredY() const { return mirroredY_; }
  void SetMirroredY(bool mirrored) { Set(mirroredY_, mirrored); }

  // From the left or the lower side; from the opposite one when inverted.
  FillDirection GetFillDirection() const { return fillDirection_; }
  void SetFillDirection(FillDirection direction) { Set(fillDirection_, direction); }
  bool IsFillInverted() const { return fillInverted_; }
  void SetFillInverted(bool inverted) { Set(fillInverted_, inverted); }
  float FillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount);

  void MakePixelPerfect() override;
  std::shared_ptr<Material> GetMaterial() const override;
  void Fill(std::vector<Vertex>& quads) override;

  static void Register();

 private:
  template <class T>
  void Set(T& field, T value) {
    if (field == value) return;
    field = value;
    Changed();
  }
  Rect TextureRect(Rect pixels, float width, float height) const;
  void FillSliced(const AtlasSprite& sprite, std::vector<Vertex>& quads) const;

  Ref<Atlas> atlas_;
  std::string spriteName_;
  Kind kind_ = Kind::Simple;
  FillDirection fillDirection_ = FillDirection::Horizontal;
  float fillAmount_ = 1;
  bool fillInverted_ = false;
  bool mirroredX_ = false;
  bool mirroredY_ = false;
};

}  // namespace engine
