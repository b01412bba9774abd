/*
 * Makes the components of the vorn screens known to the engine's registry by calling the Register
 * of each class once. The calls stand in the order of the includes, folder by folder, so the two
 * lists can be compared line by line. A new component needs an entry in both, because an include
 * without its call still compiles and leaves the class unregistered.
 */
#include "home/vorns/RegisterVorns.h"

#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/box/MonsterSortButtonManager.h"
#include "home/vorns/box/VornListManager2.h"
#include "home/vorns/cells/EquipVornPlate.h"
#include "home/vorns/cells/MonsterButton.h"
#include "home/vorns/cells/MonsterButtonManager.h"
#include "home/vorns/cells/MonsterButtonSimple.h"
#include "home/vorns/cells/VornButton.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "home/vorns/menu/MonsterMenuBeltManager.h"
#include "home/vorns/menu/MonsterMenuBeltManagerVorn.h"
#include "home/vorns/menu/MonsterTopManager.h"
#include "home/vorns/menu/PanelMonster.h"
#include "home/vorns/merge/MergePlayManager.h"
#include "home/vorns/merge/MonsterMergeAnimeManager.h"
#include "home/vorns/merge/MonsterMergeFeedAnimation.h"
#include "home/vorns/merge/MonsterMergeManager.h"
#include "home/vorns/party/DialogVornMenu.h"
#include "home/vorns/party/MonsterEquipManager.h"
#include "home/vorns/party/MonsterEquipManagerVorn.h"
#include "home/vorns/party/MonsterSwordManager.h"
#include "home/vorns/party/PanelBeltDialog.h"
#include "home/vorns/sale/MonsterBoxExpandManager.h"
#include "home/vorns/sale/MonsterSellManager.h"
#include "home/vorns/sale/MonsterSellModeManager.h"

void RegisterVorns() {
  // Registers the enumeration of the box's modes along with the class.
  MonsterManager::Register();
  MonsterSortButtonManager::Register();
  VornListManager2::Register();
  // From here on the cells.
  EquipVornPlate::Register();
  MonsterButton::Register();
  MonsterButtonManager::Register();
  MonsterButtonSimple::Register();
  VornButton::Register();
  VornButtonManager::Register();
  // The detail window, and after it the menu.
  MonsterDetailManager::Register();
  MonsterMenuBeltManager::Register();
  MonsterMenuBeltManagerVorn::Register();
  MonsterTopManager::Register();
  PanelMonster::Register();
  // The merge screens, and after them the party sets.
  MergePlayManager::Register();
  MonsterMergeAnimeManager::Register();
  MonsterMergeFeedAnimation::Register();
  MonsterMergeManager::Register();
  DialogVornMenu::Register();
  MonsterEquipManager::Register();
  MonsterEquipManagerVorn::Register();
  MonsterSwordManager::Register();
  PanelBeltDialog::Register();
  // The sale, with the expansion of the box.
  MonsterBoxExpandManager::Register();
  MonsterSellManager::Register();
  MonsterSellModeManager::Register();
}
