#include "services/icons/RegisterIcons.h"

void RegisterIcons() {}
