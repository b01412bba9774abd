/*
 * Turns names, directions and lines of cells into cues and sounds for the running scene. Play and
 * PlaySound are the way out to it, and the other functions only compute angles, offsets and
 * missiles.
 */
#include "dungeon/specials/presentation/Cues.h"

#include "dungeon/Run.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/grid/DirectionHelper.h"

namespace RogueLib::Specials {

void Play(const EffectCue& cue) {
  if (!cue.name.empty()) run::Scene().PlayEffect(cue);
}

void PlaySound(std::string_view name, float after) {
  if (!name.empty()) run::Scene().PlaySE(name, after);
}

float FacingAngle(DIRECTION direction) {
  // Each direction number turns 45 degrees further: number 2 gives -270.
  return static_cast<float>(DIRECTIONExtension::ToNumber(direction) * -45 - 180);
}

float FacingAngle(const POINT2& line) {
  return FacingAngle(DirectionHelper::CalcDirectionLong(line.From, line.To));
}

engine::Vector2 MapVector(const POINT& steps, float unit) {
  // The sign of y is turned: steps (2, 1) with a unit of 10 give (20, -10).
  return {static_cast<float>(steps.x) * unit, static_cast<float>(-steps.y) * unit};
}

EffectCue Missile(std::string_view name, const POINT2& line, float seconds) {
  return {.name = std::string(name),
          .cell = line.From,
          .travel = MapVector(line.To - line.From),
          .travelSeconds = seconds,
          .isMissile = true};
}

}  // namespace RogueLib::Specials
