#pragma once

// The dungeon on screen, and its result. controller/GameManager.h steps the rules and plays their
// commands; input/, bag/ and hud/ turn the player's touches into orders for the rules.

// Makes the classes of the dungeon scene and of the result known to layouts and scripts.
void RegisterDungeonScene();
