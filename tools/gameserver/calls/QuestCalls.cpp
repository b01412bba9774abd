/*
 * Lists the quests an account may see, pays those it has achieved and takes in the counts that the
 * game reports. Listing also notes newly found quests as seen, so it changes the account.
 */
#include "tools/gameserver/calls/Calls.h"
#include "tools/gameserver/world/Quests.h"

namespace gameserver {

Json ListQuests(Call& call) {
  Account& me = call.Me();
  Json quests = Json::array();
  for (const auto& [id, quest] : Master::QuestTemplate::Dict) {
    const QuestStatus status = StatusOf(me, *quest);
    if (status == QuestStatus::Hidden) continue;
    quests.push_back({{"id", id}, {"quest_id", id}, {"status", int32_t(status)}});
    if (status == QuestStatus::Found) me.SeenQuests.push_back(id);
  }
  return {{"quests", quests}, {"stats", StatisticsOf(me)}};
}

Json ClaimQuest(Call& call) {
  const auto quest = RowNamed(Master::QuestTemplate::Dict, call.Get<int32_t>("quest_id"));
  const QuestStatus status = StatusOf(call.Me(), *quest);
  // Checked first, so that a second claim is told it was paid already, not that the goal is
  // unreached.
  Need(status != QuestStatus::Given, kAlreadyDone);
  Need(status == QuestStatus::Achieved, kNotReached);
  PayQuest(call.Me(), *quest);
  return Json::object();
}

Json UpdateStatistics(Call& call) {
  call.Me().CountReported(call.Get<Json>("stats"));
  return Json::object();
}

}  // namespace gameserver
