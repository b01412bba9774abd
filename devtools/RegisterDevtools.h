#pragma once

// Tools for developers: cheats/ has the menus, pilot/ lets the game play itself, benches/ try one
// rule or one figure by hand, samples/ are the small tests of the test scenes. No player meets any
// of it: what stands in the game's own scenes waits for a setting, as a rule "Dev".
void RegisterDevtools();
