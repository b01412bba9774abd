/*
 * Declares the one call that registers the playback components.
 */
#pragma once

void RegisterPlayback();
