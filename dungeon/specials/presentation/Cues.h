#pragma once

// What specials show at once, from inside their turn in the scene's queue: effects as cues for the
// RunPort, and the seconds that they take. Nothing here changes the floor or draws from the run.

#include <string_view>

#include "dungeon/core/run/EffectCue.h"

namespace RogueLib::Specials {

inline constexpr std::string_view kLight = "54_EffectLight";
inline constexpr std::string_view kFloorFlash = "23_EffectFloorFlash";

// Both do nothing for an empty name.
void Play(const EffectCue& cue);
void PlaySound(std::string_view name, float after = 0);

// Effects are drawn pointing south.
float FacingAngle(DIRECTION direction);
float FacingAngle(const POINT2& line);

// So many steps in a direction, in the units of the map.
engine::Vector2 MapVector(const POINT& steps, float unit = EffectCue::kCellWidth);

// An effect that flies along a line and is gone at its end.
EffectCue Missile(std::string_view name, const POINT2& line, float seconds);

}  // namespace RogueLib::Specials
