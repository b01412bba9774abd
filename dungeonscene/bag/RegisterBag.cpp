/*
 * Makes the component classes of the bag known to the engine by calling the Register method of
 * each: first the menu and its helpers, then the item box, then the lists.
 */
#include "dungeonscene/bag/RegisterBag.h"

#include "dungeonscene/bag/ButtonItemMenuClose.h"
#include "dungeonscene/bag/ItemDialogManager.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/bag/ItemPosTracer.h"
#include "dungeonscene/bag/ItemSpriteManager.h"
#include "dungeonscene/bag/box/ItemBoxItemManager.h"
#include "dungeonscene/bag/box/ItemBoxManager.h"
#include "dungeonscene/bag/lists/ExItemListManager.h"
#include "dungeonscene/bag/lists/FindsList.h"
#include "dungeonscene/bag/lists/ItemButton.h"
#include "dungeonscene/bag/lists/ItemListManager.h"
#include "dungeonscene/bag/lists/VaseItemListManager.h"
#include "dungeonscene/bag/lists/VornListManager.h"
#include "dungeonscene/bag/lists/WarehouseButton.h"
#include "dungeonscene/bag/lists/WarehouseButtonManager.h"

void RegisterBag() {
  // What a class exposes is stated in its own Register, so a new component of the bag needs only
  // its header above and a call here.
  ButtonItemMenuClose::Register();
  ItemDialogManager::Register();
  // This includes the party page, which is part of the same class.
  ItemMenuManager::Register();
  ItemPosTracer::Register();
  ItemSpriteManager::Register();

  ItemBoxItemManager::Register();
  ItemBoxManager::Register();

  FindsList::Register();
  ExItemListManager::Register();
  ItemButton::Register();
  ItemListManager::Register();
  VaseItemListManager::Register();
  VornListManager::Register();
  WarehouseButton::Register();
  WarehouseButtonManager::Register();
}
