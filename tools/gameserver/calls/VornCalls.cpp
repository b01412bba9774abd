// Vorns: merges, sales, and the sets and parties that they stand in.

#include <array>

#include "foundation/Configure.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "tools/gameserver/calls/Calls.h"

namespace gameserver {
namespace {

constexpr size_t kMostMaterials = 5;
constexpr int32_t kMostDolls = 2;
// Pointers to members, so that a number from 0 to 4 selects a field. ReplaceJewel takes that
// number from the request, so the order must stay. A field of 0 is an empty slot.
constexpr std::array kSoulSlots = {&MonsterVorn::CustomSoul0, &MonsterVorn::CustomSoul1,
                                   &MonsterVorn::CustomSoul2, &MonsterVorn::CustomSoul3,
                                   &MonsterVorn::CustomSoul4};

// Gives one to five ids. Callers rely on the list not being empty when they take the first
// material. Feed reads the ids again for its answer, so each call that ends there needs
// "merge_ids".
Ids MaterialIds(const Call& call) {
  Ids ids = call.Get<Ids>("merge_ids");
  Need(!ids.empty() && ids.size() <= kMostMaterials, kMalformed);
  return ids;
}

// The base of a merge, whose materials have left the account.
struct Merge {
  Account::Vorn base;
  Records<MonsterVorn> materials;
};

Merge TakeMaterials(Call& call) {
  Account& me = call.Me();
  const Ids ids = MaterialIds(call);
  Merge merge{me.OwnVorn(call.Get<int64_t>("base_id")), {}};
  // Must come before the materials are taken, or a vorn could be fed to itself and leave the
  // account.
  Need(!Has(ids, merge.base->Id), kUnfit);
  merge.materials = me.TakeVorns(ids);
  return merge;
}

// Returns whether at least one level was gained. Each level uses up its own cost and the rest
// carries over: if levels 1 and 2 cost 100 and 200, 350 points lead from an empty level 1 to level
// 3 with 50 left.
bool TrainSkill(MonsterVorn& vorn, int32_t exp) {
  if (!vorn.Skill) return false;
  const int32_t before = vorn.SkillLevel;
  vorn.SkillExp += exp;
  while (exp > 0 && vorn.SkillLevel < vorn.Skill->LevelMax &&
         vorn.SkillExp >= vorn.Skill->GetExpMax(vorn.SkillLevel)) {
    // The cost is that of the level being left; the level rises only after it was read.
    vorn.SkillExp -= vorn.Skill->GetExpMax(vorn.SkillLevel++);
  }
  // At the highest level nothing is saved up, so the rest is dropped.
  if (vorn.SkillLevel >= vorn.Skill->LevelMax) vorn.SkillExp = 0;
  return vorn.SkillLevel > before;
}

// What the preview promised, with `rate` percent of its experience.
Json Feed(const Call& call, MonsterVorn& base, const MonsterVorn::MergeInfo& preview,
          int32_t rate) {
  // The preview has the new value of what it raises, and a mere sum for what is full.
  const auto raise = [](int32_t& value, int32_t previewed, int32_t most) {
    // The value is replaced, not added to: 5 with a preview of 8 becomes 8. A preview of 0 changes
    // nothing, which lets callers pass an empty one.
    if (previewed > 0 && value < most) value = previewed;
  };
  raise(base.PlusHp, preview.PlusHp, MonsterVorn::kMostPlus);
  raise(base.PlusAttack, preview.PlusAttack, MonsterVorn::kMostPlus);
  raise(base.PlusDefense, preview.PlusDefense, MonsterVorn::kMostPlus);
  raise(base.Luck, preview.PlusLuck, base.MostLuck());
  // The first value of the feast is a percentage, and without a feast it is 100. With 150, 50
  // points of skill experience become 75. `rate` does not touch these.
  const auto lesson = call.world.FeastOf("merge_skill_bonus").values;
  const bool hasLearnt =
      TrainSkill(base, preview.SkillExp * (lesson.empty() ? 100 : lesson.front()) / 100);
  // Widened before the multiplication, which could overflow 32 bits. 1000 points at a rate of 150
  // give 1500, and the answer shows the rate as 1.5.
  GiveExp(base, int64_t(preview.Exp) * rate / 100);
  return {{"vorn", ToJson(base)},
          {"is_skill_success", hasLearnt},
          {"success_rate", rate / 100.0},
          {"gold_after", call.Me().Gold},
          {"merge_ids", MaterialIds(call)}};
}

// The partner comes first, then exactly what the step asks for.
void BreakLimit(MonsterVorn& base, const Records<MonsterVorn>& named) {
  using State = MonsterVorn::LimitBreakState;
  // Leaves out the partner. There is always a first element, because MaterialIds refuses an empty
  // list.
  const Records<MonsterVorn> materials(named.begin() + 1, named.end());
  const MonsterVorn::LimitBreakInfo step = MonsterVorn::ValidateLimitBreak(base, materials);
  // The validation did not get the partner, so its complaint about a missing one is masked out,
  // and the partner is checked here instead.
  Need((step.State & ~State::NO_PARTNER) == State::OK && base.IsPartner(named.front().get()),
       kUnfit);
  // No surplus is accepted. A step with two vorns and one custom vorn needs three materials, so
  // four ids with the partner.
  Need(materials.size() == step.Vorns.size() + size_t(step.CustomVornNum), kUnfit);
  if (named.front()->LimitBreakItem() == MonsterVorn::kDoll) {
    // Compares the count before raising it: 0 and 1 pass, and a third doll is refused.
    Need(base.LimitBreakDollCount++ < kMostDolls, kUnfit);
  }
  for (const auto& jewel : materials) {
    if (jewel->LimitBreakItem() != MonsterVorn::kJewel) continue;
    // Searched anew for each jewel, so that several fill successive slots. When none is empty, the
    // jewel changes no slot.
    const auto empty = std::ranges::find_if(kSoulSlots, [&](auto slot) { return base.*slot == 0; });
    if (empty != kSoulSlots.end()) base.** empty = jewel->Template->PskillId;
  }
  ++base.LimitBreakCount;
  base.Recalc();
}

Account::Vorn StandIn(int64_t card) {
  // The comparison catches ids that do not fit into 32 bits. Without it, 4294967301 would be cut
  // down to 5 and could name another card.
  Need(card == int32_t(card) && Master::VornTemplate::Dict.Contains(int32_t(card)), kUnknown);
  return MakeStandIn(int32_t(card));
}

// None for a stand-in.
Account::Vorn OwnVornUnlessStandIn(Call& call) {
  // An owned vorn comes first, even if its id is also that of a card. An id that is neither is
  // left to OwnVorn.
  const auto id = call.Get<int32_t>("id");
  return Master::VornTemplate::Dict.Contains(id) && !call.Me().vorns.Find(id)
             ? nullptr
             : call.Me().OwnVorn(id);
}

// An id of 0 is an empty place. The sets are returned only after every id was checked, so the
// callers' assignments never store a set with a foreign vorn.
Sets OwnSets(Account& me, Sets sets) {
  for (const Ids& set : sets.Slots) {
    for (const int64_t id : set) Need(id == 0 || me.vorns.Find(id), kNotOwned);
  }
  return sets;
}

}  // namespace

Json MergeVorns(Call& call) {
  const auto mode = call.Get<std::string>("merge_mode", "normal");
  Need(mode == "normal" || mode == "limitbreak", kMalformed);
  const Merge merge = TakeMaterials(call);
  // Must be computed before the limit break changes the base, since cost and gains both come from
  // this state.
  const auto preview = MonsterVorn::GetMergeInfo(*merge.base, merge.materials);
  call.Me().PayGold(preview.TotalCost());
  if (mode == "limitbreak") {
    BreakLimit(*merge.base, merge.materials);
    call.Me().Count("limit_break");
  }
  // A limit break counts as a merge too, so it raises both counters.
  call.Me().Count("vorn_merge");
  const Numbers& numbers = call.world.numbers;
  const auto bonus = call.world.FeastOf("merge_bonus").values;
  // The weights select a position in MergeRatesList, so both lists must have the same order. With
  // weights of 80 and 20 and rates of 100 and 150, the second position is drawn in 20 of 100
  // merges and gives 150.
  const size_t fortune =
      call.world.chance.ByWeight(bonus.empty() ? numbers.MergeRateWeightsList : bonus);
  return Feed(call, *merge.base, preview, numbers.MergeRatesList[fortune]);
}

Json ReplaceJewel(Call& call) {
  const Merge merge = TakeMaterials(call);
  MonsterVorn& base = *merge.base;
  const MonsterVorn& jewel = *merge.materials.front();
  // A negative index becomes a huge one here, so the single comparison below covers both ends. The
  // slot must be filled already: this call replaces a jewel and never adds one.
  const auto slot = size_t(call.Get<int32_t>("pskill_idx"));
  Need(slot < kSoulSlots.size() && base.*kSoulSlots[slot] != 0, kUnfit);
  Need(merge.materials.size() == 1 && jewel.LimitBreakItem() == MonsterVorn::kJewel &&
           jewel.Template->PskillId != 0,
       kUnfit);
  call.Me().PayItem(kJewelPowder, 1);
  call.Me().PayGold(Configure::IntOr("ReplaceJewelCost", 0));
  base.*kSoulSlots[slot] = jewel.Template->PskillId;
  // With an empty preview nothing is raised. Feed only supplies the usual answer.
  return Feed(call, base, {}, 100);
}

Json SellVorns(Call& call) {
  Account& me = call.Me();
  const Ids ids = call.Get<Ids>("ids");
  for (const auto& vorn : me.TakeVorns(ids)) me.EarnGold(vorn->Gold());
  return {{"ids", ids}, {"gold", me.Gold}};
}

Json OpenVorn(Call& call) {
  if (const auto vorn = OwnVornUnlessStandIn(call)) vorn->Unopen = vorn->Discovery = false;
  return Json::object();
}

Json ProtectVorn(Call& call) {
  if (const auto vorn = OwnVornUnlessStandIn(call)) vorn->Protected = call.Get<bool>("value");
  return Json::object();
}

Json SetVornSets(Call& call) {
  call.Me().VornSets = OwnSets(
      call.Me(), call.GetSets(1, Account::kSets, Account::kVornsOfSet, "current_equip_vorn_set"));
  return Json::object();
}

Json SetFriendParty(Call& call) {
  // In the tutorial the request is accepted, but nothing is stored.
  if (call.Get("is_tutorial", false)) return Json::object();
  call.Me().FriendParties =
      OwnSets(call.Me(), call.GetSets(1, 1, Account::kVornsOfSet, "current_party"));
  return Json::object();
}

Json SetParties(Call& call) {
  Account& me = call.Me();
  me.Parties = OwnSets(
      me, call.GetSets(Account::kSets, Account::kSets, Account::kVornsOfParty, "current_party"));
  me.TowerParty = call.Get<int32_t>("current_solo_duel_party");
  // The cast turns a negative number into a huge one, so this refuses it as well. StartTower uses
  // the number as an index into the parties.
  Need(size_t(me.TowerParty) < Account::kSets, kMalformed);
  return Json::object();
}

Json DescribeStandIns(Call& call) {
  const Ids cards = call.Get<Ids>("ids");
  Need(std::ssize(cards) <= call.world.numbers.LargestBox, kMalformed);
  Records<MonsterVorn> vorns;
  for (const int64_t card : cards) vorns.push_back(StandIn(card));
  return {{"vorns", ToJson(vorns)}};
}

Json MergeStandIns(Call& call) {
  const auto base = StandIn(call.Get<int64_t>("base_id"));
  Records<MonsterVorn> materials;
  for (const int64_t id : MaterialIds(call)) {
    const auto owned = call.Me().vorns.Find(id);
    materials.push_back(owned ? owned : StandIn(id));
  }
  auto info = MonsterVorn::GetMergeInfo(*base, materials);
  info.Exp = 120;  // what the preview promises in a lesson, whatever the materials
  return Feed(call, *base, info, 100);
}

}  // namespace gameserver
