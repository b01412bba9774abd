#pragma once

// While the game plays itself (AutoPilotHomeManager.h), auto-play clears its floors, and this sends
// the fairy away, who would wait for a tap. It also has two ways through floors without playing
// them, for a developer's script to call.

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
  void OnFrame() override;

  static void Register();

 private:
  engine::Routine DismissFairy();
  void EndSkip();
};
