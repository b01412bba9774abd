/*
 * Makes the tutorial classes and their steps known to the engine's registry. TutorialController
 * looks step types up there by name, so this has to run before any steps are read from JSON.
 */
#include "scripting/tutorials/RegisterTutorials.h"

#include "engine/object/Registry.h"
#include "scripting/host/ScriptMachine.h"
#include "scripting/tutorials/FilterTutorial.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/dialogs/TutorialDialogs.h"
#include "scripting/tutorials/steps/RegisterSteps.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"
#include "scripting/tutorials/stories/StoryManager.h"

void RegisterTutorials() {
  TutorialController::Register();
  FilterTutorial::Register();
  TutorialDialog::Register();
  StoryManager::Register();
  TutorialBehavior::Register();
  RegisterInstantSteps();
  RegisterWaitingSteps();
  RegisterTravelSteps();
  RegisterFairySteps();
  RegisterWatchingSteps();
  RegisterSpotlightSteps();
  // Scripts can thus start a lesson through the host's services, without naming the controller
  // class.
  ScriptMachine::Services().Operation<&TutorialController::Start>("StartTutorial");
}
