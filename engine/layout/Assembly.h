#pragma once

// Trees of objects that belong to no scene: read from a file or copied, and then entered into the
// scene as a whole. Templates stay such a tree; nothing in it ever wakes.

#include <span>
#include <string>

#include "engine/object/SceneObject.h"

namespace engine {

class Assembly {
 public:
  // Without a parent, the object is the root of a new tree. Whoever makes a tree enters it into a
  // scene or destroys it.
  static SceneObject& NewObject(std::string name, SceneObject* parent);
  static Component& NewComponent(SceneObject& object, const ClassInfo& componentClass);

  // Makes the trees part of the scene, as last children or as roots. All waking hooks run before
  // the first enabled hook.
  static void Enter(std::span<SceneObject* const> trees, SceneObject* parent = nullptr);
  // The same for a component that was made for an object of the scene.
  static void Wake(Component& component);
};

}  // namespace engine
