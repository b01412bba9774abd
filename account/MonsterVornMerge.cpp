// What a merge or a limit break would do. The screens show it, and the game server carries it out.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "foundation/Configure.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/LimitBreakType.h"

namespace {

constexpr int32_t kGoldPerLevel = 50;
constexpr int32_t kExpOfSameSkill = 10;
constexpr int32_t kRainbowDropCard = 13071;
constexpr int32_t kLeastRarityOfCatalog = 5;

// `gained` becomes the new value. It stays as it is when there is nothing to raise.
bool RaiseUpTo(int32_t most, int32_t present, int32_t& gained) {
  // In `gained` comes the sum that the targets bring, and out goes the capped total. With most 10,
  // present 8 and gained 5 it becomes 10, not 13. On false it still holds the raw sum.
  if (gained < 1 || present >= most) return false;
  gained = std::min(present + gained, most);
  return true;
}

int32_t KingCardOf(const std::string& element) {  // 0 when it has none
  // The first match in the order of the table wins.
  for (const auto& [id, card] : Master::VornTemplate::Dict) {
    if (card->LimitBreakItem == MonsterVorn::kKing && card->Property == element) return id;
  }
  return 0;
}

}  // namespace

int32_t MonsterVorn::MostLuck() const {
  // The cast turns a negative rarity into a huge number, so one check covers both ends of the
  // table.
  return size_t(Rarity()) < std::size(RarityLuck) ? RarityLuck[Rarity()] : 0;
}

MonsterVorn::MergeInfo MonsterVorn::GetMergeInfo(const MonsterVorn& base, const List& targets) {
  MergeInfo info;
  for (const auto& target : targets) {
    if (!target) continue;
    const float kinship = target->Property() == base.Property() ? 1.5f : 1.0f;
    // The fraction is cut off for each target, not once for the sum. A product of 3 with kinship
    // gives 4.5 and counts as 4, so two such targets bring 8 and not 9.
    info.Exp += int32_t(float(target->Level * target->PlusExp()) * kinship);
    info.PlusHp += target->PlusHp;
    info.PlusAttack += target->PlusAttack;
    info.PlusDefense += target->PlusDefense;
    info.PlusLuck += target->PlusLuck();
    info.SkillExp += GetMergeSkillExp(base, *target);
    // The price stands inside the loop because each target costs it anew, by the level of the
    // base: level 20 and three targets make 3000.
    info.BaseCost += base.Level * kGoldPerLevel;
    ++info.Num;
  }
  bool raisesBonus = RaiseUpTo(kMostPlus, base.PlusHp, info.PlusHp);
  // `|=` calls the function even when the flag is already set. With `||` the later bonuses would
  // keep their raw sums instead of becoming new totals.
  raisesBonus |= RaiseUpTo(kMostPlus, base.PlusAttack, info.PlusAttack);
  raisesBonus |= RaiseUpTo(kMostPlus, base.PlusDefense, info.PlusDefense);
  if (raisesBonus) {
    // A raised bonus is paid for by its new value, not by the gain: 10 on the base and 5 gained
    // count as 15.
    info.PlusCost =
        Configure::GetInt("merge_plus_cost") * (info.PlusHp + info.PlusAttack + info.PlusDefense);
  }
  if (RaiseUpTo(base.MostLuck(), base.Luck, info.PlusLuck)) {
    info.LuckCost = Configure::GetInt("MergeLuckCost") * info.PlusLuck;
  }
  return info;
}

int32_t MonsterVorn::GetMergeSkillExp(const MonsterVorn& base, const MonsterVorn& target) {
  // This goes first, so the same skill gives its flat amount whatever the rarity limit says, and
  // is not doubled.
  if (base.Skill && target.Skill && base.Skill->Id == target.Skill->Id) return kExpOfSameSkill;
  if (target.PlusSkillExp() < 1) return 0;
  // Rarity 0 sets no limit. Any other must reach that of the base: 4 brings nothing to a base of
  // 5.
  if (target.PlusSkillRarity() != 0 && target.PlusSkillRarity() < base.Rarity()) return 0;
  const bool isDoubled = target.Property() == base.Property() && !base.NoPlusSkillPropertyBonus();
  return target.PlusSkillExp() * (isDoubled ? 2 : 1);
}

bool MonsterVorn::IsPartner(const MonsterVorn* other) const {
  // The own Id is ruled out before the cards are compared, or each would be its own partner. Nulls
  // in a list are let through to here.
  if (!other || other->Id == Id) return false;
  if (other->CardId == CardId) return true;
  return other->LimitBreakItem() == kDoll && other->Property() == Property() &&
         other->Species() == Species();
}

MonsterVorn::LimitBreakInfo MonsterVorn::ValidateLimitBreak(const MonsterVorn& base,
                                                            const List& owned) {
  LimitBreakInfo info;
  if (!base.LimitBreakReady()) info.State |= NOT_ENOUGH_LEVEL;
  if (std::ranges::none_of(owned, [&](const auto& vorn) { return base.IsPartner(vorn.get()); })) {
    info.State |= NO_PARTNER;
  }
  const auto& steps = base.LimitBreakType();
  // The number of breaks done so far is the index of the next step. Past the last one the type
  // stays null, and the return below keeps the flags already set.
  if (size_t(base.LimitBreakCount) < steps.size()) {
    info.LimitBreakType = Master::LimitBreakType::Dict.Find(steps[size_t(base.LimitBreakCount)]);
  }
  if (!info.LimitBreakType) {
    info.State |= OVER_LIMIT_BREAK;
    return info;
  }
  info.LimitBreakCount = base.LimitBreakCount + 1;

  List spare = owned;
  // Works on a copy, so the caller's list stays whole. Nulls must go, because the searches below
  // read members through each pointer.
  std::erase_if(spare,
                [&](const auto& vorn) { return !vorn || vorn->Id == base.Id || vorn->Protected; });
  bool isMissing = false;
  for (const int32_t kind : info.LimitBreakType->Items(base.LimitBreakCount)) {
    // Jewels are only counted here, since the player may choose among them. The other kinds are
    // picked at once.
    info.CustomVornNum += kind == kJewel;
    if (kind != kRainbowDrop && kind != kKing) continue;
    const int32_t card = kind == kKing ? KingCardOf(base.Property()) : kRainbowDropCard;
    if (card != 0) info.NecessaryVorns.push_back(GetDummyMonsterVorn(card));
    const auto found = std::ranges::find(spare, card, &MonsterVorn::CardId);
    // Once one is missing the flag stays set. `Vorns` gets no more entries, while `NecessaryVorns`
    // goes on to list all that the step needs.
    isMissing |= found == spare.end();
    if (isMissing) continue;
    info.Vorns.push_back(*found);
    // A picked one leaves the list, so a step that asks for the same card twice needs two of them.
    // It is copied first, as erasing ends the iterator.
    spare.erase(found);
  }
  const auto jewels = std::ranges::count(spare, kJewel, &MonsterVorn::LimitBreakItem);
  if (isMissing || jewels < info.CustomVornNum) info.State |= NOT_ENOGH_ITEM;
  return info;
}

MonsterVorn::List MonsterVorn::GetVornLimitCatalog(const MonsterVorn& vorn) {
  const DateTime now = UserData::Instance().ServerNow();
  List catalog;
  for (const auto& [id, card] : Master::VornTemplate::Dict) {
    const bool isKin = card->Property == vorn.Property() && card->Species == vorn.Species();
    if (!isKin || id == vorn.CardId || card->Rarity < kLeastRarityOfCatalog) continue;
    if (!card->IsOpen(now)) continue;
    // The reference holds only until the next `emplace_back`, which may move the elements.
    const auto& entry = catalog.emplace_back(FromCardId(id));
    // The level is set before `Recalc`, so that the recalculation works with the highest level.
    entry->Level = entry->MaxLevel;
    entry->Recalc();
  }
  return catalog;
}
