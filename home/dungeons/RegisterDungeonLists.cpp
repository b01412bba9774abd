/*
 * Calls the registration of each dungeon list class in turn, with DungeonList ahead of the
 * managers for buttons and events. The small components from ListCompanions.h share one call,
 * RegisterListCompanions, at the end.
 */
#include "home/dungeons/RegisterDungeonLists.h"

#include "home/dungeons/DialogChallengeManager.h"
#include "home/dungeons/DungeonButton.h"
#include "home/dungeons/DungeonButtonEventManager.h"
#include "home/dungeons/DungeonButtonManager.h"
#include "home/dungeons/DungeonList.h"
#include "home/dungeons/DungeonNoButtonManager.h"
#include "home/dungeons/ListCompanions.h"

void RegisterDungeonLists() {
  DungeonButton::Register();
  DungeonList::Register();
  DungeonButtonManager::Register();
  DungeonNoButtonManager::Register();
  DungeonButtonEventManager::Register();
  DialogChallengeManager::Register();
  RegisterListCompanions();
}
