/*
 * Registers the three component classes of the playback folder, each through its own static
 * Register.
 */
#include "home/playback/RegisterPlayback.h"

#include "home/playback/DialogLoginBonusManager.h"
#include "home/playback/GachaAnimeManager.h"
#include "home/playback/SpecialCutin.h"

void RegisterPlayback() {
  GachaAnimeManager::Register();
  DialogLoginBonusManager::Register();
  SpecialCutin::Register();
}
