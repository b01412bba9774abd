/*
 * Switches a portrait's visual effects by writing numbers and colours to its material. SetParam
 * splits a text into effects and looks each up in a table that gives the property names; the
 * setters then ask the virtual GetMaterial for the target. The two subclasses differ just in where
 * that material comes from, an atlas or a single picture. SetAll and ResetAll pass a call on to
 * the components they find under a portrait.
 */
#include "scripting/fairy/stage/BustupParam.h"

#include <algorithm>

#include "engine/object/Registry.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Picture.h"
#include "scripting/fairy/script/Numbers.h"

namespace {

// The key is the word in the script, the other two are material properties; colour is empty where
// the effect has none.
struct PortraitEffect {
  std::string_view key, strength, colour;
};

constexpr PortraitEffect kPortraitEffects[] = {
    {"BACK", "_IsBack", ""},
    {"UNICOLOR", "_IsUniColor", "_UniColor"},
    {"NOISE", "_IsNoise", ""},
    {"NEGATIVE", "_IsNegative", ""},
    {"OUTLINE", "_IsOutLine", "_OutLineColor"},
    {"PIXELIZATION", "_IsPixelization", ""},
};

}  // namespace

void BustupEffects::SetParam(std::string_view param) {
  for (std::string_view item : Split(param, "&")) {
    const std::vector<std::string_view> fields = Split(item, "/");
    if (fields.size() < 2) continue;
    const auto* effect = std::ranges::find(kPortraitEffects, fields[0], &PortraitEffect::key);
    if (effect == std::end(kPortraitEffects)) continue;
    SetNumber(effect->strength, ToFloat(fields[1]));
    // A colour needs its four numbers after key and strength: "OUTLINE/1/1/0/0/1" sets _IsOutLine
    // to 1 and _OutLineColor to (1, 0, 0, 1), while "OUTLINE/1" keeps the present colour.
    if (fields.size() != 6) continue;
    SetColour(effect->colour,
              {ToFloat(fields[2]), ToFloat(fields[3]), ToFloat(fields[4]), ToFloat(fields[5])});
  }
}

// Restores the colours too, since a later text may switch an effect on without naming one.
void BustupEffects::ResetParam() {
  for (const PortraitEffect& effect : kPortraitEffects) SetNumber(effect.strength, 0);
  SetUniColor(0, 0, 0, 1);
  SetOutline(1, 1, 1, 1);
}

// Within the class this hides the free ToFloat, so SetParam gets 0 for a text that is no number.
float BustupEffects::ToFloat(std::string_view param) { return NumberOrZero(param); }

void BustupEffects::SetUniColor(float colR, float colG, float colB, float colA) {
  SetColour("_UniColor", {colR, colG, colB, colA});
}

void BustupEffects::SetOutline(float colR, float colG, float colB, float colA) {
  SetColour("_OutLineColor", {colR, colG, colB, colA});
}

void BustupEffects::SetNumber(std::string_view property, float value) {
  // Without an atlas or picture there is no material, and the change is dropped silently.
  if (engine::Material* material = GetMaterial()) material->SetNumber(property, value);
}

void BustupEffects::SetColour(std::string_view property, engine::Colour value) {
  if (engine::Material* material = GetMaterial()) material->SetColour(property, value);
}

void BustupEffects::SetAll(engine::SceneObject& portrait, std::string_view param) {
  for (BustupEffects* one : portrait.GetAllInChildren<BustupEffects>(true)) one->SetParam(param);
}

void BustupEffects::ResetAll(engine::SceneObject& portrait) {
  for (BustupEffects* one : portrait.GetAllInChildren<BustupEffects>(true)) one->ResetParam();
}

// Any atlas or picture can serve as a portrait: it gets the material that knows the effects here.
template <class Source>
static engine::Material* PortraitMaterialOf(engine::Ref<Source> source) {
  if (!source) return nullptr;
  constexpr auto kPortrait = engine::Material::Kind::Portrait;
  if (source->MaterialKind() != kPortrait) source->SetMaterialKind(kPortrait);
  return source->GetMaterial().get();
}

engine::Material* BustupParam::GetMaterial() const { return PortraitMaterialOf(atlasObject); }

engine::Material* BustupParamTexture::GetMaterial() const {
  return PortraitMaterialOf(textureObject);
}

void BustupEffects::Register() {
  using engine::Registry;
  Registry::Class<BustupEffects, Component>("BustupEffects")
      .Operations<&BustupEffects::SetParam, &BustupEffects::ResetParam>();
  Registry::Class<BustupParam, BustupEffects>("BustupParam").Fields<&BustupParam::atlasObject>();
  Registry::Class<BustupParamTexture, BustupEffects>("BustupParamTexture")
      .Fields<&BustupParamTexture::textureObject>();
}
