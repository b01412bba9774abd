/*
 * Builds and moves effects that have a direction. A flying effect adds turned copies of its
 * templates to its own object, which then travels as a whole on its PositionTween and has its
 * lifetime in a SelfDestroyer. Aim and AimOrGoStraight only set the flight up; PlayForward starts
 * it, either directly or through Launch after a wind-up. The breath does not fly, but leaves its
 * display to an EffectManager.
 */
#include "dungeonscene/effects/parts/Projectiles.h"

#include <algorithm>

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeonscene/effects/parts/EffectManager.h"
#include "engine/frame/Schedule.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "foundation/scene/SelfTimers.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/dungeon/Item.h"
#include "services/widgets/Parts.h"

using engine::SceneObject;
using engine::Vector3;

// Zero for a row outside the table, so a short or empty table means no offset and no turn.
Vector3 EntryOf(const ByDirection& table, int row) {
  return row >= 0 && row < std::ssize(table) ? table[static_cast<size_t>(row)] : Vector3();
}

void SetFirstSpriteDepth(SceneObject& object, int depth) {
  if (auto* sprite = object.GetInChildren<engine::Sprite>(true)) sprite->SetDepth(depth);
}

int DirectedEffect::Row(DIRECTION direction) {
  // A direction with a negative number uses row 0.
  return std::max(RogueLib::DIRECTIONExtension::ToNumber(direction), 0);
}

SceneObject& DirectedEffect::AddTurned(const SceneObject& original, int row, Vector3 position,
                                       float moreDegrees) {
  SceneObject& copy = parts::Place(original, Owner(), position);
  copy.SetLocalRotation(
      engine::Quaternion::Euler(EntryOf(effectRot, row) + Vector3{0, 0, moreDegrees}));
  // Facing north, the effect lies beyond the hero and has to be drawn behind.
  if (IsNorthward(row)) SetFirstSpriteDepth(copy, kBehindHero);
  return copy;
}

float DirectedEffect::Aim(Vector3 from, Vector3 to, float windUp) {
  auto& flight = Owner().GetOrAdd<engine::PositionTween>();
  flight.from = from;
  flight.to = to;
  // 880 units take 0.8 seconds, so the speed is the same for any distance: 264 units take 0.24
  // seconds.
  flight.duration = (to - from).Length() * 0.8f / 880;
  flight.Reset();
  return Owner().GetOrAdd<SelfDestroyer>().destroy_time = flight.duration + windUp;
}

float DirectedEffect::AimOrGoStraight(int row, Vector3 from, Vector3 to, float windUp) {
  // A target of exactly zero stands for none. The flight then covers the row's effectPos and keeps
  // the duration and lifetime that the components already have.
  if (to != Vector3()) return Aim(from, to, windUp);
  auto& flight = Owner().GetOrAdd<engine::PositionTween>();
  flight.from = from;
  flight.to = from + EntryOf(effectPos, row);
  flight.Reset();
  return Owner().GetOrAdd<SelfDestroyer>().destroy_time;
}

void DirectedEffect::Launch(float windUp, engine::Ref<SceneObject> unseen) {
  // Read before it is set to zero, or there would be no scale to restore.
  const Vector3 scale = unseen->LocalScale();
  unseen->SetLocalScale({});
  // The tween is started only after the wind-up, so callers may set its ends after Launch, as long
  // as they do so in the same call.
  engine::Schedule::Call(Owner(), windUp, [this, unseen, scale] {
    // The copy may have been destroyed during the wind-up.
    if (unseen) unseen->SetLocalScale(scale);
    Owner().GetOrAdd<engine::PositionTween>().PlayForward();
  });
}

float EffectArrowManager::Fire(DIRECTION direction, float from_x, float from_y, float to_x,
                               float to_y, bool is_magic) {
  const int row = Row(direction);
  AddTurned(is_magic ? *effectMagicPrefab : *effectPrefab, row,
            EntryOf(is_magic ? effectMagicAdjustPos : effectAdjustPos, row), 90);
  AddTurned(*arrowPrefab, row);
  const float seconds = AimOrGoStraight(row, {from_x, from_y, 0}, {to_x, to_y, 0}, 0);
  // There is no wind-up, so the flight starts here, once its ends are set.
  Owner().GetOrAdd<engine::PositionTween>().PlayForward();
  return seconds;
}

float EffectItemThrow::Throw(DIRECTION direction, int item_excel_id, float from_x, float from_y,
                             float to_x, float to_y) {
  SceneObject& item = AddTurned(*itemPrefab, Row(direction));
  if (SceneObject* glow = item.Find("EffectManager_itempicup")) glow->SetActive(false);
  const ExcelDataManager* tables = ExcelDataManager::Instance();
  // Without the tables, with an id of 0 or less, or with no such row, the item keeps the
  // template's picture.
  if (const auto row = tables && item_excel_id > 0 ? tables->GetItemData(item_excel_id) : nullptr) {
    parts::ShowFullIcon(item.GetOrAdd<engine::Sprite>(), row->Mapchip);
  }
  Launch(kWindUp, &item);
  // Aim takes a zero position as a real target, unlike AimOrGoStraight.
  return Aim({from_x, from_y, 0}, {to_x, to_y, 0}, kWindUp);
}

float EffectFireBallManager::Fire(DIRECTION direction, float from_x, float from_y, float to_x,
                                  float to_y) {
  constexpr float kWindUp = 0.23f;
  Launch(kWindUp, &AddTurned(*effectPrefab, Row(direction)));
  // With a target 176 units away this gives 0.16 + 0.23 = 0.39 seconds.
  return AimOrGoStraight(Row(direction), {from_x, from_y, 0}, {to_x, to_y, 0}, kWindUp);
}

void EffectMagicBallManager::Shot(DIRECTION direction) {
  AddTurned(*effectPrefab, Row(direction));
  // The zero target selects the straight flight along effectPos.
  AimOrGoStraight(Row(direction), {}, {}, 0);
  Owner().GetOrAdd<engine::PositionTween>().PlayForward();
}

void EffectFireBreathManager::Breath(DIRECTION direction) {
  const int row = Row(direction);
  auto& breath = AddTurned(*effectPrefab, row, EntryOf(effectPos, row)).GetOrAdd<EffectManager>();
  // The EffectManager spawns its copies later, in OnFrame, where AddTurned cannot reach them, so
  // the depth is handed on.
  if (IsNorthward(row)) breath.playEffectDepth = kBehindHero;
  breath.Play();
}

void DirectedEffect::Register() {
  using engine::Registry;
  // The shared fields are registered here once; the classes below name DirectedEffect as their
  // base.
  Registry::Class<DirectedEffect, engine::Component>("DirectedEffect")
      .Fields<&DirectedEffect::effectPrefab, &DirectedEffect::effectPos,
              &DirectedEffect::effectRot>();
  Registry::Class<EffectArrowManager, DirectedEffect>("EffectArrowManager")
      .Fields<&EffectArrowManager::arrowPrefab, &EffectArrowManager::effectMagicPrefab,
              &EffectArrowManager::effectAdjustPos, &EffectArrowManager::effectMagicAdjustPos>()
      .Operations<&EffectArrowManager::Fire>();
  Registry::Class<EffectItemThrow, DirectedEffect>("EffectItemThrow")
      .Fields<&EffectItemThrow::itemPrefab>()
      .Operations<&EffectItemThrow::Throw>();
  Registry::Class<EffectFireBallManager, DirectedEffect>("EffectFireBallManager")
      .Operations<&EffectFireBallManager::Fire>();
  Registry::Class<EffectMagicBallManager, DirectedEffect>("EffectMagicBallManager")
      .Operations<&EffectMagicBallManager::Shot>();
  Registry::Class<EffectFireBreathManager, DirectedEffect>("EffectFireBreathManager")
      .Operations<&EffectFireBreathManager::Breath>();
}
