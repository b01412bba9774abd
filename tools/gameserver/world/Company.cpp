/*
 * Presents rivals and other accounts in one form, so that callers need not care which they meet.
 * CardOf combines what the player remembers of the other with a description from either source,
 * and looks among the rivals first. Parties shown or fought are fresh copies with borrowed ids,
 * never the vorns of their owner.
 */
#include "tools/gameserver/world/Company.h"

namespace gameserver {
namespace {

// A battle finds its vorns by id, also among those that were lent or belong to the other side.
void GiveBorrowedIds(const Records<MonsterVorn>& party, int32_t side) {
  constexpr int64_t kFirstBorrowedId = 2'000'000'001;
  // Side 0 starts at 2,000,000,001 and side 1 at 2,000,000,101, so a party may have up to 100
  // vorns before the ids meet.
  int64_t id = kFirstBorrowedId + side * 100;
  for (const auto& vorn : party) vorn->Id = id++;
}

void Describe(const Account& me, const Rival& rival, FriendInfo& card) {
  card.UserCode = rival.UserCode;
  card.Name = me.world.Local(rival.Name, rival.NameEn);
  card.HomeLevel = rival.HomeLevel;
  card.Grade = me.Grade;
  card.Vorns = PartyOf(rival, me.Grade);
  card.Vorns.resize(std::min(card.Vorns.size(), Account::kVornsOfSet));
  card.LastAccessAt = me.world.now;
}

void Describe(Account& other, FriendInfo& card) {
  card.UserCode = other.UserCode;
  card.Name = other.Name;
  card.HomeLevel = other.Home().Level;
  card.Grade = other.Grade;
  // Renumbering comes next and must work on copies, or the other account's own vorns would get
  // borrowed ids.
  card.Vorns = other.CopyOfParty(other.FriendParties.Slots.at(size_t(other.FriendParties.Current)));
  GiveBorrowedIds(card.Vorns, 1);
  card.LastAccessAt = other.LastAccessAt;
}

}  // namespace

Records<MonsterVorn> PartyOf(const Rival& rival, int32_t grade, int32_t side) {
  // A grade past the end uses the last level: with three levels, grade 5 takes the third. The list
  // needs at least one entry.
  const int32_t level = rival.LevelsList[std::min(size_t(grade), rival.LevelsList.size() - 1)];
  Records<MonsterVorn> party;
  for (const int32_t card : rival.CardsList) party.push_back(MakeVorn(card, level));
  GiveBorrowedIds(party, side);
  return party;
}

bool IsThere(World& world, int32_t id) { return world.rules.rivals.Contains(id) || world.Find(id); }

FriendInfo CardOf(Account& me, int32_t otherId) {
  // Knows rather than Know, so looking at a card does not make an acquaintance.
  const Acquaintance known = me.Knows(otherId);
  FriendInfo card;
  card.Id = otherId;
  card.Status = known.Status;
  card.Opened = known.Opened;
  card.IsNew = !known.Opened;
  card.SoloDuelCount = known.SoloDuelCount;
  if (const auto rival = me.world.rules.rivals.Find(otherId)) {
    Describe(me, *rival, card);
  } else {
    Account* other = me.world.Find(otherId);
    Need(other && other != &me, kNoPlayer);
    Describe(*other, card);
  }
  return card;
}

UserRecords::FriendSummaryClass FriendSummaryOf(const Account& me) {
  UserRecords::FriendSummaryClass summary;
  for (const Acquaintance& known : me.Acquaintances) {
    if (known.Opened) continue;
    summary.Unopened += known.Status == FriendStatus::Linked;
    summary.Signaled += known.Status == FriendStatus::Signaled;
  }
  return summary;
}

PvpLeagueRanking StandingOf(const Account& me) {
  const League& league = me.Season;
  int32_t rank = 1;
  // Each rival with more wins moves the player down one place. With 7 wins against 10, 7 and 3,
  // the rank is 2.
  for (const auto& [id, rival] : me.world.rules.rivals) rank += rival->Wins > league.Wins;
  const Calendar& calendar = me.world.calendar;
  return {league.Season,
          me.Id,
          league.Id,
          league.Season,
          league.Wins,
          rank,
          calendar.SeasonBegin(),
          calendar.SeasonEnd()};
}

}  // namespace gameserver
