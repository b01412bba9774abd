/*
 * Leads from home into a dungeon without input, by clicking the last area, then the last dungeon,
 * and departing. Each step is followed by a fixed wait so that the next list can fill, while
 * OnFrame keeps closing tips that would stand in the way.
 */
#include "devtools/pilot/AutoPilotHomeManager.h"

#include "engine/object/Registry.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "home/controller/HomeManager.h"
#include "home/dungeons/DungeonButton.h"
#include "home/dungeons/DungeonButtonManager.h"
#include "home/dungeons/DungeonNoButtonManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/fairy/tips/TipsDialog.h"
#include "scripting/fairy/tips/TipsDialogManager.h"

bool AutoPilotHomeManager::IsSwitchedOn() {
  return Configure::GetBool("Dev") && engine::Preferences::GetInt("dev_autoplay_mode") == 2;
}

engine::Routine AutoPilotHomeManager::OnStartRoutine() {
  const engine::Ref<HomeManager> home = HomeManager::Instance();
  if (!home || !IsSwitchedOn()) co_return;
  co_await engine::Seconds(3);
  if (TipsDialogManager* tips = TipsDialogManager::Instance()) tips->CloseDialog();
  home->OpenAreaSelect();
  co_await engine::Seconds(1.5f);
  // Areas come before dungeons because the first click leads to the second list. A missing list or
  // button ends the routine without departing.
  const engine::Ref<DungeonList> lists[] = {areaSelect.Get(), dungeonSelect.Get()};
  for (const auto& list : lists) {
    DungeonButton* last = list ? list->GetButton(-1) : nullptr;
    if (!last) co_return;
    last->ClickButton();
    co_await engine::Seconds(1.5f);
  }
  // Reached about 7.5 s after the start: 3 + 1.5 + 1.5 + 1.5.
  home->GotoGame();
}

void AutoPilotHomeManager::OnFrame() {
  engine::SceneObject* tips = uiCamera ? uiCamera->Find("TipsDialog(Clone)") : nullptr;
  if (tips && tips->Get<TipsDialog>()) tips->Get<TipsDialog>()->Close();
}

void AutoPilotHomeManager::Register() {
  engine::Registry::Class<AutoPilotHomeManager, engine::Component>("AutoPilotHomeManager")
      .Fields<&AutoPilotHomeManager::areaSelect, &AutoPilotHomeManager::dungeonSelect,
              &AutoPilotHomeManager::dialogFairy, &AutoPilotHomeManager::uiCamera>();
}
