#pragma once

#include "engine/frame/Routine.h"
#include "engine/object/Component.h"

namespace engine {
class Sprite;
class TweenPlayer;
}  // namespace engine

// A material on the ring of a merge, which flies into the base when its turn has come.
class MonsterMergeFeedAnimation : public engine::Component {
 public:
  engine::Ref<engine::Sprite> spriteMonster;  // for a frame that has a picture and no figure
  engine::Ref<engine::TweenPlayer> tweenPlay;
  float anim_wait = 0;  // seconds

  void SetFeed(int enemy_no, float wait);
  void OnEnable() override { StartRoutine(Fly()); }

  static void Register();

 private:
  engine::Routine Fly();
};
