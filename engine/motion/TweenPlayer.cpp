/*
 * Starts the tweens of one group and watches them until none plays, then calls its own handlers
 * once. The tweens are gathered before the first one is started, so that what a start sets off
 * cannot disturb the search.
 */
#include "engine/motion/TweenPlayer.h"

#include <algorithm>
#include <utility>

#include "engine/motion/Tween.h"
#include "engine/object/Registry.h"

namespace engine {

void TweenPlayer::Play(bool forward) {
  SceneObject& root = target ? *target : Owner();
  std::vector<Ref<Tween>> tweens;
  root.Visit([&](SceneObject& object) {
    for (Component* component : object.Components()) {
      auto* tween = dynamic_cast<Tween*>(component);
      if (tween && tween->group == group) tweens.push_back(tween);
    }
    return includeChildren;
  });
  for (Ref<Tween> tween : tweens) {
    // Forward sets out from the start state, backward from the end state.
    if (restartOnPlay) forward ? tween->Reset() : tween->Finish();
    tween->Play(forward);
  }
  playing_ = std::move(tweens);
  SetEnabled(true);
}

void TweenPlayer::OnMotionStep() {
  // A destroyed tween counts as ended. One that repeats keeps the handlers waiting until it is
  // stopped.
  bool over = std::none_of(playing_.begin(), playing_.end(),
                           [](Ref<Tween> tween) { return tween && tween->IsPlaying(); });
  if (!over) return;
  SetEnabled(false);  // nothing to watch
  // Emptied before the handlers are called, so that one of them can play again.
  if (std::exchange(playing_, {}).empty()) return;
  finished.Call("end of tweens", Owner());
}

void TweenPlayer::Register() {
  Registry::Class<TweenPlayer, Component>("TweenPlayer")
      .Fields<&TweenPlayer::target, &TweenPlayer::group, &TweenPlayer::includeChildren,
              &TweenPlayer::restartOnPlay, &TweenPlayer::finished>()
      .Operations<&TweenPlayer::PlayForward, &TweenPlayer::PlayBackward>();
}

}  // namespace engine
