#pragma once

#include <string>
#include <string_view>

#include "engine/object/SceneObject.h"
#include "engine/system/Error.h"

// A copy of one of the program's templates, hidden and above the scene; null when there is none.
engine::SceneObject* CreateHidden(std::string_view path);

// The same for dialogs and signs of which a scene has one at a time: throws when there is no such
// template, or no T on it.
template <class T>
T& CreateOverlay(std::string_view path) {
  engine::SceneObject* object = CreateHidden(path);
  if (T* overlay = object ? object->Get<T>() : nullptr) return *overlay;
  throw engine::Error("There is no template " + std::string(path));
}
