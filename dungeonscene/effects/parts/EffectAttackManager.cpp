/*
 * Shows one sword trail after a delay. SetDirection picks the variant and the table row,
 * setParameter notes them with the time, and OnFrame places the copy once the delay is over. A new
 * call before that replaces the waiting one.
 */
#include "dungeonscene/effects/parts/EffectAttackManager.h"

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "services/widgets/Parts.h"

void EffectAttackManager::SetDirection(RogueLib::DIRECTION direction) {
  // Rows repeat every four: rows 0 and 4 give variant 1, rows 2 and 6 variant 0, odd rows the
  // diagonal 2.
  constexpr int kVariants[] = {1, 2, 0, 2};
  const int row = RogueLib::DIRECTIONExtension::ToNumber(direction);
  if (row >= 0) setParameter(kVariants[row % 4], row);
}

void EffectAttackManager::setParameter(int mode, int no) {
  playEffect = mode;
  rot_no = no;
  playEffectStartTime = engine::Clock::Time();
}

void EffectAttackManager::OnFrame() {
  if (playEffect < 0 || engine::Clock::Time() <= playEffectStartTime + playEffectDelay) return;
  // Reset to -1 so that the trail shows once.
  const auto variant = static_cast<size_t>(std::exchange(playEffect, -1));
  if (variant >= effectAttack.size()) return;
  // A scale table that is not empty needs all rows, because EntryOf gives zero for a missing one.
  parts::Place(*effectAttack[variant], Owner(), EntryOf(adjust_pos, rot_no),
               adjust_scale.empty() ? engine::Vector3{1, 1, 1} : EntryOf(adjust_scale, rot_no))
      .SetLocalRotation(engine::Quaternion::Euler(EntryOf(adjust_rot, rot_no)));
}

void EffectAttackManager::Register() {
  using Self = EffectAttackManager;
  engine::Registry::Class<Self, engine::Component>("EffectAttackManager")
      .Fields<&Self::effectAttack, &Self::adjust_pos, &Self::adjust_rot, &Self::adjust_scale,
              &Self::playEffectDelay>()
      .Operations<&Self::SetDirection, &Self::setParameter>();
}
