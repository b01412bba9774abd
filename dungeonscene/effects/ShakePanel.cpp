/*
 * Shifts the object by a random offset that weakens with each beat until it rests at its start
 * again.
 */
#include "dungeonscene/effects/ShakePanel.h"

#include "engine/frame/Beats.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/GeneralRandom.h"

void ShakePanel::OnStart() { originPosition = Owner().LocalPosition(); }

void ShakePanel::Shake(float intensity, float decay) {
  shake_intensity = intensity;
  shake_decay = decay;
}

void ShakePanel::OnFrame() {
  // Without a new beat the offset stays, so the shaking does not speed up with the frame rate.
  if (engine::Beats::Passed() == 0) return;
  engine::Vector3 offset;
  if (shake_intensity > 0) {
    // Whole units keep the chips sharp.
    offset.x = std::trunc(engine::GeneralRandom::InsideUnitSphere()[0] * shake_intensity);
    offset.y = std::trunc(engine::GeneralRandom::InsideUnitSphere()[1] * shake_intensity);
    // An intensity of 10 with a decay of 2 is used up after 5 beats.
    shake_intensity -= shake_decay * static_cast<float>(engine::Beats::Passed());
  }
  const engine::Vector3 position = originPosition + offset;
  // This also undoes moves made by others.
  if (Owner().LocalPosition() != position) Owner().SetLocalPosition(position);
}

void ShakePanel::Register() {
  engine::Registry::Class<ShakePanel, engine::Component>("ShakePanel")
      .Operations<&ShakePanel::Shake>();
}
