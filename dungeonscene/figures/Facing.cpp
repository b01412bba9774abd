/*
 * Turns directions into screen steps and picture names, and elapsed time into motion frames.
 */
#include "dungeonscene/figures/Facing.h"

#include <bit>
#include <cmath>

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "engine/system/Clock.h"
#include "foundation/text/Text.h"
#include "services/icons/EnemyFigureManager.h"

engine::Vector3 ScreenStep(RogueLib::DIRECTION direction) {
  // No direction, or several combined, gives a zero step.
  if (!std::has_single_bit(ToBit(direction))) return {};
  const RogueLib::POINT step = RogueLib::DIRECTIONExtension::ToPos(direction);
  return {static_cast<float>(step.x), static_cast<float>(-step.y), 0};
}

std::string PoseFacing(std::string pose, RogueLib::DIRECTION direction) {
  const std::string code(EnemyFigureManager::DirectionToSpriteName(direction));
  // With the code "BL", "attack_BC_2" becomes "attack_BL_2".
  ReplaceAll(pose, "_BC_", "_" + code + "_");
  return pose;
}

int MotionFramesSince(float startTime) {
  // 0.5 s gives frame 15; floor makes a start in the future negative, not 0.
  return static_cast<int>(std::floor((engine::Clock::Time() - startTime) / kMotionFrame));
}
