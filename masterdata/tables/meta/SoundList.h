#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// A named sound: which file it plays, and how.
class SoundList : public RowOf<SoundList> {
 public:
  COLUMN(1, std::string, Name);
  COLUMN(2, std::string, Filename);
  COLUMN(3, std::string, VolumeType);
  COLUMN(4, int32_t, Volume);
  COLUMN(5, int32_t, Pitch);
  COLUMN(6, bool, Preload);
  COLUMN(7, bool, Loop);
  COLUMN(8, std::string, DestroyType);
  COLUMN(9, std::string, OverlapType);
  COLUMN(10, bool, PreloadSceneTitle);
  COLUMN(11, bool, PreloadSceneHome);
  COLUMN(12, bool, PreloadSceneGame);
  COLUMN(13, bool, PreloadSceneResult);
  COLUMN(14, bool, PreloadScenePvp);

  void SetVolume(int32_t value) { Volume = value; }  // until the list is loaded again
};

}  // namespace Master
