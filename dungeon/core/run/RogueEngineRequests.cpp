// What the engine passes on to the map and to the two sides as it is.

#include "dungeon/core/run/RogueEngine.h"
#include "dungeon/enemy/EnemyManager.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"

namespace RogueLib {

// Hands out the live enemyManager by reference, so what the caller changes through it acts on the
// enemies of this run at once.
EnemyRoster& RogueEngine::Roster() { return *enemyManager; }

CharacterData& RogueEngine::PlayerRole() { return playerManager->playerClass; }

void RogueEngine::GoalForStageClear() { playerManager->playerClass.GoalForStageClear(); }

void RogueEngine::GoalForDungeonClear() { playerManager->playerClass.GoalForDungeonClear(); }

// Passes back the direction found. The turn step FacePlayer makes the same call with true, but
// drops the result.
DIRECTION RogueEngine::SearchPlayerAutoDirection(bool turn) {
  return playerManager->searchDirection(turn);
}

// Clears a flag and does not touch the phase here.
void RogueEngine::RemoveEventWait() { playerManager->isEventWaltFlag = false; }

// Raises a flag that stays with playerManager; no input is reset during this call.
void RogueEngine::ResetInputWait() { playerManager->isResetInputWaitFlag = true; }

// Asks a static function of MapManager, so the answer rests on the dungeonId given, not on the
// floor being played.
int RogueEngine::GetFirstStageId(int dungeonId) const {
  return MapManager::GetFirstStageId(dungeonId);
}

int RogueEngine::GetNextDungeonId(int dungeonId) const {
  return MapManager::GetNextDungeonId(dungeonId);
}

int RogueEngine::GetStageCount(int dungeonId) const { return MapManager::GetStageCount(dungeonId); }

// Returns nothing, like the item requests below, so a caller does not learn here what became of
// the item number.
void RogueEngine::ItemSwing(int itemNo) { playerManager->setItemSwing(itemNo); }

void RogueEngine::ItemShot(int itemNo) { playerManager->setItemShot(itemNo); }

void RogueEngine::ItemPickUp() { playerManager->setItemPickUp(); }

void RogueEngine::ItemUse(int itemNo) { playerManager->setItemUse(itemNo); }

void RogueEngine::ItemDrop(int itemNo) { playerManager->setItemDrop(itemNo); }

void RogueEngine::ItemThrow(int itemNo) { playerManager->setItemThrow(itemNo); }

void RogueEngine::FloorItemUse() { playerManager->setFloorItemUse(); }

void RogueEngine::FloorItemThrow() { playerManager->setFloorItemThrow(); }

void RogueEngine::FloorItemPickupAndPutDownBagItem(int itemNo) {
  playerManager->setFloorItemPickupAndPutDownBagItem(itemNo);
}

// Both arguments are plain ints: the target item comes first, the folder second. Swapping them
// would still compile.
void RogueEngine::ItemPlayerFolderItem(int targetItemNo, int folderItemNo) {
  playerManager->setPlayerFolderItem(targetItemNo, folderItemNo);
}

void RogueEngine::FloorItemPlayerFolderItem(int folderItemNo) {
  playerManager->setFloorItemPlayerFolderItem(folderItemNo);
}

void RogueEngine::ItemAdd(std::string_view itemCode) { playerManager->setItemAdd(itemCode); }

void RogueEngine::MoveItemForSilent(int targetItemNo, int folderItemNo) {
  playerManager->setPlayerFolderItemForSilent(targetItemNo, folderItemNo);
}

// Writes the direction straight into the player's data, without the search that
// SearchPlayerAutoDirection goes through, and queues no command here.
void RogueEngine::SetPlayerDirection(DIRECTION direction) {
  playerManager->playerClass.direction = direction;
}

}  // namespace RogueLib
