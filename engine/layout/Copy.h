#pragma once

// Copies of objects, above all of templates. A copy has the field values, active flags, places and
// layout bindings of the original; handlers that code has added stay behind. References that lead
// into the copied tree lead into the copy; all others stay.

#include "engine/object/SceneObject.h"

namespace engine {

// The copy is named as the original with "(Clone)" behind it, and is the last child of `parent` or
// a root of the current scene. Its hooks have run when this returns.
SceneObject& Copy(const SceneObject& original, SceneObject* parent = nullptr);

// Adds a component of the same class with the same field values to an object.
Component& CopyComponent(const Component& original, SceneObject& object);

}  // namespace engine
