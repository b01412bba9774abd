#pragma once

namespace RogueLib::MAP::STAGE {

// The stage that is being played. Its floor is built again from seed and randomCounter.
struct Data {
  int dungeonId = 0;
  int stageId = 0;
  int seed = 0;
  int randomCounter = 0;
  bool isTeleportReadyFlag = true;

  void Reset() { *this = {}; }
};

}  // namespace RogueLib::MAP::STAGE

namespace RogueLib::STRUCT {

// What it takes to build a stage.
struct STAGE {
  int dungeonId = 0;
  int stageId = 0;
  int seed = 0;
  int randCounter = 0;
};

}  // namespace RogueLib::STRUCT
