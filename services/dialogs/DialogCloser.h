#pragma once

#include "engine/object/SceneObject.h"

class DialogCloser : public engine::Component {
 public:
  void CloseDialog() { Owner().SetActive(false); }

  static void Register();
};
