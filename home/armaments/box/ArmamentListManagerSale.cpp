// Selling from the list. What is locked or equipped never stays in the selection.

#include <algorithm>

#include "account/Armament.h"
#include "account/UserData.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/ports/Port.h"
#include "home/armaments/box/ArmamentListManager.h"
#include "home/controller/HomeManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "webapi/LockedCall.h"

namespace {

// The code of the warning that it is worth; null for none.
const char* SaleNoticeOf(const Armament& arm) {
  // Rarity is tested first, so a rare armament that has also been improved gets the rarity notice.
  if (arm.Rarity() >= 3) return "System:ARM_SELL_NOTICE_RARITY";
  const std::vector<Ability> abilities = arm.Abilities();
  const bool hasGrown = std::ranges::any_of(abilities, [](auto& one) { return one.Level > 1; });
  // Any one sign is enough: level 1 or more, an ability above level 1, or two abilities. Level 0
  // with a single ability at level 1 gives no notice.
  const bool isImproved = arm.Level >= 1 || hasGrown || abilities.size() >= 2;
  return isImproved ? "System:ARM_SELL_NOTICE_LEVEL" : nullptr;
}

}  // namespace

void ArmamentListManager::ToggleSelection(int64_t id) {
  // erase returns how many ids it removed: 1 means the tap has unmarked the armament, 0 that it
  // wasn't marked and is to be added. With ten marked, an eleventh only plays "cancel" and changes
  // nothing.
  if (std::erase(multiSelectItems, id) == 0) {
    if (multiSelectItems.size() >= multiSelectCount) return SoundManager::PlaySE("cancel");
    multiSelectItems.push_back(id);
  }
  RedrawExisting();
  Redraw();
  SoundManager::PlaySE("button_on");
}

void ArmamentListManager::DropUnsellable() {
  std::erase_if(multiSelectItems, [](int64_t id) { return !armoury::CanSpare(id); });
}

int64_t ArmamentListManager::SelectedGold() const {
  int64_t gold = 0;
  for (const int64_t id : multiSelectItems) {
    // Ids that the account no longer has add nothing to the sum.
    if (const armoury::Arm arm = armoury::Owned(id)) gold += arm->Gold();
  }
  return gold;
}

void ArmamentListManager::DrawSaleBar() {
  // The bar gives way while the sort and filter panels are out, and OnSortClick's last Redraw
  // brings it back.
  sellBottomPanel->SetActive(mode == Mode::Sell && !filterDisplayed);
  sellBottomSelectLabel->SetText(std::to_string(multiSelectItems.size()) + "/" +
                                 std::to_string(multiSelectCount));
  sellBottomGoldLabel->SetText(std::to_string(SelectedGold()) + "G");
  sellBottomButton->SetEnabled(!multiSelectItems.empty());
}

void ArmamentListManager::OnSellClick() {
  SoundManager::PlaySE("button_on");
  DropUnsellable();
  for (const int64_t id : multiSelectItems) {
    // The first armament worth a notice decides the text, and one question covers the whole
    // selection. Agreeing to it leads on to the usual confirmation, so such a sale is asked about
    // twice.
    if (const char* notice = SaleNoticeOf(*armoury::Owned(id))) {
      return MessageBox::Ask(notice, this, [this] { SellItemWithConfirm(); });
    }
  }
  SellItemWithConfirm();
}

void ArmamentListManager::SellItemWithConfirm() {
  MessageBox::Ask({"System:ARM_SELL_CONFIRM", {int(multiSelectItems.size()), SelectedGold()}}, this,
                  [this] { SellItems(); });
}

void ArmamentListManager::SellItems() {
  // Checked again, because the selection was last checked before the questions were asked. If
  // nothing is left, no request is made and the rows are just brought up to date.
  DropUnsellable();
  if (multiSelectItems.empty()) return CollectItems();
  // A copy, so that exactly the ids sent to the server are removed from the account when the
  // answer comes, whatever has become of the selection.
  const std::vector<int64_t> ids = multiSelectItems;
  LockedCall("armament/sell", {{"ids", ids}}, this, [this, ids](const Json& answer) {
    UserData::Instance().Gold = MarloxLib::Qs::JsonExtension::Get<int32_t>(answer, "gold");
    for (const int64_t id : ids) armoury::Lose(id);
    // Cleared before Redraw, so the bar goes back to 0 and its button is disabled. The rows
    // themselves are collected again only once the message is closed.
    multiSelectItems.clear();
    Redraw();
    if (HomeManager* home = HomeManager::Instance()) home->updateStaminaInfo(true);
    for (const float delay : {0.0f, 0.1f, 0.2f}) SoundManager::PlaySEdeley("getCoin", delay);
    MessageBox::Tell("System:ARM_SOLD", this, [this] { CollectItems(); });
  });
}
