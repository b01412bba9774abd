#pragma once

// The effects of a portrait's material, switched by a text such as "BACK/1&OUTLINE/1/1/0/0/1".

#include <string_view>

#include "engine/math/Vector.h"
#include "engine/object/Component.h"

namespace engine {
class Atlas;
class Material;
class Picture;
class SceneObject;
}  // namespace engine

class BustupEffects : public engine::Component {
 public:
  void SetParam(std::string_view param);
  void ResetParam();  // all off
  static float ToFloat(std::string_view param);

  void SetIsBack(float value) { SetNumber("_IsBack", value); }
  void SetIsUniColor(float value) { SetNumber("_IsUniColor", value); }
  void SetIsNoise(float value) { SetNumber("_IsNoise", value); }
  void SetIsNegative(float value) { SetNumber("_IsNegative", value); }
  void SetIsOutline(float value) { SetNumber("_IsOutLine", value); }
  void SetPixelization(float value) { SetNumber("_IsPixelization", value); }
  void SetUniColor(float colR, float colG, float colB, float colA);
  void SetOutline(float colR, float colG, float colB, float colA);

  // For all such components of a portrait.
  static void SetAll(engine::SceneObject& portrait, std::string_view param);
  static void ResetAll(engine::SceneObject& portrait);

  static void Register();

 private:
  virtual engine::Material* GetMaterial() const = 0;
  void SetNumber(std::string_view property, float value);
  void SetColour(std::string_view property, engine::Colour value);
};

// Of a portrait made of sprites. All sprites of the atlas change together.
class BustupParam : public BustupEffects {
 public:
  engine::Ref<engine::Atlas> atlasObject;

 private:
  engine::Material* GetMaterial() const override;
};

// Of a portrait that is one picture.
class BustupParamTexture : public BustupEffects {
 public:
  engine::Ref<engine::Picture> textureObject;

 private:
  engine::Material* GetMaterial() const override;
};
