/*
 * Keeps a row of pages, one for each party set, in step with the account's current set. A chosen
 * set passes through ChooseSet, which clamps the index, takes the set over into EquipVorns and
 * redraws arrows, icons and armaments. Moving the view is separate: buttons jump at once through
 * PlaceAtCurrentPage, while a drag is eased home by OnFrame. SetMode has to run first, since it
 * makes the pages that the rest relies on. Edits go to the page in sight, and UpdateVornSet then
 * closes gaps and sends the sets to the server.
 */
#include "home/vorns/party/MonsterSwordManager.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <utility>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "account/VornBackupData.h"
#include "dungeon/combat/PlayerElementInfo.h"
#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "home/armaments/parts/ArmamentIconManager.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/party/MonsterEquipManager.h"
#include "home/vorns/party/PanelBeltDialog.h"
#include "masterdata/formats/StringManager.h"
#include "services/device/LobiRecManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

constexpr float kPageWidth = 640;
constexpr int32_t kArmamentSets = 5;

// Has to run again whenever the sets or the index change, or EquipVorns falls behind. The cast
// turns a negative index into a huge one, so the one comparison refuses both ends.
void EquipCurrentSet(UserData& user) {
  if (size_t(user.CurrentEquipVornSet) < user.EquipVornSets.size()) {
    user.EquipVorns = user.EquipVornSets[size_t(user.CurrentEquipVornSet)];
  }
}

}  // namespace

void MonsterSwordManager::MakePages() {
  maxVornSetNum = std::min(Configure::IntOr("Home.MaxVornSet", 3),
                           int(UserData::Instance().EquipVornSets.size()));
  // Counting starts at the pages already made, so a repeated call adds only what is missing. With
  // one page there, and three wanted, it makes numbers 1 and 2.
  for (int no = int(_equipManagers.size()); no < maxVornSetNum; ++no) makeMonsterEquipManager(no);
  scrollView->SetEnabled(maxVornSetNum > 1 && !TutorialState::isTutorial);
}

// The number is also the page's index in _equipManagers, which CurrentEditor looks up by the
// current set. Page 2 stands at x 1280. The copy is activated last, when it has its place and
// number.
void MonsterSwordManager::makeMonsterEquipManager(int no) {
  engine::SceneObject& page = engine::Copy(*baseEquipManager, baseEquipManager->Parent());
  page.name = "MonsterEquipManager" + std::to_string(no + 1);
  page.SetLocalPosition({kPageWidth * float(no), 0, 0});
  _equipManagers.emplace_back(page.Get<MonsterEquipManager>())->SetEquipNo(no);
  page.SetActive(true);
}

// With three pages, set 0 shows only the right arrow, set 1 both, and set 2 only the left one.
void MonsterSwordManager::setCurrentArrow() {
  const int current = UserData::Instance().CurrentEquipVornSet;
  parts::Show(arrowLeft, current > 0);
  parts::Show(arrowRight, current < int(_equipManagers.size()) - 1);
}

// True when a vorn has moved.
bool MonsterSwordManager::checkVornBlank(int target) {
  UserData::VornSet& set = UserData::Instance().EquipVornSets.at(size_t(target));
  const UserData::VornSet before = set;
  // The partition is stable, so the vorns keep their order: A, empty, B becomes A, B, empty. A set
  // with its gaps already at the end stays equal to the copy and reports false.
  std::stable_partition(set.begin(), set.end(),
                        [](const view::Vorn& vorn) { return vorn != nullptr; });
  return set != before;
}

void MonsterSwordManager::SetMode(bool isDialog) {
  is_dialog_mode = isDialog;
  // The pages come first, so that new ones are given the mode too.
  MakePages();
  for (const auto& editor : _equipManagers)
    isDialog ? editor->SetDialogMode() : editor->SetEquipMode();
  parts::Show(buttonStart, isDialog);
  parts::Show(armPanel, isDialog);
  parts::Show(buttonAuto, !isDialog);
  const bool offersRecording = isDialog && Configure::GetBool("Lobi.Rec");
  const bool canRecord = LobiRecManager::Instance().IsSupported();
  parts::Show(buttonStartRec, offersRecording && canRecord);
  parts::Show(buttonStartRecNoMic, offersRecording && canRecord);
  parts::Show(labelNoRec, offersRecording && !canRecord);
  if (!isDialog) SetPicking(false);
  // Comes last, because updateArmamentInfo reads is_dialog_mode and the pages must be in their
  // mode when they are redrawn.
  SetCurrentSetNow();
}

// Throws when the current set has no page, so SetMode must have made the pages and ChooseSet have
// brought the index into range.
MonsterEquipManager& MonsterSwordManager::CurrentEditor() {
  return *_equipManagers.at(size_t(UserData::Instance().CurrentEquipVornSet));
}

// Does not move the view, so that OnFrame can ease it along while the buttons place it at once.
// Without pages it returns early, since the upper bound would be -1 and clamp needs a range that
// is not reversed. An arrow pressed on the last page just chooses that page again.
void MonsterSwordManager::ChooseSet(int set) {
  if (_equipManagers.empty()) return;
  UserData& user = UserData::Instance();
  const int last = int(_equipManagers.size()) - 1;
  user.CurrentEquipVornSet = std::clamp(set, 0, last);
  EquipCurrentSet(user);
  setCurrentArrow();
  for (const auto& editor : _equipManagers) editor->updateIcon();
  updateArmamentInfo();
}

void MonsterSwordManager::changeCurrentSet(int dir) {
  SoundManager::PlaySE("button_on");
  ChooseSet(UserData::Instance().CurrentEquipVornSet + dir);
  PlaceAtCurrentPage();
}

void MonsterSwordManager::SetCurrentSetNow() {
  ChooseSet(UserData::Instance().CurrentEquipVornSet);
  PlaceAtCurrentPage();
}

// The view moves left as the set number rises. For set 2 with the view at -1000, the way is -1280
// + 1000 = -280.
float MonsterSwordManager::WayToCurrentPage() const {
  return -kPageWidth * float(UserData::Instance().CurrentEquipVornSet) -
         scrollView->Owner().LocalPosition().x;
}

// Ends a turn and drops the momentum first, so nothing carries the view on from the page. The
// enabled state is put back as it was found.
void MonsterSwordManager::PlaceAtCurrentPage() {
  isTurning_ = false;
  scrollView->SetMomentum({});
  if (WayToCurrentPage() == 0) return;
  // In a lesson the view is disabled, and would not move.
  const bool takesDrags = scrollView->IsEnabled();
  scrollView->SetEnabled(true);
  scrollView->MoveBy({WayToCurrentPage(), 0, 0});
  scrollView->SetEnabled(takesDrags);
}

// The nearest page is the current set, after a flick the one that it leads to. It draws the view to
// itself.
void MonsterSwordManager::OnFrame() {
  constexpr float kSnapsWithin = 10, kEasing = 10;
  if (_equipManagers.empty() || TutorialState::isTutorial) return;
  if (scrollView->IsDragging()) {
    isTurning_ = false;
    return;
  }
  // The page is asked for only until a flick has chosen one. The momentum is cleared then, so
  // asking again in mid-turn could give the page being left and turn the view back.
  if (!isTurning_) {
    const int page = scrollView->PageAfterDrag(kPageWidth);
    if (page != UserData::Instance().CurrentEquipVornSet) ChooseSet(page);
    isTurning_ = scrollView->Momentum().x != 0;
    scrollView->SetMomentum({});
  }
  const float way = WayToCurrentPage();
  if (std::abs(way) < kSnapsWithin) return PlaceAtCurrentPage();
  // Each frame covers a share of the remaining way, so the view slows as it nears the page. A
  // frame of 0.05 s covers half of it, -140 of -280. The cap of 1 keeps a frame longer than 0.1 s
  // from overshooting.
  scrollView->MoveBy({way * std::min(1.0f, kEasing * engine::Clock::DeltaTime()), 0, 0});
}

void MonsterSwordManager::UpdateVornSet() {
  UserData& user = UserData::Instance();
  bool hasShifted = false;
  // The call stands in a compound assignment, which does not short-circuit, so the later sets are
  // closed too after one has shifted.
  for (int set = 0; set < int(user.EquipVornSets.size()); ++set) hasShifted |= checkVornBlank(set);
  // Follows the closing of the gaps, so that EquipVorns gets the shifted order.
  EquipCurrentSet(user);
  if (hasShifted) {
    for (const auto& editor : _equipManagers) editor->updateIcon();
    view::Home().OpenResultDialog(StringManager::T("System:VORN_SHIFTED_TITLE"),
                                  StringManager::T("System:VORN_SHIFTED"), false);
  }
  // In a lesson, or while a set is lent, the changes stay on the device and nothing is sent.
  if (TutorialState::isTutorial || VornBackupData::Instance().LentSet >= 0) return;
  Json ids = Json::array();
  for (const UserData::VornSet& set : user.EquipVornSets) {
    Json& slots = ids.emplace_back(Json::array());
    // An empty slot is sent as 0, which keeps the list as long as the set: vorns 12 and 7 with one
    // empty slot give 12, 7, 0.
    for (const view::Vorn& vorn : set) slots.push_back(vorn ? vorn->Id : 0);
  }
  WebApiManager::Request("user/set_equip_vorns",
                         Json{{"ids", ids}, {"current_equip_vorn_set", user.CurrentEquipVornSet}})
      .Subscribe();
}

void MonsterSwordManager::ClosePanel(bool goto_home) {
  view::Box().panelEquip->Hide();
  // Goes by this class's own flag, since PanelBeltDialog::Hide resets the dialog's mode.
  if (is_dialog_mode) {
    view::Home().CloseBeltDialog();
  } else if (!goto_home) {
    view::Box().SetListMode(false);
  }
  UpdateVornSet();
  const UserArmament& arms = UserData::Instance().UserArms;
  // The armament set is saved apart from the vorn sets, and only when another one has been chosen.
  if (!TutorialState::isTutorial && arms.IsAnotherSetChosen()) arms.SaveEquipSet().Subscribe();
}

void MonsterSwordManager::updateArmamentInfo() {
  if (!is_dialog_mode) return;
  const UserArmament& arms = UserData::Instance().UserArms;
  const UserArmament::Set set = arms.GetCurrentArmamentSet();
  // Icons beyond the end of the set are given null, so they don't keep an earlier item.
  for (size_t slot = 0; slot < armIcons.size(); ++slot)
    armIcons[slot]->SetItem(slot < set.size() ? set[slot] : nullptr);
  parts::SetText(labelArmamentSetNo, "No." + std::to_string(arms.CurrentEquipArmSet + 1));
  const auto info = Master::PlayerElementInfo::CreateOnHome();
  int element = 0;
  // The labels are matched to the elements by position, so their order in the layout counts. The
  // format gives up to seven significant digits and no trailing zeros: 1.50 is shown as 1.5.
  for (const view::Label& label : labelElementalDamage) {
    char text[32];
    std::snprintf(text, sizeof text, "%.7g", double(info.Item(element++)));
    parts::SetText(label, text);
  }
}

void MonsterSwordManager::changeNextCurrentArmamentsSet() {
  SoundManager::PlaySE("equipItem");
  UserData& user = UserData::Instance();
  // Wraps round: after index 4, shown as No.5, comes (4 + 1) % 5 = 0, shown as No.1.
  user.UserArms.CurrentEquipArmSet = (user.UserArms.CurrentEquipArmSet + 1) % kArmamentSets;
  // Choosing the same set again redraws the icons and the armament panel without moving the page.
  ChooseSet(user.CurrentEquipVornSet);
}

void MonsterSwordManager::AutoChangeVorn() {
  CurrentEditor().AutoChangeVorn();
  UpdateVornSet();
}

void MonsterSwordManager::ShowSubMenu() {
  SoundManager::PlaySE("button_on");
  dialogSubMenu->SetActive(true);
  // The handler is given by name, so the text must match the operation in Register. HideSubMenu
  // takes the entry off again.
  AndroidBackKeyManager::Push(Owner(), "CloseSubMenu");
}

void MonsterSwordManager::HideSubMenu() {
  // Callers come here whether the menu is open or not. Without this test a closed menu would pop
  // an entry that it never pushed.
  if (!dialogSubMenu->IsActive()) return;
  dialogSubMenu->SetActive(false);
  AndroidBackKeyManager::Pop(Owner());
}

void MonsterSwordManager::CloseSubMenu() {
  SoundManager::PlaySE("button_on");
  HideSubMenu();
}

void MonsterSwordManager::ChangeVorn() { CurrentEditor().ChangeVorn(); }

void MonsterSwordManager::UnequipVorn() { CurrentEditor().UnequipVorn(); }

void MonsterSwordManager::OpenDetail() {
  HideSubMenu();
  CurrentEditor().OpenDetail();
}

void MonsterSwordManager::SetPicking(bool isPicking) {
  panelBelt->SetActive(!isPicking);
  view::Box().setListWidget(isPicking);
}

void MonsterSwordManager::OnBackEquip() { CurrentEditor().BackEquipMonster(); }

void MonsterSwordManager::Register() {
  using C = MonsterSwordManager;
  engine::Registry::Class<C, engine::Component>("MonsterSwordManager")
      .Fields<&C::scrollView, &C::baseEquipManager, &C::dialogSubMenu, &C::arrowLeft,
              &C::arrowRight, &C::buttonStart, &C::buttonAuto, &C::armPanel, &C::buttonStartRec,
              &C::buttonStartRecNoMic, &C::labelNoRec, &C::armIcons, &C::labelArmamentSetNo,
              &C::labelElementalDamage>()
      .Operations<&C::OnButtonLeftArrow, &C::OnButtonRightArrow, &C::changeNextCurrentArmamentsSet,
                  &C::AutoChangeVorn, &C::CloseSubMenu>()
      .Fields<&C::panelBelt>();
}
