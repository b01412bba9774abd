#pragma once

// The others on the server, as one player meets them: the rivals of the content, and other
// accounts.

#include "account/PvpLeagueRanking.h"
#include "tools/gameserver/world/Account.h"

namespace gameserver {

// Its vorns have ids that no account has. Two parties of one battle need different sides, 0 and 1.
Records<MonsterVorn> PartyOf(const Rival& rival, int32_t grade, int32_t side = 1);

bool IsThere(World& world, int32_t id);  // a rival may have left the content

// Refuses for the player and for an id that nobody has. Rivals keep pace with the player's grade.
FriendInfo CardOf(Account& me, int32_t otherId);

UserRecords::FriendSummaryClass FriendSummaryOf(const Account& me);

// In this month's league, among the fixed scores of the rivals. A tie goes to the player.
PvpLeagueRanking StandingOf(const Account& me);

}  // namespace gameserver
