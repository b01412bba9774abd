#pragma once

#include <string_view>

#include "engine/system/Preferences.h"

// Remembers, until the next start of the game, that there was an error with the sound.
class OneShotData {
 public:
  static bool IsSoundError() { return engine::Preferences::GetInt(kSoundError) == 1; }
  static void SetSoundError() { engine::Preferences::SetInt(kSoundError, 1); }
  static void DeleteData() { engine::Preferences::DeleteKey(kSoundError); }

 private:
  static constexpr std::string_view kSoundError = "soundError";
};
