#pragma once

// What triangles are drawn with: a texture, a way to blend, and properties that are set by name.
// All sprites of an atlas share one material, so a property changes them together. Which properties
// there are depends on the material's kind; setting one that it does not have does nothing.

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/draw/DrawList.h"
#include "engine/draw/View.h"

namespace engine {

class Material {
 public:
  // Plain: the texture as it is. Additive: light that is added to what lies below. Flash:
  // "_FlashColor" covers the picture as far as its alpha says. Portrait: the same, and "_IsBack"
  // (darker), "_IsUniColor" with "_UniColor", "_IsNoise", "_IsNegative", "_IsOutLine" with
  // "_OutLineColor", and "_IsPixelization", which is the size of the squares.
  enum class Kind { Plain, Additive, Flash, Portrait };

  explicit Material(std::shared_ptr<Texture> texture = nullptr, Kind kind = Kind::Plain);

  Kind GetKind() const { return kind_; }
  const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
  void SetTexture(std::shared_ptr<Texture> texture) { texture_ = std::move(texture); }

  // Multiplies the colours of all that is drawn.
  Colour GetColour() const { return colour_; }
  void SetColour(Colour colour) { colour_ = colour; }

  bool HasProperty(std::string_view name) const { return properties_.contains(name); }
  float GetNumber(std::string_view name) const;   // 0 when it has none
  Colour GetColour(std::string_view name) const;  // white when it has none
  void SetNumber(std::string_view name, float value);
  void SetColour(std::string_view name, Colour value);

  // Shifts the texture, in parts of its size. Every material has "_MainTex".
  Vector2 GetTextureOffset() const { return offset_; }
  void SetTextureOffset(std::string_view name, Vector2 offset);

  // Adds quads with y and texture coordinates upward, as widgets make them.
  void Draw(DrawList& list, std::span<const Vertex> quads, const View& view);

 private:
  using Property = std::variant<float, Colour>;
  static std::map<std::string, Property, std::less<>> PropertiesOf(Kind kind);
  const std::shared_ptr<Texture>& DrawnTexture();
  const std::shared_ptr<Texture>& Silhouette();

  Kind kind_;
  std::shared_ptr<Texture> texture_;
  Colour colour_;
  Vector2 offset_;
  std::map<std::string, Property, std::less<>> properties_;

  // Textures made from the own one; each remembers what it was made from.
  struct Derived {
    std::shared_ptr<Texture> texture;
    uint64_t from = 0;
    uint32_t version = 0;
    bool IsMadeFrom(const Texture& original) const {
      return texture && from == original.Id() && version == original.Version();
    }
  };
  Derived changed_, silhouette_;
  bool propertiesChanged_ = true;
};

}  // namespace engine
