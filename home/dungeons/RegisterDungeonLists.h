/*
 * Declares the one call that registers the dungeon list classes.
 */
#pragma once

void RegisterDungeonLists();
