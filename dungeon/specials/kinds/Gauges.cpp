// The player's brave chain, and the bursts and cooldowns of his vorns.

#include "account/MonsterVorn.h"
#include "dungeon/specials/kinds/Kind.h"
#include "masterdata/tables/vorn/ActionSkill.h"

namespace RogueLib::Specials {
namespace {

// Raises and drains the player's gauges: the brave chain, the burst points and costs of his slots,
// and the cooldowns of their skills. Most of that state lies in equippedVorns, whose slots are
// changed in place or, for gained burst points, through the player's side of the run. Several
// kinds then ask for a redraw. Targets other than the player keep their state, though some kinds
// show their effect on them all the same.
constexpr std::string_view kCharging = "Effect237_AbilityCharge";
constexpr std::string_view kDraining = "37_EffectConfuse";

void RedrawGauges() { COMMAND::DATA(COMMAND::ACTION::IDLE).Queue(); }

// A slot may be empty, or its vorn may have no skill, so this is asked before a slot's skill is
// used.
bool HasSkill(const PLAYER::VORN& slot) { return slot.vorn && slot.vorn->Skill; }

// With a vorn, only its slot is meant.
bool IsMeant(const PLAYER::VORN& slot, const std::shared_ptr<MonsterVorn>& vorn) {
  // Compares the pointers, so another vorn with the same name is not meant.
  return !vorn || slot.vorn == vorn;
}

void ShortenCooldowns(PlayerClass& player, int turns, const std::shared_ptr<MonsterVorn>& vorn) {
  for (PLAYER::VORN& slot : player.equippedVorns) {
    if (!HasSkill(slot) || slot.skillCooldown < 1 || !IsMeant(slot, vorn)) continue;
    // Stops at 0: with 3 turns left, a cut of 5 gives 0 and not -2.
    slot.skillCooldown = std::max(slot.skillCooldown - turns, 0);
  }
}

// "turn" is the number of links.
class BraveUp final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (!IsPlayer(&target)) return;
    run::PlayerSide().AddBraveChain(turn);
    QueueEffect(target.position, kLight, "defenseUp", 0.5f, TextOf(Message::BraveRose, turn));
  }
};

class KeepBrave final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (!IsPlayer(&target)) return;
    QueueEffect(target.position, "40_EffectPowerup", "defenseUp", 0.2f,
                TextOf(Message::BraveKept, target.Name()));
    target.UpdateKeepBrave(turn);
  }
};

// From an enemy that has just been killed, it counts once for each kill of the chain.
class Burst final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (const PlayerClass* player = AsPlayer(&target)) {
      SpecialUtil::ShowEffect(target.position, GetEffectName(kCharging), {}, 0.2f,
                              TextOf(Message::BurstCharged, target.Name(), amount));
      int costs = 0;
      for (const PLAYER::VORN& slot : player->equippedVorns) costs += slot.burstCost;
      // Only a dead source brings in the kill chain; a living one, or none, counts once.
      const int chain = fromCharacter && fromCharacter->IsDead() ? player->killChainCount : 1;
      // The percentage is of the costs of all slots together. With costs of 100 and 200, a rate of
      // 10 and an amount of 5, this gives 35 points, and a chain of 3 makes it 105.
      const int points = Bounded(amount + PercentOf(costs, Int("rate")));
      // Widened to 64 bits before the product, so that a long chain can't overflow before Bounded
      // cuts it to range.
      run::PlayerSide().AddBurstPoint(Bounded(int64_t{chain} * points));
    }
    RedrawGauges();
  }
};

// Drains the last slot that has points. When that one runs empty, the one before is no longer full.
class Disburst final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player || player->IsProtected("BURST", true)) return;
    QueueEffect(target.position, kDraining, "trapPitfall", 1,
                TextOf(Message::BurstDrained, target.Name(), amount));
    auto& slots = player->equippedVorns;
    // Walks on only while the slot is full and the next one has points. If the first two are full
    // and the third has none, it stops at the second.
    size_t last = 0;
    while (last + 1 < slots.size() && slots[last].bursted && slots[last + 1].burstPoint > 0) ++last;

    PLAYER::VORN& slot = slots[last];
    // With a cost of 200, a rate of 25 and an amount of 10, the loss is 60. A slot with 50 points
    // ends at 0, and the remaining 10 are not taken from the slot before.
    const int64_t loss = amount + PercentOf(slot.burstCost, Int("rate"));
    slot.burstPoint = std::max(Bounded(slot.burstPoint - loss), 0);
    slot.bursted = false;
    // A slot after the first was chosen because it had points, so reaching 0 here means that this
    // drain emptied it. The slot before loses one point along with its mark, so that the two
    // agree.
    if (slot.burstPoint == 0 && last > 0) {
      --slots[last - 1].burstPoint;
      slots[last - 1].bursted = false;
    }
    run::Scene().UpdateBurstPoint(true);
  }
};

// "pow" is the new cost in percent of the old.
class VornFastBurst final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    for (PLAYER::VORN& slot : player->equippedVorns) {
      // The new cost replaces the old, so repeated use adds up: at 80 percent, 200 becomes 160 and
      // then 128.
      if (IsMeant(slot, targetVorn)) slot.burstCost = Bounded(PercentOf(slot.burstCost, pow));
    }
  }
};

class ChargeSkill final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    SpecialUtil::ShowEffect(target.position, GetEffectName(kCharging), {}, 0.2f,
                            TextOf(Message::SkillsCharged, target.Name(), amount));
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    // The null pointer means all slots.
    ShortenCooldowns(*player, amount, nullptr);
    RedrawGauges();
  }
};

class VornChargeSkill final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    const std::string vornName = targetVorn ? targetVorn->Name() : "";
    SpecialUtil::ShowEffect(target.position, GetEffectName(kCharging), {}, 0.2f,
                            TextOf(Message::VornSkillCharged, target.Name(), vornName, amount));
    // Without a target vorn this shortens the cooldowns of all slots, and the message carries an
    // empty name.
    if (PlayerClass* player = AsPlayer(&target)) ShortenCooldowns(*player, amount, targetVorn);
  }
};

class DischargeSkill final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player || player->IsProtected("CHARGE", true)) return;
    QueueEffect(target.position, kDraining, "trapPitfall", 0.2f,
                TextOf(Message::SkillsDelayed, target.Name(), amount));
    for (PLAYER::VORN& slot : player->equippedVorns) {
      if (!HasSkill(slot)) continue;
      const int full = slot.vorn->Skill->GetTurn(slot.vorn->SkillLevel);
      // A delay never goes beyond the skill's full cooldown at the vorn's level: 3 turns left and
      // 4 more, with a full count of 5, give 5.
      slot.skillCooldown = std::min(Bounded(int64_t{slot.skillCooldown} + amount), full);
    }
    RedrawGauges();
  }
};

}  // namespace

// Only the two burst kinds declare a key of their own; the others work from "turn", "amount" or
// "pow", which they read as members.
SpecialKinds GaugeKinds() {
  return {
      {Listed<BraveUp>("brave_up")},
      {Listed<KeepBrave>("keep_brave")},
      {Listed<Burst>("burst"), {Key::Whole("rate")}},
      {Listed<Disburst>("disburst"), {Key::Whole("rate")}},
      {Listed<VornFastBurst>("vorn_fast_burst")},
      {Listed<ChargeSkill>("charge_skill")},
      {Listed<VornChargeSkill>("vorn_charge_skill")},
      {Listed<DischargeSkill>("discharge_skill")},
  };
}

}  // namespace RogueLib::Specials
