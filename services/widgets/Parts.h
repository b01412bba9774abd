#pragma once

// How screens fill the parts of their layouts. What shows, sets or finds passes over a part that
// the layout lacks, so that makers of content may leave it out; Child and Part require it.
//
//   parts::SetText(labelName, vorn.Name());    // one that the layout has given to a field
//   parts::Show(row, "Badge/New", isNew);      // by its path
//   parts::ShowNamed(row, "Lock", isLocked);   // by its name, at any depth
//   parts::Part<engine::Sprite>(row, "Icon");  // throws when the layout has none

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

namespace engine {
class Button;
}

namespace parts {

using ObjectRef = engine::Ref<engine::SceneObject>;

// --- finding ---
template <class T>
T* Find(const ObjectRef& object) {
  return object ? object->Get<T>() : nullptr;
}
template <class T>
T* Find(const engine::SceneObject& parent, std::string_view path) {
  return Find<T>(parent.Find(path));
}

// These throw an error that names what is missing.
engine::SceneObject& Child(const engine::SceneObject& parent, std::string_view path);
template <class T>
T& Part(const engine::SceneObject& object) {
  T* part = object.Get<T>();
  if (!part) throw engine::Error(object.name + " lacks a component");
  return *part;
}
template <class T>
T& Part(const engine::SceneObject& parent, std::string_view path) {
  return Part<T>(Child(parent, path));
}

// --- showing ---
template <class T>
engine::SceneObject* ObjectOf(const engine::Ref<T>& thing) {  // an object, or that of a component
  if constexpr (std::is_same_v<T, engine::SceneObject>) {
    return thing.Get();
  } else {
    return thing ? &thing->Owner() : nullptr;
  }
}
template <class T>
bool IsOpen(const engine::Ref<T>& thing) {
  const engine::SceneObject* object = ObjectOf(thing);
  return object && object->IsActive();
}
void Show(const ObjectRef& object, bool isShown);
template <class T>
void Show(const engine::Ref<T>& component, bool isShown) {  // its object
  Show(ObjectRef(ObjectOf(component)), isShown);
}
void Show(const engine::SceneObject& parent, std::string_view path, bool isShown);
void ShowNamed(engine::SceneObject& parent, std::string_view name, bool isShown);
void ShowHolder(const engine::Ref<engine::Label>& label,
                bool isShown);  // its parent: a caption too
void SetUsable(const engine::Ref<engine::Button>& button, bool isUsable);
void SetFace(engine::Button& button, const std::string& sprite);  // also while it is hovered

// --- texts and numbers ---
void SetText(const engine::Ref<engine::Label>& label, const std::string& text);
void SetText(const engine::SceneObject& parent, std::string_view path, const std::string& text);
void SetNamedText(engine::SceneObject& parent, std::string_view name, const std::string& text);
void SetNumber(const engine::Ref<engine::Label>& label, int64_t number);
void SetBonus(const engine::Ref<engine::Label>& label, int plus);      // "(+3)"; empty below 1
void SetPlusBadge(const engine::Ref<engine::Label>& label, int plus);  // "+3"; no holder below 1

// For a bar: nothing of a whole that is nothing.
inline float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }
int Percent(float share);           // halves go to the even neighbour
int PercentOfChance(float chance);  // 0 to 100, whatever a script has made of it

// --- copies of templates ---
constexpr engine::Vector3 kPlainSize{1, 1, 1};
// A shown copy below `parent`. It has the size of the template, or the one that is given.
engine::SceneObject& Place(const engine::SceneObject& original, engine::SceneObject& parent,
                           engine::Vector3 position = {});
engine::SceneObject& Place(const engine::SceneObject& original, engine::SceneObject& parent,
                           engine::Vector3 position, engine::Vector3 size);
void Remove(ObjectRef& object);  // at once
void DestroyChildren(engine::SceneObject& parent);
// Of cell `index` in rows that run to the right and downward.
engine::Vector3 GridPlace(int index, int columns, engine::Vector2 pitch);

// --- small pictures, from whichever icon atlas has them ---
// An unknown one leaves the sprite as it is; these are false then.
bool ShowIcon(engine::Sprite& sprite, const std::string& name);
bool ShowFullIcon(engine::Sprite& sprite, const std::string& name);  // the sprite takes its size
void ShowFullIcon(const engine::SceneObject& object, const std::string& name);
// An unknown one leaves the sprite blank.
void ShowIconOrBlank(const engine::Ref<engine::Sprite>& sprite, const std::string& name);
bool ShowStackItem(engine::Sprite& sprite, int stackItemId);
// On a cell with a sprite and a "Label(ItemNum)".
void ShowStack(engine::SceneObject& cell, int stackItemId, int count);

}  // namespace parts
