#include "startup/RegisterStartup.h"

#include "startup/boot/RegisterBoot.h"
#include "startup/flow/RegisterFlow.h"
#include "startup/title/RegisterTitle.h"

void RegisterStartup() {
  RegisterBoot();
  RegisterFlow();
  RegisterTitle();
}
