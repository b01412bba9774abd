#include "services/sound/RegisterSound.h"

void RegisterSound() {}
