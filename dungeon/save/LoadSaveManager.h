#pragma once

// Keeps at most one dungeon run on the device, so that it outlasts the program. The dungeon scene
// saves and restores through RogueEngine; the title asks whether there is a run, and title and home
// delete it. Each of the three scenes holds a manager of its own.
//
//   live run --Capture--> ReadBuffer --RecordLayout--> bytes --> the older of two slot files
//   live run <--Restore-- ReadBuffer <--RecordLayout-- bytes <-- the newest one that is whole
//
// Nothing here throws, and nothing happens by itself: the callers choose the moments, between two
// updates of the engine.

#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/scene/Singletons.h"

namespace RogueLib {

class LoadSaveManager final : public SingletonScenelet<LoadSaveManager> {
 public:
  static constexpr uint8_t VERSION = 24;       // of the records that are written
  static constexpr float NEXT_SAVE_TIME = 10;  // seconds between two saves that are not forced

  bool isEnableSaveFlag = true;
  bool isAutoStartFlag = true;  // Load ends with RogueEngine::StartStage
  std::string ErrorMessage;     // why the last Load failed; empty when there was no record

  // A save that fails is logged, and the one before it stays the newest.
  void Save();
  void StateSaveWaitTimes();  // Save, when the last one is NEXT_SAVE_TIME old

  // At the start of every full turn. With the setting "Dev.stateSave" it keeps the run in memory,
  // and Save writes that in place of the present one.
  void SaveBuffer();

  bool Check();  // whether a file is whole; Load may still refuse what is in it
  bool Load();   // leaves the files; after a failure the run is half built and not started
  void Delete();

  // Save and Load without cipher and files. WriteStream throws while there is no run.
  static std::string WriteStream();
  bool LoadRecord(std::string_view record);

  static void Register();

 private:
  bool Fail(const std::string& message);  // adds it to ErrorMessage, and returns false

  std::string saveData;    // the run at the last start of a turn, masked; empty for none
  float nextSaveTime = 0;  // in scene time
};

}  // namespace RogueLib
