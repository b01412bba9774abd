#pragma once

// The game plays itself when the setting "Dev" is on and the plain preference "dev_autoplay_mode"
// is 2, as home's developer menu sets it: this departs, auto-play clears the dungeon, and
// AutoPilotResultManager leads home again. Home shows this object only then.

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

class DungeonButtonManager;
class DungeonNoButtonManager;
class FairyDialogManager;

class AutoPilotHomeManager : public engine::Component {
 public:
  engine::Ref<DungeonButtonManager> areaSelect;
  engine::Ref<DungeonNoButtonManager> dungeonSelect;
  engine::Ref<FairyDialogManager> dialogFairy;
  engine::Ref<engine::SceneObject> uiCamera;

  static bool IsSwitchedOn();

  engine::Routine OnStartRoutine() override;
  void OnFrame() override;

  static void Register();
};
