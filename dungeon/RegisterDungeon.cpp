#include "dungeon/RegisterDungeon.h"

#include "dungeon/core/RegisterCore.h"

void RegisterDungeon() { RogueLib::RegisterCore(); }
