#pragma once

#include "engine/object/Component.h"
#include "engine/object/Handlers.h"

namespace engine {

class Tween;

// Runs a group of tweens together: those of the target with this player's group number, and if
// wanted all of them below it as well.
class TweenPlayer : public Component {
 public:
  Ref<SceneObject> target;  // none: the player's own object
  int group = 0;
  bool includeChildren = false;
  bool restartOnPlay = false;
  Handlers finished;  // told when the last one has ended

  void Play(bool forward);
  void PlayForward() { Play(true); }
  void PlayBackward() { Play(false); }

  void OnMotionStep() override;

  static void Register();

 private:
  std::vector<Ref<Tween>> playing_;
};

}  // namespace engine
