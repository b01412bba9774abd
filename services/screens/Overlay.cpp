#include "services/screens/Overlay.h"

#include "engine/resource/Resources.h"
#include "engine/ui/Camera.h"

engine::SceneObject& CreateOverlay(std::string_view path) {
  const engine::Camera* camera = engine::Camera::ForWidgets();
  engine::SceneObject* object =
      engine::Resources::Create(path, camera ? &camera->Owner() : nullptr);
  if (!object) throw engine::Error("There is no template " + std::string(path));
  object->SetLocalScale({1, 1, 1});
  object->SetActive(false);
  return *object;
}
