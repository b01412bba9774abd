#pragma once

// Loads all master data, in the way that the setting "LoadMasterMode" says:
//
//   MultiThread   several loaders at once, on up to half of the processors
//   TwoThread     one loader after the other, beside the main thread
//   all others    one loader in each frame, on the main thread
//
// Each way gives the same tables. Nobody may read them, or change the locale, until it is done.

#include <functional>

#include "engine/stream/Stream.h"

class MasterLoader {
 public:
  static constexpr int kLoaders = 5;

  // Gives the number of loaders that are done, from 1 to kLoaders, and completes after the last.
  // When one throws, the stream fails with its error, but not before all others have ended too.
  //
  // The managers of the master data must exist. Sounds live in a later library, which hands
  // in its loader.
  static engine::Stream<int> Load(std::function<void()> bindSounds);

  // Whether other threads still load, also when nobody waits for it any more. They read the content
  // store, so it must not be replaced.
  static bool IsAtWork();
};
