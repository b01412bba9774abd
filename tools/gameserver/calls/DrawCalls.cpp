// Summonings, alone and in a room with others.

#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "tools/gameserver/calls/Calls.h"

namespace gameserver {
namespace {

constexpr int32_t kEleven = 11;

int32_t DrawCard(World& world, const DrawList& list, int32_t leastRarity = 1) {
  std::vector<std::vector<int32_t>> byRarity(list.OddsList.size());
  for (const auto& [id, card] : Master::VornTemplate::Dict) {
    if (card->Rarity >= leastRarity && card->IsOpen(world.now) && list.OddsOf(*card) > 0) {
      byRarity[size_t(card->Rarity - 1)].push_back(id);
    }
  }
  const bool hasNone = std::ranges::all_of(byRarity, &std::vector<int32_t>::empty);
  if (hasNone && leastRarity > 1) return DrawCard(world, list);  // a list need not have rare ones
  std::vector<int32_t> odds = list.OddsList;
  for (size_t i = 0; i < odds.size(); ++i) odds[i] *= !byRarity[i].empty();
  return world.chance.OneOf(byRarity[world.chance.ByWeight(odds)]);
}

void PayDraws(Account& me, const DrawList& list, int32_t count) {
  const bool isCheaper = count == kEleven && list.ElevenEmerald != 0;
  me.PayEmeralds(isCheaper ? list.ElevenEmerald : list.Emerald * count);
  me.PayScale(list.Scale * count);
  if (list.Ticket != 0) me.PayItem(list.Ticket, count);
}

// As in the game, a carried level runs out between rooms, never while its player sits in one.
void LetBonusRunOut(Account& account) {
  const World& world = account.world;
  RoomSeat& seat = account.Seat;
  const bool isSeated = seat.OwnerId != 0 && world.now < seat.Until;
  const int64_t kept = Configure::IntOr("Gacha.BonusGachaTime", 0) * DateTime::kTicksPerSecond;
  if (!isSeated && world.now - seat.DrawnAt > kept) seat.BonusLevel = 0;
}

// Everybody in the room gets a bonus draw for each bet. A bet brings a premium draw to whoever
// makes it, and one to both of each two who draw together for the first time.
//
// The caller is the room's owner, whose word counts for the owner alone: all others must have taken
// their seats, and placed their bets, by calls of their own.
class FriendDraw {
 public:
  explicit FriendDraw(Call& call) : world_(call.world) {
    const Json users = call.Get<Json>("users");
    Need(users.is_object() && users.size() >= 2 && users.size() <= kMostPlayers, kMalformed);
    for (const auto& [code, user] : users.items()) {
      Account* account = world_.FindByUserCode(ToInt64(code).value_or(0));
      Need(account && std::ranges::count(seats_, account, &Seat::account) == 0, kNoPlayer);
      Need(user.is_object(), kMalformed);
      seats_.push_back({account, user.value("bet", Json()) == true});
    }
    Need(std::ranges::count(seats_, call.caller, &Seat::account) == 1, kMalformed);
    Need(std::ranges::any_of(seats_, &Seat::bets), kMalformed);
    for (const Seat& seat : seats_) Need(HasAgreed(seat, call.Me()), kNoSeat);
    level_ = std::clamp(call.Get<int32_t>("level", 0), 0, EarnedLevel());
  }

  Json Answer() {
    Json users = Json::array();
    for (const Seat& seat : seats_) {
      Account& account = *seat.account;
      if (seat.bets) {
        account.Seat.Bets = false;  // one bet pays for one draw
        account.ItemCount(kFriendTicket) > 0 ? account.PayItem(kFriendTicket, 1)
                                             : account.PayEmeralds(world_.numbers.BetEmeralds);
      }
      DrawFor(seat);
      account.Seat.BonusLevel = level_;
      account.Seat.DrawnAt = world_.now;
      users.push_back({{"user_id", account.Id},
                       {"emerald", account.Emerald},
                       {"stack_item", ToJson(account.Item(kFriendTicket))}});
    }
    return {{"users", users}, {"vorns", vorns_}};
  }

 private:
  static constexpr size_t kMostPlayers = 4;
  static constexpr int32_t kHighestLevel = 10;
  static constexpr int32_t kPremiumMeetings = 10;  // later first meetings bring a bonus draw

  struct Seat {
    Account* account;
    bool bets;
  };

  bool HasAgreed(const Seat& seat, const Account& owner) const {
    const RoomSeat& word = seat.account->Seat;
    return seat.account == &owner ||
           (word.OwnerId == owner.Id && world_.now < word.Until && (word.Bets || !seat.bets));
  }

  // One for each bet, on top of the highest level that anybody has brought along.
  int32_t EarnedLevel() {
    int32_t bets = 0, carried = 0;
    for (const Seat& seat : seats_) {
      LetBonusRunOut(*seat.account);
      bets += seat.bets;
      carried = std::max(carried, seat.account->Seat.BonusLevel);
    }
    return std::min(bets + carried, kHighestLevel);
  }

  void DrawFor(const Seat& seat) {
    Account& account = *seat.account;
    if (seat.bets) Give(account, account, false, false);
    for (const Seat& other : seats_) {
      if (&other == &seat || !(seat.bets || other.bets)) continue;
      if (account.Know(other.account->Id).FriendLotNum++ > 0) continue;
      Give(account, *other.account, account.FriendLotNum++ >= kPremiumMeetings, true);
    }
    for (const Seat& other : seats_) {
      if (other.bets) Give(account, *other.account, true, false);
    }
  }

  void Give(Account& account, const Account& drawer, bool isBonus, bool isFirst) {
    const bool isPremium =
        !isBonus || world_.chance.Percent(level_ * world_.numbers.BonusChancePerLevel);
    const DrawList& list = *world_.rules.draws.At(isPremium ? "PREMIUM" : "NORMAL");
    const auto vorn = account.Adopt(MakeVorn(DrawCard(world_, list)));
    account.Count("vorn_draw");
    // The shrine of a bonus draw shows a rank, from 0 for the best to 3.
    const int32_t rank = isPremium ? 0 : std::clamp(4 - vorn->Rarity(), 1, 3);
    vorns_.push_back({{"user_id", account.Id},
                      {"type", isBonus ? rank : -1},
                      {"drawer_name", drawer.Name},
                      {"is_first_lot", isFirst},
                      {"vorn", ToJson(vorn)}});
  }

  World& world_;
  int32_t level_ = 0;
  std::vector<Seat> seats_;
  Json vorns_ = Json::array();
};

}  // namespace

Json Draw(Call& call) {
  Account& me = call.Me();
  const auto list = RowNamed(call.world.rules.draws, call.Get<std::string>("kind"));
  const auto count = call.Get<int32_t>("num", 1);
  Need(!list->ForDevelopers || me.IsDeveloper(), kNotAllowed);
  Need(count >= 1 && count <= list->Most, kMalformed);
  PayDraws(me, *list, count);

  const bool isKept = !list->OnlyOnce || me.UseOnce("draw:" + list->Id);
  Json answer = {{"vorns", Json::array()}};
  for (int32_t i = 1; i <= count; ++i) {
    const int32_t card = DrawCard(call.world, *list, i == kEleven ? list->EleventhRarity : 1);
    if (!isKept) {
      answer["vorns"].push_back(ToJson(MakeStandIn(card)));
      continue;
    }
    const Account::Granted granted = me.Grant(Reward().AddCard(card));
    me.Count("vorn_draw");
    answer["vorns"].push_back(ToJson(granted.Vorns.front()));
    if (list->ForDevelopers) answer["presents"].push_back(ToJson(granted));
  }
  if (list->Ticket != 0) answer["stack_item"] = ToJson(me.Item(list->Ticket));
  answer.update(Currencies(me));
  return answer;
}

// Without "bet" the bet stays as it is, so that keeping a seat never renews one that was spent. The
// seat of a game that has gone without a word runs out.
Json TakeSeat(Call& call) {
  constexpr int64_t kSeatSeconds = 600;
  LetBonusRunOut(call.Me());
  RoomSeat& seat = call.Me().Seat;
  seat.OwnerId = call.Get<int32_t>("owner_id");
  seat.Bets = call.Get<bool>("bet", seat.Bets);
  seat.Until = call.world.now + kSeatSeconds * DateTime::kTicksPerSecond;
  return Json::object();
}

Json DrawWithFriends(Call& call) { return FriendDraw(call).Answer(); }

}  // namespace gameserver
