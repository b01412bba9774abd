// Parties that the player has not put together: the strongest that the vorns allow, and those that
// a tutorial or an event lends. What is lent exists on the device only.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "account/VornBackupData.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/guidance/BestParty.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/party/PanelBeltDialog.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

namespace {

// A set has three places. Shorter parties are padded with null up to this size, and lent ones are
// cut to it.
constexpr size_t kPartySize = 3;
constexpr std::string_view kLessonParty = "11001,0,0";

// Reads the vorn without a check, so no null may reach it. It ranks vorns both for BestParty and
// for the duel party.
int32_t StrengthOf(const HomeManager::Vorn& vorn) {
  return vorn->Hp + vorn->Attack + vorn->Defense;
}

// A null place becomes 0 instead of being skipped, so the list keeps its length and its positions:
// {a, null, b} gives {a's id, 0, b's id}.
std::vector<int64_t> IdsOf(const Records<MonsterVorn>& vorns) {
  std::vector<int64_t> ids;
  for (const auto& vorn : vorns) ids.push_back(vorn ? vorn->Id : 0);
  return ids;
}

// "1,2,3"; empty when a piece is no number.
std::vector<int32_t> NumbersIn(std::string_view text) {
  // One bad piece throws away the whole list, so "11001,x,0" gives nothing rather than a party
  // with its places shifted. Callers take the empty list as a refusal.
  std::vector<int32_t> numbers;
  for (const std::string_view piece : Split(text, ",")) {
    const auto number = ToInt32(piece);
    if (!number) return {};
    numbers.push_back(*number);
  }
  return numbers;
}

// Nulls are taken out of the answer, so it can hold fewer vorns than there were ids, and a vorn's
// place need not match that of its id.
engine::Stream<Records<MonsterVorn>> AskForVorns(const std::vector<int32_t>& ids) {
  return WebApiManager::Request("query/vorn_info", {{"ids", ids}}).Map([](const Json& answer) {
    auto vorns = JsonExtension::Get<Records<MonsterVorn>>(answer, "vorns");
    std::erase(vorns, nullptr);
    return vorns;
  });
}

}  // namespace

// --- the strongest ---

Records<MonsterVorn> HomeManager::CalcAutoChangeVorn() {
  const UserData& user = UserData::Instance();
  std::vector<VornParam> candidates;
  // One candidate for each vorn and in the same order, so that the places BestParty returns are
  // also places in user.Vorns.
  for (const Vorn& vorn : user.Vorns) candidates.push_back({StrengthOf(vorn), vorn->Cost()});
  Records<MonsterVorn> party;
  for (const size_t index : BestParty(candidates, user.CostMax)) party.push_back(user.Vorns[index]);
  // BestParty leaves out empty slots. If the limit allows just two vorns, the party becomes {a, b,
  // null}.
  party.resize(kPartySize);
  return party;
}

void HomeManager::SetAutoEquipVorn() {
  UserData& user = UserData::Instance();
  // The party goes to EquipVorns and to the current set together, since both describe what is
  // equipped. The at() throws if the number of the current set is out of range.
  user.EquipVornSets.at(size_t(user.CurrentEquipVornSet)) = user.EquipVorns = CalcAutoChangeVorn();
  Json ids = Json::array();
  // The request carries all sets, not just the changed one, with 0 for an empty place.
  for (const auto& set : user.EquipVornSets) ids.push_back(IdsOf(set));
  WebApiManager::Request("user/set_equip_vorns",
                         {{"ids", ids}, {"current_equip_vorn_set", user.CurrentEquipVornSet}})
      .Subscribe();
}

std::vector<int64_t> StrongestDuelParty() {
  // A copy, so that sorting and cutting it leave the player's box in its own order.
  Records<MonsterVorn> vorns = UserData::Instance().Vorns;
  std::ranges::stable_sort(vorns, std::greater(), StrengthOf);
  // Cuts to the size of a duel party or fills up with null, which IdsOf then turns into 0.
  vorns.resize(UserPvp::PartyMax);
  return IdsOf(vorns);
}

void HomeManager::SetAutoEquipDuelVorn() {
  UserData& user = UserData::Instance();
  user.Pvp.Parties.at(size_t(user.Pvp.CurrentParty)) = StrongestDuelParty();
  user.Pvp.SaveParty().Subscribe();
}

void HomeManager::AutoEquipFriendVorns() { UserData::Instance().AutoEquipFriendVorns(true); }

// --- lent parties ---

// The first backup stays until it has been put back; the set that it belongs to takes every party.
void HomeManager::LendParty(int32_t set, Records<MonsterVorn> party) {
  UserData& user = UserData::Instance();
  VornBackupData& backup = VornBackupData::Instance();
  // A negative LentSet means that nothing is lent. While something is, the set holds a lent party,
  // and storing that would lose the player's own.
  if (backup.LentSet < 0) {
    Records<MonsterVorn> own = user.EquipVornSets.at(size_t(set));
    // Gives the copy a fixed length of three, with null for places that the set lacks.
    own.resize(kPartySize);
    std::ranges::copy(own, backup.EquipVorns.begin());
    backup.LentSet = set;
    // Kept apart from LentSet because the player may have been using another set than the one that
    // takes the loan.
    backup.SetInUse = user.CurrentEquipVornSet;
  }
  party.resize(kPartySize);
  // The set in the backup counts here, not the argument: if set 2 has been lent first, a later
  // call with 0 still writes to set 2.
  user.CurrentEquipVornSet = backup.LentSet;
  user.EquipVornSets.at(size_t(backup.LentSet)) = user.EquipVorns = std::move(party);
  PartyDialog().SetCurrentSetNow();
}

void HomeManager::MakeEventEquipVorn(const std::string& equip_vorn) {
  const std::vector<int32_t> ids = NumbersIn(equip_vorn);
  // Text that is no list of numbers, or that names more than three vorns, changes nothing and
  // sends no request.
  if (ids.empty() || ids.size() > kPartySize) return;
  const auto lend = [this](const Records<MonsterVorn>& vorns) {
    const UserData& user = UserData::Instance();
    Records<MonsterVorn> party = user.EquipVorns;
    // Lent vorns take the front places and the player's own keep the rest: {a, b, c} with x lent
    // becomes {x, b, c}. The size is at least that of the answer, so the copy cannot run past the
    // end; LendParty cuts the party to three again.
    party.resize(std::max(vorns.size(), kPartySize));
    std::ranges::copy(vorns, party.begin());
    LendParty(user.CurrentEquipVornSet, party);
    VornBackupData::Instance().EquipBackuped = true;
    OpenBeltDialog();
  };
  AskForVorns(ids).Subscribe(lend).EndWith(this);
}

void HomeManager::MakeTutorialEquipVorn(const std::optional<std::string>& equip_vorn) {
  const std::string text = equip_vorn.value_or(std::string(kLessonParty));
  const std::vector<int32_t> cards = NumbersIn(text);
  // Empty places must be written out as 0, as in "11001,0,0"; a shorter list is refused.
  if (cards.size() != kPartySize) return;
  Records<MonsterVorn> party;
  // These are numbers of cards, not ids of vorns on the server, so the vorns are made here without
  // a request.
  for (const int32_t card : cards)
    party.push_back(card > 0 ? MonsterVorn::FromCardId(card) : nullptr);
  // Goes by the text, so a caller that passes the lesson party itself gets the same tripled
  // attack. The first card in that text is above 0, so the front place is one that FromCardId has
  // filled.
  if (text == kLessonParty) party.front()->Attack *= 3;  // so that a beginner cannot lose
  LendParty(0, party);
}

void HomeManager::RestoreTutorialEquipVorn() { VornBackupData::Instance().PutSetBack(); }

void HomeManager::MakeTutorialBoxVorn(const std::string& box_vorn) {
  const std::vector<int32_t> ids = NumbersIn(box_vorn);
  if (ids.empty()) return;
  const auto lend = [this](const Records<MonsterVorn>& vorns) {
    UserData& user = UserData::Instance();
    // The box is stored at the first substitution alone. A second one would otherwise store the
    // lent vorns as the player's own.
    if (!std::exchange(isBoxSubstituted_, true)) VornBackupData::Instance().Vorns = user.Vorns;
    user.Vorns = vorns;
    _monsterManager->UpdateMonsterList(false);
    _monsterManager->ResetMonsterListScrollPointForce();
  };
  AskForVorns(ids).Subscribe(lend).EndWith(this);
}

void HomeManager::RestoreTutorialBoxVorn() {
  // Without a substitution there is nothing to put back, and the backup must not replace the real
  // box. Clearing the flag lets the next loan store the box afresh.
  if (!std::exchange(isBoxSubstituted_, false)) return;
  UserData::Instance().Vorns = VornBackupData::Instance().Vorns;
  _monsterManager->UpdateMonsterList(false);
  _monsterManager->ResetMonsterListScrollPointForce();
}

void HomeManager::RegisterParty(Members& members) {
  members.Operations<&HomeManager::CalcAutoChangeVorn, &HomeManager::SetAutoEquipVorn,
                     &HomeManager::SetAutoEquipDuelVorn, &HomeManager::AutoEquipFriendVorns,
                     &HomeManager::MakeEventEquipVorn, &HomeManager::MakeTutorialEquipVorn,
                     &HomeManager::RestoreTutorialEquipVorn, &HomeManager::MakeTutorialBoxVorn,
                     &HomeManager::RestoreTutorialBoxVorn>();
}
