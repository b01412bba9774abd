#pragma once

#include "engine/object/SceneObject.h"

// Shows a picture exactly while the touch controls are shown.
class CheckUIController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> _uiController, _imagePickup;

  void OnFrame() override { _imagePickup->SetActive(_uiController->IsActive()); }
  static void Register();
};
