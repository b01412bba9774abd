// Home's share of the tutorials: offering and recording them, the list of practice dungeons, and
// what the fairy says when a screen opens for the first time.

#include <algorithm>

#include "account/UserData.h"
#include "dungeonscene/controller/ending/TutorialRecord.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/top/FooterButtonManager.h"
#include "home/top/WindowBackManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/menu/PanelMonster.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/tutorials/TutorialController.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/PlacementManager.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

// One row of the table below. Hooks find a row by its name, scripts reach it by its index, and
// PlayTutorialStep turns it into messages for the fairy.
struct HomeManager::TutorialStep {
  // AsBefore leaves the fairy's two flags untouched. Stays sets IsTutorial and clears
  // IsOpenTutorial, and OpensPractice sets both.
  enum Ending { AsBefore, Stays, OpensPractice };  // what follows when the fairy has finished

  std::string_view name;
  Ending ending;
  // Codes for StringManager in the order in which they are spoken. The list may be empty, as in
  // step 3, which has just its page.
  std::vector<std::string> codes;
  std::string tips;  // the code of the page that opens last

  static const std::vector<TutorialStep>& All();
};

namespace {

// Takes the numbers singly because they may jump: {211, 21101, 212} gives "F211", "F21101",
// "F212".
std::vector<std::string> Lines(std::initializer_list<int> numbers) {
  std::vector<std::string> codes;
  for (const int number : numbers) codes.push_back(Composed("F{0}", number));
  return codes;
}

// Both ends are included: Lesson(258, 260) gives "Tutorial:F258", "Tutorial:F259" and
// "Tutorial:F260", and Lesson(500, 500) gives one code.
std::vector<std::string> Lesson(int first, int last) {
  std::vector<std::string> codes;
  for (int number = first; number <= last; ++number)
    codes.push_back(Composed("Tutorial:F{0}", number));
  return codes;
}

// Gives -1 without preferences or without a number in them, which is less than 0, the number of
// the first tutorial.
int FinishedTutorial() {
  const auto& pref = UserData::Instance().Pref;
  return pref ? JsonExtension::GetOrDefault(*pref, "tutorial_no", -1) : -1;
}

// The setting lies one past the last number: the default of 8 makes 7 the last tutorial.
int LastTutorial() { return Configure::IntOr("Tutorial.EndNo", 8) - 1; }

// On the device only: something to try the draw with.
void GivePocketMoney() {
  UserData::Instance().Emerald += 5;
  UserData::Instance().Gold += 500;
  // The tracked amounts repeat those added above and have to change together with them.
  FiveRocks::TrackEvent("emerald", "tutorial", "", "", 5);
  FiveRocks::TrackEvent("gold", "tutorial", "", "", 500);
}

}  // namespace

const std::vector<HomeManager::TutorialStep>& HomeManager::TutorialStep::All() {
  // Built at the first call and never changed afterwards, so references to its rows stay good for
  // routines that are still running. The order of the rows matters too, since RegisterTutorial and
  // PlayTutorialStepAt go by index.
  static const std::vector<TutorialStep> steps = {
      {"1", AsBefore, Lines({14, 15, 16, 17, 18}), "T07"},
      {"2", AsBefore, Lines({19, 20}), "T08"},
      {"3", AsBefore, {}, "T09"},
      {"4", AsBefore, Lines({23, 24, 25, 26, 27, 28, 29, 30}), "T10"},
      {"5", AsBefore, Lines({31, 32, 33, 34}), "T11"},
      {"6", AsBefore, Lines({35, 36, 37}), "T12"},
      {"7", AsBefore, Lines({38, 39}), "T13"},
      {"8", AsBefore, {}, "T14"},
      {"9", Stays, Lines({40, 41, 42, 43, 4301, 4302}), "T15"},
      {"10", Stays, {"F44", "F45", "F46", "F47", "Tutorial:F500"}, ""},
      {"11", Stays, Lesson(500, 500), ""},
      {"DS1", OpensPractice, Lines({201, 202, 203, 204, 205, 206, 207}), ""},
      {"DS2", OpensPractice, Lines({211, 21101, 212}), ""},
      {"DS3", OpensPractice, Lines({221, 22101, 222}), ""},
      {"DS4", OpensPractice, Lines({231, 23101, 232}), ""},
      {"DS5", Stays, Lesson(258, 260), "Tutorial:T261"},
      {"DS5_2", Stays, Lesson(262, 265), "Tutorial:T266"},
      {"DS5_3", Stays, Lesson(267, 279), "Tutorial:T280"},
      {"DS5_4", Stays, Lesson(281, 281), "Tutorial:T282"},
      {"DS5_5", OpensPractice, Lesson(283, 288), "Tutorial:T288"},
  };
  return steps;
}

// --- starting and recording ---

void HomeManager::TutorialPrefabStart(int no) { TutorialController::Start(no); }

void HomeManager::ClearTutorial() {
  const int no = TutorialState::tutorialNo;
  // Worked out before NoteEnd, so that it compares with what had been finished before this end was
  // noted.
  const bool isRepeated = FinishedTutorial() >= no;
  TutorialRecord::NoteEnd();
  if (!PlayerPrefs::GetBool("firstStarting", false)) return;
  // A tutorial finished for the first time is tracked, with its number raised by one: tutorial 2
  // is sent as "3". The flag stays set, so the next one is tracked as well.
  if (!isRepeated) return FiveRocks::TrackEvent("firststart", "end", std::to_string(no + 1), "", 1);
  // Finishing one that was already done ends the first start, and later ends return at the check
  // above.
  PlayerPrefs::SetBool("firstStarting", false);
  PlayerPrefs::TryFlush();
}

void HomeManager::TutorialPrefabClear(const std::string& message_no) {
  const auto no = ToInt32(message_no);
  // Text that is no number ends here, before any request.
  if (!no) return;
  WebApiManager::Request("/quests/update_user_stat", {{"stats", {{"=tutorial_dungeon", *no}}}})
      .Subscribe([this] {
        // A device that has never stored this setting counts as having it switched on.
        if (PlayerPrefs::GetBool("notification_mission", true)) StartCheckSpecialCutin();
      })
      .EndWith(this);
}

// The first tutorial stands in no list: who closed the game in it is welcomed again.
void HomeManager::OpenTutorialConfirm(bool is_first) {
  const bool isForced = Configure::GetBool("Tutorial.Force");
  // The welcome comes when the caller asks for it, or at the first opening where tutorials are
  // forced. It returns, so none of the other dialogs is touched.
  if (is_first || (isForced && TutorialRecord::IsFirstOpen())) {
    return parts::Part<GeneralDialogManager>(*DialogTutorialConfirmFirst).OnOpen();
  }
  if (!isForced) return parts::Show(DialogTutorialConfirm, true);
  // With the default end of 8, a finished tutorial 7 brings the final dialog and a finished 6 the
  // ordinary forced one. The two calls below show one and hide the other.
  const bool isLast = FinishedTutorial() >= LastTutorial();
  parts::Show(DialogTutorialForce, !isLast);
  parts::Show(DialogTutorialForceFinal, isLast);
}

void HomeManager::CloseTutorialConfirm() {
  for (const Object& dialog :
       {DialogTutorialForce, DialogTutorialConfirm, DialogTutorialConfirmFirst}) {
    parts::Show(dialog, false);
  }
}

void HomeManager::OpenTutorialPlacement() {
  // Holds just between the first tutorial and the second. A player who has finished none has -1
  // here and sees nothing.
  if (FinishedTutorial() == 0) PlacementManager::Show("BeforeTutorial");
}

// --- the practice dungeons ---

void HomeManager::OpenTutorialSelect(bool /*hide_back*/) {
  ShowTitle("System:DUNGEON_SELECT", "System:DUNGEON_TUTORIAL_SELECT_TITLE");
  SlidingPanel::SlideIn(panelTutorialSelect);
  SoundManager::PlaySE("button_home");
  windowBack->StartFadeIn();
  backToScreenNo = SCREEN::SELECT_DUNGEON_NORMAL;
}

void HomeManager::OpenTutorialSelectByOption() {
  CloseDialog(false);
  FooterButtonManager::Instance()->SetFooterDisable();
  OpenTutorialSelect(false);
  // CloseTutorialOption reads this to tell whether the way back leads to the options.
  isPracticeFromOptions_ = true;
  // The back key gets the method by its name, so this text has to match the name under which
  // RegisterTutorial makes it known.
  AndroidBackKeyManager::Push(Owner(), "CloseTutorialOption");
}

void HomeManager::CloseTutorialOption() {
  isPracticeFromOptions_ ? OnPushButtonGotoOption() : CloseDialog(true);
}

// --- the fairy's steps ---

void HomeManager::SetTutorialFilter(int target) {
  // A negative target becomes a huge number in the cast and fails the same check as one that is
  // too large. Filters already shown stay until clearTutorialFilter hides them.
  if (size_t(target) < filterTutorial.size()) parts::Show(filterTutorial[size_t(target)], true);
}

void HomeManager::clearTutorialFilter() {
  for (const Object& filter : filterTutorial) parts::Show(filter, false);
}

void HomeManager::OnTutorialHook(std::string_view step) {
  // The same buttons serve ordinary play, where they must neither touch the filters nor make the
  // fairy speak.
  if (!isTutorial) return;
  clearTutorialFilter();
  dispTutorialMessage(step);
}

void HomeManager::dispTutorialMessage(std::string_view step) {
  // The whole name has to match, so "1" does not find "10". A name that is not in the table is
  // passed over silently.
  const auto found = std::ranges::find(TutorialStep::All(), step, &TutorialStep::name);
  if (found != TutorialStep::All().end()) StartRoutine(PlayTutorialStep(*found));
}

// Holds the step by reference across the wait below, so it must be a row of All() and not a
// temporary.
engine::Routine HomeManager::PlayTutorialStep(const TutorialStep& step) {
  if (step.ending != TutorialStep::AsBefore) {
    fairyDialog->IsTutorial = true;
    fairyDialog->IsOpenTutorial = step.ending == TutorialStep::OpensPractice;
  }
  co_await engine::Seconds(0.1f);
  if (step.name == "1") {
    // Step 1 ends AsBefore, so the block above has not set this flag for it. The money is given
    // again whenever the step is played.
    fairyDialog->IsTutorial = true;
    GivePocketMoney();
  } else if (step.name == "10") {
    windowBack->StartFadeOut();
    // Ends the tutorial for the hooks, which do nothing from now on. This step itself still
    // speaks, since the flag is not looked at again here.
    isTutorial = false;
  }
  // Empties the places but keeps their number. The sets in EquipVornSets are not written to.
  if (step.name == "DS5") std::ranges::fill(UserData::Instance().EquipVorns, nullptr);
  if (step.name == "DS5" || step.name == "DS5_2") home_tutorial_next = 0;
  // Makes PushMonsterEquip go on to DS5_4 next time, while the 0 above makes it play DS5_3.
  if (step.name == "DS5_3") home_tutorial_next = 54;

  // Lines left over from an earlier step would otherwise be spoken before these.
  fairyDialog->ClearMessage();
  for (const std::string& code : step.codes)
    fairyDialog->AddMessage(StringManager::GetString(code));
  // Added after the spoken lines so that the page opens last; step 1 adds "OPEN:T07".
  if (!step.tips.empty()) fairyDialog->AddMessage("OPEN:" + step.tips);
  fairyDialog->PlayAs({.closesItself = false, .hasCloseButton = false, .canBeHurried = false});
}

void HomeManager::PushMonsterMerge() { OnTutorialHook("6"); }
void HomeManager::PushMonsterMergeSelectBase() { OnTutorialHook("7"); }
void HomeManager::PushMonsterMergeSelectFeedsStart() { OnTutorialHook("8"); }
void HomeManager::PushMonsterMergeSelectFeeds() { OnTutorialHook("9"); }
// No step has an empty name, so this hides the filters and starts nothing.
void HomeManager::PushMonsterMergeStart() { OnTutorialHook(""); }
void HomeManager::PushMonsterEquip() {
  // The first push plays DS5_3, which sets home_tutorial_next to 54 when its short wait is over. A
  // push after that plays DS5_4.
  OnTutorialHook(home_tutorial_next == 54 ? "DS5_4" : "DS5_3");
}
void HomeManager::PushMonsterEquipVorn() { OnTutorialHook("DS5_5"); }

void HomeManager::PushMonsterMergeEnd() {
  PlayBgm("bgm_home");
  // Step 10 clears isTutorial, but not before its wait has passed, so the flag still holds here.
  // The return keeps the ordinary update and cut-in out of the tutorial.
  if (isTutorial) {
    dispTutorialMessage("10");
    _monsterManager->ClosePnaelMerge();
    VornMenu().Hide();
    return;
  }
  if (_monsterManager->IsChangeJewel) updateUserAll(true);
  if (_monsterManager->IsLimitBreakMerge || _monsterManager->IsChangeJewel)
    _monsterManager->SetTopMenuMode();
  StartCheckSpecialCutin();
}

// The index is part of the type, which gives each step a function without arguments that can be
// registered under its own name.
template <size_t index>
void HomeManager::PlayTutorialStepAt() {
  StartRoutine(PlayTutorialStep(TutorialStep::All().at(index)));
}

// The 20 below must equal the number of rows in All(). With fewer rows at() throws during
// registration, and with more the last ones get no name for scripts.
void HomeManager::RegisterTutorial(Members& members) {
  // Scripts start each step by a name of its own, such as "dispTutorialMessageDS5_2".
  [&]<size_t... index>(std::index_sequence<index...>) {
    (members.Operation<&HomeManager::PlayTutorialStepAt<index>>(
         "dispTutorialMessage" + std::string(TutorialStep::All().at(index).name)),
     ...);
  }
  (std::make_index_sequence<20>());
  members.Fields<&HomeManager::isTutorial, &HomeManager::homeTutorialNo>()
      .Operations<&HomeManager::StartTutorial0, &HomeManager::TutorialPrefabStart,
                  &HomeManager::TutorialPrefabClear, &HomeManager::ClearTutorial,
                  &HomeManager::OpenTutorialConfirm, &HomeManager::CloseTutorialConfirm,
                  &HomeManager::OpenTutorialPlacement, &HomeManager::OpenTutorialSelect,
                  &HomeManager::OpenTutorialSelectByButton,
                  &HomeManager::OpenTutorialSelectByOption, &HomeManager::CloseTutorialOption,
                  &HomeManager::SetTutorialFilter, &HomeManager::SetFairyEndStory,
                  &HomeManager::PushMonsterMerge, &HomeManager::PushMonsterMergeSelectBase,
                  &HomeManager::PushMonsterMergeSelectFeedsStart,
                  &HomeManager::PushMonsterMergeSelectFeeds, &HomeManager::PushMonsterMergeStart,
                  &HomeManager::PushMonsterMergeEnd, &HomeManager::PushMonsterEquip,
                  &HomeManager::PushMonsterEquipVorn>();
}
