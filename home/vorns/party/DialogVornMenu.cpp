/*
 * Hands each choice in the menu on to the party pages, which do the work. The menu keeps no state
 * about the slot; Tell finds the pages through the belt dialog.
 */
#include "home/vorns/party/DialogVornMenu.h"

#include "engine/object/Registry.h"
#include "home/vorns/party/MonsterSwordManager.h"
#include "home/vorns/party/PanelBeltDialog.h"

// The pages are asked for anew at each tap, and without them the tap does nothing.
void DialogVornMenu::Tell(void (MonsterSwordManager::*operation)()) const {
  if (MonsterSwordManager* pages = panelBeltDialog->GetMonsterSwordManager()) (pages->*operation)();
}

void DialogVornMenu::OnClose() { Tell(&MonsterSwordManager::CloseSubMenu); }
void DialogVornMenu::OnChange() { Tell(&MonsterSwordManager::ChangeVorn); }
void DialogVornMenu::OnUnEquip() { Tell(&MonsterSwordManager::UnequipVorn); }
void DialogVornMenu::OnInfo() { Tell(&MonsterSwordManager::OpenDetail); }

void DialogVornMenu::Register() {
  using C = DialogVornMenu;
  engine::Registry::Class<C, engine::Component>("DialogVornMenu")
      .Fields<&C::panelBeltDialog>()
      .Operations<&C::OnClose, &C::OnChange, &C::OnUnEquip, &C::OnInfo>();
}
