#pragma once

#include "foundation/scene/Singletons.h"

// Records the play. No device of ours can: nothing happens, and screens that ask for it hide their
// controls.
class LobiRecManager : public MarloxLib::Qs::Singleton<LobiRecManager> {
 public:
  bool IsSupported() const { return false; }
  bool IsRecording() const { return false; }
  bool RecordingMode() const { return false; }
  void SetRecordingMode(bool /*on*/) {}
  bool UseCamera() const { return false; }
  void SetUseCamera(bool /*on*/) {}
  bool UseMic() const { return false; }
  void SetUseMic(bool /*on*/) {}

  void StartRecording() {}
  void StopCapturing() {}
  void Upload() {}
  void UploadPVP(int /*dungeonNo*/) {}

 private:
  friend class MarloxLib::Qs::Singleton<LobiRecManager>;
  LobiRecManager() = default;
};
