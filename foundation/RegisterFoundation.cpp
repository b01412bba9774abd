#include "foundation/RegisterFoundation.h"

#include <utility>

#include "foundation/Configure.h"
#include "foundation/DateTime.h"
#include "foundation/scene/DontDestroyParent.h"
#include "foundation/scene/SelfTimers.h"
#include "foundation/scene/SingletonRepository.h"
#include "foundation/scene/TweenPositionInt.h"
#include "foundation/scene/UIRendererLocalScale.h"
#include "foundation/scene/Util.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/SystemPrefs.h"

void RegisterFoundation() {
  static bool done = false;
  if (std::exchange(done, true)) return;
  SelfDeactivator::Register();
  SelfDestroyer::Register();
  SelfEffectDestroyer::Register();
  UIRendererLocalScale::Register();
  TweenPositionInt::Register();
  DontDestroyParent::Register();
  Configure::Register();
  DateTime::Register();
  SingletonRepository::Register();
  MarloxLib::Qs::PlayerPrefs::Register();
  MarloxLib::Qs::DataPrefs::Register();
  MarloxLib::Qs::SystemPrefs::Register();
  Util::Register();
}
