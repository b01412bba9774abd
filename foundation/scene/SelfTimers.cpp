/*
 * Each timer notes the clock when it is enabled or started, compares it in every frame, and then
 * hides or destroys its owner.
 */
#include "foundation/scene/SelfTimers.h"

#include "engine/frame/Beats.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"

using engine::Clock;

void SelfDeactivator::OnEnable() { startTime = Clock::Time(); }
void SelfDeactivator::OnStart() { startTime = Clock::Time(); }

void SelfDeactivator::OnFrame() {
  // Zero means that no start was noted yet. Shown at 10 with a time of 3, the object is hidden in
  // the first frame later than 13.
  if (startTime != 0 && Clock::Time() > startTime + deactive_time) Owner().SetActive(false);
}

void SelfDestroyer::OnEnable() { startTime = Clock::Time(); }

void SelfDestroyer::OnFrame() {
  if (startTime != 0 && Clock::Time() > startTime + destroy_time) Owner().Destroy();
}

void SelfEffectDestroyer::OnStart() {
  startTime = Clock::Time();
  // Converted once, so changing total_frame after the start has no effect.
  destroyTime = engine::Beats::Seconds(total_frame);
}

void SelfEffectDestroyer::OnFrame() {
  if (Clock::Time() > startTime + destroyTime) Owner().Destroy();
}

void SelfDeactivator::Register() {
  engine::Registry::Class<SelfDeactivator, engine::Component>("SelfDeactivator")
      .Fields<&SelfDeactivator::deactive_time>();
}

void SelfDestroyer::Register() {
  engine::Registry::Class<SelfDestroyer, engine::Component>("SelfDestroyer")
      .Fields<&SelfDestroyer::destroy_time>();
}

void SelfEffectDestroyer::Register() {
  engine::Registry::Class<SelfEffectDestroyer, engine::Component>("SelfEffectDestroyer")
      .Fields<&SelfEffectDestroyer::total_frame>();
}
