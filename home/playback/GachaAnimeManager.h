#pragma once

// The shrine of a draw: how it looks, the egg that comes out of it, and the balls of light of a
// draw of several.

#include <memory>

#include "engine/frame/Routine.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/ui/Sprite.h"

class MonsterVorn;

class GachaAnimeManager : public engine::Component {
 public:
  int gachaMode = 0;
  engine::Ref<engine::Sprite> spriteGetVorn, spriteHokora;  // the shrine, beside "HokoraPremium"
  engine::Ref<engine::SceneObject> objectLight;             // one ball
  engine::Ref<engine::ClipPlayer> animeGacha;               // of a draw of several

  void SetMode(int mode);  // see HomeManager::DrawGachaOption
  void SetVorn(const MonsterVorn& vorn);
  void SetLightBall(float wait, std::shared_ptr<MonsterVorn> vorn);  // none: any other reward

  static void Register();

 private:
  engine::Routine SendBall(float wait, int grade);

  int ballCount_ = 0;
};

// For the events of the shrine's clips.
class GachaAnimeSoundManager : public engine::Component {
 public:
  void PlayThunderNormalSE();
  void PlayThunderChangeSE();
};
