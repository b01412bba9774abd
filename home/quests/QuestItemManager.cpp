/*
 * Draws one quest as a row: its colours, progress, marks and reward. SetQuest only stores the
 * quest and marks the row as dirty; OnLateFrame then does the drawing once, through ShowStyle and
 * ShowProgress. The progress text comes from the player's statistics, whereas the marks come from
 * the quest's status.
 */
#include "home/quests/QuestItemManager.h"

#include "account/UserData.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "home/presents/PresentRewardManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/edition/pqSceneModifier.h"
#include "services/widgets/Parts.h"

void QuestItemManager::OnLateFrame() {
  // The quest is tested first, so a row without one stays dirty and is drawn as soon as it gets
  // one.
  if (!quest || !std::exchange(dirty, false)) return;
  Owner().name = "Quest:" + std::to_string(quest->Id);
  itemName->SetText(quest->Title());
  ShowStyle();
  ShowProgress();
  const auto reward = quest->Reward().GetDisplayInfo();
  rewardSprite->Show(reward);
  // A single piece shows no number: 1 gives an empty text, 5 gives "x5".
  rewardNum->SetText(reward && reward->num > 1 ? "x" + std::to_string(reward->num) : "");
}

void QuestItemManager::ShowStyle() {
  const auto show = [this](const std::string& sprite, engine::Colour colour) {
    backgroundSprite->SetSpriteName(sprite);
    Owner().Get<engine::Button>()->SetNormalSprite(sprite);
    bottomPanel->SetColour(colour);
  };
  // The order decides: the kind comes before the condition, so a daily quest that counts
  // "mission_clear" is red and not purple.
  if (quest->Kind() == "daily") return show("frame_mission_red", {0.7f, 0.2f, 0, 1});
  if (quest->Kind() == "beginner") return show("frame_mission_yellow", {0.6f, 0.5f, 0.05f, 1});
  if (quest->CondStat() == "mission_clear")
    return show("frame_mission_purple", {0.3f, 0.1f, 0.5f, 1});
  show("frame_mission_blue", {0.1f, 0.1f, 0.7f, 1});
}

void QuestItemManager::ShowProgress() {
  using Master::QuestStatus;
  if (!quest->CondStat().empty()) {
    const int32_t count = UserData::Instance().GetStatNum(quest->CondStat());
    // With a goal of 5, a count of 3 shows the rate, and 5 or more shows the text for achieved.
    bottomLabel->SetText(count < quest->CondNum() ? StringManager::T("System:QUEST_ACHIEVE_RATE",
                                                                     {count, quest->CondNum()})
                                                  : StringManager::T("System:QUEST_ACHIEVED"));
  }
  newMark->SetActive(quest->Status == QuestStatus::Found);
  // This relies on the order of QuestStatus, where Given follows Achieved, so both carry the mark.
  achievedMark->SetActive(quest->Status >= QuestStatus::Achieved);
  pqSceneModifier::LocalizeSprite(achievedMark.Get());
  auto& wiggle = parts::Part<engine::RotationTween>(*achievedMark);
  // Only a reward that is still to be claimed wiggles. The reset is needed because a row can be
  // handed another quest after an achieved one.
  quest->Status == QuestStatus::Achieved ? wiggle.Restart() : wiggle.Reset();
}

void QuestItemManager::Register() {
  using Row = QuestItemManager;
  engine::Registry::Class<Row, engine::Component>("QuestItemManager")
      .Fields<&Row::backgroundSprite, &Row::bottomPanel, &Row::itemName, &Row::rewardNum,
              &Row::bottomLabel, &Row::rewardSprite, &Row::achievedMark, &Row::newMark>();
}
