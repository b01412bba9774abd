// Armaments and their abilities. Materials are used up whether the work succeeds or not.

#include <array>

#include "tools/gameserver/calls/Calls.h"

namespace gameserver {
namespace {

// The vorn in "add_id" is one of these, which leaves room for four in "merge_ids" when an ability
// is appended.
constexpr size_t kMostHelpingVorns = 5;

struct SlotMembers {
  int32_t Armament::*ability;
  int32_t Armament::*level;
};
// Pointers to members let an index choose among the numbered fields. The order has to match that
// of AbilitiesWithEmpty, since handlers use one index for both.
constexpr std::array<SlotMembers, 4> kAbilitySlots = {
    {{&Armament::SoulId0, &Armament::SoulLevel0},
     {&Armament::SoulId1, &Armament::SoulLevel1},
     {&Armament::SoulId2, &Armament::SoulLevel2},
     {&Armament::SoulId3, &Armament::SoulLevel3}}};

// The slot isn't checked here, so it must be below 4. Ability 0 with level 0 empties it.
void SetAbility(Armament& arm, size_t slot, int32_t ability, int32_t level) {
  arm.*kAbilitySlots[slot].ability = ability;
  arm.*kAbilitySlots[slot].level = level;
}

// The pointer leads to the account's own armament: what a handler changes through it needs no
// storing back.
Account::Arm BaseArmament(const Call& call) {
  Account::Arm base = call.Me().OwnArm(call.Get<int64_t>("base_id"));
  Need(base->IsEquipable(), kUnfit);
  return base;
}

size_t SlotWith(Ability::StatusInfo status, const Call& call, const Armament& base) {
  // A negative index turns into a huge size_t, so the one comparison below refuses it too, before
  // it is used on the list.
  const auto slot = size_t(call.Get<int32_t>("slot_idx"));
  Need(slot < kAbilitySlots.size() && base.AbilitiesWithEmpty()[slot].Status == status, kUnfit);
  return slot;
}

Records<MonsterVorn> TakeHelpers(Account& me, const Ids& ids) {
  // Counted before TakeVorns takes them from the account.
  Need(!ids.empty() && ids.size() <= kMostHelpingVorns, kMalformed);
  return me.TakeVorns(ids);
}

// The one whose rarity is nearest to the ability's.
Account::Arm GemOf(const Ability& ability) {
  Account::Arm best;
  const auto distance = [&](const Armament& gem) {
    return std::abs(gem.Rarity() - ability.Rarity());
  };
  for (const auto& [id, row] : Master::ArmamentTemplate::Dict) {
    // Kind and rarity are asked of an armament, not of its row, so one is made for every row and
    // mostly thrown away.
    const Account::Arm gem = MakeArmament(id);
    if (gem->ArmKind() != ArmKind::Material) continue;
    // Of two equally near, the first stays: for an ability of rarity 3, gems of 2 and 4 are both 1
    // away, and the later one doesn't replace the earlier.
    if (!best || distance(*gem) < distance(*best)) best = gem;
  }
  Need(best != nullptr, kUnknown);
  SetAbility(*best, 0, ability.AbilityId, ability.Level);
  return best;
}

}  // namespace

Json OpenArmament(Call& call) {
  const auto arm = call.Me().OwnArm(call.Get<int64_t>("id"));
  arm->Unopen = arm->Discovery = false;
  return Json::object();
}

Json ProtectArmament(Call& call) {
  call.Me().OwnArm(call.Get<int64_t>("id"))->Protected = call.Get<bool>("value");
  return Json::object();
}

Json SellArmaments(Call& call) {
  Account& me = call.Me();
  const Ids ids = call.Get<Ids>("ids");
  for (const int64_t id : ids) me.EarnGold(me.TakeArm(id)->Gold());
  return {{"ids", ids}, {"gold", me.Gold}};
}

Json PowerUpArmament(Call& call) {
  const auto base = BaseArmament(call);
  const Ids ids = call.Get<Ids>("merge_ids");
  Need(ids.size() == 1, kMalformed);
  // An armament can't be its own material: TakeArm would take away the very one that is to be
  // improved.
  Need(ids.front() != base->Id && base->Level < base->MaxLevel(), kUnfit);
  const Armament::PowerupInfo odds =
      call.world.odds.OfPowerup(base, call.Me().TakeArm(ids.front()));
  Need(odds.Enable, kUnfit);
  if (call.world.chance.Percent(odds.Rate)) {
    ++base->Level;
    // Only the step that reaches the highest level opens a slot, and SlotNum stops at 3: from 2 it
    // still rises, as 2 + 1 < 4, but from 3 no more.
    const bool opensSealedSlot =
        base->Level == base->MaxLevel() && size_t(base->SlotNum) + 1 < kAbilitySlots.size();
    base->SlotNum += opensSealedSlot;
    call.Me().Count("armament_powerup");
  }
  return {{"arm", ToJson(base)}, {"merge_ids", ids}};
}

Json RaiseAbilities(Call& call) {
  const auto base = BaseArmament(call);
  const Ids ids = call.Get<Ids>("merge_ids");
  const std::vector<float> chances = call.world.odds.OfSlots(base, TakeHelpers(call.Me(), ids));
  // Refused when no slot has a chance, as the helpers would be lost for nothing.
  Need(std::ranges::any_of(chances, [](float chance) { return chance > 0; }), kUnfit);
  const auto slots = base->AbilitiesWithEmpty();
  for (size_t i = 0; i < slots.size(); ++i) {
    const Ability& slot = slots[i];
    // Every slot rolls by itself, so one call may raise several or none. The roll comes last in
    // the condition, so empty and finished slots use up no chance.
    if (!slot.IsEmpty() && slot.Level < slot.MaxLevel() && call.world.chance.Share(chances.at(i))) {
      SetAbility(*base, i, slot.AbilityId, slot.Level + 1);
    }
  }
  return {{"arm", ToJson(base)}, {"merge_ids", ids}};
}

Json AppendAbilityByVorn(Call& call) {
  const auto base = BaseArmament(call);
  const size_t slot = SlotWith(Ability::StatusInfo::Blank, call, *base);
  Ids ids = call.Get("merge_ids", Ids());
  // The answer returns this list as merge_ids, so add_id is among the vorns it names.
  ids.insert(ids.begin(), call.Get<int64_t>("add_id"));
  const auto odds = call.world.odds.OfAppending(base, TakeHelpers(call.Me(), ids));
  Need(odds.Ability && !odds.InvalidKind, kUnfit);
  // A failed roll is still an ordinary answer: the slot stays blank, and the game can tell from
  // the armament.
  if (call.world.chance.Share(odds.TotalProbability)) SetAbility(*base, slot, odds.Ability->Id, 1);
  return {{"arm", ToJson(base)}, {"merge_ids", ids}};
}

Json AppendAbilityByGem(Call& call) {
  const auto base = BaseArmament(call);
  const size_t slot = SlotWith(Ability::StatusInfo::Blank, call, *base);
  const auto gem = call.Me().TakeArm(call.Get<int64_t>("add_id"));
  const std::vector<Ability> inside = gem->Abilities();
  // A material may hold no ability, and front() needs one.
  Need(gem->ArmKind() == ArmKind::Material && !inside.empty(), kUnfit);
  const Ability& ability = inside.front();
  Need(ability.Template()->Kind == base->Template()->Kind, kUnfit);
  // An armament can't carry two abilities of one type. Once all checks pass, a gem works without a
  // roll and keeps its level.
  for (const Ability& present : base->Abilities()) Need(present.Type() != ability.Type(), kUnfit);
  SetAbility(*base, slot, ability.AbilityId, ability.Level);
  return {{"arm", ToJson(base)}};
}

Json RemoveAbility(Call& call) {
  const auto base = BaseArmament(call);
  const size_t slot = SlotWith(Ability::StatusInfo::Normal, call, *base);
  call.Me().PayItem(Armament::kRemovalMaterial, 1);
  // The gem is made while the slot still holds the ability; clearing the slot first would leave
  // nothing to copy.
  const auto gem = call.Me().Adopt(GemOf(base->AbilitiesWithEmpty()[slot]));
  SetAbility(*base, slot, 0, 0);
  return {{"arm", ToJson(base)}, {"material", ToJson(gem)}};
}

Json SetArmamentSets(Call& call) {
  Account& me = call.Me();
  me.ArmamentSets =
      call.GetSets(Account::kSets, Account::kSets, Account::kArmsOfSet, "current_equip_arm_set");
  for (const Ids& set : me.ArmamentSets.Slots) {
    for (const ArmKind kind : {ArmKind::Weapon, ArmKind::Shield}) {
      // The kind's own value is the place in the set, so a shield in the weapon's place is
      // refused. 0 is an empty place.
      const int64_t id = set[size_t(kind)];
      if (id == 0) continue;
      const Account::Arm arm = me.OwnArm(id);
      // One without a row is still worn, and nobody knows its kind.
      Need(arm->ArmKind() == kind || arm->Template()->Id == 0, kUnfit);
    }
  }
  return Json::object();
}

}  // namespace gameserver
