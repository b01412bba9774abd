/*
 * Turns the gear by restarting its rotation tween from the angle at which it stands, and after a
 * gain also its flash and its scaling. The flag is_demo makes RotateGear ignore further calls
 * until EndTween or Reset clears it.
 */
#include "dungeonscene/hud/RestTurnGearManager.h"

#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "services/widgets/Parts.h"

void RestTurnGearManager::RotateGear(int turn) {
  if (is_demo) return;
  auto& rotation = parts::Part<engine::RotationTween>(Owner());
  // Starts upright, give or take a degree. With its twelve teeth, no jump can be seen.
  rotation.from.z = Owner().LocalRotation().z;
  // Two turns won give +60 degrees in 0.6 seconds; one turn passed gives -30 in 0.2.
  rotation.to.z = rotation.from.z + 30.0f * turn;
  rotation.duration = turn > 0 ? 0.6f : 0.2f;
  if (turn > 0) {
    parts::Part<engine::AlphaTween>(Owner(), "Sprite").Restart();
    parts::Part<engine::ScaleTween>(Owner()).Restart();
  } else {
    Owner().SetLocalScale({1, 1, 1});
  }
  rotation.Restart();
  is_demo = true;
}

void RestTurnGearManager::Register() {
  using C = RestTurnGearManager;
  engine::Registry::Class<C, engine::Component>("RestTurnGearManager")
      .Operations<&C::RotateGear, &C::EndTween, &C::Reset>();
}
