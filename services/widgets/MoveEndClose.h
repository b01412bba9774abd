#pragma once

#include "engine/object/SceneObject.h"

// On a panel that slides: its tween tells it when a move has ended. A panel that slides out then
// hides; one that slides in may show something else.
class MoveEndClose : public engine::Component {
 public:
  bool isClose = false;  // this move slides the panel out
  engine::Ref<engine::SceneObject> autoActiveObject;

  void OnMoveEnd();

  static void Register();
};
