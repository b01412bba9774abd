#pragma once

// Lists what layouts and scripts may name of this room. Called at program start.
void RegisterStartup();

// The same for all rooms up to this one, in their order: the game as far as the title. Once; tests
// may call it before each case.
void RegisterGame();
