// What emeralds buy, and the rewards of adverts where a game shows any.

#include "masterdata/tables/meta/EmeraldShopItem.h"
#include "tools/gameserver/calls/Calls.h"

namespace gameserver {
namespace {

constexpr int32_t kVideosPerDay = 2;
constexpr int64_t kMostOfAnOffer = 100;

// Fullness is checked before the payment, so a full reserve costs nothing. The clocks are read
// after the filling and so can show its effect.
Json Refill(Account& me, Reserve reserve) {
  Need(!reserve.IsFull(), kAlreadyFull);
  me.PayEmeralds(me.world.numbers.RefillPrice);
  reserve.Fill();
  Json answer = Clocks(me);
  answer["emerald"] = me.Emerald;
  return answer;
}

// `size` refers to the account's own field, and `key` is the name it has in the answer. The last
// step may be a short one at the full price: with a step of 5 and a largest size of 100, 98 grows
// to 100.
Json Grow(Account& me, const char* key, int32_t& size, int32_t largest) {
  Need(size < largest, kAlreadyFull);
  me.PayEmeralds(me.world.numbers.GrowthPrice);
  size = std::min(size + me.world.numbers.GrowthStep, largest);
  return {{key, size}, {"emerald", me.Emerald}};
}

}  // namespace

Json ListPacks(Call&) { return {{"pack_items", Json::array()}}; }

Json BuyShopItem(Call& call) {
  Account& me = call.Me();
  // The request only names the row. Price, required level and reward come from the table.
  const auto item = RowNamed(Master::EmeraldShopItem::Dict, call.Get<std::string>("id"));
  Need(me.Home().Level >= item->RequireHomeLevel, kNotReached);
  me.PayEmeralds(item->Price);
  return {{"present_result", ToJson(me.Grant(Reward::OfText(item->Action)))}};
}

Json RefillStamina(Call& call) { return Refill(call.Me(), call.Me().StaminaReserve()); }
Json RefillDuelPoints(Call& call) { return Refill(call.Me(), call.Me().DuelPoints()); }

Json GrowVornBox(Call& call) {
  return Grow(call.Me(), "vorn_box", call.Me().VornBox, call.world.numbers.LargestBox);
}

Json GrowArmamentBox(Call& call) {
  return Grow(call.Me(), "armament_box", call.Me().ArmamentBox, call.world.numbers.LargestBox);
}

Json GrowFriendList(Call& call) {
  return Grow(call.Me(), "max_friend", call.Me().MaxFriend, call.world.numbers.LargestFriendList);
}

Json RewardVideo(Call& call) {
  Account& me = call.Me();
  // The day runs from the last view, not from midnight. After views at 10:00 and 20:00, the next
  // one counts from 20:00 the day after.
  if (call.world.now - me.AdLastViewAt >= DateTime::kTicksPerDay) me.AdLastViewCount = 0;
  // The answer then has no title and no message, only the unchanged currencies.
  if (me.AdLastViewCount >= kVideosPerDay) return Currencies(me);
  me.AdLastViewAt = call.world.now;
  ++me.AdLastViewCount;
  Account::Earn(me.Emerald, 1);
  Json answer = Currencies(me);
  answer["title"] = call.world.Text("Server:REWARD");
  answer["msg"] = call.world.Text("Server:VIDEO_REWARD");
  return answer;
}

// Nobody vouches for an offer, so the rules say how many one account may ever have.
Json RewardOffer(Call& call) {
  Account& me = call.Me();
  const auto item = call.Get<std::string>("item_id");
  const auto quantity = call.Get<int64_t>("quantity");
  const auto request = call.Get<std::string>("request_id");
  // Points at the balance to raise. An unknown item gives null, which the check below refuses
  // before anything is written.
  int32_t* total = item == "emerald" ? &me.Emerald
                   : item == "gold"  ? &me.Gold
                   : item == "scale" ? &me.Scale
                                     : nullptr;
  Need(total && quantity >= 1 && quantity <= kMostOfAnOffer && !request.empty(), kBadOffer);
  // A request id pays once. Its repetition skips the payment and the count but gets the same
  // answer. The limit counts offers, not their quantities.
  if (me.UseOnce("offer:" + request)) {
    Need(++me.Offers <= call.world.numbers.MostOffers, kBadOffer);
    Account::Earn(*total, quantity);
  }
  return {{"title", call.world.Text("Server:REWARD")},
          {"message", call.world.Text("Server:OFFER_REWARD")}};
}

}  // namespace gameserver
