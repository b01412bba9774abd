#include "dungeonscene/result/panels/GetStackItemManager.h"

#include "dungeonscene/hud/Parts.h"
#include "engine/object/Registry.h"

void GetStackItemManager::SetStackItem(int stack_item_id, int reward, int itemdrop, int before,
                                       int after) {
  const auto show = [&](engine::Sprite& sprite, engine::Label& label, int count) {
    Hud::ShowStackItem(sprite, stack_item_id);
    label.SetText(std::to_string(count));
  };
  show(*spriteStackItemRewardNum, *labelStackItemRewardNum, reward);
  show(*spriteStackItemDropNum, *labelStackItemDropNum, itemdrop);
  show(*spriteStackItemTotalBeforeNum, *labelStackItemTotalBeforeNum, before);
  show(*spriteStackItemTotalAfterNum, *labelStackItemTotalAfterNum, after);
}

void GetStackItemManager::Register() {
  using C = GetStackItemManager;
  engine::Registry::Class<C, engine::Component>("GetStackItemManager")
      .Field("spriteStackItemRewardNum", &C::spriteStackItemRewardNum)
      .Field("spriteStackItemDropNum", &C::spriteStackItemDropNum)
      .Field("spriteStackItemTotalBeforeNum", &C::spriteStackItemTotalBeforeNum)
      .Field("spriteStackItemTotalAfterNum", &C::spriteStackItemTotalAfterNum)
      .Field("labelStackItemRewardNum", &C::labelStackItemRewardNum)
      .Field("labelStackItemDropNum", &C::labelStackItemDropNum)
      .Field("labelStackItemTotalBeforeNum", &C::labelStackItemTotalBeforeNum)
      .Field("labelStackItemTotalAfterNum", &C::labelStackItemTotalAfterNum);
}
