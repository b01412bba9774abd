#pragma once

#include <cstdint>
#include <string>

namespace RogueLib::SYSTEM {

struct CONST {
  static constexpr int MAX_COUNT = 65535;
  static constexpr int MAX_ITEM = 255;
  static constexpr int MAX_EVENT_VARIABLE = 19;
  static constexpr int MAX_STEPCOUNT = 65535;
  static constexpr float MAX_PLAYTIME = 359999.0f;  // 99:59:59
};

// What a run keeps from floor to floor.
class Data {
 public:
  std::string stageDropVorns;    // JSON: the vorns that may drop in this run
  std::string bgmAfterContinue;  // music in place of the stage's own; empty for none
  int gameSeed = 0;
  int continueCount = 0;
  int stageStepCount = 0;  // over the whole run
  int floorStepCount = 0;
  float playTime = 0;    // seconds
  std::string playGuid;  // the id that the game server gave the run
  uint8_t isStartBit = 0;
  uint8_t isClearBit = 0;

  Data() { Reset(); }
  void Reset();

  bool isStart() const { return isStartBit != 0; }
  void SetIsStart(bool value) { isStartBit = value; }
  bool isClear() const { return isClearBit != 0; }
  void SetIsClear(bool value) { isClearBit = value; }

  void ResetFloorStepCount() { floorStepCount = 0; }
  void ContinueCountUp();
  void StepCountUp();
  void AddPlayTime(float seconds);
};

}  // namespace RogueLib::SYSTEM
