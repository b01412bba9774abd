/*
 * Declares the one call that registers the map's display classes.
 */
#pragma once

void RegisterMapDisplay();
