#pragma once

// Two ways through floors without playing them, for a developer's script to call. The game that
// plays itself (AutoPilotHomeManager.h) needs neither: auto-play clears its floors.

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

class FairyDialogManager;
class GameManager;

class AutoPilotGameManager : public engine::Component {
 public:
  engine::Ref<GameManager> gameManager;
  engine::Ref<FairyDialogManager> fairyObject;
  bool isSkipWait = false;  // one of the two runs
  float skipStartTime = 0;  // when the last one ended
  float skipDurationTime = 5;
  int counter = 0;  // of resets

  bool IsSkipDue() const;
  engine::Routine AutoSkip();   // down the stairs
  engine::Routine AutoReset();  // a few steps, then the same stage anew

  void OnStart() override { EndSkip(); }

  static void Register();

 private:
  engine::Routine DismissFairy();
  void EndSkip();
};
