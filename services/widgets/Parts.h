#pragma once

// How screens fill the parts of their layouts. A part that the layout lacks is passed over, so that
// makers of content may leave it out.
//
//   parts::SetText(labelName, vorn.Name());    // one that the layout has given to a field
//   parts::Show(row, "Badge/New", isNew);      // by its path
//   parts::ShowNamed(row, "Lock", isLocked);   // by its name, at any depth

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

namespace parts {

void Show(const engine::Ref<engine::SceneObject>& object, bool isShown);
template <class T>
void Show(const engine::Ref<T>& component, bool isShown) {  // its object
  if (component) component->Owner().SetActive(isShown);
}
void SetText(const engine::Ref<engine::Label>& label, const std::string& text);
void SetNumber(const engine::Ref<engine::Label>& label, int64_t number);
void SetBonus(const engine::Ref<engine::Label>& label, int plus);  // "(+3)"; empty below 1

template <class T>
T* Find(const engine::SceneObject& parent, std::string_view path) {
  const engine::SceneObject* part = parent.Find(path);
  return part ? part->Get<T>() : nullptr;
}
void Show(const engine::SceneObject& parent, std::string_view path, bool isShown);
void SetText(const engine::SceneObject& parent, std::string_view path, const std::string& text);

void ShowNamed(engine::SceneObject& parent, std::string_view name, bool isShown);
void SetNamedText(engine::SceneObject& parent, std::string_view name, const std::string& text);

// For a bar: nothing of a whole that is nothing.
inline float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }

}  // namespace parts
