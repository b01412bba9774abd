/*
 * Dresses the shrine of a draw and sends out its balls of light. SetMode picks the sprites and the
 * clip from the mode, SetVorn picks the egg, and each SetLightBall starts a routine of its own
 * that waits and then copies one ball. The balls share ballCount_, which spreads them.
 * GachaAnimeSoundManager only plays sounds.
 */
#include "home/playback/GachaAnimeManager.h"

#include <algorithm>

#include "account/MonsterVorn.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Two rarities share a grade: 1 and 2 give 1, 3 and 4 give 2, 5 and 6 give 3. The clamp keeps
// others within the names that exist.
int GradeOf(const MonsterVorn& vorn) { return std::clamp((vorn.Rarity() + 1) / 2, 1, 3); }

}  // namespace

void GachaAnimeManager::SetMode(int mode) {
  gachaMode = mode;
  if (mode < 0 || mode > 5) return;
  auto& cover = parts::Part<engine::Sprite>(*spriteHokora->Owner().Parent(), "HokoraPremium");
  // Modes 3 to 5 change the cover alone; the shrine's own sprite and the clip are left as they
  // were.
  if (mode >= 3) return cover.SetSpriteName("hokora_bonus");
  const bool isPremium = mode == 1;
  spriteHokora->SetSpriteName(isPremium ? "hokora_premium" : "hokora_normal");
  if (isPremium) cover.SetSpriteName("hokora_premium");
  if (animeGacha) animeGacha->Play(isPremium ? "AnimationGacha10Premium" : "AnimationGacha10");
}

void GachaAnimeManager::SetVorn(const MonsterVorn& vorn) {
  if (vorn.Rarity() < 1 || vorn.Rarity() > 6) return;
  spriteGetVorn->SetSpriteName("vorn_" + std::to_string(GradeOf(vorn)));
}

void GachaAnimeManager::SetLightBall(float wait, std::shared_ptr<MonsterVorn> vorn) {
  // Without a vorn the ball takes the middle grade.
  StartRoutine(SendBall(wait, vorn ? GradeOf(*vorn) : 2));
}

// They leave like a fan, to the left and to the right in turn.
engine::Routine GachaAnimeManager::SendBall(float wait, int grade) {
  co_await engine::Seconds(wait);
  // Counted after the wait, so the angle follows the order of leaving. The first ball goes
  // straight, then 14, -14, 28, -28 and so on to 70 and -70; the twelfth is straight again.
  const int step = ++ballCount_ / 2 % 6;
  const int degrees = (ballCount_ % 2 == 0 ? 14 : -14) * step;
  engine::SceneObject& ball = engine::Copy(*objectLight, &Owner());
  ball.SetLocalRotation(engine::Quaternion::Euler({0, 0, float(degrees)}));
  ball.SetActive(true);
  ball.Get<engine::ClipPlayer>()->Play("AnimationGacha10Spehre" + std::to_string(grade));
}

void GachaAnimeSoundManager::PlayThunderNormalSE() { SoundManager::PlaySE("lot_thunder"); }
void GachaAnimeSoundManager::PlayThunderChangeSE() { SoundManager::PlaySE("lot_change"); }

void GachaAnimeManager::Register() {
  using Sounds = GachaAnimeSoundManager;
  engine::Registry::Class<Sounds, engine::Component>("GachaAnimeSoundManager")
      .Operations<&Sounds::PlayThunderNormalSE, &Sounds::PlayThunderChangeSE>();
  engine::Registry::Class<GachaAnimeManager, engine::Component>("GachaAnimeManager")
      .Fields<&GachaAnimeManager::gachaMode, &GachaAnimeManager::spriteGetVorn,
              &GachaAnimeManager::spriteHokora, &GachaAnimeManager::objectLight,
              &GachaAnimeManager::animeGacha>();
}
