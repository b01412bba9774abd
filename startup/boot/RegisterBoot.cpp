#include "startup/boot/RegisterBoot.h"

void RegisterBoot() {}
