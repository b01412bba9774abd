#include "services/screens/RegisterScreens.h"

void RegisterScreens() {}
