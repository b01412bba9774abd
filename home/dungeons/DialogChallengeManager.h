#pragma once

// Tells the challenges of a dungeon, one at a time: what each asks for, gives, and whether it is
// done.

#include "engine/ui/Label.h"

class DialogChallengeManager : public engine::Component {
 public:
  engine::Ref<engine::Label> labelDungeon, labelMessage, labelClear, labelChallengeNo;
  engine::Ref<engine::Label> labelNoContinue, labelNoItem;
  engine::Ref<engine::SceneObject> buttonLeft, buttonRight;

  void SetChallengeData(int32_t dungeon_id, int32_t idx);  // an index beyond them means the nearest
  void OnButtonNext() { SetChallengeData(dungeonId, nowIndex + 1); }
  void OnButtonPrev() { SetChallengeData(dungeonId, nowIndex - 1); }

  static void Register();

 private:
  int32_t dungeonId = 0;
  int32_t nowIndex = 0;
};
