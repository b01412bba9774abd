/*
 * Lists the items that work in the tower and applies the one the player picks. ReloadItems gathers
 * the account's records, and Redraw matches them with the master templates, so items the player
 * lacks get a cell too. A press leads from OnUseClick through a confirmation to Use, which changes
 * the party, notes the item in PVPManagerParam and lowers the count, after which the cells are
 * drawn again. The records are shared with the account, so a lowered count holds there as well.
 * The balloon also serves the intermission screen for its healing messages.
 */
#include "partybattle/scene/tower/SoloDuelItemBoxManager.h"

#include <algorithm>

#include "account/UserData.h"
#include "dungeonscene/bag/box/ItemBoxItemManager.h"
#include "engine/frame/Schedule.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "foundation/scene/Util.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/tower/SoloDuelIntermissionManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr std::string_view kTowerItem = "soloduel";

// Ties an item's special to its feedback: status and movesGauge are the two arguments for
// UpdateStatus, and sound is played after it.
struct ItemShow {
  std::string_view special;
  const char* status;
  bool movesGauge;
  std::string_view sound;
};
// Several specials may share a status: "heal" and "resurrect" both refresh "hp" and move the
// gauge. "overkill" is shown under another name, "fever".
constexpr ItemShow kItemShows[] = {
    {"heal", "hp", true, "22_EffectHpUp"},        {"resurrect", "hp", true, "22_EffectHpUp"},
    {"attack", "attack", false, "equipItem"},     {"defense", "defense", false, "equipItem"},
    {"assist", "assist", false, "22_EffectHpUp"}, {"overkill", "fever", false, "skillLvUp"},
};

// It belongs to the scene, since the box is hidden while a vorn's details are open.
engine::Routine HideBalloon(engine::Ref<engine::SceneObject> balloon) {
  co_await engine::Seconds(3);
  // The balloon may have been destroyed during the wait.
  if (balloon) balloon->SetActive(false);
}

}  // namespace

void SoloDuelItemBoxManager::OnStart() {
  if (scrollView) scrollView->ResetToStart();
}

void SoloDuelItemBoxManager::OnEnable() {
  if (!itemBase) return;
  // itemBase is only the pattern that Cell copies, so it stays hidden itself.
  itemBase->Owner().SetActive(false);
  ReloadItems();
}

void SoloDuelItemBoxManager::ReloadItems() {
  items.clear();
  // Takes every stack item, not just those of the tower; Redraw filters by type, and Use checks
  // the type again.
  for (const auto& [id, item] : UserData::Instance().StackItems) items.push_back(item);
  Redraw();
}

ItemBoxItemManager& SoloDuelItemBoxManager::Cell(size_t index) {
  // Grows by one cell at most, so indexes must be asked for in order from 0, as Redraw does. Cells
  // already made are filled anew on later redraws.
  if (index == itemManagers.size()) {
    itemManagers.emplace_back(
        parts::Place(itemBase->Owner(), *scrollPanel).Get<ItemBoxItemManager>());
  }
  return *itemManagers[index];
}

void SoloDuelItemBoxManager::Redraw() {
  size_t count = 0;
  for (const auto& [id, row] : Master::StackItemTemplate::Dict) {
    if (row->Type != kTowerItem) continue;
    // Matches by StackItemId, the key of the template, and not by the record's own Id, which
    // OnUseClick goes by.
    const auto owned = std::ranges::find(items, id, &UserRecords::StackItem::StackItemId);
    // An item the player lacks gets a passing record with just its id and template. It never
    // enters items, so OnUseClick cannot find it there.
    const Item item = owned != items.end()
                          ? *owned
                          : std::make_shared<UserRecords::StackItem>(
                                UserRecords::StackItem{.StackItemId = id, .Template = row});
    // count moves on only for tower items, which leaves no gaps between cells.
    ItemBoxItemManager& cell = Cell(count++);
    cell.SetStackItem(item);
    cell.useButton->SetEnabled(item->Num >= 1);
    if (auto* desc = Util::FindByName<engine::Label>(cell.Owner(), "Label(Desc)")) {
      desc->SetText(item->Desc());
    }
  }
  // Appears when the master data has no tower item at all, not when the player merely owns none.
  itemNotFound->SetActive(count == 0);
  if (auto* grid = scrollPanel->Get<engine::Grid>()) grid->Arrange();
}

void SoloDuelItemBoxManager::OnUseClick() {
  SoundManager::PlaySE("button_on");
  const int id = Util::GetId(engine::Button::Pressed());
  const auto found = std::ranges::find(items, id, &UserRecords::StackItem::Id);
  if (found == items.end() || (*found)->Num < 1)
    return MessageBox::Tell("System:SOLE_DUEL_NO_ITEM");
  // Holds the record by shared pointer, so it outlives a ReloadItems that clears the list while
  // the question is open.
  const auto confirmed = [this, item = *found] {
    Use(*item);
    Redraw();
  };
  MessageBox::Ask(
      {"System:USE_ITEM_CONFIRM", {(*found)->Name(), (*found)->Desc()}, "System:CONFIRM"}, this,
      confirmed);
}

void SoloDuelItemBoxManager::Use(UserRecords::StackItem& item) {
  if (item.Type() != kTowerItem) throw engine::Error("Invalid item type. Type=" + item.Type());
  PVPManagerParam& param = PVPManagerParam::Instance();
  RoguePVP::Party* party = RogueLib::PVPEngine::Instance().partys->Get1(1);
  // Asked before TryUseItem, so that a second use gets its own message instead of "no effect".
  // Nothing is recorded or spent until both checks have passed.
  if (param.HasUsed(item)) return MessageBox::Tell("System:SOLE_DUEL_ALREADY_USE");
  if (!party || !param.TryUseItem(item)) return MessageBox::Tell("System:SOLE_DUEL_NO_EFFECT");

  param.usedItems.push_back(item);  // the server will charge for it
  party->UseItem(item);
  // OnUseClick has seen at least one. When 1 becomes 0, the Redraw that follows turns the use
  // button off.
  --item.Num;
  DispItemUseBalloon(item.Desc());
  const auto* show = std::ranges::find(kItemShows, item.Special(), &ItemShow::special);
  // An item whose special is not in the table has still been used and has shown its balloon; only
  // the medals and the sound are left out.
  if (show == std::end(kItemShows)) return;
  // For "heal" this is UpdateStatus("hp", true): the party's medals and then its gauge.
  sdiManager->UpdateStatus(show->status, show->movesGauge);
  SoundManager::PlaySE(show->sound);
}

void SoloDuelItemBoxManager::DispItemUseBalloon(const std::string& message) {
  if (!ItemUseBaloon) return;
  ItemUseBaloon->SetActive(true);
  // Starts the pop again even if the balloon is still showing an earlier message.
  if (auto* pop = ItemUseBaloon->Get<engine::ScaleTween>()) pop->Restart();
  parts::Part<engine::Label>(*ItemUseBaloon, "Label(ItemDesc)").SetText(message);
  engine::Schedule::StartForScene(HideBalloon(ItemUseBaloon));
}

void SoloDuelItemBoxManager::Register() {
  using C = SoloDuelItemBoxManager;
  engine::Registry::Class<C, engine::Component>("SoloDuelItemBoxManager")
      .Fields<&C::scrollView, &C::scrollPanel, &C::itemBase, &C::itemNotFound, &C::sdiManager,
              &C::ItemUseBaloon>()
      .Operations<&C::ReloadItems, &C::Redraw, &C::DispItemUseBalloon, &C::OnUseClick,
                  &C::OnItemClick>();
}
