/*
 * Brings the brave chain gauge up to date, either at once or at the end of a spark's flight. Send
 * checks what the flight needs and starts it as a routine, which waits, flies the spark to its
 * ball and then sets the gauge. Flights can overlap, so they settle by the gauge's LastChangedAt
 * which of them may still write to it.
 */
#include "dungeonscene/controller/presentation/BraveCharge.h"

#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/BraveChainGuage.h"
#include "engine/motion/Tweens.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr float kChargeGathers = 0.3f;  // seconds
constexpr float kChargeFlies = 0.35f;

engine::Routine FlyCharge(GameManager& gm, int count, float bonus) {
  // Taken before the first wait, since it has to be the frame of sending and not that of landing.
  const int sentAt = engine::Clock::FrameCount();
  const engine::Ref<BraveChainGuage> gauge = BraveChainGuage::Instance();
  gauge->Show();
  co_await engine::Seconds(kChargeGathers);

  // Balls are counted from 1. A count of 0, or one above the number of balls, ends here with the
  // gauge shown but its values unchanged.
  if (count < 1 || count > std::ssize(gauge->Balls)) co_return;
  const scenery::ObjectRef ball = gauge->Balls[count - 1];
  PlayerDispManager& hero = *gm._playerManager;
  scenery::ObjectRef spark =
      &parts::Place(*hero.flyingBraveCharge, *gm._UIEffectRoot,
                    hero.flyingBraveCharge->LocalPosition(), parts::kPlainSize);
  spark->SetWorldPosition(hero.Owner().ToWorld({0, 80, 0}));
  // The tween moves the spark within _UIEffectRoot, so the ball's world position is first turned
  // into that root's coordinates.
  engine::Tween::Begin<engine::PositionTween>(*spark, kChargeFlies,
                                              gm._UIEffectRoot->ToLocal(ball->WorldPosition()));
  parts::Show(hero.gearLock, true);
  co_await engine::Seconds(kChargeFlies);

  SoundManager::PlaySE("brave_charged");
  parts::Remove(spark);
  gm.m_effectCreator->CreateEffectOnParent("Effect162_ChargeBrave", &gauge->Owner(),
                                           [ball](scenery::ObjectRef effect) {
                                             // The ball may be gone by the time the effect has
                                             // been made.
                                             if (ball)
                                               effect->SetWorldPosition(ball->WorldPosition());
                                           });
  // For a spark sent at frame 100, a change at 100 or 130 makes it give way, and one at 99
  // doesn't.
  if (gauge->LastChangedAt >= sentAt) co_return;
  gauge->SetGuage(count);
  gauge->SetAttackBonus(bonus);
  // Records the frame of sending, not the present one. A spark sent at frame 110 can therefore
  // still light its ball after this one, sent at 100, has landed.
  gauge->LastChangedAt = sentAt;
}

}  // namespace

void BraveCharge::Send(GameManager& gm, int count, float bonus) {
  // The routine uses all three without testing them again.
  if (!gm._playerManager || !gm.m_effectCreator || !BraveChainGuage::Instance()) return;
  gm._playerManager->AttackSquarePlayer();
  SoundManager::PlaySE("brave_charging");
  gm.StartRoutine(FlyCharge(gm, count, bonus));
}

void BraveCharge::ShowChain(GameManager& gm, int count, float bonus) {
  if (BraveChainGuage* gauge = BraveChainGuage::Instance()) {
    gauge->SetGuage(count);
    gauge->SetAttackBonus(bonus);
  }
  if (gm._playerManager) parts::Show(gm._playerManager->gearLock, count > 0);
}
