/*
 * Sells the cards of a run that are not protected. The button leads through an optional warning
 * and a question with the price to Sell, which sends the ids to the server. TakeSale then applies
 * the answer to the account and to ResultData, and afterwards the cells of the sold cards are
 * hidden. Ids are compared throughout, as the same card stands in both lists.
 */
#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeonscene/result/ResultData.h"
#include "dungeonscene/result/ResultManager.h"
#include "dungeonscene/result/VornGetResultManager.h"
#include "engine/stream/StreamWait.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/sound/SoundManager.h"
#include "webapi/WebApiManager.h"

namespace {

using SoldIds = std::vector<int64_t>;

// The code of the warning before the sale; empty when all cards are plain.
std::string SaleNotice(const ResultData& result) {
  const std::string rarity = "System:ARM_SELL_NOTICE_RARITY";
  // The first armament that meets a condition decides the text. One of rarity 2 and level 1
  // followed by one of rarity 4 gives the notice about levels, not the one about rarity.
  for (const auto& armament : result.Armaments) {
    if (armament->Rarity() >= 3) return rarity;
    const auto abilities = armament->Abilities();
    if (armament->Level > 0 || abilities.size() >= 2 ||
        std::ranges::any_of(abilities, [](const Ability& ability) { return ability.Level > 1; })) {
      return "System:ARM_SELL_NOTICE_LEVEL";
    }
  }
  // Vorns are looked at after the armaments and have a higher bound, 5 instead of 3.
  const auto isRare = [](const auto& vorn) { return vorn->Rarity() >= 5; };
  return std::ranges::any_of(result.Vorns, isRare) ? rarity : "";
}

template <class Card>
Records<Card> ForSale(Records<Card> cards) {
  // The list comes by value, so the caller's own list keeps its cards. Price and ids both go
  // through this filter and therefore speak of the same cards.
  std::erase_if(cards, [](const auto& card) { return card->Id == -1 || card->Protected; });
  return cards;
}

template <class Card>
SoldIds IdsForSale(const Records<Card>& cards) {
  SoldIds ids;
  for (const auto& card : ForSale(cards)) ids.push_back(card->Id);
  return ids;
}

template <class Card>
int PriceOf(const Records<Card>& cards) {
  int gold = 0;
  for (const auto& card : ForSale(cards)) gold += card->Gold();
  return gold;
}

template <class Card>
void RemoveSold(Records<Card>& cards, const SoldIds& ids) {
  std::erase_if(cards, [&](const auto& card) { return std::ranges::count(ids, card->Id) > 0; });
}

void TellProceeds(int gold) {
  MessageBox::Tell({"System:RESULT_ARM_VORN_SOLD", {gold}});
  // Three coins, a tenth of a second apart.
  for (const float delay : {0.0f, 0.1f, 0.2f}) SoundManager::Play("getCoin", delay);
}

}  // namespace

void ResultManager::ShowSellButton() {
  const ResultData& result = ResultData::Instance();
  // Called again after a sale, so the button disappears once both lists are empty.
  if (resultUISellButton)
    resultUISellButton->SetActive(!result.Vorns.empty() || !result.Armaments.empty());
}

void ResultManager::OnSellAllButton() {
  const std::string notice = SaleNotice(ResultData::Instance());
  // Plain cards skip the warning, but the question with the price still follows in either case.
  if (notice.empty()) return SellItemWithConfirm();
  MessageBox::Ask(notice, this, [this] { SellItemWithConfirm(); });
}

void ResultManager::SellItemWithConfirm() {
  const ResultData& result = ResultData::Instance();
  // This sum is for the question alone; what is booked later comes from the server's answer.
  const int price = PriceOf(result.Vorns) + PriceOf(result.Armaments);
  MessageBox::Ask({"System:RESULT_ARM_VORN_SELL_CONFIRM", {price}}, this, [this] {
    // A second yes while a sale is running must not send the same cards again.
    if (!selling_.IsRunning()) selling_ = StartRoutine(Sell());
  });
  SoundManager::PlaySE("button_on");
}

engine::Routine ResultManager::Sell() {
  if (Configure::GetBool("Result.Test")) {
    // A test asks no server and leaves the lists as they are; only the cells vanish.
    TellProceeds(55555);
    Cards().ClearItem();
    co_return;
  }
  // The ids are copied before the request, because TakeSale removes the cards from these lists and
  // the cells have to be found afterwards.
  const SoldIds vorns = IdsForSale(ResultData::Instance().Vorns);
  const SoldIds armaments = IdsForSale(ResultData::Instance().Armaments);
  const Json body = {{"vorn_ids", vorns}, {"arm_ids", armaments}};
  const auto take = [this](const Json& answer) { TellProceeds(TakeSale(answer)); };
  const auto sold = co_await engine::FirstOf(WebApiManager::Demand("game/sell_result", body, take));
  // Without an answer nothing has been taken, so the cards stay in sight.
  if (!sold) co_return;

  for (const int64_t id : vorns) Cards().ClearItemVorn(id);
  for (const int64_t id : armaments) Cards().ClearItemArm(id);
  ShowSellButton();
}

int ResultManager::TakeSale(const Json& answer) {
  UserData& user = UserData::Instance();
  ResultData& result = ResultData::Instance();
  const auto vorns = answer.value("vorn_ids", SoldIds());
  const auto armaments = answer.value("arm_ids", SoldIds());
  // The server sends the new total, not the price: 1300 against 1000 so far means 300. If the
  // field is missing, the own total stands in for it and the proceeds are 0.
  const int proceeds = answer.value("gold", user.Gold) - user.Gold;

  // Must come before the removal, since the card is looked up in the account to report its kind.
  for (const int64_t id : vorns) {
    const auto vorn = user.FindVornById(id);
    if (vorn) FiveRocks::TrackEvent("vorn", "sell", std::to_string(vorn->CardId), "", -1);
  }
  RemoveSold(user.Vorns, vorns);
  RemoveSold(result.Vorns, vorns);
  RemoveSold(user.Armaments, armaments);
  RemoveSold(result.Armaments, armaments);
  // Brings the account to the total that the server named.
  user.Gold += proceeds;
  FiveRocks::TrackEvent("gold", "sell_vorn", "", "", proceeds);
  return proceeds;
}
