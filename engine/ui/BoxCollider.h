#pragma once

#include "engine/screen/Canvas.h"

namespace engine {

// Where an object can be touched: a box around `centre`, in its own units.
class BoxCollider : public ScreenPart {
 public:
  Vector3 centre;
  Vector3 size{100, 100, 0};
  // There is nothing to read before a tap, so who taps on is not kept waiting for long.
  bool asksNothing = false;

  bool Contains(Vector3 world) const;

  void OnAwake() override;  // takes the size of a widget that it is to follow

  static void Register();
};

}  // namespace engine
