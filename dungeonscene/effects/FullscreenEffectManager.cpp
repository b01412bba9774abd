/*
 * Closes the topmost frame when the animation finishes; the returned stream is already done, so
 * the activation does not wait for the animation.
 */
#include "dungeonscene/effects/FullscreenEffectManager.h"

#include "engine/object/Registry.h"
#include "services/widgets/AnimationExtension.h"

engine::Stream<engine::Unit> FullscreenEffectManager::OnFrameActivate() {
  Owner()
      .GetOrAdd<AnimationExtension>()
      .Finished()
      .Subscribe([] { WindowManager::PopFrame(); })
      .EndWith(this);
  return engine::Done();
}

void FullscreenEffectManager::Register() {
  engine::Registry::Class<FullscreenEffectManager, FrameWindowBase>("FullscreenEffectManager");
}
