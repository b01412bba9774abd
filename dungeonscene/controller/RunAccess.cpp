/*
 * Answers the controller's questions about the current run. Enemies and floor items are looked up
 * by number in the state of the run, rows of master data by id in the data managers. FloorItemRow
 * joins the two, going through the item on the floor to its row.
 */
#include "dungeonscene/controller/RunAccess.h"

#include "dungeon/core/items/FloorItem.h"
#include "dungeonscene/controller/GameManager.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "services/widgets/Parts.h"

namespace run {

std::vector<RogueLib::EnemyClass*> ActingEnemies() {
  std::vector<RogueLib::EnemyClass*> enemies;
  for (const int enemyNo : Roster().actionList) {
    // A number in the action list with no enemy behind it is skipped, so the result holds no null
    // pointers.
    if (RogueLib::EnemyClass* enemy = Enemy(enemyNo)) enemies.push_back(enemy);
  }
  return enemies;
}

const Master::DungeonData& Dungeon(int dungeonId) {
  return *engine::Ref(StageDataManager::Instance())->GetDungeonData(dungeonId);
}

std::string DungeonName(int dungeonId) {
  const Master::DungeonData& dungeon = Dungeon(dungeonId);
  return dungeon.area.expired() ? "" : pqMasterDataPatch::DungeonName(dungeon);
}

// Id 0 means no item and gives null without asking the data manager.
std::shared_ptr<Master::Item> ItemRow(int excelId) {
  return excelId != 0 ? engine::Ref(ExcelDataManager::Instance())->GetItemData(excelId) : nullptr;
}

std::shared_ptr<Master::Item> FloorItemRow(int itemNo) {
  const auto found = Map().itemDict.find(itemNo);
  // An entry may also hold a null item, which counts as absent.
  return found == Map().itemDict.end() || !found->second ? nullptr : found->second->ExcelData();
}

bool IsOfKind(const Master::Item* row, std::string_view kind) {
  return row && row->FittingType.find(kind) != std::string::npos;
}

bool MayAct(GameManager& gm) {
  return gm.IsRunMainLoopFlag && !gm.isDemo && !gm.isFloorStartWait && !gm.IsGameOver() &&
         !gm.dialogActiveCheck() && !parts::IsOpen(gm.messageLogWindow);
}

void DiscardSave() {
  Engine().StateSaveDisable();
  Engine().StateDelete();
}

}  // namespace run
