#pragma once

namespace RogueLib {

// The save of a run, as the engine passes it on. By itself it keeps nothing.
class RunSave {
 public:
  virtual ~RunSave() = default;

  bool isEnableSaveFlag = true;

  virtual void SaveBuffer() {}  // at the start of every full turn
  virtual void Save() {}
  virtual void StateSaveWaitTimes() {}    // Save, when the last one is ten seconds old
  virtual bool Check() { return false; }  // whether there is a run to load
  // Calls StateLoadReset, builds the floor, and as a rule calls StartStage.
  virtual bool Load() { return false; }
  virtual void Delete() {}
};

}  // namespace RogueLib
