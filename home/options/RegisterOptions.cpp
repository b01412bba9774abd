/*
 * Registers the classes of the options screen, its code dialogs and moving frames.
 */
#include "home/options/RegisterOptions.h"

#include "home/options/CodeDialogs.h"
#include "home/options/MovingFrames.h"
#include "home/options/OptionManager.h"

void RegisterOptions() {
  OptionManager::Register();
  CodeDialog::Register();
  RegisterMovingFrames();
}
