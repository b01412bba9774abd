/*
 * Declares the single call that registers the effect components.
 */
#pragma once

void RegisterEffects();
