/*
 * Takes a developer's script past floors by two routines, one going down the stairs and one
 * resetting the stage after a short walk. The script can ask IsSkipDue when to start the next.
 * Both routines hold isSkipWait while they run and finish through EndSkip, which restarts the
 * pause; without "Dev" they return before touching either.
 */
#include "devtools/pilot/AutoPilotGameManager.h"

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "scripting/fairy/FairyDialogManager.h"

using engine::Seconds;

bool AutoPilotGameManager::IsSkipDue() const {
  // With the default pause of 5, a run that ended at 20 s makes the next one due after 25 s.
  return !isSkipWait && gameManager && gameManager->IsRunMainLoopFlag &&
         engine::Clock::Time() - skipStartTime > skipDurationTime;
}

engine::Routine AutoPilotGameManager::AutoSkip() {
  if (!Configure::GetBool("Dev")) co_return;
  isSkipWait = true;
  co_await Seconds(4);
  co_await StartRoutine(DismissFairy());
  co_await Seconds(1);
  gameManager->StairDown();
  EndSkip();
}

engine::Routine AutoPilotGameManager::AutoReset() {
  if (!Configure::GetBool("Dev")) co_return;
  const auto walk = [](int east, int south) {
    run::Engine().PlayerAutoMoveRelative(east, south);
    // Returning the wait lets one co_await both start the move and give it two seconds.
    return Seconds(2);
  };
  isSkipWait = true;
  co_await Seconds(1);
  co_await StartRoutine(DismissFairy());
  co_await Seconds(1);
  co_await walk(0, -5);
  co_await walk(0, -2);
  co_await StartRoutine(DismissFairy());
  co_await walk(-2, 0);
  co_await walk(2, 0);
  co_await Seconds(2);
  gameManager->StairReset();
  EndSkip();
  ++counter;
}

engine::Routine AutoPilotGameManager::DismissFairy() {
  // Closes again in each frame until the dialog has stopped running; without a dialog it ends at
  // once.
  while (fairyObject && fairyObject->IsRunning) {
    fairyObject->ForceClose();
    co_await engine::NextFrame();
  }
}

void AutoPilotGameManager::EndSkip() {
  isSkipWait = false;
  skipStartTime = engine::Clock::Time();
}

void AutoPilotGameManager::Register() {
  using Pilot = AutoPilotGameManager;
  engine::Registry::Class<Pilot, engine::Component>("AutoPilotGameManager")
      .ForScripts()
      .Fields<&Pilot::gameManager, &Pilot::fairyObject, &Pilot::isSkipWait,
              &Pilot::skipDurationTime, &Pilot::counter>()
      .Property<&Pilot::IsSkipDue>("IsSkipDue")
      .Operations<&Pilot::AutoSkip, &Pilot::AutoReset>();
}
