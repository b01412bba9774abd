/*
 * Builds the stage of a party battle from a seed, with the run's player in the player role and the
 * battle's own generators for enemies and objects.
 */
#pragma once

#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/generation/spawn/Enemys.h"
#include "dungeon/generation/spawn/Objects.h"
#include "dungeon/generation/spawn/PlayerCamera.h"
#include "tests/dungeon/core/PartyDouble.h"

namespace RogueLib {

// The field of a party battle, before the parties come.
class Arena : public PartyDouble {
 public:
  explicit Arena(TestRun& run) : PartyDouble(run), player_(run.player) {}

  bool Build(int stageId, int seed) {
    // Seeding comes before loading, so equal seeds give equal stages. The camera follows last, and
    // only if loading and creation both succeeded.
    RogueDataManager::InitializeRandom(seed, 0);
    if (!Floor().LoadExcelStage(stageId) || !Floor().CreateStage()) return false;
    MAP::Spawn::PlayerCamera::generate();
    return true;
  }

  CharacterData& PlayerRole() override { return player_; }
  void GenerateFixedEnemy() override {
    MAP::Spawn::Enemys().GeneratePVP();
    MAP::Spawn::Objects::generatePVP();
  }

 private:
  CharacterData& player_;
};

}  // namespace RogueLib
