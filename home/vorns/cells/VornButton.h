#pragma once

#include "engine/object/Component.h"
#include "home/vorns/cells/View.h"
#include "services/widgets/Parts.h"

// A mark that tells whether a vorn is equipped.
class VornButton : public engine::Component {
 public:
  view::Object _activeSprite;

  void SetEquip() { parts::Show(_activeSprite, true); }
  void UnsetEquip() { parts::Show(_activeSprite, false); }

  static void Register();
};
