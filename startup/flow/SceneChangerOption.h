#pragma once

#include <string>

#include "engine/object/SceneObject.h"

// How to go from one scene to the next. The change works on the very record that it was given.
struct SceneChangerOption {
  std::string EffectName = "Effect228_SceneChangeShort";  // the resource that covers the screen
  bool NoEyeCatch = false;  // without the loading panel, its picture and the hook at the end

  // Filled in by the change.
  std::string PrevSceneName;
  std::string NextSceneName;
  engine::Ref<engine::SceneObject> EffectObject;
};
