#pragma once

#include "dungeon/save/ReadBuffer.h"

namespace RogueLib::LOADSAVE {

// The run as it stands, in the newest version. Changes nothing in it; throws while there is none.
ReadBuffer Capture();

}  // namespace RogueLib::LOADSAVE
