/*
 * Declares the one call that registers the home top's components.
 */
#pragma once

void RegisterTop();
