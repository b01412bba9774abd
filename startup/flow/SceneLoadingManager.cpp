/*
 * Writes Progress into the label and the bar on every frame, so SceneChanger only has to set the
 * number: 40 gives "40%" and 0.4.
 */
#include "startup/flow/SceneLoadingManager.h"

#include "engine/object/Registry.h"

void SceneLoadingManager::OnFrame() {
  progressLabel->SetText(std::to_string(Progress) + "%");
  progressBar->SetValue(static_cast<float>(Progress) / 100);
}

void SceneLoadingManager::Register() {
  engine::Registry::Class<SceneLoadingManager, engine::Component>("SceneLoadingManager")
      .Fields<&SceneLoadingManager::progressBar, &SceneLoadingManager::progressLabel>();
}
