// The order of the box, its size, the few rows that show a part of it, and the strip.

#include <algorithm>
#include <utility>

#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "engine/layout/Copy.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/box/MonsterSortButtonManager.h"
#include "home/vorns/cells/MonsterButton.h"
#include "home/vorns/cells/MonsterButtonManager.h"
#include "home/vorns/cells/View.h"
#include "masterdata/formats/StringManager.h"
#include "services/ports/TutorialState.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int kBoxColumns = MonsterButtonManager::kCells;
constexpr int kBoxRowHeight = 136;
// At scale 1 the tallest window is 700 - 2 * 8 = 684, or about 5.03 rows of 136. When it starts
// near the end of a row it touches seven, so fewer would leave a gap at an edge.
constexpr int kBoxRowsInSight = 7;
constexpr int kBoxHeight = 700;  // with nothing below it
constexpr int kBoxMargin = 8;
constexpr int kBottomPanelHeight = 124, kAbilityPanelHeight = 236;

struct BoxOrder {
  std::string_view kind, titleCode;
};
constexpr BoxOrder kListOrder{"LIST", "System:VORN_SORT_MODE_LIST"};
constexpr BoxOrder kFeedOrder{"MERGE_FEED_MULTI", "System:VORN_SORT_MODE_MERGE_FEED"};
// Indexed by Mode, so the entries must keep the order of the enum. Both feed modes share one
// order, and the party modes share that of the list: a sort chosen in one holds in the others.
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

int RowsFor(int cells) {
  constexpr int kBeyondAnyBox = 1'000'000;  // scripts can set any size
  // Rounds up: if a row had 5 cells, 11 cells would give (11 + 4) / 5 = 3 rows. The clamp turns
  // negative sizes into 0 and keeps the sum from overflowing.
  return (std::clamp(cells, 0, kBeyondAnyBox) + kBoxColumns - 1) / kBoxColumns;
}

int FilledRows() { return RowsFor(int(UserData::Instance().Vorns.size())); }

const BoxOrder& OrderOf(MonsterManager::Mode mode) {
  // A negative mode becomes a huge size_t, so the one comparison catches it too and falls back to
  // the entry of MENU.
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
  const auto order = UserData::Instance().GetSortOption(kind);
  MonsterSortButtonManager::Ask(GetSortModeString(), order)
      .Subscribe([this, kind, before = order->ToText()](const std::shared_ptr<SortOption>& chosen) {
        UserData::Instance().SetSortOption(kind, chosen);
        UpdateMonsterList(true);
        if (Owner().IsShown()) ShowGuide();  // a link can have led away meanwhile
        // Comes after the update, because the search needs the new order and its marks. Choosing
        // the same order again leaves the list where it was.
        if (chosen->ToText() != before) GoToFirstChoice();
      })
      .EndWith(this);
}

void MonsterManager::UpdateMonsterList(bool is_force) {
  if (!doneInit && !is_force) return;
  UserData& user = UserData::Instance();
  const auto order = user.GetSortOption(TutorialState::isTutorial ? "tutorial" : GetSortMode());
  // Sorts the player's own vorns in place, so whatever goes by position, such as SetMonsterList,
  // sees the new order afterwards.
  user.Sort(*order);
  labelSort->SetText(TutorialState::isTutorial ? SortOption::SortKeyString(SortKey::ID)
                                               : MonsterSortButtonManager::Caption(*order));
  // Also true for a box without vorns, which is why the text below tells the two cases apart.
  const bool offersNone = std::ranges::all_of(user.Vorns, &MonsterVorn::Filtered);
  parts::ShowHolder(labelInfo, offersNone);
  parts::SetText(labelInfo,
                 StringManager::T(user.Vorns.empty() ? "System:VORN_BOX_EMPTY"
                                                     : "System:VORN_BOX_VORN_HIDDEN_BY_FILTER",
                                  {int32_t(user.Vorns.size())}));

  // Takes the larger of the vorns owned and the box size, since a box can be overfull, and fills
  // up the last row. At 5 cells in a row, 103 vorns in a box of 100 would give 21 rows, so 105
  // cells.
  const int before = std::exchange(
      monsterBox, RowsFor(std::max({int(user.Vorns.size()), user.MonsterBoxMax, 1})) * kBoxColumns);
  // While rows are still being made, OnLateFrame goes on until it meets the new size. Only a
  // finished list has to be extended here.
  if (monsterBox > before && is_make_complete) ExpandMonsterButtons();
  if (monsterBox < before) ShrinkMonsterButtons();
  // The height is unscaled because the scale is set on the object itself. Distances to scroll, as
  // in GoToRow, have to include grid_scale.
  listContent->SetHeight(RowsFor(monsterBox) * kBoxRowHeight);
  listContent->Owner().SetLocalScale({grid_scale, grid_scale, 1});
  if (scrollView->Owner().IsShown()) scrollView->ContentChanged();
  RefreshMarks();
  updateBoxNumber();
}

// A filter outlives the screen that it was chosen on, so each says what it leaves out.
void MonsterManager::ShowGuide() const {
  const auto hidden =
      int32_t(std::ranges::count_if(UserData::Instance().Vorns, &MonsterVorn::Filtered));
  view::Home().SetGuide(hidden > 0
                            ? StringManager::T("System:VORN_BOX_VORN_HIDDEN_BY_FILTER", {hidden})
                            : StringManager::T(infoCode_));
}

size_t MonsterManager::RowsNeeded() const {
  // However large the box, seven rows are enough; only a box with fewer rows needs fewer objects.
  return size_t(std::min(RowsFor(monsterBox), kBoxRowsInSight));
}

void MonsterManager::MakeRow() {
  engine::SceneObject& row = engine::Copy(*monsterButtonBase, monsterButtonBase->Parent());
  // A new row starts with shows at -1, so OnLateFrame fills it as soon as its place is in use.
  _monsterButtonManager.push_back({row.Get<MonsterButtonManager>()});
  makedLineNo = int(_monsterButtonManager.size()) - 1;
}

void MonsterManager::ExpandMonsterButtons() {
  while (_monsterButtonManager.size() < RowsNeeded()) MakeRow();
}

void MonsterManager::ShrinkMonsterButtons() {
  // Rows go from the end, so places 0 to n - 1 remain, the ones that a box of n rows uses.
  for (; _monsterButtonManager.size() > RowsNeeded(); _monsterButtonManager.pop_back()) {
    _monsterButtonManager.back().cells->Owner().Destroy();
  }
  makedLineNo = int(_monsterButtonManager.size()) - 1;
}

void MonsterManager::setListWidget(bool active) {
  for (const view::Object& part : {panelList, sortWidget, numberWidget}) parts::Show(part, active);
}

void MonsterManager::updateBoxNumber() {
  const UserData& user = UserData::Instance();
  const auto count = int32_t(user.Vorns.size());
  labelBox->SetText(StringManager::T("System:VORN_BOX_REST_AND_MAX", {count, user.MonsterBoxMax}));
  // Shown as soon as the box is full, not only when it is overfull.
  parts::Show(panelVornOver, count >= user.MonsterBoxMax);
}

void MonsterManager::setScrollViewRange(bool panel_active, bool resetPosition) {
  // The height depends on the mode, so the mode must be set before this call. Without a panel the
  // plate is 700, the bar 668 and the window 684; above an ability panel they are 464, 432 and
  // 448.
  const int height = kBoxHeight - (!panel_active     ? 0
                                   : IsForArmament() ? kAbilityPanelHeight
                                                     : kBottomPanelHeight);
  listPlate->SetHeight(height);
  scrollBar->SetHeight(height - 4 * kBoxMargin);
  uIPanel->clipSize.y = float(height - 2 * kBoxMargin);
  // Half the height below zero keeps the top edge of the window at 0, so that only its lower edge
  // moves with the panel.
  uIPanel->clipCentre.y = -uIPanel->clipSize.y / 2;
  if (resetPosition) ResetMonsterListScrollPointForce();
  if (scrollView->Owner().IsShown()) scrollView->ContentChanged();
}

void MonsterManager::ResetMonsterListScrollPoint() {
  if (mode != Mode::MENU) ResetMonsterListScrollPointForce();
}

void MonsterManager::ResetMonsterListScrollPointForce() {
  scrollView->SetMomentum({});
  // clipOffset.y falls below zero as the list is scrolled down, so moving by it leads back to the
  // top. The momentum is stopped first, or the list would drift on from there.
  scrollView->MoveBy({0, uIPanel->clipOffset.y, 0});
}

void MonsterManager::GoToRow(float row) {
  // MoveBy is relative, so starting from the top makes the row an absolute place. It may be a
  // fraction.
  ResetMonsterListScrollPointForce();
  scrollView->MoveBy({0, row * kBoxRowHeight * grid_scale, 0});
  if (scrollView->Owner().IsShown()) scrollView->ContentChanged();
}

// The marks alone know what can be picked, and they work on cells: one row tries all places.
void MonsterManager::GoToFirstChoice() {
  if (_monsterButtonManager.empty() || TutorialState::isTutorial) return GoToRow(0);
  Row& row = _monsterButtonManager.front();
  const auto offersOne = [&row] {
    for (int no = 0; no < kBoxColumns; ++no) {
      const MonsterButton& cell = row.cells->Cell(no);
      if (cell.Vorn && cell.IsUsable()) return true;
    }
    return false;
  };
  const int filled = FilledRows();
  int first = 0;
  // Fills this one row with each row of the list in turn, marks included, until a card is usable.
  // If the first such card is in row 2, it fills 0, 1 and 2 and stops. If there is none, first
  // ends equal to filled and the list goes to the top.
  for (FillRow(row, first); first < filled && !offersOne();) FillRow(row, ++first);
  // The row now holds whatever was tried last, so it is handed back to OnLateFrame to be filled
  // for its proper place.
  row.shows = -1;
  GoToRow(first < filled ? float(first) : 0);
}

void MonsterManager::KeepVornsInSight() {
  const float rowsInSight = uIPanel->clipSize.y / (kBoxRowHeight * grid_scale);
  // Puts the last filled row at the lower edge: with 10 of them and 5.03 in sight it goes to row
  // 4.97. When all of them fit, or the box is empty, it goes to the top.
  if (ShowsNoVorn()) GoToRow(std::max(0.0f, float(FilledRows()) - rowsInSight));
}

// The last quarter of a row has only the levels below the cards, which tell no vorn from another.
bool MonsterManager::ShowsNoVorn() const { return RowsPassed() + 0.25f >= float(FilledRows()); }

float MonsterManager::RowsPassed() const {
  // At scale 1, an offset of -272 means that two rows have passed. The lower bound on the scale
  // keeps a zero from dividing.
  return -uIPanel->clipOffset.y / (float(kBoxRowHeight) * std::max(grid_scale, 0.1f));
}

// A row that leaves at one edge comes in again at the other.
void MonsterManager::OnLateFrame() {
  if (!monsterButtonBase) return;
  // One row in each frame spreads the cost of copying. This goes on while the list is hidden, but
  // filling waits until the panel is active.
  if (_monsterButtonManager.size() < RowsNeeded()) MakeRow();
  is_making = _monsterButtonManager.size() < RowsNeeded();
  is_make_complete = !is_making;
  if (!panelList->IsActive()) return;
  const float passed = RowsPassed();
  // A list pulled beyond its top gives a negative value, which counts as row 0. The upper bound is
  // applied before the cast, so a far offset cannot overflow the int.
  const int first = passed > 0 ? int(std::min(passed, float(RowsFor(monsterBox)))) : 0;
  for (int index = first; index < first + kBoxRowsInSight; ++index) {
    // With first at 3, rows 3 to 9 use places 3, 4, 5, 6, 0, 1, 2. One row further, only row 10 is
    // new, and it takes place 3, which row 3 has just left. The other rows keep what they show, so
    // a list at rest fills nothing.
    const auto place = size_t(index % kBoxRowsInSight);
    if (place >= _monsterButtonManager.size()) continue;
    if (Row& row = _monsterButtonManager[place]; row.shows != index) FillRow(row, index);
  }
}

void MonsterManager::FillRow(Row& row, int index) {
  row.shows = index;
  MonsterButtonManager& cells = *row.cells;
  // An index past the end of the box hides the row, as happens at the bottom of the list or in a
  // short box.
  cells.Owner().SetActive(index < RowsFor(monsterBox));
  cells.Owner().SetLocalPosition({0, -float(index) * kBoxRowHeight, 0});
  for (int no = 0; no < kBoxColumns; ++no) {
    cells.SetMonster(no, index * kBoxColumns + no);
    cells.SetEnable(no);
    if (!cells.Cell(no).Vorn) continue;
    // Marks run in the order they were added, after the cell has its vorn and has been enabled, so
    // they have the last word. They rely on the check above and need not test for an empty cell.
    for (const Mark& mark : marks_) mark(cells, no);
  }
}

void MonsterManager::SetMonsterList() {
  const view::Vorns& owned = UserData::Instance().Vorns;
  strip_.clear();
  for (size_t i = 0; i < spriteIcon.size(); ++i) {
    // Keeps the ids that were drawn, because a later sort moves the vorns while these icons stay
    // as they are. Blank cells add nothing, so VornInStrip finds them past the end.
    if (i < owned.size()) strip_.push_back(owned[i]->Id);
    const std::string card = i < owned.size() ? std::to_string(owned[i]->CardId) : "blank";
    parts::ShowIconOrBlank(spriteIcon[i], "icon_l_" + card);
    spriteIcon[i]->MakePixelPerfect();
  }
}

int64_t MonsterManager::VornInStrip(size_t cell) const {
  return cell < strip_.size() ? strip_[cell] : view::kNoVorn;
}
