#pragma once

// The figure maker turns models, written as text, into the game's atlases. This is where it is
// decided which pictures are taken of a monster, an armament or the entries of an atlas.
// Library reads the text, Model makes shapes of it, Pose moves them, Tracer and Painter draw them.

#include "Atlas.h"
#include "Library.h"

namespace Figures {

// The atlases that a block "monster", "armament" or "atlas" asks for; none for other blocks.
// As a sample, to be looked at, a monster has only a few of its frames.
std::vector<Atlas> MakeAtlases(const Block& block, Library& library, bool asSample = false);

}  // namespace Figures
