#pragma once

#include "contentstore/RegisterContentStore.h"
#include "engine/Engine.h"
#include "engine/object/Registry.h"
#include "foundation/RegisterFoundation.h"
#include "masterdata/RegisterMasterData.h"
#include "scripting/host/RegisterScripting.h"
#include "services/RegisterServices.h"

// All classes up to this library. Every test that needs one calls this, since a class that is
// registered twice stops the program.
inline void RegisterServicesOnce() {
  if (engine::Registry::Find("WindowManager")) return;
  engine::RegisterEngine();
  RegisterFoundation();
  RegisterContentStore();
  RegisterMasterData();
  RegisterScripting();
  RegisterServices();
}
