/*
 * Resets a run's data and raises its counters and play time, each up to a limit in CONST where it
 * then stays.
 */
#include "dungeon/core/run/SystemData.h"

#include <algorithm>

#include "dungeon/Run.h"

namespace RogueLib::SYSTEM {

void Data::Reset() {
  stageDropVorns.clear();
  bgmAfterContinue.clear();
  gameSeed = continueCount = stageStepCount = floorStepCount = 0;
  playTime = 0;
  // Asks the scene, so even constructing a Data calls run::Scene.
  playGuid = run::Scene().DungeonStartUuid();
  isStartBit = isClearBit = 0;
}

void Data::ContinueCountUp() {
  if (continueCount < CONST::MAX_COUNT) ++continueCount;
}

void Data::StepCountUp() {
  if (stageStepCount < CONST::MAX_STEPCOUNT) ++stageStepCount;
  if (floorStepCount < CONST::MAX_STEPCOUNT) ++floorStepCount;
}

void Data::AddPlayTime(float seconds) {
  playTime = std::min(playTime + seconds, CONST::MAX_PLAYTIME);
}

}  // namespace RogueLib::SYSTEM
