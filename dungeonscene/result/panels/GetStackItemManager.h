#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

// Adds up the stack item that a dungeon is played for: given, found, and owned before and after.
class GetStackItemManager : public engine::Component {
 public:
  engine::Ref<engine::Sprite> spriteStackItemRewardNum, spriteStackItemDropNum,
      spriteStackItemTotalBeforeNum, spriteStackItemTotalAfterNum;
  engine::Ref<engine::Label> labelStackItemRewardNum, labelStackItemDropNum,
      labelStackItemTotalBeforeNum, labelStackItemTotalAfterNum;
  engine::Ref<engine::Label> labelName;

  void SetStackItem(int stack_item_id, int reward, int itemdrop, int before, int after);

  static void Register();
};
