// The two panels that slide over the list, and what they remember.

#include <algorithm>

#include "engine/motion/Tween.h"
#include "engine/system/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/scene/Util.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/armaments/box/ArmamentListManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr float kSortPanelSeconds = 0.3f;

// Gives null if the panel has no button for the key; both callers skip those, so a layout may
// leave some out.
engine::Button* KeyButton(engine::SceneObject& panel, std::string_view key) {
  return Util::FindByName<engine::Button>(panel, "Button:" + std::string(key));
}

const char* ArrowOf(const ArmamentSortOption& option) { return option.IsDesc ? "▼" : "▲"; }

void DrawFilterButtons(engine::SceneObject& panel, const ArmamentSortOption& option) {
  for (size_t bit = 0; bit < option.kFilterKeyNames.size(); ++bit) {
    engine::Button* button = KeyButton(panel, option.kFilterKeyNames[bit]);
    if (!button) continue;
    // The place in the name table is the number of the bit: the name at index 3 stands for the
    // flag 8. Reordering the names would therefore change what the buttons, and saved filters,
    // mean.
    const auto flag = ArmamentFilterKey(1 << bit);
    const bool isElement = flag < ArmamentFilterKey::Weapon;
    armoury::SetFilterButton(*button, option.Has(flag),
                             isElement ? "button_round_gray_on" : "button_round_green");
  }
}

void DrawSortButtons(engine::SceneObject& panel, const ArmamentSortOption& option) {
  for (size_t key = 0; key < option.kSortKeyNames.size(); ++key) {
    engine::Button* button = KeyButton(panel, option.kSortKeyNames[key]);
    if (!button) continue;
    // Here the index is the key's value itself, not a bit, since only one order can be current.
    const bool isCurrent = ArmamentSortKey(key) == option.SortKey;
    parts::SetFace(*button,
                   isCurrent ? "button_general_rectangle_green" : "button_general_rectangle");
    parts::ShowNamed(button->Owner(), "Label(Arrow)", isCurrent);
    parts::SetNamedText(button->Owner(), "Label(Arrow)", ArrowOf(option));
  }
}

}  // namespace

// Also sets `sortOptionName`, under which SetSortOption saves, so it must run before the first
// save. In Sell mode the name is "ArmamentSort__Sell".
ArmamentSortOption ArmamentListManager::LoadSortOption(std::string_view name) {
  sortOptionName = "ArmamentSort__" + std::string(name);
  return ArmamentSortOption::Read(MarloxLib::Qs::PlayerPrefs::GetString(sortOptionName, ""));
}

// The option is stored first because CollectItems filters and sorts by the member. Every call also
// scrolls the list, even when the option is the same.
void ArmamentListManager::SetSortOption(ArmamentSortOption option, bool withSave) {
  SortOption = option;
  if (withSave) {
    const std::string json = MarloxLib::Qs::JsonUtil::Serialize(option);
    engine::Log::Write("save:" + sortOptionName + " " + json);
    MarloxLib::Qs::PlayerPrefs::SetString(sortOptionName, json);
    MarloxLib::Qs::PlayerPrefs::TryFlush();
  }
  CollectItems();
  // Scrolls to the first armament that can be tapped: if the first seven are dimmed, the index is
  // 7. If none is enabled, it equals the number of items, one past the last.
  const auto first =
      std::ranges::find_if(items, [this](const armoury::Arm& arm) { return ArmIsEnabled(arm); });
  listItems.Rewind(size_t(first - items.begin()));
}

void ArmamentListManager::DrawSortPanel() {
  filterTopPanel->SetActive(filterDisplayed);
  filterBottomPanel->SetActive(filterDisplayed);
  sortLabel->SetText(filterDisplayed
                         ? StringManager::T("System:CLOSE")
                         : SortOption.SortKeyString(SortOption.SortKey) + ArrowOf(SortOption));
  DrawFilterButtons(*filterTopPanel, SortOption);
  DrawSortButtons(*filterBottomPanel, SortOption);
}

void ArmamentListManager::OnSortClick() {
  SoundManager::PlaySE("button_on");
  // True if the panels were closed. `filterDisplayed` is set either way, because they must stay
  // visible while they slide out as well as in.
  const bool opens = !std::exchange(filterDisplayed, true);
  Redraw();
  for (const view::Object& panel : {filterTopPanel, filterBottomPanel}) {
    if (auto* tween = Util::FindByName<engine::Tween>(*panel, "MoveBase")) tween->Play(opens);
  }
  // The screen is locked for as long as the slide lasts, so a second tap can't turn it round
  // halfway. Only then does the flag take its real value, which on closing hides the panels.
  // EndWith drops the callback if the list goes first, as it uses a bare `this`.
  ObservableExtension::ScreenLock(ObservableExtension::Delay(engine::Done(), kSortPanelSeconds))
      .Subscribe([this, opens] {
        filterDisplayed = opens;
        Redraw();
      })
      .EndWith(this);
}

void ArmamentListManager::OnSortButtonClick() {
  SoundManager::PlaySE("button_on");
  const auto key =
      ArmamentSortKey(armoury::IndexOfName(SortOption.kSortKeyNames, armoury::PressedKey()));
  // Must come before the key is stored, as it compares with the old one. A new key starts in
  // descending order; the current key flips, so tapping it repeatedly gives ▲, ▼, ▲ from a
  // descending start.
  SortOption.IsDesc = key != SortOption.SortKey || !SortOption.IsDesc;
  SortOption.SortKey = key;
  SetSortOption(SortOption, true);
  Redraw();
}

void ArmamentListManager::OnFilterButtonClick() {
  SoundManager::PlaySE("button_on");
  const int32_t flag = 1 << armoury::IndexOfName(SortOption.kFilterKeyNames, armoury::PressedKey());
  // XOR flips just the tapped flag and leaves the others: with 5 set, index 2 gives the flag 4 and
  // leaves 1, and a second tap restores 5.
  SortOption.FilterKey = ArmamentFilterKey(int32_t(SortOption.FilterKey) ^ flag);
  // Saves at once and collects the rows anew, but doesn't touch the panels; the Redraw after it
  // updates the buttons.
  SetSortOption(SortOption, true);
  Redraw();
}
