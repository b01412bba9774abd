#include "account/RegisterAccount.h"

void RegisterAccount() {}
