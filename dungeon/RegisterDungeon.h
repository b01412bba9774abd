#pragma once

// The rules of the dungeon, without a screen. Begin at core/run/RogueEngine.h, which takes a turn
// from phase to phase; what there is to see leaves by its queue of commands and by RunPort.

// Lists the classes of the dungeon that scripts reach. Called at program start.
void RegisterDungeon();
