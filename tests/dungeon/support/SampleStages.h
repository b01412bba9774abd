#pragma once

#include <vector>

#include "masterdata/formats/StageDataManager.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {

// The floors of the content's dungeons; the fields of party battles have no goals.
inline std::vector<int> SampleStageIds() {
  std::vector<int> ids;
  StageDataManager& stages = *StageDataManager::Instance();
  for (const auto& [dungeonId, dungeon] : stages.dungeonDataDict) {
    for (int id = dungeon->StartStageId; const auto stage = stages.FindStageData(id); ++id) {
      if (stage->GoalSetId != 0) ids.push_back(id);
    }
  }
  return ids;
}

// The floor as it comes from its makers, before anybody has had a turn.
inline bool BuildStage(TestRun& run, int stageId, int seed) {
  run.engine.ResetGame();
  return run.engine.StageLoad(stageId) &&
         run.engine.CreateStage({run.engine.Stage().dungeonId, stageId, seed, 0});
}

}  // namespace RogueLib
