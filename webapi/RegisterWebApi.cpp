#include "webapi/RegisterWebApi.h"

void RegisterWebApi() {}
