/*
 * Makes the title's components known to the registry, each by its own Register, so a new one of
 * this group needs a line here.
 */
#include "startup/title/RegisterTitle.h"

#include "startup/title/AndroidPatch.h"
#include "startup/title/TitleBanner.h"
#include "startup/title/TitleManager.h"
#include "startup/title/TitleMenuManager.h"
#include "startup/title/labeVersionSetter.h"
#include "startup/title/labelUserNoSetter.h"

void RegisterTitle() {
  TitleManager::Register();
  TitleMenuManager::Register();
  TitleBanner::Register();
  AndroidPatch::Register();
  labelUserNoSetter::Register();
  labeVersionSetter::Register();
}
