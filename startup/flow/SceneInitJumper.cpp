/*
 * Loads another scene when the first jumper of the run is enabled; with an empty SceneName that
 * one chance is used up too.
 */
#include "startup/flow/SceneInitJumper.h"

#include <utility>

#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"

void SceneInitJumper::OnEnable() {
  const bool isFirst = !std::exchange(onceJumped_, true);
  if (isFirst && !SceneName.empty()) engine::Scenes::LoadAtOnce(SceneName);
}

void SceneInitJumper::Register() {
  engine::Registry::Class<SceneInitJumper, engine::Component>("SceneInitJumper")
      .Fields<&SceneInitJumper::SceneName>();
}
