/*
 * Runs the registration of the engine and then that of each library, in one fixed order, at most
 * once in a process.
 */
#include "app/RegisterGame.h"

#include <utility>

#include "account/RegisterAccount.h"
#include "contentstore/RegisterContentStore.h"
#include "devtools/RegisterDevtools.h"
#include "dungeon/RegisterDungeon.h"
#include "dungeonscene/RegisterDungeonScene.h"
#include "engine/Engine.h"
#include "foundation/RegisterFoundation.h"
#include "home/RegisterHome.h"
#include "masterdata/RegisterMasterData.h"
#include "partybattle/battle/RegisterPartyBattle.h"
#include "partybattle/menus/RegisterPartyMenus.h"
#include "partybattle/scene/RegisterPartyBattleScene.h"
#include "scripting/fairy/RegisterFairy.h"
#include "scripting/host/RegisterScripting.h"
#include "scripting/tutorials/RegisterTutorials.h"
#include "services/RegisterServices.h"
#include "startup/RegisterStartup.h"
#include "webapi/RegisterWebApi.h"

void RegisterGame() {
  static bool done = false;
  // The flag is set before any work: the first call gets false back and goes on, a later one gets
  // true and leaves. A registration that throws is therefore not tried again.
  if (std::exchange(done, true)) return;
  // The engine comes first, as the classes of the libraries go into its Registry.
  engine::RegisterEngine();
  RegisterFoundation();
  RegisterContentStore();
  RegisterMasterData();
  RegisterScripting();
  RegisterServices();
  RegisterFairy();
  RegisterTutorials();
  RegisterWebApi();
  RegisterAccount();
  RegisterDungeon();
  RegisterPartyBattle();
  RegisterStartup();
  RegisterDungeonScene();
  RegisterHome();
  RegisterPartyBattleScene();
  RegisterPartyMenus();
  RegisterDevtools();
}
