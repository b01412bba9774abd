/*
 * Shows one stack item's picture beside four amounts, then its name. The amounts are set as the
 * caller gives them; none is worked out from the others.
 */
#include "dungeonscene/result/panels/GetStackItemManager.h"

#include "engine/object/Registry.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "services/widgets/Parts.h"

void GetStackItemManager::SetStackItem(int stack_item_id, int reward, int itemdrop, int before,
                                       int after) {
  // Pairs one sprite with one label, which the calls below dereference without a test, so all
  // eight must be set beforehand.
  const auto show = [&](engine::Sprite& sprite, engine::Label& label, int count) {
    parts::ShowStackItem(sprite, stack_item_id);
    label.SetText(std::to_string(count));
  };
  show(*spriteStackItemRewardNum, *labelStackItemRewardNum, reward);
  show(*spriteStackItemDropNum, *labelStackItemDropNum, itemdrop);
  show(*spriteStackItemTotalBeforeNum, *labelStackItemTotalBeforeNum, before);
  show(*spriteStackItemTotalAfterNum, *labelStackItemTotalAfterNum, after);
  // The name is optional: without a row for the id, or without a label, the text stays as it was
  // and the amounts still show.
  if (const auto row = Master::StackItemTemplate::Dict.Find(stack_item_id); row && labelName)
    labelName->SetText(pqMasterDataPatch::pqNameOrBase(*row));
}

void GetStackItemManager::Register() {
  using C = GetStackItemManager;
  engine::Registry::Class<C, engine::Component>("GetStackItemManager")
      .Fields<&C::spriteStackItemRewardNum, &C::spriteStackItemDropNum,
              &C::spriteStackItemTotalBeforeNum, &C::spriteStackItemTotalAfterNum,
              &C::labelStackItemRewardNum, &C::labelStackItemDropNum,
              &C::labelStackItemTotalBeforeNum, &C::labelStackItemTotalAfterNum, &C::labelName>();
}
