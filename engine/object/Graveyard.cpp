/*
 * Keeps what is to be destroyed in lists shared by the whole program, and what has been destroyed
 * until its memory can go. DestroyDue moves timed objects whose time has passed to the list of
 * this frame, then lets SceneObject destroy what is listed, which buries it here. FreeMemory
 * deletes the buried ones, so no callback of theirs may still be running.
 */
#include "engine/object/Graveyard.h"

#include <memory>
#include <utility>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"

namespace engine {
namespace {

struct Dying {
  Ref<SceneObject> object;
  float time;
};

std::vector<Ref<SceneObject>> objectsDue;
std::vector<Ref<Component>> componentsDue;
std::vector<Dying> dying;
std::vector<std::unique_ptr<Object>> buried;

}  // namespace

void Graveyard::DestroyAtEndOfFrame(SceneObject& object) { objectsDue.push_back(&object); }
void Graveyard::DestroyAtEndOfFrame(Component& component) { componentsDue.push_back(&component); }

void Graveyard::DestroyAfter(SceneObject& object, float seconds) {
  dying.push_back({&object, Clock::Time() + seconds});
}

void Graveyard::Bury(Object* object) { buried.emplace_back(object); }

void Graveyard::DestroyDue() {
  std::erase_if(dying, [](const Dying& one) {
    bool due = Clock::Time() > one.time;
    if (due) objectsDue.push_back(one.object);
    return due;
  });
  // Last hooks may destroy more; that is due in this frame as well.
  while (!objectsDue.empty() || !componentsDue.empty()) {
    // The exchange empties the list before the loop starts, so hooks can add to it without
    // disturbing the iteration. What died in the meantime reads as none.
    for (Ref<Component> component : std::exchange(componentsDue, {})) {
      if (component) SceneObject::DestroyNow(*component);
    }
    for (Ref<SceneObject> object : std::exchange(objectsDue, {})) {
      if (object) object->DestroyNow();
    }
  }
}

void Graveyard::FreeMemory() {
  // Destructors may bury more.
  while (!buried.empty()) std::exchange(buried, {}).clear();
}

}  // namespace engine
