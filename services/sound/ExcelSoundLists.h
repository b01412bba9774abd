#pragma once

#include <memory>
#include <string_view>
#include <vector>

namespace Master {
class SoundList;
}

// What the words in the sound list mean. Their letter case does not matter; any other word is
// UNKNWON.
class ExcelSoundLists {
 public:
  // Which of the player's volumes applies.
  enum class VOLUME_TYPE { UNKNWON = 0, BGM = 1, SE = 2, VOICE = 3 };
  // How long a loaded sound is kept: NONE for ever, all others until the scene changes.
  enum class DESTROY_TYPE { UNKNWON = 0, SCENE = 1, ONESHOT = 2, NONE = 3 };
  // What happens to a sound of the same kind, or the same name, that plays already.
  enum class OVERLAP_TYPE { UNKNWON = 0, BGM = 1, SE = 2, VOICE = 3, NONE = 4 };

  static VOLUME_TYPE volumeType(std::string_view name);
  static DESTROY_TYPE destroyType(std::string_view name);
  static OVERLAP_TYPE overlayType(std::string_view name);

  // Rows of a data asset. Those of the game come from the tables (SoundManager::Bind).
  std::vector<std::shared_ptr<Master::SoundList>> soundList;
};
