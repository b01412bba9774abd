// What scripts may use of the engine.

#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/enemy/EnemyManager.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"
#include "dungeon/save/LoadSaveManager.h"
#include "engine/object/Registry.h"

namespace RogueLib {

void RogueEngine::StateLoadResetFromLua(int gameSeed, std::string stageDropVorns,
                                        std::string bgmAfterContinue, std::string playGuid,
                                        float playTime, int continueCount, int stageStepCount,
                                        int floorStepCount, bool isClear, int dungeonId,
                                        int stageId, int stageSeed, int randCounter,
                                        bool isTeleportReadyFlag) {
  SYSTEM::Data run;
  run.gameSeed = gameSeed;
  run.stageDropVorns = std::move(stageDropVorns);
  run.bgmAfterContinue = std::move(bgmAfterContinue);
  run.playGuid = std::move(playGuid);
  run.playTime = playTime;
  run.continueCount = continueCount;
  run.stageStepCount = stageStepCount;
  run.floorStepCount = floorStepCount;
  run.SetIsClear(isClear);
  StateLoadReset(run, {dungeonId, stageId, stageSeed, randCounter, isTeleportReadyFlag});
}

namespace {

RogueEngine* LiveEngine() {
  return RogueEngine::HasInstance() ? &RogueEngine::Instance() : nullptr;
}

engine::Ref<LoadSaveManager> SavesOfLiveRun() {
  const auto run = LiveEngine();
  return run ? run->loadsaveManager : nullptr;
}

}  // namespace

void RogueEngine::Register() {
  Battle::Register();
  engine::Registry::Class<RogueEngine, Battle>("RogueLib.RogueEngine")
      .ForScripts()
      .Property<&LiveEngine>("Instance")
      .Operation<&LiveEngine>("GetInstance")
      .Property<&RogueEngine::Floor>("mapManager")
      .Property<&SavesOfLiveRun>("loadsaveManager")
      .Property<&RogueEngine::Player>("playerManager")
      .Property<&RogueEngine::Enemies>("enemyManager")
      .Field("MoveRestriction", &RogueEngine::MoveRestriction)
      .Field("IsPlayLuaEventFlag", &RogueEngine::IsPlayLuaEventFlag)
      .Property<&RogueEngine::IsMainLoop>("IsMainLoop")
      .Operation<&RogueEngine::Reset>("Reset")
      .Operation<&RogueEngine::ResetGame>("ResetGame")
      .Operation<&RogueEngine::ResetDungeon>("ResetDungeon")
      .Operation<&RogueEngine::CreateStage>("CreateStage")
      .Operation<&RogueEngine::StartStage>("StartStage")
      .Operation<&RogueEngine::GoalForStageClear>("GoalForStageClear")
      .Operation<&RogueEngine::GoalForDungeonClear>("GoalForDungeonClear")
      .Operation<&RogueEngine::ContinueGame>("ContinueGame")
      .Operation<&RogueEngine::UpdateFrame>("UpdateFrame")
      .Operation<&RogueEngine::SendPhaseStart>("SendPhaseStart")
      .Operation<&RogueEngine::SearchPlayerAutoDirection>("SearchPlayerAutoDirection")
      .Operation<&RogueEngine::RemoveEventWait>("RemoveEventWait")
      .Operation<&RogueEngine::ResetInputWait>("ResetInputWait")
      .Operation<&RogueEngine::AddStepCount>("AddStepCount")
      .Operation<&RogueEngine::GetFirstStageId>("GetFirstStageId")
      .Operation<&RogueEngine::GetNextDungeonId>("GetNextDungeonId")
      .Operation<&RogueEngine::GetStageCount>("GetStageCount")
      .Operation<&RogueEngine::IsFirstStage>("IsFirstStage")
      .Operation<&RogueEngine::StateCheck>("StateCheck")
      .Operation<&RogueEngine::StateLoad>("StateLoad")
      .Operation<&RogueEngine::StateLoadResetFromLua>("StateLoadReset")
      .Operation<&RogueEngine::StateSave>("StateSave")
      .Operation<&RogueEngine::StateSaveWaitTimes>("StateSaveWaitTimes")
      .Operation<&RogueEngine::StateDelete>("StateDelete")
      .Operation<&RogueEngine::StateSaveEnable>("StateSaveEnable")
      .Operation<&RogueEngine::StateSaveDisable>("StateSaveDisable")
      .Operation<&RogueEngine::ItemSwing>("ItemSwing")
      .Operation<&RogueEngine::ItemShot>("ItemShot")
      .Operation<&RogueEngine::ItemPickUp>("ItemPickUp")
      .Operation<&RogueEngine::ItemUse>("ItemUse")
      .Operation<&RogueEngine::ItemDrop>("ItemDrop")
      .Operation<&RogueEngine::ItemThrow>("ItemThrow")
      .Operation<&RogueEngine::FloorItemUse>("FloorItemUse")
      .Operation<&RogueEngine::FloorItemThrow>("FloorItemThrow")
      .Operation<&RogueEngine::FloorItemPickupAndPutDownBagItem>("FloorItemPickupAndPutDownBagItem")
      .Operation<&RogueEngine::ItemPlayerFolderItem>("ItemPlayerFolderItem")
      .Operation<&RogueEngine::FloorItemPlayerFolderItem>("FloorItemPlayerFolderItem")
      .Operation<&RogueEngine::IsPlayerCommandReady>("IsPlayerCommandReady")
      .Operation<&RogueEngine::ItemAdd>("ItemAdd")
      .Operation<&RogueEngine::MoveItemForSilent>("MoveItemForSilent")
      .Operation<&RogueEngine::SetPlayerDirection>("SetPlayerDirection")
      .Operation<&RogueEngine::PlayerDirection>("PlayerDirection")
      .Operation<&RogueEngine::PlayerAutoNearMove>("PlayerAutoNearMove")
      .Operation<&RogueEngine::PlayerAutoFarMove>("PlayerAutoFarMove")
      .Operation<&RogueEngine::PlayerAutoMoveRelative>("PlayerAutoMoveRelative")
      .Operation<&RogueEngine::PlayerAutoMove>("PlayerAutoMove")
      .Operation<&RogueEngine::PlayerAutoMoveCancel>("PlayerAutoMoveCancel")
      .Operation<&RogueEngine::PlayerReadyAutoMove>("PlayerReadyAutoMove")
      .Operation<&RogueEngine::PlayerAutoAttack>("PlayerAutoAttack")
      .Operation<&RogueEngine::SortInventory>("SortInventory")
      .Operation<&RogueEngine::GetInventory>("GetInventory")
      .Operation<&RogueEngine::DropItem>("DropItem")
      .Operation<&RogueEngine::DropItem2>("DropItem2");
}

}  // namespace RogueLib
