#include "startup/flow/RegisterFlow.h"

void RegisterFlow() {}
