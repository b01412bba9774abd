#include "startup/RegisterStartup.h"

#include <utility>

#include "account/RegisterAccount.h"
#include "contentstore/RegisterContentStore.h"
#include "dungeon/RegisterDungeon.h"
#include "engine/Engine.h"
#include "foundation/Registration.h"
#include "masterdata/RegisterMasterData.h"
#include "scripting/host/RegisterScripting.h"
#include "services/RegisterServices.h"
#include "startup/boot/RegisterBoot.h"
#include "startup/download/RegisterDownload.h"
#include "startup/flow/RegisterFlow.h"
#include "startup/title/RegisterTitle.h"
#include "webapi/RegisterWebApi.h"

void RegisterStartup() {
  RegisterBoot();
  RegisterDownload();
  RegisterFlow();
  RegisterTitle();
}

void RegisterGame() {
  static bool done = false;
  if (std::exchange(done, true)) return;
  engine::RegisterEngine();
  RegisterFoundation();
  RegisterContentStore();
  RegisterMasterData();
  RegisterScripting();
  RegisterServices();
  RegisterWebApi();
  RegisterAccount();
  RegisterDungeon();
  RegisterStartup();
}
