/*
 * Builds one of three lists from the player's progress: areas, their stories or practice dungeons.
 * The slot is the number of the area or practice dungeon, and the loops run from the highest down,
 * because AddButton puts each button below the one before. Older entries are marked as cleared,
 * except in story mode, which shows no marks. PlayerPrefs remembers the newest entry that has
 * flashed.
 */
#include "home/dungeons/DungeonButtonManager.h"

#include "account/Progress.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/dungeons/DungeonButton.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

void DungeonButtonManager::SetAreaButtons() {
  HideButtons();
  const int newest = UserData::Instance().AreaNo;
  // With AreaNo 5 and a last open area of 3, the list runs from Area004 to Area001 and all are
  // cleared; nothing is new.
  for (int i = std::min(newest, Progress::LastOpenArea()); i >= 0; --i) {
    const Master::AreaData& area = *StageDataManager::Instance()->areas[size_t(i)];
    DungeonButton& button =
        AddButton(i, Composed("{0}{1:D3}", std::string(IsStoryMode ? "Story" : "Area"), i + 1));
    button.SetID(area.Id);
    button.SetName(pqMasterDataPatch::pqNameOrBase(area));
    button.SetProperty(area.Property, false);
    button.SetDefault();
    if (IsStoryMode) continue;
    if (i < newest) {
      button.SetClear(false);
    } else if (Progress::OfArea(area.Id) < Progress::kEntered) {
      button.SetNew();
      Announce(i);
    }
  }
  Arrange(false);
}

// With every build, until the area has been opened.
void DungeonButtonManager::Announce(int areaNo) {
  DungeonButton& button = *GetButton(areaNo);
  const int32_t areaId = button.GetDungeonID();
  // An equal number passes, so the newest area can flash again, while one below the stored number
  // does not.
  if (areaNo < PlayerPrefs::GetInt("new_area_no", -1)) return;
  if (Progress::OfArea(areaId) != Progress::kUnseen) return;
  button.PlayFlash();
  PlayerPrefs::SetInt("new_area_no", areaNo);
  Progress::SetPendingStory(areaId);
}

// The first tutorial has no practice dungeon: entry k is tutorial k + 1.
void DungeonButtonManager::SetTutorialDungeonButtons() {
  const auto& pref = UserData::Instance().Pref;
  const int passed = std::max(pref ? JsonExtension::GetOrDefault(*pref, "tutorial_no", 0) : 0, 0);
  // With the default of 8, the highest entry is 6. A tutorial_no of 3 gives entries 3 to 0, the
  // first of them new; with 7 or more, all seven are cleared.
  const int newest = std::min(passed, Configure::IntOr("Tutorial.EndNo", 8) - 2);
  HideButtons();
  for (int k = newest; k >= 0; --k) {
    // No ID is set here: a tap reads the tutorial from the last two digits, which depend on the
    // slot alone. Entry 3 as the newest is "Tutorial00-04".
    DungeonButton& button = AddButton(k, Composed("Tutorial0{0}-{1:D2}", newest - k, k + 1));
    button.IsTutorial = true;
    button.SetName(StringManager::GetString(Composed("Tutorial:NAME{0}", k)));
    button.SetProperty("none", false);
    k < passed ? button.SetClear(false) : button.SetNew();
  }
  Arrange(true);

  // Buttons outlive a build, so some may still be disabled by a WaitForFlash that did not finish.
  EnableButtons(true);
  if (newest < passed || newest <= PlayerPrefs::GetInt("new_tutorial_no", -1)) return;
  // Stored before the flash starts, so that a later build does not repeat it.
  PlayerPrefs::SetInt("new_tutorial_no", newest);
  PlayerPrefs::TryFlush();
  StartRoutine(WaitForFlash());
}

// Only the new one can be chosen meanwhile.
engine::Routine DungeonButtonManager::WaitForFlash() {
  EnableButtons(false);
  // The search for -1 begins at the highest slot, which is the newest entry, though it stands at
  // the top.
  GetButton(-1)->EnableButton();
  GetButton(-1)->PlayFlash();
  co_await engine::Seconds(3);
  EnableButtons(true);
}

void DungeonButtonManager::EnableButtons(bool enabled) {
  for (DungeonButton* button : Owner().GetAllInChildren<DungeonButton>()) {
    enabled ? button->EnableButton() : button->DisableButton();
  }
}

void DungeonButtonManager::Register() {
  engine::Registry::Class<DungeonButtonManager, DungeonList>("DungeonButtonManager")
      .ForScripts()
      .Fields<&DungeonButtonManager::IsTutorialMode, &DungeonButtonManager::IsStoryMode>()
      .Operations<&DungeonButtonManager::SetAreaButtons,
                  &DungeonButtonManager::SetTutorialDungeonButtons>();
}
