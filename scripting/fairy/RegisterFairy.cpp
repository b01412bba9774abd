/*
 * Registers the fairy's components and gives scripts the operations to speak through her. A script
 * sends its messages with one of two names for the same function, and can then ask
 * MessageFinishedInHomeScene until it returns true.
 */
#include "scripting/fairy/RegisterFairy.h"

#include "engine/object/Registry.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/fairy/FairyDialogManagerSelect.h"
#include "scripting/fairy/stage/BundleSprite.h"
#include "scripting/fairy/stage/BustupParam.h"
#include "scripting/fairy/stage/FairyDialogManagerSprite.h"
#include "scripting/fairy/stage/FairyDialogManagerTransitionEnd.h"
#include "scripting/fairy/tips/TipsDialog.h"
#include "scripting/fairy/tips/TipsDialogManager.h"
#include "scripting/host/ScriptMachine.h"

// Speaking without a fairy in the scene is an error that is thrown.
static void MessageAtOnce(const std::vector<std::string>& messages) {
  FairyDialogManager* fairy = FairyDialogManager::Instance();
  if (!fairy) throw engine::Error("the fairy is not in this scene");
  fairy->Say(messages);
}

// A missing fairy counts as finished, so a script that waits for the end does not wait forever.
static bool MessageFinished() {
  const FairyDialogManager* fairy = FairyDialogManager::Instance();
  return !fairy || !fairy->Owner().IsActive();
}

void RegisterFairy() {
  BundleSprite::Register();
  BustupEffects::Register();
  FairyDialogManager::Register();
  FairyDialogManagerSelect::Register();
  FairyDialogManagerSprite::Register();
  FairyDialogManagerTransitionEnd::Register();
  TipsDialog::Register();
  TipsDialogManager::Register();
  ScriptMachine::Services()
      .Operation<&MessageAtOnce>("MessageInHomeScene")
      .Operation<&MessageAtOnce>("MessageInTestScene")
      .Operation<&MessageFinished>("MessageFinishedInHomeScene");
}
