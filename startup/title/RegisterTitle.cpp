#include "startup/title/RegisterTitle.h"

void RegisterTitle() {}
