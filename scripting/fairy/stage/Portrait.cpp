/*
 * Shows one pose of a portrait by switching its objects on or off by name, for both nesting
 * depths, and adds up the changes.
 */
#include "scripting/fairy/stage/Portrait.h"

#include <algorithm>
#include <string>

#include "engine/object/SceneObject.h"

static int SwitchPart(engine::SceneObject& part, bool shown) {
  // Read before the switch: 1 when newly shown, -1 when newly hidden, 0 when nothing changes.
  const int change = int{shown} - int{part.IsActive()};
  part.SetActive(shown);
  return change;
}

bool Portrait::IsDeep(const engine::SceneObject& portrait) {
  return std::ranges::any_of(portrait.Children(), [&](const engine::SceneObject* part) {
    return part->Find(portrait.name) != nullptr;
  });
}

int Portrait::ShowPose(engine::SceneObject& portrait, int pose) {
  // Pose 7 is looked for as "07", pose 12 as "12".
  const std::string poseName = (pose >= 0 && pose < 10 ? "0" : "") + std::to_string(pose);
  int shown = 0;
  const auto choosePose = [&](const engine::SceneObject& poses) {
    for (engine::SceneObject* one : poses.Children())
      shown += SwitchPart(*one, one->name == poseName);
  };

  const bool isDeep = IsDeep(portrait);
  for (engine::SceneObject* part : portrait.Children()) {
    if (isDeep) {
      for (engine::SceneObject* inner : part->Children()) {
        choosePose(*inner);
        shown += SwitchPart(*inner, inner->name == portrait.name || inner->name == "Effect");
      }
    } else {
      choosePose(*part);
    }
    // In the shallow layout "Effect" keeps its own state; just its poses are switched.
    if (isDeep || part->name != "Effect") shown += SwitchPart(*part, part->name == portrait.name);
  }
  return shown;
}
