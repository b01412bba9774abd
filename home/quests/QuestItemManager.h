/*
 * Declares a row that is handed its quest by SetQuest and draws it later, in OnLateFrame.
 */
#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "home/quests/Quest.h"

class PresentSprite;

// One row of the list of quests, named "Quest:" and its id.
class QuestItemManager : public engine::Component {
 public:
  engine::Ref<engine::Sprite> backgroundSprite, bottomPanel;
  engine::Ref<engine::Label> itemName, rewardNum, bottomLabel;
  engine::Ref<PresentSprite> rewardSprite;
  engine::Ref<engine::SceneObject> achievedMark, newMark;

  void SetQuest(std::shared_ptr<Master::Quest> shown) {
    quest = std::move(shown);
    // Several calls before the next late frame cost one drawing, that of the last quest. A change
    // inside the same quest shows only after another SetQuest.
    dirty = true;
  }

  void OnLateFrame() override;

  static void Register();

 private:
  void ShowStyle();
  void ShowProgress();

  std::shared_ptr<Master::Quest> quest;
  bool dirty = true;
};
