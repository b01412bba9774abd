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
      .Field("SoundNames", &AnimationExtension::SoundNames)
      .Field("playing", &AnimationExtension::playing)
      .Field("OnFinished", &AnimationExtension::OnFinished)
      .Operation<&AnimationExtension::Finished>("Finished")
      .Operation<&AnimationExtension::PlaySound>("PlaySound")
      .Operation<&AnimationExtension::PlaySound0>("PlaySound0")
      .Operation<&AnimationExtension::PlaySound1>("PlaySound1")
      .Operation<&AnimationExtension::PlaySound2>("PlaySound2")
      .Operation<&AnimationExtension::PlaySound3>("PlaySound3")
      .Operation<&AnimationExtension::PlaySound4>("PlaySound4")
      .Operation<&AnimationExtension::PlaySound5>("PlaySound5")
      .Operation<&AnimationExtension::FinishEvent>("FinishEvent");
}
