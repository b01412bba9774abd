/*
 * Reads a whole layout in one go by running a LayoutReader to its end and taking the trees. A
 * template takes the same path but must come out as exactly one tree.
 */
#include "engine/layout/Layout.h"

#include "engine/layout/LayoutReader.h"

namespace engine {

Object* Layout::SeenAs(const ClassInfo& type, SceneObject& object) {
  if (!type.fromObject) return nullptr;
  if (type.fromObject(&object)) return &object;
  for (Component* component : object.Components()) {
    if (type.fromObject(component)) return component;
  }
  return nullptr;
}

SceneObject* Layout::ReadTemplate(std::string_view text, std::string_view file,
                                  const Resources& resources) {
  std::vector<SceneObject*> trees = Read(text, file, resources);
  if (trees.size() == 1) return trees[0];
  // Read has handed the trees over, so they are destroyed here before the throw. An empty text,
  // which gives no tree, ends here too.
  for (SceneObject* tree : trees) tree->DestroyNow();
  throw TextError(std::string(file) + ":1: a template is one object with all others below it");
}

std::vector<SceneObject*> Layout::Read(std::string_view text, std::string_view file,
                                       const Resources& resources) {
  LayoutReader reader(std::string(text), std::string(file), resources);
  while (reader.ReadOn()) {
  }
  return reader.Take();
}

}  // namespace engine
