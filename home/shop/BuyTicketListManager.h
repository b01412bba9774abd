#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

namespace Master {
class EmeraldShopItem;
}

// The list of what emeralds buy, in a dialog of the shop. The tower buys its keys through it, too.
class BuyTicketListManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> ticketButtonBase;

  void refreshButtons();
  void BuyTicketConfirm();
  // `is_close_only`: the notice of the purchase offers no way to where the thing is used.
  void BuyTicket(const std::string& item_id, bool is_close_only);

  void OnEnable() override { refreshButtons(); }

  static void Register();

 private:
  using Item = Master::EmeraldShopItem;

  void makeTicketButton(const Item& item);
  void TellPurchase(const Item& item, bool is_close_only);
  void CloseList();

  std::vector<engine::Ref<engine::SceneObject>> ticketButtons;
};

// Marks an entry of that list.
class BuyTicketButton : public engine::Component {};
