// What scripts may use of the engine.

#include "dungeon/Run.h"
#include "dungeon/save/LoadSaveManager.h"
#include "engine/object/Registry.h"

namespace RogueLib {

// Takes the saved run as flat values, packs them into the two records and leaves the restoring to
// StateLoadReset. There is no parameter for the start bit, because StateLoadReset sets it to 0 in
// any case.
void RogueEngine::StateLoadResetFromLua(int gameSeed, std::string stageDropVorns,
                                        std::string bgmAfterContinue, std::string playGuid,
                                        float playTime, int continueCount, int stageStepCount,
                                        int floorStepCount, bool isClear, int dungeonId,
                                        int stageId, int stageSeed, int randCounter,
                                        bool isTeleportReadyFlag) {
  // The constructor already runs Reset, which asks the scene for a playGuid; the value given by
  // the script replaces it below.
  SYSTEM::Data run;
  run.gameSeed = gameSeed;
  run.stageDropVorns = std::move(stageDropVorns);
  run.bgmAfterContinue = std::move(bgmAfterContinue);
  // May be empty: StateLoadReset then keeps the id that the engine already has.
  run.playGuid = std::move(playGuid);
  run.playTime = playTime;
  run.continueCount = continueCount;
  run.stageStepCount = stageStepCount;
  run.floorStepCount = floorStepCount;
  run.SetIsClear(isClear);
  // The braces fill MAP::STAGE::Data by position. The first four fields are all ints, so a changed
  // order there would still compile and load the wrong stage or seed.
  StateLoadReset(run, {dungeonId, stageId, stageSeed, randCounter, isTeleportReadyFlag});
}

namespace {

// Asks HasInstance first, so that a script reading Instance while no engine exists gets null
// instead of reaching run::Engine.
RogueEngine* LiveEngine() { return RogueEngine::HasInstance() ? &run::Engine() : nullptr; }

// Goes through LiveEngine and gives a null reference when there is no run. It takes no engine as
// argument, unlike the getters for the map, the player and the enemies, which are members.
engine::Ref<LoadSaveManager> SavesOfLiveRun() {
  const auto run = LiveEngine();
  return run ? run->loadsaveManager : nullptr;
}

}  // namespace

// Registers the base Battle before the class that names it as its base.
void RogueEngine::Register() {
  Battle::Register();
  // Scripts know StateLoadResetFromLua as StateLoadReset, so a call by that name brings flat
  // values, not the two records of the C++ method. Instance and GetInstance lead to the same
  // function. The names given as strings are what scripts rely on, and changing one breaks its
  // callers.
  engine::Registry::Class<RogueEngine, Battle>("RogueLib.RogueEngine")
      .ForScripts()
      .Property<&LiveEngine>("Instance")
      .Operation<&LiveEngine>("GetInstance")
      .Property<&RogueEngine::Floor>("mapManager")
      .Property<&SavesOfLiveRun>("loadsaveManager")
      .Property<&RogueEngine::Player>("playerManager")
      .Property<&RogueEngine::Enemies>("enemyManager")
      .Fields<&RogueEngine::MoveRestriction, &RogueEngine::IsPlayLuaEventFlag>()
      .Property<&RogueEngine::IsMainLoop>("IsMainLoop")
      .Operations<&RogueEngine::Reset, &RogueEngine::ResetGame, &RogueEngine::ResetDungeon,
                  &RogueEngine::CreateStage, &RogueEngine::StartStage,
                  &RogueEngine::GoalForStageClear, &RogueEngine::GoalForDungeonClear,
                  &RogueEngine::ContinueGame, &RogueEngine::UpdateFrame,
                  &RogueEngine::SendPhaseStart, &RogueEngine::SearchPlayerAutoDirection,
                  &RogueEngine::RemoveEventWait, &RogueEngine::ResetInputWait,
                  &RogueEngine::AddStepCount, &RogueEngine::GetFirstStageId,
                  &RogueEngine::GetNextDungeonId, &RogueEngine::GetStageCount,
                  &RogueEngine::IsFirstStage, &RogueEngine::StateCheck, &RogueEngine::StateLoad>()
      .Operation<&RogueEngine::StateLoadResetFromLua>("StateLoadReset")
      .Operations<&RogueEngine::StateSave, &RogueEngine::StateSaveWaitTimes,
                  &RogueEngine::StateDelete, &RogueEngine::StateSaveEnable,
                  &RogueEngine::StateSaveDisable, &RogueEngine::ItemSwing, &RogueEngine::ItemShot,
                  &RogueEngine::ItemPickUp, &RogueEngine::ItemUse, &RogueEngine::ItemDrop,
                  &RogueEngine::ItemThrow, &RogueEngine::FloorItemUse, &RogueEngine::FloorItemThrow,
                  &RogueEngine::FloorItemPickupAndPutDownBagItem,
                  &RogueEngine::ItemPlayerFolderItem, &RogueEngine::FloorItemPlayerFolderItem,
                  &RogueEngine::IsPlayerCommandReady, &RogueEngine::ItemAdd,
                  &RogueEngine::MoveItemForSilent, &RogueEngine::SetPlayerDirection,
                  &RogueEngine::PlayerDirection, &RogueEngine::PlayerAutoNearMove,
                  &RogueEngine::PlayerAutoFarMove, &RogueEngine::PlayerAutoMoveRelative,
                  &RogueEngine::PlayerAutoMove, &RogueEngine::PlayerAutoMoveCancel,
                  &RogueEngine::PlayerReadyAutoMove, &RogueEngine::PlayerAutoAttack,
                  &RogueEngine::SortInventory, &RogueEngine::GetInventory, &RogueEngine::DropItem,
                  &RogueEngine::DropItem2>();
}

}  // namespace RogueLib
