/*
 * Derives the state of each quest from the account's statistics and its lists of seen and paid
 * quests. Summaries and the daily renewal both ask StatusOf, so they agree on what is achieved.
 * Paying marks the quest as given and sends the prize as a present.
 */
#include "tools/gameserver/world/Quests.h"

#include "masterdata/tables/meta/UserStatTemplate.h"
#include "tools/gameserver/world/Account.h"

namespace gameserver {

QuestStatus StatusOf(const Account& account, const Master::QuestTemplate& quest) {
  // Given is checked first, so a paid quest stays paid whatever its count does later.
  if (Has(account.GivenQuests, quest.Id)) return QuestStatus::Given;
  if (quest.RequireId != 0 && !Has(account.GivenQuests, quest.RequireId)) {
    return QuestStatus::Hidden;
  }
  if (CountOf(account.Stats, quest.CondStat) >= quest.CondNum) return QuestStatus::Achieved;
  return Has(account.SeenQuests, quest.Id) ? QuestStatus::Opened : QuestStatus::Found;
}

UserRecords::QuestSummaryClass QuestSummaryOf(const Account& account) {
  UserRecords::QuestSummaryClass summary;
  for (const auto& [id, quest] : Master::QuestTemplate::Dict) {
    const QuestStatus status = StatusOf(account, *quest);
    if (status == QuestStatus::Found) {
      ++summary.Found;
      // The last in the order of the table, not the latest in time.
      summary.LastFound = id;
    } else if (status == QuestStatus::Achieved) {
      ++summary.Achieved;
      summary.LastAchieved = id;
    }
  }
  return summary;
}

Json StatisticsOf(const Account& account) {
  Json statistics = Json::array();
  for (const auto& [id, statistic] : Master::UserStatTemplate::Dict) {
    statistics.push_back({id, CountOf(account.Stats, statistic->Name)});
  }
  return statistics;
}

void PayQuest(Account& account, const Master::QuestTemplate& quest) {
  account.GivenQuests.push_back(quest.Id);
  account.Send(Reward::Of(*quest.Reward), "quest", quest.Title, quest.TitleEn);
}

void RenewDailyQuests(Account& account) {
  Master::Rows<Master::QuestTemplate> daily;
  for (const auto& [id, quest] : Master::QuestTemplate::Dict) {
    if (quest->Kind == "daily") daily.push_back(quest);
  }
  // Everything is paid before anything is cleared. StatusOf reads the given quests and the counts,
  // so clearing earlier would hide quests that depend on another or lose their progress.
  for (const auto& quest : daily) {
    if (StatusOf(account, *quest) == QuestStatus::Achieved) PayQuest(account, *quest);
  }
  for (const auto& quest : daily) {
    std::erase(account.GivenQuests, quest->Id);
    std::erase(account.SeenQuests, quest->Id);
  }
  for (const auto& [name, statistic] : Master::UserStatTemplate::DictByName) {
    if (name.starts_with(kDailyPrefix)) account.Stats.erase(StoredName(name));
  }
}

}  // namespace gameserver
