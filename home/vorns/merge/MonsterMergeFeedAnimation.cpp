/*
 * Enabling the object starts a routine that waits, plays the tween forward and sounds the
 * collision 0.3 seconds later. SetFeed has to come before that, because the wait is read as the
 * routine starts.
 */
#include "home/vorns/merge/MonsterMergeFeedAnimation.h"

#include "engine/motion/TweenPlayer.h"
#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"
#include "masterdata/formats/CompositeFormat.h"
#include "services/sound/SoundManager.h"

void MonsterMergeFeedAnimation::SetFeed(int enemy_no, float wait) {
  // The number is padded to two digits: 7 gives "enemy07_move_BL_1".
  if (spriteMonster) spriteMonster->SetSpriteName(Composed("enemy{0:D2}_move_BL_1", enemy_no));
  anim_wait = wait;
}

engine::Routine MonsterMergeFeedAnimation::Fly() {
  co_await engine::Seconds(anim_wait);
  tweenPlay->PlayForward();
  co_await engine::Seconds(0.3f);
  SoundManager::PlaySE("mergecollision");
}

void MonsterMergeFeedAnimation::Register() {
  using C = MonsterMergeFeedAnimation;
  engine::Registry::Class<C, engine::Component>("MonsterMergeFeedAnimation")
      .Fields<&C::tweenPlay, &C::anim_wait, &C::spriteMonster>()
      .Operations<&C::SetFeed>();
}
