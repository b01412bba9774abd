#pragma once

#include "tools/pack/checks/Place.h"

namespace Packing {

// What stands on the cells of room maps: doors, enemies, skills of the ground, and event commands,
// whose misspelt words the game passes over.
void CheckMaps(const Content& content);

}  // namespace Packing
