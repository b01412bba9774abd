#include "partybattle/menus/RegisterPartyMenus.h"

void RegisterPartyMenus() {}
