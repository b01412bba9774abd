/*
 * Builds the grid of the player's armaments and turns a tap into what the frame was opened for.
 * TakeMode reads the address into a few flags, and the rest of the code mostly asks those instead
 * of the mode. CollectItems is the centre: it copies the account's armaments, narrows and sorts
 * them, and hands the rows to `listItems`; it runs again after a change of order, a sale, or a
 * visit to the details. OnItemClick then marks the armament for sale, opens its details, or emits
 * it to the subscribers that Choose has attached.
 */
#include "home/armaments/box/ArmamentListManager.h"

#include <algorithm>

#include "account/Armament.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Util.h"
#include "foundation/text/Text.h"
#include "home/armaments/box/ArmamentInfoManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

struct ListHeader {
  std::string_view title, info;
};

// By Mode.
constexpr std::string_view kListModeNames[] = {"View", "Select", "Sell", "MergeBase",
                                               "AppendAbility"};
// Indexed by Mode, like the names above, so a new mode needs an entry at the same place in both
// tables.
constexpr ListHeader kListHeaders[] = {
    {"System:ARMAMENT_LIST_TITLE", "System:ARMAMENT_LIST_INFO"},
    {"System:ARMAMENT_LIST_SELECT_TITLE", "System:ARMAMENT_LIST_SELL_INFO"},
    {"System:ARMAMENT_LIST_SELL_TITLE", "System:ARMAMENT_LIST_SELL_INFO"},
    {"System:ARMAMENT_LIST_MERGE_ABILITY_TITLE", "System:ARMAMENT_LIST_MERGE_ABILITY_INFO"},
    {"System:ARMAMENT_LIST_APPEND_ABILITY_TITLE", "System:ARMAMENT_LIST_APPEND_ABILITY"}};
constexpr ListHeader kPowerupHeader = {"System:ARMAMENT_LIST_MERGE_BASE_TITLE",
                                       "System:ARMAMENT_LIST_MERGE_BASE_INFO"};
constexpr size_t kMostForSale = 10;

}  // namespace

// The subscription can be made only once the frame exists, hence the nesting. It ends with the
// list, so `chosen` and what it captures are not held longer than that.
void ArmamentListManager::Choose(const std::string& url,
                                 std::function<void(const armoury::Arm&)> chosen) {
  WindowManager::PushFrame(url).Subscribe([chosen](const view::Object& frame) {
    const engine::Ref list = frame->Get<ArmamentListManager>();
    list->OnItemSelect().Subscribe(chosen).EndWith(list);
  });
}

void ArmamentListManager::TakeMode(FrameOption& opt) {
  // Upper case, because both values are compared directly with a template's Kind: "type=w" finds
  // the same armaments as "type=W". Left out, they don't narrow the list.
  type = AsciiUpper(armoury::Query(opt, "type"));
  abilityType = AsciiUpper(armoury::Query(opt, "ability_type"));
  mode = Mode(armoury::IndexOfName(kListModeNames, armoury::Query(opt, "mode", "select")));
  disableMaxLevel = opt.urlParam->contains("disablemaxlevel");
  // These flags only dim rows and block their taps, through ArmIsEnabled; the rows stay in the
  // list. Type and ability type, by contrast, remove rows.
  disableLockedArms = mode == Mode::Sell || mode == Mode::AppendAbility;
  disableMaterial = mode == Mode::MergeBase;
  multiSelect = mode == Mode::Sell;
  multiSelectCount = multiSelect ? kMostForSale : 0;

  const bool isPowerup = mode == Mode::MergeBase && disableMaxLevel;
  const ListHeader& header = isPowerup ? kPowerupHeader : kListHeaders[size_t(mode)];
  armoury::SetHeader(opt, header.title, header.info);
}

WindowManager::Step ArmamentListManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  TakeMode(*opt);
  // The selection has to be in place before SetSortOption collects the rows, because marked
  // armaments are exempt from the filter.
  if (const auto given = opt->Param.To<std::shared_ptr<Option>>()) multiSelectItems = given->Items;
  listItems.Attach(itemBase, scrollView, scrollPanel);
  // Loading also sets the name under which later changes are saved. Nothing is saved here, as the
  // option has only just been read.
  SetSortOption(LoadSortOption(kListModeNames[size_t(mode)]), false);
  Redraw();
  return engine::Done();
}

// The start has only just collected the rows.
WindowManager::Step ArmamentListManager::OnFrameActivate() {
  if (!std::exchange(firstActivate, false)) SetSortOption(SortOption, false);
  return engine::Done();
}

bool ArmamentListManager::IsOfWantedKind(const Armament& arm) const {
  if (!type.empty() && arm.Template()->Kind != type) return false;
  // The first slot is looked at only if it holds a gem; an empty one never matches an ability
  // type.
  return abilityType.empty() ||
         (arm.SoulId0 != 0 && arm.AbilitiesWithEmpty()[0].Template()->Kind == abilityType);
}

void ArmamentListManager::CollectItems() {
  items = UserData::Instance().Armaments;
  std::erase_if(items, [this](const auto& arm) { return !IsOfWantedKind(*arm); });
  // Only what the player's own filter hides is counted, so the kind has to be sorted out first.
  // With 30 armaments, 12 of the wanted kind and 5 of those filtered away, the alert says 5, not
  // 23.
  const size_t filteredOut = std::erase_if(items, [this](const auto& arm) {
    // What is marked stays in sight.
    return !SortOption.Filter(*arm) && std::ranges::count(multiSelectItems, arm->Id) == 0;
  });
  // Stable, so armaments that compare as equal keep the account's order and don't jump about
  // between redraws.
  std::ranges::stable_sort(
      items, [this](const auto& a, const auto& b) { return SortOption.Compare(*a, *b) < 0; });
  // The blank entry, which empties a slot.
  if (mode == Mode::Select) items.insert(items.begin(), std::make_shared<Armament>());

  // Comes after the filter, which still goes by the old selection, and before the rows and the
  // sale bar are drawn, so neither shows a mark on something that can't be sold.
  DropUnsellable();
  listItems.Place(armoury::RowsOf(items));
  DrawCounts(filteredOut);
  DrawSaleBar();
}

void ArmamentListManager::DrawCounts(size_t filteredOut) {
  filterAssertLabel->Owner().SetActive(filteredOut > 0);
  filterAssertLabel->SetText(StringManager::T("System:ARMAMENT_FILTER_ALERT", {int(filteredOut)}));
  // "Empty" is shown only when the filter isn't the cause; otherwise the alert above explains the
  // bare list. In Select mode the blank entry keeps `items` from ever being empty.
  parts::Show(emptyLabel, items.empty() && filteredOut == 0);

  const UserData& user = UserData::Instance();
  const int count = int(user.Armaments.size()), box = user.UserArms.ArmamentBox;
  // The total is of all armaments owned, not of the rows shown, and turns red as soon as the box
  // is full: 50/50 is red, 49/50 is not.
  bottomLabel->SetText((count >= box ? "[FF0000]" : "") + std::to_string(count) + "/" +
                       std::to_string(box));
}

// Each line lets the armament pass if its flag is off, so with no flags set everything is enabled.
// With several set, all the conditions must hold.
bool ArmamentListManager::ArmIsEnabled(const armoury::Arm& arm) const {
  if (!arm) return true;
  return (!disableLockedArms || armoury::CanSpare(arm->Id)) &&
         (!disableMaxLevel || arm->Level < arm->MaxLevel()) &&
         (!disableMaterial || arm->IsEquipable());
}

// The same cell is drawn again whenever the selection changes, so each mark is set either way, on
// or off, and never just switched on.
void ArmamentListManager::RedrawItem(ScrollListItem& row) {
  engine::SceneObject& cell = *row.GameObj;
  const armoury::Arm arm = row.Obj.To<armoury::Arm>();
  const engine::Ref icon = cell.Get<ArmamentIconManager>();
  icon->SetItem(arm);
  icon->OnLongtap = [self = engine::Ref(this), arm](ArmamentIconManager&) {
    arm->Unopen = false;
    self->CollectItems();
  };
  icon->Refresh();
  const float light = ArmIsEnabled(arm) ? 1 : 0.5f;
  icon->SetColour({light, light, light, 1});

  const auto place = std::ranges::find(multiSelectItems, arm->Id);
  const bool isSelected = multiSelect && place != multiSelectItems.end();
  parts::ShowIconOrBlank(
      Util::FindByName<engine::Sprite>(cell, "Sprite(Mark)"),
      isSelected ? "select_mark" + std::to_string(place - multiSelectItems.begin() + 1) : "");

  const bool isBlank = arm->ArmId == 0;
  parts::ShowNamed(cell, "Sprite(Lock)", arm->Protected);
  parts::ShowNamed(cell, "Sprite(New)", arm->Unopen);
  parts::ShowNamed(cell, "Sprite(Equip)", !isBlank && UserData::Instance().UserArms.IsEquip(*arm));
  parts::SetText(Util::FindByName<engine::Label>(cell, "Sprite(SortKey)"),
                 isBlank ? "" : SortOption.GetLabel(*arm));
}

void ArmamentListManager::RedrawExisting() {
  listItems.ForEachInSight([this](ScrollListItem& row) { RedrawItem(row); });
}

void ArmamentListManager::RedrawAllItems() {
  listItems.Follow([this](ScrollListItem& row) { RedrawItem(row); });
}

void ArmamentListManager::Redraw() {
  DrawSortPanel();
  DrawSaleBar();
}

void ArmamentListManager::OnItemClick() {
  const auto found = std::ranges::find(items, armoury::PressedId(), &Armament::Id);
  if (found == items.end()) return;
  selectedItem = *found;
  // A dimmed row ignores the tap without a sound, though `selectedItem` has already been set.
  if (!ArmIsEnabled(selectedItem)) return;
  if (multiSelect) return ToggleSelection(selectedItem->Id);

  SoundManager::PlaySE("button_on");
  if (mode == Mode::View) {
    ArmamentInfoManager::Open(selectedItem, false, false, false)
        .Subscribe([self = engine::Ref(this)] {
          // The details may have changed the lock, a gem or the "new" mark, so the rows are
          // collected again rather than just redrawn.
          if (self) self->CollectItems();
        });
    return;
  }
  // Emitted before the pop, while the list and its subscribers are still alive and before the
  // frame below is shown again. In the merge and ability modes the list stays open, and closing it
  // is left to the subscriber.
  onItemSelect.Emit(selectedItem);
  if (mode == Mode::Select) WindowManager::PopFrame();
}

void ArmamentListManager::OnMergeClick() {
  SoundManager::PlaySE("button_on");
  WindowManager::PopFrame();
}

void ArmamentListManager::Register() {
  using C = ArmamentListManager;
  engine::Registry::Class<Option>("ArmamentListManager+Option").Fields<&Option::Items>();
  engine::Registry::Class<C, FrameWindowBase>("ArmamentListManager")
      .Fields<&C::itemBase, &C::scrollView, &C::scrollPanel, &C::sortLabel, &C::bottomLabel,
              &C::filterAssertLabel, &C::emptyLabel, &C::filterTopPanel, &C::filterBottomPanel,
              &C::sellBottomPanel, &C::sellBottomSelectLabel, &C::sellBottomGoldLabel,
              &C::sellBottomButton>()
      .Operations<&C::CollectItems, &C::Redraw, &C::OnItemClick, &C::OnMergeClick, &C::OnSortClick,
                  &C::OnSortButtonClick, &C::OnFilterButtonClick, &C::OnSellClick>();
}
