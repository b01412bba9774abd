/*
 * Declares the one call that registers the input classes.
 */
#pragma once

void RegisterInput();
