// Friends. Both sides of a friendship change together; a rival has no side of its own.

#include "foundation/text/Text.h"
#include "tools/gameserver/calls/Calls.h"
#include "tools/gameserver/world/Company.h"

namespace gameserver {
namespace {

// Only linked friends count against the limit; requests in either direction do not.
int32_t FriendCount(const Account& account) {
  return int32_t(
      std::ranges::count(account.Acquaintances, FriendStatus::Linked, &Acquaintance::Status));
}

// Room is needed to become friends and also to ask, but not to be asked, so a request can reach a
// full list. With a limit of 30, the 30th friend fits and the next is refused. The check comes
// before the record is touched, so a refusal leaves this side as it was.
void SetSide(Account& account, int32_t otherId, FriendStatus status, Refusal whenFull) {
  if (status == FriendStatus::Linked || status == FriendStatus::Signaling) {
    Need(FriendCount(account) < account.MaxFriend, whenFull);
  }
  Acquaintance& known = account.Know(otherId);
  known.Status = status;
  // A new friend or an incoming request is news until ListFriends shows it. What the player did
  // alone, such as asking, is not.
  known.Opened = status != FriendStatus::Linked && status != FriendStatus::Signaled;
  // Counted after the status is set, so that a new friend is included.
  account.CountAtLeast("friend", FriendCount(account));
}

// An id without an account, such as a rival's, changes only the caller's side. The two refusals
// tell the player whose list is full.
Json SetSides(Account& me, int32_t otherId, FriendStatus mine, FriendStatus theirs) {
  SetSide(me, otherId, mine, kFriendsFull);
  Account* other = me.world.Find(otherId);
  if (other) SetSide(*other, me.Id, theirs, kTheirFriendsFull);
  return Json::object();
}

FriendInfo Target(const Call& call) { return CardOf(call.Me(), call.Get<int32_t>("target_id")); }

}  // namespace

Json ListFriends(Call& call) {
  Account& me = call.Me();
  const auto word = call.Get<std::string>("status");
  // With other words refused here, the last branch below can only mean signaling.
  Need(word == "linked" || word == "signaled" || word == "signaling", kMalformed);
  const FriendStatus status = word == "linked"     ? FriendStatus::Linked
                              : word == "signaled" ? FriendStatus::Signaled
                                                   : FriendStatus::Signaling;
  Json friends = Json::array();
  for (Acquaintance& known : me.Acquaintances) {
    if (known.Status != status || !IsThere(call.world, known.Id)) continue;
    friends.push_back(ToJson(CardOf(me, known.Id)));
    // Only those that are listed become opened; the ones skipped above keep their mark.
    known.Opened = true;
  }
  return {{"friends", friends}};
}

Json DescribeFriend(Call& call) { return {{"friend", ToJson(Target(call))}}; }

Json SearchFriend(Call& call) {
  // Text that is no number becomes 0 and is looked up like any other code. Rivals are searched
  // first, so their codes win over those of players.
  const int64_t code = ToInt64(call.GetTyped("user_code")).value_or(0);
  for (const auto& [id, rival] : call.world.rules.rivals) {
    if (rival->UserCode == code) return {{"user_id", id}};
  }
  const Account* found = call.world.FindByUserCode(code);
  Need(found, kNoPlayer);
  Need(found != call.caller, kOneself);
  return {{"user_id", found->Id}};
}

Json AskForFriendship(Call& call) {
  const FriendInfo other = Target(call);
  Need(other.Status == FriendStatus::Nothing || other.Status == FriendStatus::Signaled,
       kAlreadyDone);
  // Asking somebody who has already asked is the same as accepting. A rival cannot answer, so it
  // becomes a friend at once.
  if (other.Status == FriendStatus::Signaled || call.world.rules.rivals.Contains(other.Id)) {
    return SetSides(call.Me(), other.Id, FriendStatus::Linked, FriendStatus::Linked);
  }
  return SetSides(call.Me(), other.Id, FriendStatus::Signaling, FriendStatus::Signaled);
}

Json AcceptFriendship(Call& call) {
  const FriendInfo other = Target(call);
  // Existing friends are told apart first; any other status but Signaled then means that the
  // request is gone.
  Need(other.Status != FriendStatus::Linked, kAlreadyDone);
  Need(other.Status == FriendStatus::Signaled, kWithdrawn);
  return SetSides(call.Me(), other.Id, FriendStatus::Linked, FriendStatus::Linked);
}

// The status is not checked, so this one call ends a friendship, withdraws a request or declines
// one.
Json EndFriendship(Call& call) {
  return SetSides(call.Me(), Target(call).Id, FriendStatus::Nothing, FriendStatus::Nothing);
}

Json ListRelations(Call& call) {
  constexpr size_t kMostOfRoom = 4;
  const auto ids = call.Get<std::vector<int32_t>>("ids");
  Need(ids.size() <= kMostOfRoom, kMalformed);
  Json stats = Json::object(), relations = Json::object();
  for (const int32_t id : ids) {
    const Account* account = call.world.Find(id);
    if (!account) continue;
    const std::string key = std::to_string(id);
    stats[key] = ToJson(UserRecords::FriendStatInfo{id, account->FriendLotNum});
    // Set even when no other id follows, so that a player who is alone in the room still has an
    // entry.
    relations[key] = Json::object();
    for (const int32_t other : ids) {
      if (other == id) continue;
      // Relations have a direction: ids 7 and 9 give one entry under 7 and one under 9, each with
      // the count from its own account.
      relations[key][std::to_string(other)] = {
          {"id", other},
          {"user_id", id},
          {"target_id", other},
          {"friend_lot_num", account->Knows(other).FriendLotNum}};
    }
  }
  return {{"friend_stats", stats}, {"relations", relations}};
}

}  // namespace gameserver
