#pragma once

// Where an account stands with its quests. Only what was seen and what was paid is stored; the rest
// follows from its statistics, so deeds count that were done before a quest appeared.

#include "account/UserRecords.h"
#include "masterdata/tables/meta/QuestTemplate.h"

namespace gameserver {

class Account;

// "daily_NAME" grows with the statistic NAME, and starts anew each day.
constexpr const char* kDailyPrefix = "daily_";

enum class QuestStatus : int32_t { Hidden = 0, Found = 1, Opened = 2, Achieved = 3, Given = 4 };

QuestStatus StatusOf(const Account& account, const Master::QuestTemplate& quest);
UserRecords::QuestSummaryClass QuestSummaryOf(const Account& account);
Json StatisticsOf(const Account& account);                            // pairs of an id and a count
void PayQuest(Account& account, const Master::QuestTemplate& quest);  // as a present
void RenewDailyQuests(Account& account);  // pays those that were achieved and not claimed

}  // namespace gameserver
