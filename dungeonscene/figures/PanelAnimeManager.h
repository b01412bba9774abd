#pragma once

#include "engine/object/SceneObject.h"

// Slides a panel in and then opens its doors, or the other way round. All five objects have a
// PositionTween.
class PanelAnimeManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> MainPanel, LeftDoor, RightDoor, LeftButton, RightButton;

  void PlayTween(bool forward);

  static void Register();
};
