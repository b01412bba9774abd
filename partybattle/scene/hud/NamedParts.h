#pragma once

// The parts of a layout that code fills by their paths. One that the layout lacks is passed over.

#include <string>
#include <string_view>

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"

namespace named {

template <class T>
T* Part(const engine::SceneObject& parent, std::string_view path) {
  const engine::SceneObject* part = parent.Find(path);
  return part ? part->Get<T>() : nullptr;
}

inline void Show(const engine::SceneObject& parent, std::string_view path, bool isShown) {
  if (engine::SceneObject* part = parent.Find(path)) part->SetActive(isShown);
}

inline void SetText(const engine::SceneObject& parent, std::string_view path,
                    const std::string& text) {
  if (auto* label = Part<engine::Label>(parent, path)) label->SetText(text);
}

// For a bar: nothing of a whole that is nothing.
inline float Share(float part, float whole) { return whole > 0 ? part / whole : 0; }

}  // namespace named
