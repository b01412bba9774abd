#include "services/dialogs/RegisterDialogs.h"

void RegisterDialogs() {}
