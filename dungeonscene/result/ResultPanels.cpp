/*
 * Builds the panels that the result sequence announces and fills them from ResultData. The
 * sequence in ResultManager calls these methods one at a time and uses what they leave behind: the
 * level dialog is kept in a member, and most panels are returned so that the caller can wait until
 * they close. Apart from the level dialog, they are made from a template that is loaded by its
 * path.
 */
#include "dungeonscene/result/ResultData.h"
#include "dungeonscene/result/ResultManager.h"
#include "dungeonscene/result/panels/GetStackItemManager.h"
#include "dungeonscene/result/panels/LevelUpDialog.h"
#include "dungeonscene/result/panels/MissionClearManager.h"
#include "dungeonscene/result/panels/ResultExItemListManager.h"
#include "engine/resource/Resources.h"
#include "engine/ui/Label.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

using MarloxLib::Qs::JsonExtension;

void ResultManager::makeEffectLevelUp(int before_lv, int after_lv, int stamina, int cost) {
  // RaiseLevels waits on this member before it goes on, and FinishGauge destroys the dialog
  // through it. A new dialog may come only after the last one is gone, or that one could no longer
  // be reached.
  effectLevelUp = &parts::Place(*levelUpObject, Owner());
  const auto& dialog = parts::Part<LevelUpDialog>(*effectLevelUp);
  dialog.beforeLevel->SetText("Lv. " + std::to_string(before_lv));
  dialog.afterLevel->SetText("Lv. " + std::to_string(after_lv));
  dialog.stamina->SetText(std::to_string(stamina));
  dialog.cost->SetText(std::to_string(cost));
  SoundManager::Play("playerLevelup");
}

engine::SceneObject& ResultManager::MakePanel(const std::string& path) {
  // The sound belongs to making a panel, so callers should check whether they have something to
  // show before they come here.
  SoundManager::Play("playerLevelup");
  // Placed two levels above this object, beside the result's own branch rather than inside it.
  return parts::Place(*engine::Resources::Load<engine::SceneObject>(path),
                      *Owner().Parent()->Parent());
}

void ResultManager::makeEmeraldReward() {
  engine::SceneObject& panel = MakePanel("Result/Panel(30_FirstCleared)");
  parts::SetText(
      panel, "Window/Label",
      StringManager::T("System:RESULT_FIRST_CLEAR", {ResultData::Instance().RewardEmerald}));
}

ResultManager::ObjectRef ResultManager::makeStackItemReward() {
  const ResultData& result = ResultData::Instance();
  engine::SceneObject& panel = MakePanel("Result/Panel(35_GetStackItem)");
  parts::Part<GetStackItemManager>(panel).SetStackItem(
      result.StackItemId, result.StackItemRewardNum, result.StackItemDropNum,
      result.StackItemBefore, result.StackItemAfter);
  return &panel;
}

ResultManager::ObjectRef ResultManager::makeMissionReward() {
  const UserRecords::Mission& mission = *ResultData::Instance().AchievedMissions;
  const auto dungeon = StageDataManager::Instance()->dungeonDataDict.Find(mission.DungeonId);
  const Json conditions = dungeon ? dungeon->mission_jobject() : Json();
  // An unknown dungeon gives an empty list, so this one test covers both it and an index out of
  // range. Past this line the dungeon exists and may be dereferenced. The return comes before
  // MakePanel, so neither sound nor empty panel is left.
  if (mission.MissionIdx < 0 || size_t(mission.MissionIdx) >= conditions.size()) return nullptr;

  engine::SceneObject& panel = MakePanel("Result/Panel(36_MissionCleared)");
  const Json& asked = conditions[mission.MissionIdx];
  std::string condition = TavrolinUtil::MissionJsonToString(asked);
  if (JsonExtension::GetOrDefault(asked, "no_continue", false)) {  // perhaps all that it asks for
    // The line break is added only between two conditions; if this is the only one, the text
    // starts with it.
    if (!condition.empty()) condition += "\n";
    condition += StringManager::T("System:MISSION_COND_NO_CONTINUE");
  }
  parts::Part<MissionClearManager>(panel).SetMissionInfo(
      StringManager::T("System:RESULT_MISSION_ACHIVED",
                       {pqMasterDataPatch::DungeonName(*dungeon), condition}),
      StringManager::T("System:RESULT_MISSION_ACHIEVED_MESSAGE"));
  return &panel;
}

ResultManager::ObjectRef ResultManager::makeOtherStackItem() {
  engine::SceneObject& panel = MakePanel("Result/Panel(37_GetOtherStackItem)");
  // Numbers the rows from 0 in the order of the records.
  int count = 0;
  for (const auto& item : ResultData::Instance().OtherItems) {
    parts::Part<ResultExItemListManager>(panel).AddItemList(item->StackItemId, item->Num, count++);
  }
  return &panel;
}
