#include "services/widgets/AnimationExtension.h"

#include <utility>

#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "services/sound/SoundManager.h"

engine::Stream<engine::Unit> AnimationExtension::Finished() {
  playing = true;
  return nextEnd_;
}

void AnimationExtension::PlaySound(int32_t n) {
  if (n >= 0 && static_cast<size_t>(n) < SoundNames.size()) {
    SoundManager::PlaySE(SoundNames[static_cast<size_t>(n)]);
  }
}

void AnimationExtension::FinishEvent() {
  playing = false;
  // Who is told may wait for the next end at once, or destroy this.
  const auto end = std::exchange(nextEnd_, {});
  OnFinished.Call("OnFinished", Owner());
  end.Emit();
}

void AnimationExtension::OnFrame() {
  if (!playing) return;
  const auto* player = Owner().Get<engine::ClipPlayer>();
  if (player && !player->IsPlaying()) FinishEvent();
}

void AnimationExtension::Register() {
  engine::Registry::Class<AnimationExtension, engine::Component>("AnimationExtension")
      .Fields<&AnimationExtension::SoundNames, &AnimationExtension::playing,
              &AnimationExtension::OnFinished>()
      .Operations<&AnimationExtension::Finished, &AnimationExtension::PlaySound,
                  &AnimationExtension::PlaySound0, &AnimationExtension::PlaySound1,
                  &AnimationExtension::PlaySound2, &AnimationExtension::PlaySound3,
                  &AnimationExtension::PlaySound4, &AnimationExtension::PlaySound5,
                  &AnimationExtension::FinishEvent>();
}
