/*
 * Shows one duel record in a row that can be given another record later. SetItem only keeps the
 * record and marks the row; OnLateFrame does the drawing, once for however many changes came
 * before it.
 */
#include "partybattle/menus/duel/PvpHistoryItemManager.h"

#include <utility>

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "partybattle/menus/parties/PartySums.h"
#include "partybattle/scene/records/PvpHistory.h"

void PvpHistoryItemManager::SetItem(std::shared_ptr<PvpHistory> record) {
  // The mark is added to, not overwritten: setting the same record twice before the frame must not
  // lose the first change.
  dirty |= record != item;
  item = std::move(record);
}

void PvpHistoryItemManager::OnLateFrame() {
  if (!std::exchange(dirty, false) || !item) return;
  const PvpHistory::HistoryUser& opponent = item->Opponent();
  targetNameLabel->SetText(opponent.Name);
  targetRankLabel->SetText(pqMasterDataPatch::pqNameOrBase(*opponent.GradeClass()));
  dateLabel->SetText(TavrolinUtil::DateToHumanReadable(item->CreatedAt));
  ShowOnButtons({targetVorn}, opponent.Vorns);
  // Winner 0 means that the player won; any other value is shown as lost.
  resultSprite->SetSpriteName(item->Winner == 0 ? "pvp_icon_win" : "pvp_icon_lose");
  resultLabel->SetText(
      StringManager::T(item->Winner == 0 ? "System:PVP_HISTORY_WON" : "System:PVP_HISTORY_LOST"));
  Owner().name = "Item:" + std::to_string(item->Id);
  // For Id 42 the name is "ReplayButton:42"; PvpHistoryManager::OnReplayClick finds the record by
  // an id got from the pressed button.
  replayButton->Owner().name = "ReplayButton:" + std::to_string(item->Id);
}

void PvpHistoryItemManager::Register() {
  using Row = PvpHistoryItemManager;
  engine::Registry::Class<Row, engine::Component>("PvpHistoryItemManager")
      .Fields<&Row::targetNameLabel, &Row::targetRankLabel, &Row::dateLabel, &Row::resultLabel,
              &Row::resultSprite, &Row::targetVorn, &Row::replayButton>();
}
