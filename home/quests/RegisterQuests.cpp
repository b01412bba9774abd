/*
 * Registers the quest list, its rows and the detail frame, each through its own Register.
 */
#include "home/quests/RegisterQuests.h"

#include "home/quests/QuestDetailManager.h"
#include "home/quests/QuestItemManager.h"
#include "home/quests/QuestManager.h"

void RegisterQuests() {
  QuestManager::Register();
  QuestItemManager::Register();
  QuestDetailManager::Register();
}
