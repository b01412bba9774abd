#pragma once

// Makes the classes of the dungeon scene and of the result known to layouts and scripts.
void RegisterDungeonScene();
