#pragma once

#include "account/RegisterAccount.h"
#include "contentstore/RegisterContentStore.h"
#include "dungeon/RegisterDungeon.h"
#include "engine/Engine.h"
#include "foundation/Registration.h"
#include "masterdata/RegisterMasterData.h"
#include "scripting/host/RegisterScripting.h"
#include "services/RegisterServices.h"
#include "startup/RegisterStartup.h"
#include "webapi/RegisterWebApi.h"

// All rooms up to the start-up, as the program registers them. Every fixture calls it first.
inline void RegisterGame() {
  static const bool done = [] {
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
    return true;
  }();
  (void)done;
}
