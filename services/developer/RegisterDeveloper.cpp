#include "services/developer/RegisterDeveloper.h"

void RegisterDeveloper() {}
