#pragma once

// The areas of the story as far as the player has come, the newest first; or their stories; or the
// practice dungeons.

#include "engine/frame/Routine.h"
#include "home/dungeons/DungeonList.h"

class DungeonButtonManager : public DungeonList {
 public:
  bool IsTutorialMode = false;
  bool IsStoryMode = false;

  void SetAreaButtons();
  void SetTutorialDungeonButtons();

  static void Register();

 private:
  void Build() override { IsTutorialMode ? SetTutorialDungeonButtons() : SetAreaButtons(); }
  void Announce(int areaNo);
  engine::Routine WaitForFlash();
  void EnableButtons(bool enabled);
};
