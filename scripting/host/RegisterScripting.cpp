#include "scripting/host/RegisterScripting.h"

void RegisterScripting() {}
