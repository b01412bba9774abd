/*
 * Fills the dialog with one cell for each find in the player's `exbag`, drawn as the stack item
 * and the amount that its master data names.
 */
#include "dungeonscene/bag/lists/ExItemListManager.h"

#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "services/widgets/Parts.h"

void ExItemListManager::Fill() {
  const auto& finds = run::Player().exbag;
  for (int i = 0; i < std::ssize(finds); ++i) {
    // The index is also the place in the grid, so a find without master data leaves a gap.
    const auto kind = ExcelDataManager::Instance()->GetItemData(finds[i].itemId);
    if (kind)
      parts::ShowStack(AddCell(i, "SpriteExItemBase"), kind->StackItemId, kind->StackItemNum);
  }
}

void ExItemListManager::Register() {
  engine::Registry::Class<ExItemListManager, FindsList>("ExItemListManager");
}
