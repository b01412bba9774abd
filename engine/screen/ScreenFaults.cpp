/*
 * Searches the labels, sprites and particle effects below an object for visible faults and returns
 * a line for each, led by the path of the object it was found on. OfScene does the same for the
 * shown roots and joins the results.
 */
#include "engine/screen/ScreenFaults.h"

#include <algorithm>

#include "engine/layout/Outline.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "engine/ui/ParticleEffect.h"
#include "engine/ui/Sprite.h"

namespace engine {
namespace {

// Climbs to the root first, giving names such as "Root/Window/Title".
std::string FullName(const SceneObject& object) {
  return object.Parent() ? FullName(*object.Parent()) + "/" + object.name : object.name;
}

// By the first byte of characters from U+3000 to U+9FFF.
bool HasJapanese(std::string_view text) {
  // Later bytes of a UTF-8 character lie between 0x80 and 0xBF, outside this range, so nothing
  // needs decoding: "。" is E3 80 82 and matches by its first byte.
  return std::ranges::any_of(text, [](unsigned char byte) { return byte >= 0xE3 && byte <= 0xE9; });
}

}  // namespace

std::vector<std::string> ScreenFaults::Of(SceneObject& object) const {
  std::vector<std::string> faults;
  const auto add = [&](const Component& where, const std::string& what) {
    faults.push_back(FullName(where.Owner()) + ": " + what);
  };
  for (const Label* label : object.GetAllInChildren<Label>(includesHidden)) {
    if (!label->Fits()) add(*label, Quoted(label->Text()) + " does not fit");
    if (HasJapanese(label->Text()) && !label->BreaksWell()) {
      add(*label, Quoted(label->Text()) + " is broken at a mark");
    }
    // A text that still equals its phrase was not replaced by a translation.
    if (needsTranslation && label->Text() == label->Phrase() && HasJapanese(label->Text())) {
      add(*label, Quoted(label->Text()) + " is not translated");
    }
  }
  for (const Sprite* sprite : object.GetAllInChildren<Sprite>(includesHidden)) {
    // An empty name counts as no sprite wanted, not as a fault.
    if (sprite->SpriteName().empty() || sprite->GetSprite()) continue;
    add(*sprite, "there is no sprite " + Quoted(sprite->SpriteName()));
  }
  for (const ParticleEffect* effect : object.GetAllInChildren<ParticleEffect>(includesHidden)) {
    if (!effect->atlas || effect->atlas->Has(effect->spriteName)) continue;
    add(*effect, "there is no sprite " + Quoted(effect->spriteName));
  }
  return faults;
}

std::vector<std::string> ScreenFaults::OfScene(bool needsTranslation) {
  std::vector<std::string> faults;
  for (SceneObject* root : Scenes::Roots()) {
    if (!root->IsShown()) continue;
    const std::vector<std::string> more = ScreenFaults{false, needsTranslation}.Of(*root);
    faults.insert(faults.end(), more.begin(), more.end());
  }
  return faults;
}

}  // namespace engine
