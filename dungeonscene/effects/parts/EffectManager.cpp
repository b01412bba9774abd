/*
 * Spawns copies of templates, each at its own time after Play. Play marks the slots in use as due
 * and notes the time; OnFrame spawns each slot when its delay has passed and clears its mark.
 * Calling Play again restarts the delays of all slots in use.
 */
#include "dungeonscene/effects/parts/EffectManager.h"

#include "dungeonscene/effects/parts/Projectiles.h"
#include "engine/input/Input.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "services/widgets/Parts.h"

void EffectManager::Play() {
  isDue_ = {playEffectA >= 0, playEffectB >= 0, playEffectC >= 0};
  playEffectStartTime = engine::Clock::Time();
}

void EffectManager::OnFrame() {
  // The E key plays them too, but only while nothing is due.
  if (isDue_ == decltype(isDue_){} && engine::Input::IsKeyDown(engine::Key::E)) Play();
  const std::pair<int, float> slots[] = {{playEffectA, playEffectDelayA},
                                         {playEffectB, playEffectDelayB},
                                         {playEffectC, playEffectDelayC}};
  for (size_t i = 0; i < isDue_.size(); ++i) {
    // The time must be past the delay, so even a delay of 0 waits until the clock has moved on.
    if (!isDue_[i] || engine::Clock::Time() <= playEffectStartTime + slots[i].second) continue;
    isDue_[i] = false;
    Spawn(slots[i].first);
  }
}

void EffectManager::Spawn(int entry) {
  // An entry outside the list spawns nothing.
  if (entry < 0 || entry >= std::ssize(effectPrefab)) return;
  const engine::SceneObject& original = *effectPrefab[static_cast<size_t>(entry)];
  auto& copy = parts::Place(original, Owner(), original.LocalPosition());
  if (playEffectDepth >= 0) SetFirstSpriteDepth(copy, playEffectDepth);
}

void EffectManager::Register() {
  using Self = EffectManager;
  engine::Registry::Class<Self, engine::Component>("EffectManager")
      .Fields<&Self::effectPrefab, &Self::playEffectA, &Self::playEffectB, &Self::playEffectC,
              &Self::playEffectDelayA, &Self::playEffectDelayB, &Self::playEffectDelayC,
              &Self::playEffectDepth>()
      .Operations<&Self::Play>();
}
