#pragma once

namespace RogueLib {

// The save of a run, as the engine passes it on; LoadSaveManager is the whole of it.
class RunSave {
 public:
  virtual ~RunSave() = default;

  bool isEnableSaveFlag = true;

  virtual void SaveBuffer() = 0;  // at the start of every full turn
  virtual void Save() = 0;
  virtual void StateSaveWaitTimes() = 0;  // Save, when the last one is ten seconds old
  virtual bool Check() = 0;               // whether there is a run to load
  virtual bool Load() = 0;  // calls StateLoadReset, builds the floor, as a rule calls StartStage
  virtual void Delete() = 0;
};

}  // namespace RogueLib
