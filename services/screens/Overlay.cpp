/*
 * Copies a template under the widget camera, or under no parent when there is no camera, and hides
 * the copy before handing it out.
 */
#include "services/screens/Overlay.h"

#include "engine/resource/Resources.h"
#include "engine/screen/Camera.h"

engine::SceneObject* CreateHidden(std::string_view path) {
  const engine::Camera* camera = engine::Camera::ForWidgets();
  engine::SceneObject* object =
      engine::Resources::Create(path, camera ? &camera->Owner() : nullptr);
  if (!object) return nullptr;
  object->SetLocalScale({1, 1, 1});
  object->SetActive(false);
  return object;
}
