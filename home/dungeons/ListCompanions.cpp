/*
 * Keeps the small companions of the dungeon lists up to date: a notice of a running item bonus, a
 * label for the next dungeon, the remembered scroll position and a list of debug dungeons. The
 * notice and the scroll position are looked after frame by frame, the label when it is enabled,
 * and the debug list when it is called for. They share no state with one another and read the
 * user, the progress and the master data afresh.
 */
#include "home/dungeons/ListCompanions.h"

#include <algorithm>

#include "account/Progress.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/system/Preferences.h"
#include "engine/ui/ScrollView.h"
#include "foundation/text/Text.h"
#include "home/dungeons/DungeonButton.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"

void ItemBonusNotice::OnFrame() {
  const UserData& user = UserData::Instance();
  // Tested in each frame, so the notice goes away by itself when the server's time reaches the
  // end.
  const bool isOn = user.RateUpDisabledAt > user.ServerNow() &&
                    std::ranges::count(user.RateUpTypes, rateUpType) > 0;
  objItemBonus->SetActive(isOn);
  if (!isOn) return;
  labelItemBonus->SetText(user.RateUpDesc);
  labelRest->SetText(TavrolinUtil::RestTimeString(user.RateUpDisabledAt));
}

// With neither a next dungeon nor a finished story the text stays empty, which also clears an
// older one.
void NextDungeonLabel::OnEnable() {
  std::string text;
  if (const Master::DungeonData* dungeon = Progress::NextDungeon()) {
    text = StringManager::T("System:HOME_NEXT_DUNGEON", {pqMasterDataPatch::DungeonName(*dungeon)});
  } else if (Progress::IsStoryOver()) {
    text = StringManager::GetString("System:HOME_STORY_IS_TOLD");
  }
  Owner().Get<engine::Label>()->SetText(text);
}

// Late, when the list has its buttons.
void NormalDungeonScrollManager::OnLateFrame() {
  constexpr std::string_view kKey = "normal_dungeon_scroll_value";
  auto& view = *Owner().Get<engine::ScrollView>();
  const float stored = ToFloat(engine::Preferences::GetString(kKey)).value_or(0);
  // The first frame only places the list. Saving at once would overwrite the stored position with
  // that of the fresh list.
  if (!std::exchange(isPlaced_, true)) return view.SetDragAmount(0, stored);
  // A list pulled past its end can report 1.08, which is stored as 1. Moves of up to 0.001 are not
  // written.
  const float place = std::clamp(view.DragAmount().y, 0.f, 1.f);
  if (std::abs(place - stored) > 0.001f) engine::Preferences::SetString(kKey, FloatText(place));
}

void DungeonButtonDebugManager::SetDebugButtons() {
  // Counts on across the areas: two of them with 3 and 2 dungeons give Debug001 to Debug005.
  int count = 0;
  for (const auto& [areaId, area] : StageDataManager::Instance()->areaDataDict) {
    if (area->Kind != "DEBUG") continue;
    for (const auto& dungeon : area->dungeons) {
      DungeonButton& button = AddButton(count, Composed("Debug{0:D3}", count + 1));
      button.SetID(dungeon->Id);
      button.SetName(Composed("{0}\n{1}", dungeon->Id, pqMasterDataPatch::DungeonName(*dungeon)));
      button.SetProperty("NORMAL", false);
      button.SetDefault();
      ++count;
    }
  }
  Arrange(false);
}

void RegisterListCompanions() {
  using engine::Component;
  using engine::Registry;
  Registry::Class<ItemBonusNotice, Component>("ItemBonusNotice")
      .Fields<&ItemBonusNotice::rateUpType, &ItemBonusNotice::objItemBonus,
              &ItemBonusNotice::labelItemBonus, &ItemBonusNotice::labelRest>();
  Registry::Class<DungeonSelectManager, Component>("DungeonSelectManager");
  Registry::Class<NextDungeonLabel, Component>("NextDungeonLabel");
  Registry::Class<NormalDungeonScrollManager, Component>("NormalDungeonScrollManager");
  Registry::Class<PanelDungeonSelectManager, Component>("PanelDungeonSelectManager")
      .Fields<&PanelDungeonSelectManager::mainDungeon,
              &PanelDungeonSelectManager::tutorialDungeon>()
      .Operations<&PanelDungeonSelectManager::SetMain, &PanelDungeonSelectManager::SetTutorial>();
  Registry::Class<DungeonButtonDebugManager, DungeonList>("DungeonButtonDebugManager")
      .ForScripts()
      .Operations<&DungeonButtonDebugManager::SetDebugButtons>();
}
