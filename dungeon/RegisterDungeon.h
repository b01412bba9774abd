#pragma once

// Lists the classes of the dungeon that scripts reach. Called at program start.
void RegisterDungeon();
