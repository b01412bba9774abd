/*
 * Lists the items of the emerald shop and buys them. refreshButtons builds a row for each item,
 * named by the item's id, and the later steps find item and row again by that name. A click leads
 * through BuyTicketConfirm and its question to BuyTicket, which sends the request. The answer
 * updates the account first, and then the statistics, the dialog about the purchase and the number
 * on the row. From that dialog the player can go straight to where the item is used.
 */
#include "home/shop/BuyTicketListManager.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/text/Text.h"
#include "home/armaments/parts/ArmIconManager.h"
#include "home/controller/HomeManager.h"
#include "home/presents/Rewards.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/EmeraldShopItem.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/LockedCall.h"

namespace {

using Master::EmeraldShopItem;

std::string PictureOf(const EmeraldShopItem& item) {
  // The stack item takes precedence over Image: id 3 gives "mc_stack_item3" whatever the image
  // says. Otherwise an image "Vorn:12" is lowered and gives "vorn_icon_12".
  if (item.StackItemId > 0 || item.Image.empty()) {
    return "mc_stack_item" + std::to_string(item.StackItemId);
  }
  const std::string image = AsciiLower(item.Image);
  if (image.starts_with("vorn:")) return "vorn_icon_" + image.substr(5);
  if (image.starts_with("arms:")) {
    // A part after "arms:" that is no number falls back to 0.
    return ArmIconManager::GetSpriteInfo(ToInt32(image.substr(5)).value_or(0)).IconSprite;
  }
  return image;
}

bool ShowsCard(std::string_view image) {
  return image.starts_with("vorn:") || image.starts_with("arms:");
}

void ShowOwned(engine::SceneObject& entry, const EmeraldShopItem& item, bool isCounted,
               std::string_view code) {
  const int32_t owned = UserData::Instance().FindStackItemById(item.StackItemId)->Num;
  // The label is emptied for things that are not counted, since the row is a copy that may carry
  // the text of its template.
  parts::Part<engine::Label>(entry, "Sprite(Base)/Sprite(Icon)/Label(Num)")
      .SetText(isCounted ? StringManager::T(code, {owned}) : "");
}

// Where a bought thing is used.
struct Shortcut {
  std::string_view captionCode;
  void (HomeManager::*go)();
};

Shortcut ShortcutOf(const std::string& id) {
  if (id == "changejewel") return {"System:VORN", &HomeManager::OnPushButtonGotoMonster};
  // "towerkey" must match whole, while "boostitem" may stand anywhere in the id. Whatever matches
  // nothing here goes to the event screen.
  if (id == "towerkey" || id.find("boostitem") != std::string::npos) {
    return {"System:TOWER", &HomeManager::OnPushButtonGotoSoloDuel};
  }
  return {"System:EVENT", &HomeManager::OnPushButtonGotoEvent};
}

}  // namespace

void BuyTicketListManager::refreshButtons() {
  // The member is emptied before the rows are destroyed, so it never holds on to a destroyed one.
  for (const auto& entry : std::exchange(ticketButtons, {})) entry->DestroyNow();
  for (const auto& item : EmeraldShopItem::List()) makeTicketButton(*item);
  Owner().GetInParents<engine::ScrollView>()->ResetToStart();
}

void BuyTicketListManager::makeTicketButton(const Item& item) {
  engine::SceneObject& entry = parts::Place(*ticketButtonBase, Owner());
  // This name is the key of the row: BuyTicketConfirm reads the item's id from it, and BuyTicket
  // finds the row by it.
  entry.name = item.Id;
  const engine::SceneObject& base = parts::Child(entry, "Sprite(Base)");
  const auto write = [&](std::string_view path, const std::string& text) {
    parts::Part<engine::Label>(base, path).SetText(text);
  };
  write("Label(Name)", pqMasterDataPatch::pqNameOrBase(item));
  write("Label(Desc)", pqMasterDataPatch::FilledTextIn(
                           item, pqLocalization::CurrentLocaleInfo().DescTableField, item.Desc));
  write("Button(Change)/Sprite(Emerald)/Label", StringManager::T("System:ITEM_UNIT", {item.Price}));
  write("Sprite(Limit)/Label",
        StringManager::T("System:BUY_TICKET_NOT_ENOUGH_HOME_LEVEL", {item.RequireHomeLevel}));
  // The text is written on every row, but the panel shows only below the required level: at house
  // level 3 it covers an item that needs 5.
  parts::Child(base, "Sprite(Limit)")
      .SetActive(UserData::Instance().HouseLevel < item.RequireHomeLevel);
  parts::ShowIcon(parts::Part<engine::Sprite>(base, "Sprite(Icon)"), PictureOf(item));
  // Counted are stack items, and things whose image is neither empty nor a card. With no stack id,
  // "vorn:12" therefore shows no number.
  const bool isCounted =
      item.StackItemId > 0 || !(item.Image.empty() || ShowsCard(AsciiLower(item.Image)));
  ShowOwned(entry, item, isCounted, "System:BUY_TICKET_HAS_ITEM");
  ticketButtons.emplace_back(&entry);
}

void BuyTicketListManager::BuyTicketConfirm() {
  // The button lies two levels below its row, under "Sprite(Base)", so the second parent carries
  // the item's id. Moving the button within the row would break this lookup.
  const auto item =
      EmeraldShopItem::Dict.Find(engine::Button::Pressed().Owner().Parent()->Parent()->name);
  if (!item) return;
  const auto confirmed = [this, item] {
    // The balance is compared after the player agrees, so it is the one at that moment and not the
    // one when the question opened. A balance equal to the price is enough.
    if (UserData::Instance().Emerald >= item->Price) return BuyTicket(item->Id, false);
    // The list closes before the dialog about missing emeralds opens.
    CloseList();
    HomeManager::Instance()->OpenNoEmeraldDialog();
  };
  MessageBox::Ask(
      {"System:BUY_TICKET_EXCHANGE_CONFIRM", {item->Price, pqMasterDataPatch::pqNameOrBase(*item)}},
      this, confirmed);
  SoundManager::PlaySE("button_on");
}

void BuyTicketListManager::BuyTicket(const std::string& item_id, bool is_close_only) {
  // Tracked before the request is sent, so it counts attempts, whatever the server answers.
  FiveRocks::TrackEvent("emerald", "buy_ticket", item_id, "", -1);
  const auto answered = [this, item_id, is_close_only](const Json& answer) {
    UserData& user = UserData::Instance();
    // The totals must be in the account before the lines below, which report the new emerald
    // balance and refresh the header and the row from it.
    MarloxLib::Qs::JsonExtension::Get<Rewards::Result>(answer, "present_result")
        .UpdateUserData(user);
    FiveRocksHelper::Emerald(user.Emerald);
    HomeManager::Instance()->updateStaminaInfo(false);
    const auto item = EmeraldShopItem::Dict.Find(item_id);
    // By now the account is up to date; without the table row there is just no price or name to
    // report and tell.
    if (!item) return;
    Rewards::ReportSpending(item_id, item->Price);
    TellPurchase(*item, is_close_only);
    Port<ScriptHooks>::Get().ExecuteSafe("Hooks.BuyResult", {&CommonDialog::Instance().Owner()});
    // The row is searched by name again, since the list may have been rebuilt while the request
    // was under way.
    if (engine::SceneObject* entry = Owner().Find(item_id)) {
      ShowOwned(*entry, *item, !ShowsCard(item->Image), "System:BUY_TICKET_ITEM_HAS");
    }
    SoundManager::PlaySE("getItem");
  };
  LockedCall("shop/buy_emerald_shop_item", {{"id", item_id}}, this, answered);
}

void BuyTicketListManager::TellPurchase(const Item& item, bool is_close_only) {
  const std::string title = StringManager::T("System:BUY_TICKET_CONPLETED_TITLE");
  const std::string text = StringManager::T("System:BUY_TICKET_CONPLETED",
                                            {item.Price, pqMasterDataPatch::pqNameOrBase(item)});
  const Shortcut shortcut = ShortcutOf(item.Id);
  // The dialog belongs to CommonDialog and can outlast this list, so the reference is tested
  // before use.
  const auto answered = [self = engine::Ref(this), shortcut, is_close_only](int answer) {
    if (!self) return;
    HomeManager& home = *HomeManager::Instance();
    // Answer 0 stands for the shortcut only in the dialog with two buttons. With is_close_only
    // there is nowhere to go, so the jump is barred.
    if (answer == 0 && !is_close_only) {
      self->CloseList();
      (home.*shortcut.go)();
    }
    // Runs after either answer, and after the jump if there was one.
    home.UpdateUserAllForce();
    home.StartCheckSpecialCutin();
  };
  if (is_close_only) return CommonDialog::Instance().Open(title, text, answered, "閉じる");
  // The shortcut's caption comes first and matches answer 0 above; swapping the captions would
  // send players who only want to close to another screen.
  CommonDialog::Instance().Open2(title, text, answered, StringManager::T(shortcut.captionCode),
                                 StringManager::T("System:CLOSE"));
}

// The list is part of a dialog further up the tree, and it is that dialog which closes.
void BuyTicketListManager::CloseList() { Owner().GetInParents<GeneralDialogManager>()->OnClose(); }

void BuyTicketListManager::Register() {
  using List = BuyTicketListManager;
  // BuyTicketButton is registered by name alone, without fields or operations.
  engine::Registry::Class<BuyTicketButton, engine::Component>("BuyTicketButton");
  engine::Registry::Class<List, engine::Component>("BuyTicketListManager")
      .Fields<&List::ticketButtonBase>()
      .Operations<&List::refreshButtons, &List::BuyTicketConfirm, &List::BuyTicket>();
}
