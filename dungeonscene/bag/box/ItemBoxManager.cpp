/*
 * Runs the item box: it lists the user's stack items and running login sheets and handles taps on
 * their buttons. Activation subscribes to changes of the user's data, each of which calls
 * ReloadItems; that rebuilds items, and Redraw replaces every entry from it. OnUseClick gets from
 * the button's name back to the item or sheet, so the names given by ItemBoxItemManager and
 * AddSheet have to keep their form.
 */
#include "dungeonscene/bag/box/ItemBoxManager.h"

#include <algorithm>
#include <utility>

#include "account/UserData.h"
#include "dungeonscene/hud/HomeWindows.h"
#include "engine/object/Registry.h"
#include "engine/system/GeneralRandom.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/ports/Port.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "services/dialogs/MessageBox.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

engine::Stream<engine::Unit> ItemBoxManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  // The parameter alone is not enough; the configuration must have "Dev" set as well.
  isDebugMode = opt->urlParam->contains("debug") && Configure::GetBool("Dev");
  return engine::Done();
}

engine::Stream<engine::Unit> ItemBoxManager::OnFrameActivate() {
  HomeController& home = Port<HomeController>::Get();
  home.updateHeader(StringManager::T("System:ITEM_BOX_TITLE"));
  Port<HomeWindows>::Get().HideInformation();
  home.SetGuide(StringManager::T("System:ITEM_BOX_INFO"));
  // Drops an earlier subscription first, so that a second activation does not lead to two reloads
  // for each change.
  userChangeEvent.Dispose();
  userChangeEvent =
      UserData::Instance().OnChange.Subscribe([this](engine::Unit) { ReloadItems(); });
  ReloadItems();
  return engine::Done();
}

engine::Stream<engine::Unit> ItemBoxManager::OnFrameDeactivate() {
  // The callback holds a plain this, and a window that is not active has no need to reload.
  userChangeEvent.Dispose();
  return engine::Done();
}

void ItemBoxManager::ReloadItems() {
  items.clear();
  if (isDebugMode) {
    for (const auto& [id, row] : Master::StackItemTemplate::Dict) {
      auto& item = *items.emplace_back(std::make_shared<UserRecords::StackItem>());
      // Debug mode makes up one item for each template, with a random id and number. Those that
      // draw 0 as their number are removed again below.
      item.Id = engine::GeneralRandom::Range(0, 10000);
      item.Num = engine::GeneralRandom::Range(0, 10000);
      item.StackItemId = id;
      item.Template = row;
    }
  } else {
    for (const auto& [id, item] : UserData::Instance().StackItems) {
      if (item->Type() != "permanent") items.push_back(item);
    }
  }
  std::erase_if(items, [](const auto& item) { return item->Num <= 0; });
  // Items of equal Order keep the sequence in which they were collected.
  std::ranges::stable_sort(items, {}, [](const auto& item) { return item->Order(); });
  Redraw();
}

void ItemBoxManager::Redraw() {
  parts::DestroyChildren(*scrollPanel);
  for (const auto& item : items) AddEntry().SetStackItem(item);
  // Sheets are no stack items and never enter items, so they come after them whatever their order.
  for (const auto& sheet : UserData::Instance().ActivePremiumLoginBonuses) AddSheet(sheet->SheetId);
  parts::Part<engine::Grid>(*scrollPanel).Arrange();
  // Only the first drawing scrolls to the start; later reloads, such as after using an item, leave
  // the player's place in the list.
  if (std::exchange(firstActivate, false)) {
    engine::Ref(scrollPanel->GetInParents<engine::ScrollView>())->ResetToStart();
  }
}

ItemBoxItemManager& ItemBoxManager::AddEntry() {
  return *parts::Place(itemBase->Owner(), *scrollPanel).Get<ItemBoxItemManager>();
}

void ItemBoxManager::AddSheet(const std::string& sheetId) {
  constexpr int kPictureOfSheets = 2020;
  const auto sheet = Master::LoginSheet::Dict.Find(sheetId);
  if (!sheet) return;
  // The entry is given no stack item, so its OnLateFrame returns early and does not overwrite the
  // texts and names set here.
  ItemBoxItemManager& entry = AddEntry();
  entry.Owner().name = "SheetItem:" + sheetId;
  entry.itemName->SetText(pqMasterDataPatch::pqNameOrBase(*sheet));
  entry.itemNum->SetText(StringManager::T("System:ITEM_BOX_IN_USE"));
  parts::ShowStackItem(*entry.itemImage, kPictureOfSheets);
  engine::SceneObject& button = entry.useButton->Owner();
  button.name = "SheetUseButton:" + sheetId;
  parts::Part<engine::Label>(button, "Label").SetText(StringManager::T("System:CONFIRM_TITLE"));
}

void ItemBoxManager::OnUseClick() {
  engine::Button* button = engine::Button::GetCurrent();
  if (!button) return;
  SoundManager::PlaySE("button_on");
  const std::string id = Util::GetStringId(*button).value_or("");
  // Sheets are told apart by the start of the name before any search, because their ids belong to
  // another table than those in items.
  if (button->Owner().name.starts_with("Sheet"))
    return Port<HomeWindows>::Get().DispLoginBonusSheet(id);

  // "UseButton:12" leads to the item with Id 12. An id that is not a number equals none, and the
  // tap then does nothing more.
  const auto item =
      std::ranges::find_if(items, [&](const auto& owned) { return ToInt32(id) == owned->Id; });
  if (item == items.end()) return;
  if ((*item)->Type() == "soloduel") {  // of use in the tower alone
    return MessageBox::Tell(MessageBox::Ready((*item)->Name(), (*item)->Desc()));
  }
  UserData::Instance()
      .UseItem(ItemBoxItemManager::StackItem(*item), true)
      .Subscribe([self = engine::Ref(this)](bool used) {
        // The answer may come after the window is gone, hence the test of self. If the item was
        // not used, the list stays as it is.
        if (self && used) self->ReloadItems();
      });
}

void ItemBoxManager::Register() {
  using C = ItemBoxManager;
  engine::Registry::Class<C, FrameWindowBase>("ItemBoxManager")
      .Fields<&C::scrollPanel, &C::itemBase>()
      .Operations<&C::ReloadItems, &C::Redraw, &C::OnUseClick, &C::OnItemClick>();
}
