// The order of the box, its size, and the few rows that show a part of it.

#include <algorithm>

#include "account/SortOption.h"
#include "account/UserData.h"
#include "engine/layout/Copy.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/ScrollView.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/box/MonsterSortButtonManager.h"
#include "home/vorns/cells/MonsterButton.h"
#include "home/vorns/cells/MonsterButtonManager.h"
#include "home/vorns/cells/View.h"
#include "masterdata/formats/StringManager.h"
#include "services/ports/TutorialState.h"

namespace {

constexpr int kBoxRowHeight = 136;
constexpr int kBoxRowsInSight = 7;
constexpr int kBoxHeight = 700;  // with nothing below it
constexpr int kBoxMargin = 8;
constexpr int kBottomPanelHeight = 132, kAbilityPanelHeight = 236;

struct BoxOrder {
  std::string_view kind, titleCode;
};
constexpr BoxOrder kListOrder{"LIST", "System:VORN_SORT_MODE_LIST"};
constexpr BoxOrder kFeedOrder{"MERGE_FEED_MULTI", "System:VORN_SORT_MODE_MERGE_FEED"};
constexpr BoxOrder kOrdersByMode[] = {{"MENU", ""},
                                      kListOrder,
                                      {"MERGE_BASE", "System:VORN_SORT_MODE_MERGE_BASE"},
                                      kFeedOrder,
                                      kFeedOrder,
                                      {"SELL", "System:VORN_SORT_MODE_SELL"},
                                      kListOrder,
                                      kListOrder,
                                      {"ARMAMENT_MERGE", "System:VORN_SORT_MODE_ARMAMENT_MERGE"},
                                      {"ADD_ABILITY", "System:VORN_SORT_MODE_ADD_ABILITY"}};

const BoxOrder& OrderOf(MonsterManager::Mode mode) {
  return kOrdersByMode[size_t(mode) < std::size(kOrdersByMode) ? size_t(mode) : 0];
}

}  // namespace

std::string MonsterManager::GetSortMode() const { return std::string(OrderOf(mode).kind); }

std::string MonsterManager::GetSortModeString() const {
  const BoxOrder& order = OrderOf(mode);
  return order.titleCode.empty() ? std::string(order.kind) : StringManager::T(order.titleCode);
}

void MonsterManager::OpenSortDialog() {
  const std::string kind = GetSortMode();
  MonsterSortButtonManager::Ask(GetSortModeString(), UserData::Instance().GetSortOption(kind))
      .Subscribe([this, kind](const std::shared_ptr<SortOption>& chosen) {
        UserData::Instance().SetSortOption(kind, chosen);
        UpdateMonsterList(true);
        ResetMonsterListScrollPointForce();
      })
      .EndWith(this);
}

void MonsterManager::UpdateMonsterList(bool is_force) {
  if (!doneInit && !is_force) return;
  UserData& user = UserData::Instance();
  const auto order = user.GetSortOption(TutorialState::isTutorial ? "tutorial" : GetSortMode());
  user.Sort(*order);
  listed_ = user.Vorns;
  labelSort->SetText(TutorialState::isTutorial ? SortOption::SortKeyString(SortKey::ID)
                                               : MonsterSortButtonManager::Caption(*order));

  constexpr int kCells = MonsterButtonManager::kCells;
  const int rows = (std::max({int(listed_.size()), user.MonsterBoxMax, 1}) + kCells - 1) / kCells;
  monsterBox = rows * kCells;
  listContent->SetHeight(rows * kBoxRowHeight);
  if (scrollView->Owner().IsShown()) scrollView->ContentChanged();
  RefreshMarks();
  updateBoxNumber();
}

void MonsterManager::updateBoxNumber() {
  const UserData& user = UserData::Instance();
  const auto count = int32_t(user.Vorns.size());
  labelBox->SetText(StringManager::T("System:VORN_BOX_REST_AND_MAX", {count, user.MonsterBoxMax}));
  view::Show(panelVornOver, count >= user.MonsterBoxMax);
}

void MonsterManager::setScrollViewRange(bool panel_active, bool resetPosition) {
  const int height = kBoxHeight - (!panel_active     ? 0
                                   : IsForArmament() ? kAbilityPanelHeight
                                                     : kBottomPanelHeight);
  listPlate->SetHeight(height);
  scrollBar->SetHeight(height - 4 * kBoxMargin);
  uIPanel->clipSize.y = float(height - 2 * kBoxMargin);
  uIPanel->clipCentre.y = -uIPanel->clipSize.y / 2;
  if (resetPosition) ResetMonsterListScrollPointForce();
  if (scrollView->Owner().IsShown()) scrollView->ContentChanged();
}

void MonsterManager::ResetMonsterListScrollPoint() {
  if (mode != Mode::MENU) ResetMonsterListScrollPointForce();
}

void MonsterManager::ResetMonsterListScrollPointForce() {
  scrollView->SetMomentum({});
  scrollView->MoveBy({0, uIPanel->clipOffset.y, 0});
}

// A row that leaves at one edge comes in again at the other.
void MonsterManager::OnLateFrame() {
  if (!panelList->IsActive()) return;
  while (rows_.size() < kBoxRowsInSight) {
    rows_.push_back({engine::Copy(*monsterButtonBase, monsterButtonBase->Parent())
                         .Get<MonsterButtonManager>()});
  }
  const int first = std::max(0, int(-uIPanel->clipOffset.y) / kBoxRowHeight);
  for (int index = first; index < first + kBoxRowsInSight; ++index) {
    Row& row = rows_[size_t(index % kBoxRowsInSight)];
    if (row.shows != index) FillRow(row, index);
  }
}

void MonsterManager::FillRow(Row& row, int index) {
  row.shows = index;
  const int first = index * MonsterButtonManager::kCells;
  engine::SceneObject& object = row.cells->Owner();
  object.SetActive(first < monsterBox);
  object.SetLocalPosition({0, float(-index * kBoxRowHeight), 0});
  for (int place = first; place < first + MonsterButtonManager::kCells; ++place) {
    const view::Vorn vorn = size_t(place) < listed_.size() ? listed_[size_t(place)] : nullptr;
    MonsterButton& cell = row.cells->SetMonsterVorn(vorn, place);
    cell.SetEnable();
    cell.KeepOnlyIf(vorn != nullptr);
    if (!vorn) continue;
    for (const Mark& mark : marks_) mark(cell);
  }
}

void MonsterManager::SetMonsterList() {
  const view::Vorns& owned = UserData::Instance().Vorns;
  for (size_t i = 0; i < spriteIcon.size(); ++i)
    view::SetIcon(spriteIcon[i], i < owned.size() ? owned[i] : nullptr);
}
