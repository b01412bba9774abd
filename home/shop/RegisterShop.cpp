#include "home/shop/RegisterShop.h"

#include "account/FriendInfo.h"
#include "foundation/ports/Port.h"
#include "home/controller/WindowsOfHome.h"
#include "home/friends/FriendEquipManager.h"
#include "home/friends/FriendInfoManager.h"
#include "home/friends/FriendItemManager.h"
#include "home/friends/FriendListManager.h"
#include "home/friends/FriendTopManager.h"
#include "home/options/CodeDialogs.h"
#include "home/options/MovingFrames.h"
#include "home/options/OptionManager.h"
#include "home/presents/PresentDialogManager.h"
#include "home/presents/PresentListManager.h"
#include "home/presents/PresentRewardManager.h"
#include "home/quests/QuestDetailManager.h"
#include "home/quests/QuestItemManager.h"
#include "home/quests/QuestManager.h"
#include "home/shop/BuyTicketListManager.h"
#include "home/shop/EmeraldDisplays.h"
#include "home/shop/GachaMainManager.h"
#include "home/shop/ShopManager.h"

void RegisterShop() {
  Port<HomeWindows>::OpenForGood<WindowsOfHome>();

  ShopManager::Register();
  BuyTicketListManager::Register();
  RegisterEmeraldDisplays();
  GachaMainManager::Register();

  PresentListManager::Register();
  PresentDialogManager::Register();
  PresentRewardManager::Register();

  OptionManager::Register();
  CodeDialog::Register();
  RegisterMovingFrames();

  QuestManager::Register();
  QuestItemManager::Register();
  QuestDetailManager::Register();

  Master::FriendInfo::Register();
  FriendTopManager::Register();
  FriendItemManager::Register();
  FriendListManager::Register();
  FriendInfoManager::Register();
  FriendEquipManager::Register();
}
