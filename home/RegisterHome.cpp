#include "home/RegisterHome.h"

#include "foundation/ports/Port.h"
#include "home/armaments/RegisterArmaments.h"
#include "home/controller/HomeManager.h"
#include "home/controller/WindowsOfHome.h"
#include "home/dungeons/RegisterDungeonLists.h"
#include "home/friends/RegisterFriends.h"
#include "home/options/RegisterOptions.h"
#include "home/playback/RegisterPlayback.h"
#include "home/presents/RegisterPresents.h"
#include "home/quests/RegisterQuests.h"
#include "home/shop/RegisterShop.h"
#include "home/top/RegisterTop.h"
#include "home/vorns/RegisterVorns.h"

void RegisterHome() {
  HomeManager::Register();
  Port<HomeWindows>::OpenForGood<WindowsOfHome>();
  RegisterTop();
  RegisterArmaments();
  RegisterShop();
  RegisterPresents();
  RegisterOptions();
  RegisterQuests();
  RegisterFriends();
  RegisterDungeonLists();
  RegisterPlayback();
  RegisterVorns();
}
