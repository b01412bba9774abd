#pragma once

#include "tools/pack/checks/Place.h"

namespace Packing {

// Whether a dungeon can be played to its end: every floor leads on, and whoever must fall to open
// the way is there.
void CheckStages(const Content& content);

}  // namespace Packing
