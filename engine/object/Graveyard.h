#pragma once

// Destruction that is due later, and the memory of what has been destroyed: it stays valid until
// the frame ends, since an object may destroy itself in its own callback.

#include "engine/object/Ref.h"

namespace engine {

class Component;
class SceneObject;

class Graveyard {
 public:
  static void DestroyAtEndOfFrame(SceneObject& object);
  static void DestroyAtEndOfFrame(Component& component);
  static void DestroyAfter(SceneObject& object, float seconds);
  static void Bury(Object* object);

  static void DestroyDue();  // near the end of a frame
  static void FreeMemory();  // last in a frame
};

}  // namespace engine
