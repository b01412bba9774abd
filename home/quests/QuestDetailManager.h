#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "home/quests/Quest.h"
#include "services/screens/FrameWindowBase.h"

class PresentSprite;

// The frame "QuestDetail", which is handed its quest. It celebrates one that is achieved, and
// claims the reward.
class QuestDetailManager : public FrameWindowBase {
 public:
  engine::Ref<engine::Label> titleLabel, descLabel, rewardLabel;
  engine::Ref<PresentSprite> rewardSprite;
  engine::Ref<engine::SceneObject> achievedMark, buttonJump;
  engine::Ref<engine::Button> buttonClose;

  void ShowQuestAchievedEffect();
  void ShowPresentOpenEffect();
  void OnCloseClick();
  void OnJumpClick();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;

  static void Register();

 private:
  void Redraw();
  void ClaimReward();

  std::shared_ptr<Master::Quest> quest;
};
