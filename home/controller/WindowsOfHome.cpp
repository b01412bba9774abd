#include "home/controller/WindowsOfHome.h"

#include "home/armaments/box/ArmamentInfoManager.h"
#include "home/controller/HomeManager.h"
#include "home/presents/PresentRewardManager.h"
#include "home/shop/BuyTicketListManager.h"

HomeWindows::Closed WindowsOfHome::ShowReward(const std::string& title,
                                              const Master::PresentAction& action) {
  return PresentRewardManager::Open(title, action);
}

HomeWindows::Closed WindowsOfHome::OpenArmamentDetail(const std::shared_ptr<Armament>& armament,
                                                      bool withEffect) {
  return ArmamentInfoManager::Open(armament, withEffect, true, false);
}

void WindowsOfHome::BuyTicket(const std::string& emeraldShopItemId) {
  if (HomeManager* home = HomeManager::Instance()) {
    home->dialogBuyTicketList->GetInChildren<BuyTicketListManager>(true)->BuyTicket(
        emeraldShopItemId, true);
  }
}

void WindowsOfHome::OpenNoEmeraldDialog() {
  if (HomeManager* home = HomeManager::Instance()) home->OpenNoEmeraldDialog();
}

void WindowsOfHome::DispLoginBonusSheet(const std::string& sheetId) {
  if (HomeManager* home = HomeManager::Instance()) home->DispLoginBonusSheet(sheetId);
}

void WindowsOfHome::HideInformation() {
  if (HomeManager* home = HomeManager::Instance()) home->ShowInformation(false);
}
