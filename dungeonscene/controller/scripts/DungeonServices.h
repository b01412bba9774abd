#pragma once

// Adds the functions of "ScriptMachine" that need a dungeon on the screen.
void RegisterDungeonServices();
