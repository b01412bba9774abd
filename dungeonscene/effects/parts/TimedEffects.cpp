/*
 * Lets small effects run without outside control and makes their classes known to the registry.
 * The lightning plans its strikes once, when it starts; the sparks are decided frame by frame; the
 * bonus just takes a starting point and leaves the motion to its two tweens.
 */
#include "dungeonscene/effects/parts/TimedEffects.h"

#include "dungeonscene/effects/GameEffectCreator.h"
#include "engine/frame/Beats.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Registry.h"
#include "engine/system/GeneralRandom.h"
#include "engine/ui/Widget.h"
#include "services/widgets/Parts.h"

void EffectThunderManager::OnStart() {
  for (size_t i = 0; i < effectPos.size(); ++i) {
    // A place beyond the end of the delay list gets no delay: with three places and the list
    // {0.2}, the second and third use 0.
    const float delay = i < playEffectDelay.size() ? playEffectDelay[i] : 0;
    engine::Schedule::Call(Owner(), delay, [this, place = effectPos[i]] {
      // Looked up when the delay is over and not when it is planned, since the creator may be gone
      // by then; the strike is then skipped.
      if (GameEffectCreator* effects = GameEffectCreator::Instance()) {
        effects->CreateEffectOnParent("47_EffectThunder", &Owner(), place, {1, 1, 1});
      }
    });
  }
}

void EffectPickupLocus::OnStart() { Owner().GetOrAdd<engine::Widget>().SetDepth(55); }

void EffectPickupLocus::OnFrame() {
  const engine::SceneObject* parent = Owner().Parent();
  // The spark is placed in the grandparent, so that it stays behind while picture and parent move
  // on.
  if (!parent || !parent->Parent() || engine::Beats::Passed() == 0) return;
  if (engine::GeneralRandom::Range(1, 10) > 7) return;
  // Joins the two motions into one point: a picture at x 30 in a parent at y 120 leaves its spark
  // at (30, 120).
  parts::Place(*spriteLocus, *parent->Parent(),
               {Owner().LocalPosition().x, parent->LocalPosition().y, 0}, {0.5f, 0.5f, 1});
}

void EffectTimePlusManager::SetFrom(float x, float y) {
  tweenRoot->from.y = y;
  tweenChild->from.x = x;
}

void RegisterTimedEffects() {
  using engine::Component;
  using engine::Registry;
  Registry::Class<EffectThunderManager, Component>("EffectThunderManager")
      .Fields<&EffectThunderManager::effectPos, &EffectThunderManager::playEffectDelay>();
  Registry::Class<EffectPickupLocus, Component>("EffectPickupLocus")
      .Fields<&EffectPickupLocus::spriteLocus>();
  Registry::Class<EffectTimePlusManager, Component>("EffectTimePlusManager")
      .Fields<&EffectTimePlusManager::tweenRoot, &EffectTimePlusManager::tweenChild>()
      .Operations<&EffectTimePlusManager::SetFrom>();
  Registry::Class<EffectLevelup, Component>("EffectLevelup");
}
