/*
 * Shows the player's vorns in a scrolling grid and reports the one that is clicked. SetSortOption
 * filters, sorts and gives each remaining vorn a fixed position, but creates no rows. OnLateFrame
 * then borrows rows from the itemBase pool for positions near the middle of the view and returns
 * those that have moved too far away. A new order from the sort dialog goes through SetSortOption
 * again, this time with saving.
 */
#include "home/vorns/box/VornListManager2.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widget.h"
#include "home/vorns/box/MonsterSortButtonManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/cells/VornButtonManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/lists/PoolBehavior.h"

namespace {

constexpr const char* kPickListOrder = "SWITCH_VORN";
constexpr int kPickColumns = 5, kPickPitch = 120, kLeastPickHeight = 704;
constexpr float kPickReach = 500;  // from the middle of the view: rows beyond it do not exist

bool HasFoughtInThisRun(const view::Vorn& vorn) {
  // Outside a run there is no player to ask, so no vorn counts as having fought.
  if (!RogueLib::PlayerManager::HasInstance()) return false;
  return std::ranges::count(run::Player().usedVornIds, vorn->Id) > 0;
}

}  // namespace

engine::Stream<engine::Unit> VornListManager2::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "default";
  // The option has just been read from the user data, so it is not written back.
  SetSortOption(UserData::Instance().GetSortOption(kPickListOrder), false);
  return LuaFrameWindow::OnFrameStart(opt);
}

void VornListManager2::SetSortOption(std::shared_ptr<::SortOption> so, bool withSave) {
  UserData& user = UserData::Instance();
  if (withSave) user.SetSortOption(kPickListOrder, so);
  SortOption = so;
  // A copy of the list, since the erasing and sorting below must not change the account's own.
  view::Vorns items = user.Vorns;
  // Filter returns true for a vorn to be left out. Only these are counted for the notice; vorns
  // that have fought are removed afterwards and not mentioned.
  const auto hidden =
      int32_t(std::erase_if(items, [&](const view::Vorn& vorn) { return so->Filter(*vorn); }));
  std::erase_if(items, HasFoughtInThisRun);
  // Stable, so vorns that compare equal keep the order they have in the account.
  std::ranges::stable_sort(
      items, [&](const view::Vorn& a, const view::Vorn& b) { return so->Compare(*a, *b) < 0; });

  // Rows go back to the pool before the items are dropped, as the items hold the only pointers by
  // which this class can return them.
  for (ScrollListItem& item : listItems) Release(item);
  listItems.clear();
  for (int i = 0; i < int(items.size()); ++i) {
    // Columns are centred on 0 and rows run downwards: item 7 is in column 2 of row 1, at x = 0
    // and y = -180.
    const int x = kPickPitch * (i % kPickColumns - kPickColumns / 2);
    const int y = -kPickPitch * (i / kPickColumns) - kPickPitch / 2;
    listItems.push_back({{float(x), float(y), 0}, items[size_t(i)], {}});
  }
  // Rounds up, so 11 vorns take 3 rows. Their 420 is below the least height and becomes 704; 30
  // vorns take 6 rows and get 780.
  const int rows = (int(items.size()) + kPickColumns - 1) / kPickColumns;
  scrollPanel->SetHeight(std::max(kPickPitch * rows + kPickPitch / 2, kLeastPickHeight));
  if (Owner().IsShown()) scrollView->ResetToStart();

  sortLabel->SetText(MonsterSortButtonManager::Caption(*so));
  filterAssertLabel->SetText(
      hidden > 0 ? StringManager::T("System:VORN_BOX_VORN_HIDDEN_BY_FILTER", {hidden}) : "");
  parts::Show(emptyNotice, items.empty());
}

void VornListManager2::Release(ScrollListItem& item) {
  // Emptying GameObj marks the item as having no row, so a repeated call does nothing and
  // OnLateFrame can give it a new one.
  if (item.GameObj) itemBase->Release(*std::exchange(item.GameObj, {}));
}

void VornListManager2::OnLateFrame() {
  if (!scrollView) return;
  const engine::Panel& window = *engine::Ref(scrollView->Owner().Get<engine::Panel>());
  // The middle of the view in the list's own coordinates. With the list moved up by 300 and the
  // clip values at 0 it is -300, so items from y = -800 to 200 have rows.
  const float middle =
      window.clipCentre.y + window.clipOffset.y - scrollPanel->Owner().LocalPosition().y;
  for (ScrollListItem& item : listItems) {
    if (std::abs(item.Position.y - middle) > kPickReach) {
      Release(item);
    } else if (!item.GameObj) {
      const auto vorn = item.Obj.To<view::Vorn>();
      engine::SceneObject& row = itemBase->Create();
      item.GameObj = &row;
      row.name = "Vorn:" + std::to_string(vorn->Id);
      row.SetParent(&scrollPanel->Owner(), engine::Keep::LocalValues);
      row.SetLocalPosition(item.Position);
      row.Get<VornButtonManager>()->SetVorn(vorn);
      row.SetActive(true);
    }
  }
}

void VornListManager2::OnVornClick() {
  SoundManager::PlaySE("button_on");
  const view::Button pressed = engine::Button::GetCurrent();
  // The button and its VornButtonManager have to sit on the same object.
  selectedVorn = engine::Ref(pressed->Owner().Get<VornButtonManager>())->vorn();
  onVornSelect.Emit(selectedVorn);
}

void VornListManager2::OnCloseClick() { WindowManager::PopFrame(); }

void VornListManager2::OnSortClick() {
  if (!SortOption) return;
  // The dialog edits the current option in place; the clone it returns then replaces that option
  // and is saved.
  MonsterSortButtonManager::Ask(StringManager::T("System:VORN_BOX_CHANGE"), SortOption)
      .Subscribe(
          [this](const std::shared_ptr<::SortOption>& chosen) { SetSortOption(chosen, true); })
      .EndWith(this);
}

void VornListManager2::Register() {
  using C = VornListManager2;
  engine::Registry::Class<C, LuaFrameWindow>("VornListManager2")
      .Fields<&C::itemBase, &C::scrollView, &C::scrollPanel, &C::sortLabel, &C::filterAssertLabel,
              &C::emptyNotice>()
      .Operations<&C::OnVornClick, &C::OnSortClick, &C::OnCloseClick>();
}
