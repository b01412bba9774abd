/*
 * Builds object trees asleep and later enters them into the scene, attaching all the given trees
 * before collecting what has to wake.
 */
#include "engine/layout/Assembly.h"

namespace engine {

SceneObject& Assembly::NewObject(std::string name, SceneObject* parent) {
  auto* object = new SceneObject(std::move(name));
  if (parent) {
    object->parent_ = parent;
    object->attached_ = true;
    parent->children_.push_back(object);
  }
  return *object;
}

Component& Assembly::NewComponent(SceneObject& object, const ClassInfo& componentClass) {
  return object.AddAsleep(componentClass);
}

void Assembly::Enter(std::span<SceneObject* const> trees, SceneObject* parent) {
  for (SceneObject* tree : trees) tree->Attach(parent);
  std::vector<Ref<Component>> woken;
  for (SceneObject* tree : trees) {
    // An inactive tree, or one under a parent that is not shown, is attached all the same but
    // wakes nothing here.
    if (tree->active_ && (!parent || parent->shown_)) tree->CollectChanges(true, woken);
  }
  SceneObject::Wake(woken);
}

void Assembly::Wake(Component& component) {
  if (component.Owner().shown_) SceneObject::Wake({Ref<Component>(&component)});
}

}  // namespace engine
