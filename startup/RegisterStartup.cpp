/*
 * Hands the one call at program start on to each part of the start-up, so that their components
 * become known.
 */
#include "startup/RegisterStartup.h"

#include "startup/boot/RegisterBoot.h"
#include "startup/dialoguetest/TestFairyDialog.h"
#include "startup/download/RegisterDownload.h"
#include "startup/flow/RegisterFlow.h"
#include "startup/title/RegisterTitle.h"

void RegisterStartup() {
  RegisterBoot();
  RegisterDownload();
  RegisterFlow();
  RegisterTitle();
  TestFairyDialog::Register();
}
