// The stage, the parties and the order of their turns.

#include <algorithm>

#include "dungeon/core/commands/CommandData.h"
#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/generation/spawn/PlayerCamera.h"
#include "dungeon/map/MapManager.h"
#include "foundation/Configure.h"
#include "partybattle/battle/PVPEngine.h"

namespace RogueLib {

using RoguePVP::Rule;

// Runs in the constructor, in ResetGame and again in CreateStage. It replaces the objects that a
// running step is working with, hence the refusal.
void PVPEngine::Reset() {
  if (isUpdating_) throw engine::Error("A party battle cannot be set up from inside its own step");
  phase = PHASE::NONE;
  stageData_.Reset();
  stepCount_ = 0;
  CommandQueueManager::Instance().ClearCommandQueue();
  DropStepsAfterUpdate();
  // In order of need: partys refers to characters, and rule to both. Pointers to members or
  // parties of the pass before are dead from here on.
  characters = std::make_unique<RoguePVP::Characters>(*enemyManager);
  partys = std::make_unique<RoguePVP::Partys>(*characters);
  rule = std::make_unique<Rule>(*partys, *characters);
  playerManager->Reset();
  ClearOverKill();
}

// Goes further than Reset, which leaves the floor and the enemies alone.
void PVPEngine::ResetGame() {
  Reset();
  Floor().Reset();
  enemyManager->Reset();
  COMMAND::DATA(COMMAND::ACTION::RESET).Queue();
}

bool PVPEngine::CreateStage(STRUCT::STAGE stage) {
  // Drops any rule, party or member given so far, so those calls must follow this one.
  Reset();
  stageData_ = {stage.dungeonId, stage.stageId, stage.seed, stage.randCounter};
  Configure::Log("Dev", "DungeonId:" + std::to_string(stage.dungeonId) + " StageId:" +
                            std::to_string(stage.stageId) + " Seed:" + std::to_string(stage.seed) +
                            " randomCounter:" + std::to_string(stage.randCounter));
  if (!LoadStageRow(stage.stageId, "CreateStage")) return false;
  // Seeded before the floor is built, so that the same seed and counter give the same floor.
  RogueDataManager::InitializeRandom(stage.seed, stage.randCounter);
  if (!Floor().CreateStage()) return false;

  MAP::Spawn::PlayerCamera::generate();
  CameraPosition = Floor().startPoint;
  Floor().UpdatePlayer();
  return true;
}

void PVPEngine::SetRule(Rule::BATTLETYPE battleType, Rule::TURNTYPE turnType, int maxTurn) {
  rule->Set(battleType, turnType, maxTurn);
}

// None when the party is refused, and the vorn is then not added. The member belongs to characters
// and lasts until the next Reset.
RoguePVP::Character* PVPEngine::SetCharacter(int partyNo, std::shared_ptr<MonsterVorn> vorn,
                                             bool isLeader) {
  return partys->Add1(partyNo) ? &characters->Add(std::move(vorn), partyNo, false, isLeader)
                               : nullptr;
}

bool PVPEngine::SetCoverCharacter(int partyNo, std::shared_ptr<MonsterVorn> vorn) {
  if (!partys->Add2(partyNo)) return false;
  // A cover never leads.
  characters->Add(std::move(vorn), partyNo, true, false);
  return true;
}

void PVPEngine::SetFormation(int partyNo, RoguePVP::FORMATION::TYPE type) {
  partys->SetFormation(partyNo, type);
}

bool PVPEngine::SetTakeField(const std::vector<int>& partyNos) {
  // Stops at the first party that cannot be taken, leaving those after it untouched. An empty list
  // counts as success.
  return std::ranges::all_of(
      partyNos, [this](int partyNo) { return partys->SetParty(partys->Get1(partyNo)); });
}

void PVPEngine::StartRule() {
  rule->GameStart();
  rule->FixOrder();
  rule->UpdateFirstMoveForSequential();
}

void PVPEngine::StartStage() {
  // Makes PassTurnOn open the current turn instead of changing to the next. The phase is what lets
  // UpdateFrame begin.
  IsFirstTurn = true;
  phase = PHASE::TURN_START;
}

}  // namespace RogueLib
