#pragma once

#include "engine/object/SceneObject.h"

// Gives its object a scale when the scene starts.
class UIRendererLocalScale : public engine::Component {
 public:
  engine::Vector3 localScale;

  void OnStart() override { Owner().SetLocalScale(localScale); }

  static void Register();
};
