#include "home/RegisterHome.h"

#include "home/armaments/RegisterArmaments.h"
#include "home/controller/HomeManager.h"
#include "home/dungeons/RegisterDungeonLists.h"
#include "home/playback/RegisterPlayback.h"
#include "home/shop/RegisterShop.h"
#include "home/top/RegisterTop.h"
#include "home/vorns/RegisterVorns.h"

void RegisterHome() {
  HomeManager::Register();
  RegisterTop();
  RegisterArmaments();
  RegisterShop();
  RegisterDungeonLists();
  RegisterPlayback();
  RegisterVorns();
}
