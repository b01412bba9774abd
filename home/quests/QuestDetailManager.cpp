/*
 * Shows one quest with its reward, and claims the reward when the quest is achieved. OnFrameStart
 * takes the quest from the frame's parameter and draws it; OnFrameActivate then starts the
 * celebration, whose end leads to ClaimReward. The server's answer turns the status to Given and
 * redraws the frame. The jump button instead leaves for the URL of the quest.
 */
#include "home/quests/QuestDetailManager.h"

#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "home/controller/HomeManager.h"
#include "home/presents/PresentRewardManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/edition/pqSceneModifier.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/AnimationExtension.h"
#include "webapi/LockedCall.h"

using Master::QuestStatus;

engine::Stream<engine::Unit> QuestDetailManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->HeaderTitle = StringManager::T("System:QUEST_DETAIL_TITLE");
  opt->HeaderDesc = StringManager::T("System:QUEST_DETAIL_INFO");
  // The pointer is shared with whoever opened the frame, so the status that ClaimReward sets is
  // also seen in the list's record.
  quest = opt->Param.To<std::shared_ptr<Master::Quest>>();
  // Redraw and OnFrameActivate use the quest unchecked, so the frame must not start without one.
  if (!quest) throw engine::Error("QuestDetail was opened without a quest");
  Redraw();
  return engine::Done();
}

engine::Stream<engine::Unit> QuestDetailManager::OnFrameActivate() {
  // The status guards against a second claim: once it is Given, a later activation plays nothing.
  if (quest->Status == QuestStatus::Achieved) ShowQuestAchievedEffect();
  return engine::Done();
}

void QuestDetailManager::Redraw() {
  const bool isGiven = quest->Status == QuestStatus::Given;
  titleLabel->SetText(quest->Title());
  descLabel->SetText(quest->Desc());
  achievedMark->SetActive(isGiven);
  pqSceneModifier::LocalizeSprite(achievedMark.Get());
  // An achieved quest never offers the jump, since its reward is about to be claimed. A given one
  // offers it only with JumpAnytime, and no quest does without a URL.
  const bool canJump = !quest->Url().empty() && quest->Status != QuestStatus::Achieved &&
                       (quest->JumpAnytime() || !isGiven);
  buttonJump->SetActive(canJump);
  const std::string face = canJump ? "button_plain" : "button_primary";  // alone it stands out
  buttonClose->SetNormalSprite(face);
  // The pressed face must follow the normal one, as in "button_plain" and "button_plain_pressed".
  buttonClose->SetSprite(engine::Button::State::Pressed, face + "_pressed");
  const auto reward = quest->Reward().GetDisplayInfo();
  rewardSprite->Show(reward);
  rewardLabel->SetText(reward ? reward->itemName : "");
}

void QuestDetailManager::ShowQuestAchievedEffect() {
  // A nonzero Effect picks the long variant of the same effect.
  const std::string name = quest->Effect() != 0
                               ? "Effect188_QuestAchieved#Effect188_QuestAchievedLong"
                               : "Effect188_QuestAchieved";
  // The stream that this returns ends the celebration, so the claim waits for the animation and
  // not just for the effect to be created.
  const auto play = [this](const engine::Ref<engine::SceneObject>& effect) {
    effect->SetParent(&Owner(), engine::Keep::LocalValues);
    effect->SetLocalPosition({0, -500, 0});
    return effect->GetInChildren<AnimationExtension>(true)->Finished();
  };
  const auto celebration = ObservableExtension::Delay(engine::Done(), 0.4f)
                               .Then([name](engine::Unit) { return ResourceCache::Create(name); })
                               .Then(play);
  // Grey meanwhile, since it would not answer.
  const auto greyClose = [close = buttonClose] {
    close->SetEnabled(false);
    return [close] {
      if (close) close->SetEnabled(true);
    };
  };
  // The claim is sent only after the celebration, with the screen locked until then. EndWith ties
  // the subscription to this frame, as its handler uses this.
  ObservableExtension::ScreenLock(celebration.First().Holding(greyClose))
      .Subscribe([this] { ClaimReward(); })
      .EndWith(this);
}

void QuestDetailManager::ClaimReward() {
  const Json body = {{"quest_id", quest->QuestId}, {"id", quest->Id}};
  UserData::Instance().QuestChanged = true;  // a refusal, too, says that the list is out of date
  LockedCall("quests/give_reward", body, this, [this](const Json&) {
    // The status changes on the answer and not on sending. It must be set before Redraw, which
    // derives the mark, the jump button and the face of the close button from it.
    quest->Status = QuestStatus::Given;
    Redraw();
    HomeManager::Instance()->UpdateUserAllForce();
  });
}

void QuestDetailManager::ShowPresentOpenEffect() {
  using Effect = engine::Ref<engine::SceneObject>;
  const auto place = [this](const Effect& effect) {
    effect->SetParent(&Owner(), engine::Keep::LocalValues);
    effect->SetLocalPosition({0, -600, 0});
    return effect;
  };
  // The first delay passes before the effect is placed, the second keeps it in place before it is
  // destroyed.
  ObservableExtension::ScreenLock(
      ResourceCache::Create("Effect187_PresentOpen").Delay(3).Map(place).Delay(3))
      .Subscribe([](const Effect& effect) { effect->Destroy(); })
      .EndWith(this);
}

void QuestDetailManager::OnCloseClick() {
  SoundManager::PlaySE("button_on");
  WindowManager::PopFrame();
}

void QuestDetailManager::OnJumpClick() {
  SoundManager::PlaySE("button_on");
  UserData::Instance().QuestChanged = true;  // the list may wait below the screen that fulfils it
  HomeManager::Instance()->OpenUrl(quest->Url());
}

void QuestDetailManager::Register() {
  using Frame = QuestDetailManager;
  engine::Registry::Class<Frame, FrameWindowBase>("QuestDetailManager")
      .Fields<&Frame::titleLabel, &Frame::descLabel, &Frame::rewardLabel, &Frame::rewardSprite,
              &Frame::achievedMark, &Frame::buttonJump, &Frame::buttonClose>()
      .Operations<&Frame::ShowPresentOpenEffect, &Frame::OnCloseClick, &Frame::OnJumpClick>();
}
