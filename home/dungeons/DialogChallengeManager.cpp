/*
 * Fills the dialog from one entry of a dungeon's mission list. SetChallengeData is both the way in
 * and the way to turn pages: the buttons call it again with the neighbouring index, so it has to
 * run once with a real dungeon before they are used. Between pages only the dungeon id and the
 * index are kept; missions and achievements are read afresh each time.
 */
#include "home/dungeons/DialogChallengeManager.h"

#include <algorithm>

#include "account/PresentCommand2.h"
#include "account/Progress.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"

using MarloxLib::Qs::JsonExtension;

void DialogChallengeManager::SetChallengeData(int32_t dungeon_id, int32_t idx) {
  const Master::DungeonData& dungeon = *StageDataManager::Instance()->GetDungeonData(dungeon_id);
  const Json missions = dungeon.mission_jobject();
  const auto maxCount = int32_t(missions.size());
  // Returns before anything is stored, so the dialog keeps its former content. It also guards the
  // clamp below, whose upper bound would be -1.
  if (maxCount == 0) return;
  dungeonId = dungeon_id;
  // With three missions an index of 5 becomes 2 and -1 becomes 0, so a step past either end stays
  // on the last page there.
  nowIndex = std::clamp(idx, 0, maxCount - 1);
  const Json& mission = missions.at(size_t(nowIndex));

  // The dungeon holds its area weakly. If it is gone, the line break alone keeps the label two
  // lines high.
  const auto area = dungeon.area.lock();
  labelDungeon->SetText(area ? Composed("〜 {0} 〜\n{1}", pqMasterDataPatch::pqNameOrBase(*area),
                                        pqMasterDataPatch::DungeonName(dungeon))
                             : "\n");
  // A mission without "action" is described through an empty command.
  const auto reward = JsonExtension::GetOrDefault(mission, "action", PresentCommand2());
  labelMessage->SetText(StringManager::T("System:DIALOG_CHALLENGE_CONDITION",
                                         {TavrolinUtil::MissionJsonToString(mission),
                                          reward.ToPresentCommand()->ToDescriptionString(false)}));
  // A missing flag counts as false and hides the label, which may still be showing from the page
  // before.
  labelNoContinue->Owner().SetActive(JsonExtension::GetOrDefault(mission, "no_continue", false));
  labelNoItem->Owner().SetActive(JsonExtension::GetOrDefault(mission, "no_items", false));
  const bool isAchieved = UserData::Instance().IsMissionAchieved(dungeonId, nowIndex);
  labelClear->SetText(StringManager::T(isAchieved ? "System:DIALOG_CHALLENGE_ACHIEVED"
                                                  : "System:DIALOG_CHALLENGE_NOT_ACHIEVED"));
  // The index counts from 0 and the label from 1: index 1 of 3 reads "No.2 / 3".
  labelChallengeNo->SetText(maxCount > 1 ? Composed("No.{0} / {1}", nowIndex + 1, maxCount)
                                         : "No.1");
  // At either end the button that would lead further is hidden; a single mission hides both.
  buttonLeft->SetActive(nowIndex > 0);
  buttonRight->SetActive(nowIndex < maxCount - 1);
}

void DialogChallengeManager::Register() {
  using Dialog = DialogChallengeManager;
  engine::Registry::Class<Dialog, engine::Component>("DialogChallengeManager")
      .Fields<&Dialog::labelDungeon, &Dialog::labelMessage, &Dialog::labelClear,
              &Dialog::labelChallengeNo, &Dialog::labelNoContinue, &Dialog::labelNoItem,
              &Dialog::buttonLeft, &Dialog::buttonRight>()
      .Operations<&Dialog::SetChallengeData, &Dialog::OnButtonNext, &Dialog::OnButtonPrev>();
}
