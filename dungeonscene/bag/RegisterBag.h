/*
 * Declares the one call that registers the bag's components.
 */
#pragma once

void RegisterBag();
