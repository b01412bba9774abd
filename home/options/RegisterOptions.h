/*
 * Declares the one call that registers all the options classes.
 */
#pragma once

void RegisterOptions();
