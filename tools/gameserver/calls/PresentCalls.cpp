// The present box. Presents never expire; of those that were opened only the newest stay.

#include "tools/gameserver/calls/Calls.h"

namespace gameserver {
namespace {

using PresentPointer = std::shared_ptr<UserRecords::Present>;

// The reward is stored as JSON in the present and read anew at each call, so Action must not be
// null.
Reward RewardIn(const UserRecords::Present& present) {
  return MarloxLib::Qs::JsonUtil::Deserialize<Reward>(*present.Action);
}

// Callers must have checked that the present is unread, for this pays without asking. The mark is
// what keeps it from being paid again.
Account::Granted OpenPresent(Account& me, UserRecords::Present& present) {
  present.Read = true;
  return me.Grant(RewardIn(present));
}

// Refuses an unknown or opened present, so callers may use the result without a check for null.
PresentPointer UnreadPresent(const Call& call) {
  PresentPointer present = call.Me().presents.Find(call.Get<int64_t>("id"));
  Need(present != nullptr, kNotOwned);
  Need(!present->Read, kAlreadyDone);
  return present;
}

void ForgetOldPresents(Account& me) {
  Records<UserRecords::Present> read = me.presents.All();
  std::erase_if(read, [](const PresentPointer& present) { return !present->Read; });
  // The difference is signed on purpose: 12 read with 10 kept removes the first two, while 3 read
  // gives -7 and removes none. The list is a copy, so removing does not disturb the loop.
  for (ptrdiff_t i = 0; i < std::ssize(read) - me.world.numbers.ReadPresentsKept; ++i) {
    me.presents.Remove(read[size_t(i)]->Id);
  }
}

// A game may still show one that was forgotten here: that one is gone as well.
bool Destroy(Account& me, int64_t id) {
  const PresentPointer present = me.presents.Find(id);
  // An unread present still holds its reward and is not destroyed.
  if (present && !present->Read) return false;
  me.presents.Remove(id);
  return true;
}

}  // namespace

Json ReadPresent(Call& call) {
  Json answer = {{"action_result", ToJson(OpenPresent(call.Me(), *UnreadPresent(call)))}};
  ForgetOldPresents(call.Me());
  return answer;
}

Json ReadPresents(Call& call) {
  Account& me = call.Me();
  Ids opened;
  Json results = Json::array();
  for (const int64_t id : call.Get<Ids>("ids")) {
    const PresentPointer present = me.presents.Find(id);
    // Skipped, not refused, so one stale id does not stop the rest. An id given twice is opened
    // once, as the first pass marks it read.
    if (!present || present->Read) continue;
    results.push_back(ToJson(OpenPresent(me, *present)));
    opened.push_back(id);
  }
  ForgetOldPresents(me);
  return {{"ids", opened}, {"action_results", std::move(results)}};
}

Json ReadPresentOfVorns(Call& call) {
  const PresentPointer present = UnreadPresent(call);
  // Looks into the reward before opening, so a present with anything but cards stays unread.
  Need(RewardIn(*present).HasOnlyCards(), kUnfit);
  Json answer = {{"vorns", ToJson(OpenPresent(call.Me(), *present).Vorns)}};
  ForgetOldPresents(call.Me());
  return answer;
}

Json DestroyPresent(Call& call) {
  Need(Destroy(call.Me(), call.Get<int64_t>("id")), kUnfit);
  return Json::object();
}

Json DestroyPresents(Call& call) {
  Ids gone;
  for (const int64_t id : call.Get<Ids>("ids")) {
    // Unread presents are left out of the answer, where DestroyPresent would refuse.
    if (Destroy(call.Me(), id)) gone.push_back(id);
  }
  return {{"ids", gone}};
}

}  // namespace gameserver
