// All that lies over the map of a dungeon and tells how the run stands: status line, medals,
// gauges, messages, the end of the game. The scene's controller hands them what to show; they read
// the run, and never change it.
#pragma once

void RegisterHud();
