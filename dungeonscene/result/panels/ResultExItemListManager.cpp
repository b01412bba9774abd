#include "dungeonscene/result/panels/ResultExItemListManager.h"

#include "dungeonscene/hud/Parts.h"
#include "engine/object/Registry.h"

void ResultExItemListManager::AddItemList(int item_id, int item_num, int count) {
  if (!baseObject) baseObject = Owner().Find("SpriteExItemBase");
  Hud::ShowStack(
      Hud::Place(*baseObject, *baseObject->Parent(), Hud::GridPlace(count, 5, {120, 150})), item_id,
      item_num);
}

void ResultExItemListManager::Register() {
  using C = ResultExItemListManager;
  engine::Registry::Class<C, engine::Component>("ResultExItemListManager").Fields<&C::baseObject>();
}
