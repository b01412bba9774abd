// From the areas or the events to the dungeons of one area, and back.

#include "account/Progress.h"
#include "account/UserData.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonValue.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/top/FooterButtonManager.h"
#include "home/top/WindowBackManager.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "scripting/tutorials/stories/StoryManager.h"
#include "services/offers/FiveRocks.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "webapi/LockedCall.h"

using MarloxLib::Qs::JsonExtension;

namespace {

// The coming panel starts with a delay, so that it follows the leaving one and the two do not
// cross.
void Exchange(const HomeManager::Object& leaving, const HomeManager::Object& coming) {
  SlidingPanel::SlideOut(leaving);
  SlidingPanel::SlideIn(coming, SlidingPanel::kAfterAnother);
}

void TitleAreas(HomeManager& home) {
  home.ShowTitle("System:DUNGEON_SELECT_NORMAL_TITLE", "System:DUNGEON_SELECT_NORMAL");
}

void TitleEvents(HomeManager& home) {
  home.ShowTitle("System:DUNGEON_EVENT_SELECT_TITLE", "System:DUNGEON_EVENT_SELECT_INFO");
}

// Several events can be new at once, and only one is pending: then each new area tells its story.
bool IsAreaStoryDue(int32_t areaId) {
  const int32_t mark = Progress::OfArea(areaId);
  return Configure::GetBool("Home.AlwaysShowAreaStory") || Progress::IsPending(areaId, mark) ||
         (Progress::IsPendingOfEvent() && mark == Progress::kUnseen);
}

// The buttons' functions below take no arguments, so each button needs a function of its own that
// fixes the name to be tracked.
void TrackButton(std::string_view name) { FiveRocks::TrackEvent("button", name, "", "", 1); }
void OpenEventSelectFiveRock() { TrackButton("event_select"); }
void SwitchDungeonSelectFiveRock() { TrackButton("dungeon_select"); }
void DirectButtonGotoDungeonFiveRock() { TrackButton("dungeon_direct"); }
void DirectButtonGotoEventFiveRock() { TrackButton("event_direct"); }
void DirectButtonGotoGachaFiveRock() { TrackButton("gacha_direct"); }
void SetMonsterVorn() { SoundManager::PlaySE("button_home"); }

}  // namespace

void HomeManager::OpenAreaSelect() {
  updateUserAll(false);
  if (UserData::Instance().ValidateVornCount(false)) {  // which tells why
    // Drops the area of a link that could not be followed, else the next list to open would still
    // jump to it.
    auto_open_area_id = 0;
    return CloseDialog(true);
  }
  TitleAreas(*this);
  FooterButtonManager::Instance()->OnSelectingButton(FooterButtonManager::kDungeon);
  windowBack->StartFadeIn();
  OnTutorialHook("11");
  // Set before a list opens, because OpenDungeonSelectAuto gives up while this still says TOP.
  backToScreenNo = SCREEN::SELECT_DUNGEON_NORMAL;
  lastSelectEvent = false;
  // OpenEventSelect leaves this flag set and SwitchDungeonSelect clears it, so whoever was last
  // among the events comes back to them.
  if (is_open_event_direct) return OpenEventSelect();
  SlidingPanel::Hide(panelEventSelect);
  SlidingPanel::SlideIn(panelDungeonSelect);
  OpenLinkedArea();
}

void HomeManager::OpenEventSelect() {
  updateUserAll(false);
  TitleEvents(*this);
  // Asked before the areas start to slide out. If they were not open, there is nothing to wait for
  // and the events come in without a delay.
  const bool replacesAreas = SlidingPanel::IsOpen(panelDungeonSelect);
  SlidingPanel::SlideOut(panelDungeonSelect);
  SlidingPanel::SlideIn(panelEventSelect, replacesAreas ? SlidingPanel::kAfterAnother : 0);
  lastSelectEvent = true;
  // Heard only when the player switches over from the areas. On the way through a link or
  // OpenAreaSelect one of the two is already set. The test has to stay ahead of the next
  // assignment, which would silence it.
  if (auto_open_area_id <= 0 && !is_open_event_direct) SoundManager::PlaySE("button_home");
  is_open_event_direct = true;
  OpenLinkedArea();
}

void HomeManager::OpenLinkedArea() {
  // Leaves the list 0.3 seconds to appear before its area opens. The method is called by its name,
  // so it must stay registered under it.
  if (auto_open_area_id > 0) engine::SendLater(Owner(), "OpenDungeonSelectAuto", 0.3f);
}

void HomeManager::OpenDungeonSelectAuto() {
  // Cleared even if the area is not opened after all, so a link leads to its area once. The player
  // may have gone back to the top during the delay.
  const int area = std::exchange(auto_open_area_id, 0);
  if (area > 0 && backToScreenNo != SCREEN::TOP) OpenDungeonSelect(area);
}

// For links. The server may have opened or closed the area since it was last asked.
void HomeManager::GotoArea(int areaId, void (HomeManager::*openTab)()) {
  // The callback uses this object, so the subscription ends with it.
  ObservableExtension::ScreenLock(RequestUpdate().AtEnd())
      .Subscribe([=, this] { OpenOverItsList(areaId, openTab); })
      .EndWith(this);
}

// Of a closed area, it opens the list alone.
void HomeManager::OpenOverItsList(int areaId, void (HomeManager::*openTab)()) {
  if (FooterButtonManager::Instance()->IsChanging()) return;  // another tab was asked for first
  const auto area = StageDataManager::Instance()->areaDataDict.Find(areaId);
  const bool isClosed = area && !Progress::IsOpen(*area);
  // Set before a tab is opened, as OpenLinkedArea reads it once the list is there. With 0 the list
  // stays as it is.
  auto_open_area_id = isClosed ? 0 : areaId;
  if (!area) return (this->*openTab)();  // it may have been taken out
  if (Progress::IsTower(*area)) return OnPushButtonGotoSoloDuel();
  Progress::IsEvent(*area) ? OnPushButtonGotoEvent() : OnPushButtonGotoDungeon();
}

void HomeManager::SwitchDungeonSelect() {
  TitleAreas(*this);
  Exchange(panelEventSelect, panelDungeonSelect);
  SoundManager::PlaySE("button_home");
  // Both are cleared, so the next OpenAreaSelect shows the areas and not the events.
  lastSelectEvent = is_open_event_direct = false;
}

void HomeManager::OpenDungeonSelect(int area_no) {
  // Stored first, since the overload without an argument reads the area from here, also when it is
  // called at the end of a story.
  MarloxLib::Qs::PlayerPrefs::SetInt("area_no", area_no);
  MarloxLib::Qs::PlayerPrefs::TryFlush();
  const auto area = StageDataManager::Instance()->areaDataDict.Find(area_no);
  if (!area) return engine::Log::Warning(Composed("There is no area {0}", area_no));
  if (Progress::IsTower(*area)) return OpenTower();

  if (IsAreaStoryDue(area_no)) {
    // Marked before the story is made, so the mark stands even if none can be made and the list
    // opens at once.
    Progress::MarkArea(area_no, Progress::kTold);
    Progress::SetPendingStory(0);
    isDispDungeonStory = false;
    // ReturnFromStory does nothing while this says TOP, so the list would not open after a story
    // that was begun from there.
    if (backToScreenNo == SCREEN::TOP) backToScreenNo = SCREEN::SELECT_DUNGEON_NORMAL;
    const auto told = [] {
      if (HomeManager* home = Instance()) home->ReturnFromStory();
    };
    // Padded to six digits: area 42 has the story "SO:A000042".
    if (StoryManager::Instance()->MakeStory(Composed("SO:A{0:D6}", area_no), told)) return;
  }
  OpenDungeonSelect();
}

// A link can have led away meanwhile.
void HomeManager::ReturnFromStory() {
  if (backToScreenNo == SCREEN::TOP) return;
  isDispDungeonStory ? OpenBeltDialog() : OpenDungeonSelect();
}

void HomeManager::OpenTower() {
  // A new array, not a cleared one: whoever still holds the old pointer keeps the old histories.
  // The new one stays empty until the answer fills it.
  SvSoloDuelHistories = std::make_shared<Json>(Json::array());
  const auto open = [this](const Json& answer) {
    *SvSoloDuelHistories = JsonExtension::ToJArray(answer.at("solo_duel"));
    PushMenu("Panel(22_SelectSoloDuel)");  // a script comes past the list of towers
    SoundManager::PlaySE("button_home");
  };
  LockedCall("solo_duel/solo_duel_list", Json::object(), this, open);
}

void HomeManager::OpenDungeonSelect() {
  if (SlidingPanel::IsOpen(panelOption)) return;
  // The stored number can belong to an area that is no longer in the data. The choice of areas
  // opens then.
  if (!StageDataManager::Instance()->areaDataDict.Contains(
          MarloxLib::Qs::PlayerPrefs::GetInt("area_no"))) {
    return OpenAreaSelect();
  }
  ShowTitle("System:DUNGEON_SELECT", "System:DUNGEON_DUNGEON_SELECT_INFO");
  windowBack->StartFadeIn();
  // Either list may be the one that is left, so both are sent out, this one here and the areas in
  // Exchange.
  SlidingPanel::SlideOut(panelEventSelect);
  SlidingPanel::Hide(panelDifficultySelect);  // its list is built when it is shown
  Exchange(panelDungeonSelect, panelDifficultySelect);
  SoundManager::PlaySE("button_home");
  backToScreenNo = SCREEN::SELECT_DIFFICULTY;
}

void HomeManager::BackToAreaSelect() {
  TitleAreas(*this);
  Exchange(panelDifficultySelect, panelDungeonSelect);
  backToScreenNo = SCREEN::SELECT_DUNGEON_NORMAL;
}

void HomeManager::BackToEventSelect() {
  TitleEvents(*this);
  Exchange(panelDifficultySelect, panelEventSelect);
  // The same value as for the areas; lastSelectEvent tells the two lists apart.
  backToScreenNo = SCREEN::SELECT_DUNGEON_NORMAL;
  SoundManager::PlaySE("button_home");
  lastSelectEvent = true;
}

// OpenDungeonSelectAuto has to be in this list because OpenLinkedArea calls it by name.
// OpenDungeonSelect has two overloads, so Taking picks each by its arguments and the name is given
// by hand.
void HomeManager::RegisterSelection(Members& members) {
  using engine::Taking;
  members
      .Fields<&HomeManager::isDispDungeonStory, &HomeManager::IsSoloDuelReady,
              &HomeManager::SvSoloDuelHistories>()
      .Operations<&HomeManager::OpenAreaSelect, &HomeManager::OpenEventSelect,
                  &HomeManager::SwitchDungeonSelect, &HomeManager::OpenDungeonSelectAuto,
                  &HomeManager::BackToAreaSelect, &HomeManager::BackToEventSelect,
                  &HomeManager::GetSoloDuelDungeonNo>()
      .Operation<Taking<int>(&HomeManager::OpenDungeonSelect)>("OpenDungeonSelect")
      .Operation<Taking<>(&HomeManager::OpenDungeonSelect)>("OpenDungeonSelect")
      .Operations<&OpenEventSelectFiveRock, &SwitchDungeonSelectFiveRock,
                  &DirectButtonGotoDungeonFiveRock, &DirectButtonGotoEventFiveRock,
                  &DirectButtonGotoGachaFiveRock, &SetMonsterVorn>();
}
