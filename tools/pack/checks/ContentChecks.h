#pragma once

// What the packer cannot know by itself: whether the words inside a column are words of the game.
// The game would take a misspelt effect for a script's and a misspelt key for none, without a
// sound. The vocabularies are the game's own tables; a word that is added there is known here.

#include "masterdata/packing/ContentPacker.h"

namespace Packing {

// Adds a line "FILE:LINE: column NAME: ..." for each fault.
void CheckContent(const Sources& sources, std::vector<std::string>& problems);

}  // namespace Packing
