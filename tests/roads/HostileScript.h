#pragma once

// Does what the worst script could: reads, writes and calls every member that scripts reach, with
// nil, extreme and wrongly typed values, on the things that the running game has. Errors are fine.
// Each class is tried in a process of its own, so that the game goes on untouched.

#include <string>
#include <vector>

#include "engine/object/Value.h"

// One line for each member that ended its process or did not come back.
std::vector<std::string> PlayHostileScript();

// For scripts that keep what they get: one thing of each class that the running game has, and what
// can be asked of a thing without changing the game.
std::vector<engine::Value> ThingsForScripts();
std::vector<std::string> HarmlessMembers(const engine::Value& thing);
