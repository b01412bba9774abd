#pragma once

#include "engine/object/SceneObject.h"

// Lets a button of a layout hide the object that this is on.
class DialogCloser : public engine::Component {
 public:
  void CloseDialog() { Owner().SetActive(false); }

  static void Register();
};
