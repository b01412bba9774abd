#pragma once

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"

// A mark that tells whether a vorn is equipped.
class VornButton : public engine::Component {
 public:
  view::Object _activeSprite;

  void SetEquip() { view::Show(_activeSprite, true); }
  void UnsetEquip() { view::Show(_activeSprite, false); }

  static void Register();
};
