/*
 * Opens and closes the strip from which a vorn is picked for one of the slots. Before the panel
 * appears, the list is set, its cells are made usable and the vorns of the other slots are passed
 * on as selected.
 */
#include "home/vorns/sale/MonsterSellManager.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "home/vorns/box/MonsterManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void MonsterSellManager::OpenFeedsSelectPanelMulti() {
  feedsMonsterManager->SetMonsterList();
  for (const view::Button& cell : feedsMonsterManager->buttonIcon) parts::SetUsable(cell, true);
  int slot = 0;
  for (const int64_t id : targetFeedsMonsters) {
    // The slot being filled is left out, so its present vorn is not marked as taken. With
    // targetFeedsNo 2, slots 0, 1, 3 and 4 are passed on; with -1 none is left out.
    if (slot++ != targetFeedsNo) feedsMonsterManager->SetSelectedMonster(id);
  }
  SoundManager::PlaySE("button_on");
  parts::Show(feedsSelectPanel, true);
}

void MonsterSellManager::CloseFeedsSelectPanel() {
  SoundManager::PlaySE("button_on");
  parts::Show(feedsSelectPanel, false);
}

void MonsterSellManager::Register() {
  using C = MonsterSellManager;
  engine::Registry::Class<C, engine::Component>("MonsterSellManager")
      .Fields<&C::feedsSelectPanel, &C::feedsMonsterManager, &C::targetFeedsMonsters,
              &C::targetFeedsNo>()
      .Operations<&C::OpenFeedsSelectPanelMulti, &C::CloseFeedsSelectPanel>();
}
