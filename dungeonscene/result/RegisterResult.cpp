/*
 * Registers the classes of the result scene in a single call: first the two managers, then the
 * four that belong to its panels. A further class is included by adding its call here.
 */
#include "dungeonscene/result/RegisterResult.h"

#include "dungeonscene/result/ResultManager.h"
#include "dungeonscene/result/VornGetResultManager.h"
#include "dungeonscene/result/panels/GetStackItemManager.h"
#include "dungeonscene/result/panels/LevelUpDialog.h"
#include "dungeonscene/result/panels/MissionClearManager.h"
#include "dungeonscene/result/panels/ResultExItemListManager.h"

void RegisterResult() {
  ResultManager::Register();
  VornGetResultManager::Register();

  GetStackItemManager::Register();
  LevelUpDialog::Register();
  MissionClearManager::Register();
  ResultExItemListManager::Register();
}
