#pragma once

#include <string>

namespace RogueLib {

class MapManager;

// The floor for people to read and for tests to compare: a picture, then all that is on it, and how
// many draws each step of its making has taken.
//
//   @ start   > goal   a-z enemy   ! item   ^ trap   ? event   1-9 room (its last digit)
//   + door    . corridor   ~ water   o pillar   # wall beside open ground
std::string FloorText(const MapManager& map);

}  // namespace RogueLib
