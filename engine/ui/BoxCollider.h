#pragma once

#include "engine/screen/Canvas.h"

namespace engine {

// Where an object can be touched: a box around `centre`, in its own units.
class BoxCollider : public ScreenPart {
 public:
  Vector3 centre;
  Vector3 size{100, 100, 0};
  // So long must it have been there before somebody who taps on in the same place can reach it, so
  // that he answers no question unread. 0 where a tap only leads to what will ask him.
  float secondsToRead = 1;
  bool isLock = false;  // it only keeps touches back for a while, and has no picture

  bool Contains(Vector3 world) const;

  void OnAwake() override;  // takes the size of a widget that it is to follow

  static void Register();
};

}  // namespace engine
