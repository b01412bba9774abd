// What an account pays, earns and owns.

#include "foundation/text/Text.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/MonsterLevel.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "tools/gameserver/world/Account.h"

namespace gameserver {
namespace {

// Earn stops every total here, which keeps the sums well within int32_t.
constexpr int32_t kLargestAmount = 999'999'999;

bool IsInSets(const Sets& sets, int64_t id) {
  return std::ranges::any_of(sets.Slots, [&](const Ids& set) { return Has(set, id); });
}

// Lists the contents in the language of the owner. Things that are missing from the tables are
// left out, and a count of 0 is shown as 1, as it is when granted.
std::string Contents(const Reward& reward, const Account& owner) {
  std::string text;
  const auto add = [&](const char* code, const std::string& first, int32_t count) {
    if (!text.empty()) text += owner.Local("、", ", ");
    text += owner.world.Text(code, owner.InJapanese);
    ReplaceAll(text, "{0}", first);
    ReplaceAll(text, "{1}", std::to_string(std::max(count, 1)));
  };
  const auto addAmount = [&](const char* code, int32_t amount) {
    if (amount > 0) add(code, std::to_string(amount), amount);
  };
  const auto addThing = [&](const char* code, const auto& row, int32_t count) {
    if (row) add(code, owner.Local(row->Name, row->NameEn), count);
  };
  addAmount("System:PRESENT_EMERALD", reward.Emerald);
  addAmount("System:PRESENT_GOLD", reward.Gold);
  addAmount("System:PRESENT_SCALE", reward.Scale);
  using namespace Master;
  for (const auto& item : reward.StackItems)
    addThing("System:PRESENT_STACK_ITEM", StackItemTemplate::Dict.Find(item->Id), item->Num);
  for (const auto& card : reward.Cards)
    addThing("System:PRESENT_VORN", VornTemplate::Dict.Find(card->CardId), card->Num);
  for (const auto& arm : reward.Arms)
    addThing("System:PRESENT_ARMAMENT", ArmamentTemplate::Dict.Find(arm->ArmId), arm->Num);
  return text;
}

// Returns true only the first time an id is seen, and remembers it.
bool Discover(std::vector<int32_t>& known, int32_t id) {
  if (Has(known, id)) return false;
  known.push_back(id);
  return true;
}

}  // namespace

// The card must be in the table, so callers with ids from elsewhere look first, as Grant does. The
// vorn belongs to nobody and has no id of its own until Adopt.
std::shared_ptr<MonsterVorn> MakeVorn(int32_t card, int32_t level) {
  const Master::VornTemplate& row = *Master::VornTemplate::Dict.At(card);
  auto vorn = std::make_shared<MonsterVorn>();
  vorn->CardId = card;
  // With a MaxLevel of 50, level 0 becomes 1 and level 99 becomes 50.
  vorn->Level = std::max(1, std::min(level, row.MaxLevel));
  vorn->Exp = MonsterVorn::ExpOfLevel(vorn->Level);
  vorn->SkillLevel = 1;
  vorn->PlusHp = row.DefaultPlusHp;
  vorn->PlusAttack = row.DefaultPlusAttack;
  vorn->PlusDefense = row.DefaultPlusDefense;
  vorn->Recalc();
  return vorn;
}

std::shared_ptr<MonsterVorn> MakeStandIn(int32_t card) {
  auto vorn = MakeVorn(card);
  vorn->Id = card;
  return vorn;
}

void GiveExp(MonsterVorn& vorn, int64_t exp) {
  // A vorn that already has more than its highest level needs keeps it. With a limit of 10,000,
  // one at 9,500 that gains 800 ends at 10,000, while one at 12,000 stays there.
  const int64_t most = std::max(vorn.Exp, MonsterVorn::ExpOfLevel(vorn.MaxLevel));
  vorn.Exp = int32_t(std::min(vorn.Exp + exp, most));
  const int32_t reached = std::min(Master::MonsterLevel::LevelOfExp(vorn.Exp), vorn.MaxLevel);
  // The level never falls here, even if the table gives a lower one for the experience.
  vorn.Level = std::max(vorn.Level, reached);
  vorn.Recalc();
}

// Starts from the base values of the table; GrantArms may replace them. The id must be in the
// table.
std::shared_ptr<Armament> MakeArmament(int32_t armId) {
  const Master::ArmamentTemplate& row = *Master::ArmamentTemplate::Dict.At(armId);
  auto arm = std::make_shared<Armament>();
  arm->ArmId = armId;
  arm->FixedHp = row.BaseHp;
  arm->FixedAttack = row.BaseAttack;
  arm->FixedDefense = row.BaseDefense;
  return arm;
}

// Refuses before it touches the total. The comparison is made in 64 bits, so a price too large for
// int32_t is refused and never reaches the cast. A negative price is refused too, as it would add.
void Account::Pay(int32_t& total, int64_t price, Refusal otherwise) {
  Need(price >= 0 && price <= total, otherwise);
  total -= int32_t(price);
}

void Account::PayItem(int32_t id, int32_t count) { Pay(Items[std::to_string(id)], count, kNoItem); }

// Adds only what still fits: a total of 999,999,990 that earns 50 grows by 9. Amounts of 0 or less
// are ignored.
void Account::Earn(int32_t& total, int64_t amount) {
  if (amount > 0) total += int32_t(std::min<int64_t>(amount, kLargestAmount - total));
}

// The statistic counts the full amount, even if the purse is nearly full and Earn cuts it.
void Account::EarnGold(int64_t amount) {
  Earn(Gold, amount);
  Count("get_gold", amount);
}

// Two limits apply, one for each gift and one for the day. With limits of 1,000 and 5,000 and
// 4,700 already received today, a gift of 800 brings 300. Once the day's limit is reached, neither
// total moves.
void Account::EarnGiftGold(int64_t asked) {
  const int64_t allowed =
      std::min(world.numbers.MostGoldOfGift, world.numbers.MostGiftGoldOfDay - GiftGoldOfDay);
  const int64_t gold = std::min(asked, allowed);
  Earn(GiftGoldOfDay, gold);
  EarnGold(gold);
}

// Checking the count first avoids an entry for an item that was not earned.
void Account::EarnItem(int32_t id, int32_t count) {
  if (count > 0) Earn(Items[std::to_string(id)], count);
}

// Reports the total owned, not a gain, and gives a record with 0 for an item the account lacks.
std::shared_ptr<UserRecords::StackItem> Account::Item(int32_t id) const {
  auto item = std::make_shared<UserRecords::StackItem>();
  item->Id = item->StackItemId = id;
  item->Num = ItemCount(id);
  return item;
}

// Makes a vorn the account's own, under a new id. The caller gets the same object that the account
// keeps, so later changes to it change the account.
Account::Vorn Account::Adopt(Vorn vorn) {
  // The stand-ins of tutorials have the numbers of their cards for ids.
  do ++LastVornId;
  while (Master::VornTemplate::Dict.Contains(LastVornId));
  vorn->Id = LastVornId;
  vorn->Unopen = true;
  // Of three copies of a new card, only the first is marked as a discovery.
  vorn->Discovery = Discover(KnownCards, vorn->CardId);
  vorns.Add(vorn);
  return vorn;
}

Account::Arm Account::Adopt(Arm arm) {
  arm->Id = ++LastArmamentId;
  arm->Unopen = true;
  arm->Discovery = Discover(KnownArms, arm->ArmId);
  arms.Add(arm);
  return arm;
}

// Every copy is a separate armament with an id of its own. A Num of 0 still gives one.
void Account::GrantArms(const Reward::Types::Armament& entry, Records<Armament>& granted) {
  for (int32_t i = 0; i < std::max(1, entry.Num); ++i) {
    const Arm arm = MakeArmament(entry.ArmId);
    arm->Level = std::min(entry.Level, arm->MaxLevel());
    // Here 0 means that the base value from MakeArmament stays.
    if (entry.FixedHp != 0) arm->FixedHp = entry.FixedHp;
    if (entry.FixedAttack != 0) arm->FixedAttack = entry.FixedAttack;
    if (entry.FixedDefense != 0) arm->FixedDefense = entry.FixedDefense;
    arm->SlotNum = entry.SlotNum;
    arm->SoulId0 = entry.SoulId0;
    // Without a soul the level is 0, and with one it is at least 1, whatever the entry says.
    arm->SoulLevel0 = entry.SoulId0 == 0 ? 0 : std::max(1, entry.SoulLevel0);
    granted.push_back(Adopt(arm));
  }
}

// Puts the reward into the account at once, unlike Send. The amounts in the result are the new
// totals, read after earning; the gains themselves stand in its Action.
Account::Granted Account::Grant(const Reward& reward) {
  Earn(Emerald, reward.Emerald);
  EarnGold(reward.Gold);
  Earn(Scale, reward.Scale);
  Granted granted;
  granted.Emerald = Emerald;
  granted.Gold = Gold;
  granted.Scale = Scale;
  for (const auto& item : reward.StackItems) {
    EarnItem(item->Id, std::max(1, item->Num));
    granted.StackItems.push_back(Item(item->Id));
  }
  for (const auto& card : reward.Cards) {
    // MakeVorn needs the row, so cards that are not in the table are passed over without stopping
    // the rest.
    if (!Master::VornTemplate::Dict.Contains(card->CardId)) continue;
    for (int32_t i = 0; i < std::max(1, card->Num); ++i) {
      granted.Vorns.push_back(Adopt(MakeVorn(card->CardId, card->Level)));
    }
  }
  for (const auto& entry : reward.Arms) {
    if (Master::ArmamentTemplate::Dict.Contains(entry->ArmId)) GrantArms(*entry, granted.Arms);
  }
  granted.Action = {reward.Emerald,    reward.Gold,  reward.Scale,
                    reward.StackItems, reward.Cards, reward.Arms};
  return granted;
}

// Only stores a present; the balances stay as they are. An empty reward yields null and uses up no
// id.
std::shared_ptr<UserRecords::Present> Account::Send(const Reward& reward,
                                                    const std::string& occasion,
                                                    const std::string& name,
                                                    const std::string& nameEn) {
  if (reward.IsEmpty()) return nullptr;
  const auto text = world.rules.presents.Find(occasion);
  auto present = std::make_shared<UserRecords::Present>();
  present->Id = ++LastPresentId;
  present->Action = std::make_shared<Json>(ToJson(reward));
  present->CreatedAt = world.now;
  // The message is written in the account's language at this moment and stored as finished text.
  if (text) present->Message = Local(text->Message, text->MessageEn);
  if (present->Message.empty()) present->Message = "{1}";  // then it says what it holds
  ReplaceAll(present->Message, "{0}", Local(name, nameEn));
  // The contents go in last, so nothing in them is searched for "{0}".
  ReplaceAll(present->Message, "{1}", Contents(reward, *this));
  presents.Add(present);
  return present;
}

// Never returns null: an id the account does not own ends the call with a refusal.
Account::Vorn Account::OwnVorn(int64_t id) {
  Vorn vorn = vorns.Find(id);
  Need(vorn != nullptr, kNotOwned);
  return vorn;
}

Account::Arm Account::OwnArm(int64_t id) {
  Arm arm = arms.Find(id);
  Need(arm != nullptr, kNotOwned);
  return arm;
}

// All slots of the sets count, not just the current one.
bool Account::IsFree(const MonsterVorn& vorn) const {
  return !vorn.Protected && !IsInSets(VornSets, vorn.Id) && !IsInSets(Parties, vorn.Id) &&
         !IsInSets(FriendParties, vorn.Id);
}

bool Account::IsFree(const Armament& arm) const {
  return !arm.Protected && !IsInSets(ArmamentSets, arm.Id);
}

// Each vorn is removed before the next is looked up, so the ids 7, 7 are refused at the second 7.
// By then the first is already gone from memory, so a refused call must end without World::Save.
Records<MonsterVorn> Account::TakeVorns(const Ids& ids) {
  Records<MonsterVorn> taken;
  for (const int64_t id : ids) {
    taken.push_back(OwnVorn(id));
    Need(IsFree(*taken.back()), kInUse);
    vorns.Remove(id);
  }
  return taken;
}

Account::Arm Account::TakeArm(int64_t id) {
  Arm arm = OwnArm(id);
  Need(IsFree(*arm), kInUse);
  arms.Remove(id);
  return arm;
}

// Each member gets the full amount; it is not divided. Members are matched by id against the
// account's own vorns, so borrowed ones are skipped. The result points to the real vorns, not to
// copies.
Records<MonsterVorn> Account::Train(const Records<MonsterVorn>& party, int64_t exp) {
  Records<MonsterVorn> trained;
  for (const Vorn& member : party) {
    if (const Vorn vorn = vorns.Find(member->Id)) GiveExp(*trained.emplace_back(vorn), exp);
  }
  return trained;
}

// Makes new objects, so that others may change them, as Describe does with their ids, without
// touching the owner's vorns. Ids that are no longer owned are left out.
Records<MonsterVorn> Account::CopyOfParty(const Ids& ids) {
  Records<MonsterVorn> party;
  for (const int64_t id : ids) {
    if (const Vorn vorn = vorns.Find(id)) party.push_back(std::make_shared<MonsterVorn>(*vorn));
  }
  return party;
}

}  // namespace gameserver
