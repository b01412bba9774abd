/*
 * Declares the single call that registers everything tutorials need.
 */
#pragma once

void RegisterTutorials();
