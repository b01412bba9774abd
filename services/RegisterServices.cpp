#include "services/RegisterServices.h"

#include "services/developer/RegisterDeveloper.h"
#include "services/dialogs/RegisterDialogs.h"
#include "services/icons/RegisterIcons.h"
#include "services/offers/RegisterOffers.h"
#include "services/screens/RegisterScreens.h"
#include "services/sound/RegisterSound.h"

void RegisterServices() {
  RegisterDeveloper();
  RegisterDialogs();
  RegisterIcons();
  RegisterOffers();
  RegisterScreens();
  RegisterSound();
}
