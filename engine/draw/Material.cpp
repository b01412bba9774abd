/*
 * Holds a texture with a colour and named properties, and turns quads into vertices of a draw
 * list. Picture effects are not computed while drawing: DrawnTexture and Silhouette keep changed
 * copies of the texture and make them again when their source or, for the former, a property has
 * changed. Draw picks between these textures and adds a second, additive layer for a flash.
 */
#include "engine/draw/Material.h"

#include <cmath>

#include "engine/draw/Effects.h"

namespace engine {

Material::Material(std::shared_ptr<Texture> texture, Kind kind)
    : kind_(kind), texture_(std::move(texture)), properties_(PropertiesOf(kind)) {}

// The kind decides for good which names exist and whether each holds a number or a colour, since
// the setters add none and never change a type.
std::map<std::string, Material::Property, std::less<>> Material::PropertiesOf(Kind kind) {
  std::map<std::string, Property, std::less<>> properties;
  if (kind == Kind::Flash || kind == Kind::Portrait) {
    // Alpha 0 means no flash.
    properties["_FlashColor"] = Colour{1, 1, 1, 0};
  }
  if (kind == Kind::Portrait) {
    for (const char* name :
         {"_IsBack", "_IsUniColor", "_IsNoise", "_IsNegative", "_IsOutLine", "_IsPixelization"}) {
      properties[name] = 0.0f;
    }
    properties["_UniColor"] = Colour{0, 0, 0, 1};
    properties["_OutLineColor"] = Colour{1, 1, 1, 1};
  }
  return properties;
}

// A missing name and one that holds a colour both give 0, which the effects read as off.
float Material::GetNumber(std::string_view name) const {
  const auto found = properties_.find(name);
  const float* number = found == properties_.end() ? nullptr : std::get_if<float>(&found->second);
  return number ? *number : 0;
}

Colour Material::GetColour(std::string_view name) const {
  const auto found = properties_.find(name);
  const Colour* colour = found == properties_.end() ? nullptr : std::get_if<Colour>(&found->second);
  return colour ? *colour : Colour();
}

void Material::SetNumber(std::string_view name, float value) {
  const auto found = properties_.find(name);
  if (found == properties_.end() || found->second.index() != 0) return;
  // Setting the same value again must not count as a change, or the effects would be worked out
  // anew.
  if (std::get<float>(found->second) == value) return;
  found->second = value;
  propertiesChanged_ = true;
}

void Material::SetColour(std::string_view name, Colour value) {
  const auto found = properties_.find(name);
  if (found == properties_.end() || found->second.index() != 1) return;
  if (std::get<Colour>(found->second) == value) return;
  found->second = value;
  // The flash is applied to vertices in Draw and is not part of the changed texture, so it may
  // vary without a new copy.
  propertiesChanged_ |= name != "_FlashColor";
}

void Material::SetTextureOffset(std::string_view name, Vector2 offset) {
  if (name == "_MainTex") offset_ = offset;
}

const std::shared_ptr<Texture>& Material::DrawnTexture() {
  if (kind_ != Kind::Portrait || !texture_) return texture_;
  // Pixelization is a size, not a switch, and counts only above 1.
  const bool isChanged = GetNumber("_IsBack") > 0 || GetNumber("_IsUniColor") > 0 ||
                         GetNumber("_IsNoise") > 0 || GetNumber("_IsNegative") > 0 ||
                         GetNumber("_IsOutLine") > 0 || GetNumber("_IsPixelization") > 1;
  if (!isChanged) return texture_;
  if (changed_.IsMadeFrom(*texture_) && !propertiesChanged_) return changed_.texture;

  Image image = texture_->Pixels();
  // Each effect works on the result of those before it. The outline comes last, so that inverting,
  // painting and darkening do not reach its colour.
  if (GetNumber("_IsPixelization") > 1) {
    Effects::Pixelate(image, static_cast<int>(GetNumber("_IsPixelization")));
  }
  if (GetNumber("_IsNegative") > 0) Effects::Invert(image);
  if (GetNumber("_IsUniColor") > 0) Effects::Paint(image, GetColour("_UniColor"));
  if (GetNumber("_IsNoise") > 0) Effects::AddNoise(image);
  if (GetNumber("_IsBack") > 0) Effects::Darken(image);
  if (GetNumber("_IsOutLine") > 0) Effects::Outline(image, GetColour("_OutLineColor"));
  // The id and version record which state of the source the copy shows.
  changed_ = {std::make_shared<Texture>(std::move(image)), texture_->Id(), texture_->Version()};
  propertiesChanged_ = false;
  return changed_.texture;
}

// Needs a texture. It is made from the plain one, so the other effects do not touch it.
const std::shared_ptr<Texture>& Material::Silhouette() {
  if (!silhouette_.texture || !silhouette_.IsMadeFrom(*texture_)) {
    Image image = texture_->Pixels();
    Effects::Paint(image, {1, 1, 1, 1});
    silhouette_ = {std::make_shared<Texture>(std::move(image)), texture_->Id(),
                   texture_->Version()};
  }
  return silhouette_.texture;
}

void Material::Draw(DrawList& list, std::span<const Vertex> quads, const View& view) {
  const Colour32 tint = ToColour32(colour_);
  // Whole repeats are dropped, and y is negated because the texture's y is turned over below: an
  // offset of 2.25 becomes 0.25 in x and -0.25 in y.
  const Vector2 offset{offset_.x - std::floor(offset_.x), std::floor(offset_.y) - offset_.y};
  const auto add = [&](std::span<const Vertex> from, const std::shared_ptr<Texture>& texture,
                       Blend blend, auto&& colourOf) {
    Vertex* to = list.Add(texture, from.size(), blend).data();
    for (const Vertex& vertex : from) {
      to->position = view.ToPixel(vertex.position);
      to->texture = {vertex.texture.x + offset.x, 1 - vertex.texture.y + offset.y};
      to->colour = colourOf(vertex.colour);
      ++to;
    }
  };
  const auto tinted = [&](Colour32 colour) {
    if (tint == Colour32{}) return colour;
    const auto part = [](int a, int b) { return static_cast<uint8_t>((a * b + 127) / 255); };
    return Colour32{part(colour.r, tint.r), part(colour.g, tint.g), part(colour.b, tint.b),
                    part(colour.a, tint.a)};
  };
  const Blend blend = kind_ == Kind::Additive ? Blend::Additive : Blend::Normal;
  const Colour flash = HasProperty("_FlashColor") ? GetColour("_FlashColor") : Colour{0, 0, 0, 0};
  // Without a texture there is no silhouette to make, so the flash is left out.
  if (flash.a <= 0 || !texture_) return add(quads, DrawnTexture(), blend, tinted);

  // What the flash leaves of the picture, and on it the light of the flash in the picture's shape:
  // quad by quad, so that they still cover each other.
  const float rest = 1 - std::min(flash.a, 1.0f);
  // The light is already multiplied by the flash's alpha. White at 0.25 gives 64 and leaves 0.75
  // of the picture, so a channel of 200 becomes 150 + 64 = 214.
  const Colour32 light = ToColour32({flash.r * flash.a, flash.g * flash.a, flash.b * flash.a, 1});
  for (size_t i = 0; i + 4 <= quads.size(); i += 4) {
    add(quads.subspan(i, 4), DrawnTexture(), Blend::Normal, [&](Colour32 colour) {
      const Colour32 full = tinted(colour);
      const auto part = [&](uint8_t value) { return static_cast<uint8_t>(value * rest + 0.5f); };
      return Colour32{part(full.r), part(full.g), part(full.b), full.a};
    });
    // The light takes the alpha of the tinted vertex, so it fades together with the picture.
    add(quads.subspan(i, 4), Silhouette(), Blend::Additive, [&](Colour32 colour) {
      return Colour32{light.r, light.g, light.b, tinted(colour).a};
    });
  }
}

}  // namespace engine
