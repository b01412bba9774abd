/*
 * Adds cells modelled on one base cell to that cell's own parent, each showing an item and its
 * amount.
 */
#include "dungeonscene/result/panels/ResultExItemListManager.h"

#include "engine/object/Registry.h"
#include "services/widgets/Parts.h"

void ResultExItemListManager::AddItemList(int item_id, int item_num, int count) {
  // Searched by name only while unset; later calls reuse it.
  if (!baseObject) baseObject = Owner().Find("SpriteExItemBase");
  parts::ShowStack(
      parts::Place(*baseObject, *baseObject->Parent(), parts::GridPlace(count, 5, {120, 150})),
      item_id, item_num);
}

void ResultExItemListManager::Register() {
  using C = ResultExItemListManager;
  engine::Registry::Class<C, engine::Component>("ResultExItemListManager").Fields<&C::baseObject>();
}
