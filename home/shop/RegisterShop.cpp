#include "home/shop/RegisterShop.h"

#include "home/shop/BuyTicketListManager.h"
#include "home/shop/EmeraldDisplays.h"
#include "home/shop/GachaMainManager.h"
#include "home/shop/ShopManager.h"

void RegisterShop() {
  ShopManager::Register();
  BuyTicketListManager::Register();
  RegisterEmeraldDisplays();
  GachaMainManager::Register();
}
