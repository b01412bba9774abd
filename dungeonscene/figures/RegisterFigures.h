/*
 * Declares the one call that registers the dungeon scene's figure components.
 */
#pragma once

void RegisterFigures();
