/*
 * Gathers the registration of the service modules in one call, each through its own function, and
 * adds IsTutorial to the operations that ScriptMachine offers to scripts.
 */
#include "services/RegisterServices.h"

#include "engine/object/Registry.h"
#include "scripting/host/ScriptMachine.h"
#include "services/developer/RegisterDeveloper.h"
#include "services/device/RegisterDevice.h"
#include "services/dialogs/RegisterDialogs.h"
#include "services/edition/EditionScenes.h"
#include "services/icons/RegisterIcons.h"
#include "services/movies/MoviePlayerManager.h"
#include "services/offers/RegisterOffers.h"
#include "services/ports/TutorialState.h"
#include "services/screens/RegisterScreens.h"
#include "services/scripted/AbsClass.h"
#include "services/scripted/LuaFrameWindow.h"
#include "services/sound/RegisterSound.h"
#include "services/text/QwidTEXT.h"
#include "services/widgets/RegisterWidgets.h"

// Operations takes functions as template arguments, hence this wrapper around the flag. It reads
// the flag at each call, so scripts see its current value.
static bool IsTutorial() { return TutorialState::isTutorial; }

void RegisterServices() {
  RegisterDeveloper();
  RegisterDevice();
  RegisterDialogs();
  RegisterIcons();
  RegisterOffers();
  RegisterScreens();
  RegisterSound();
  QwidTEXT::Register();
  RegisterWidgets();
  RegisterEditionScenes();
  MoviePlayerManager::Register();
  AbsClass::Register();
  LuaBehavihour::Register();
  LuaFrameWindow::Register();
  ScriptMachine::Services().Operations<&IsTutorial>();
}
