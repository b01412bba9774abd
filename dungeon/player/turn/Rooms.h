#pragma once

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {
inline namespace player_side {

// For whatever moves the player other than by a step: his cell, his room and what he sees.
void PutPlayerOn(POINT cell);

// Books his arrival where he stands; whether that is inside a room.
bool EnterRoomOrAisle();

// When he stands in a monster house it wakes, once; whether it did. `isAnnounced`: an event of the
// room has said so already.
bool WakeMonsterHouse(bool isAnnounced);

// The trigger of the room, or else the event of his cell. Whether a monster house was announced.
bool RunEventsUnderfoot(int roomNo, bool isPlayerMoved);

}  // namespace player_side
}  // namespace RogueLib
