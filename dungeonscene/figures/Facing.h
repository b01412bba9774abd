#pragma once

// What all figures know of directions and of time.

#include <string>

#include "engine/math/Vector.h"
#include "masterdata/tables/dungeon/DIRECTION.h"

// One cell in that direction is (1, 1) at most, y upward; nothing for what is no direction.
engine::Vector3 ScreenStep(RogueLib::DIRECTION direction);

// The name of a pose that is listed for the south ("attack_BC_2"), for another direction.
std::string PoseFacing(std::string pose, RogueLib::DIRECTION direction);

// Motions have 30 pictures a second and take theirs from the clock, so that a slow screen skips
// pictures and is not late.
inline constexpr float kMotionFrame = 0.033333f;
int MotionFramesSince(float startTime);
