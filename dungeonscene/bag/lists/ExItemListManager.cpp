#include "dungeonscene/bag/lists/ExItemListManager.h"

#include "dungeon/player/PlayerClass.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "masterdata/formats/ExcelDataManager.h"

void ExItemListManager::Fill() {
  const auto& finds = Hud::Hero().exbag;
  for (int i = 0; i < std::ssize(finds); ++i) {
    const auto kind = ExcelDataManager::Instance()->GetItemData(finds[i].itemId);
    if (!kind) continue;
    engine::SceneObject& cell = AddCell(i);
    Hud::ShowStackItem(*cell.Get<engine::Sprite>(), kind->StackItemId);
    Hud::Part<engine::Label>(cell, "Label(ItemNum)")
        .SetText("x" + std::to_string(kind->StackItemNum));
  }
}

void ExItemListManager::Register() {
  engine::Registry::Class<ExItemListManager, FindsList>("ExItemListManager");
}
