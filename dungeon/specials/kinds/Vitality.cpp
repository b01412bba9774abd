// Hit points and satiety, given and taken.

#include "dungeon/specials/kinds/Attack.h"
#include "foundation/json/Json.h"

namespace RogueLib::Specials {
namespace {

// Heals by the basic damage; what is undead ("HEAL_DAMAGE") is hurt by as much.
class Heal final : public LitKind {
 public:
  // Changes only which message is shown; HpDrain sets it on the Heal that it runs for the caster.
  bool drain = false;

  bool Heals() const override { return true; }
  // The hit points change at once, while the message, effect and sound wait in the queue, so the
  // rules never wait for the screen.
  void EffectToCharacter(CharacterData& target) override {
    if (target.IsDriverParam("HEAL_DAMAGE")) {
      SpecialUtil::ShowEffect(target.position, "70_EffectHealDamage", "heal_damage", 0.2f);
      target.AddDamage(fromCharacter.Get(), CalcBasicDamageNum(target));
      return;
    }
    // Healing does not bring back the defeated; Resurrection does, since it writes the hit points
    // itself.
    if (target.hitPoint < 1) return;
    const int points = CalcBasicDamageNum(target);
    const int bonus = IsPlayer(&target) ? PlayersBonus(points) : 0;
    // The sum is made in 64 bits, so that a large bonus cannot overflow before Bounded. What
    // AddHitPoint answers, not the points asked for, is the figure in the message.
    const int added = target.AddHitPoint(Bounded(int64_t{points} + bonus));
    // The player is told even of a gain of 0; others get a line only when they gained something.
    const bool isWorthALine = added > 0 || IsPlayer(&target);
    // Name, position and figures are copied now, because the target may have moved or gone when
    // the queue gets to this.
    const auto show = [message = drain ? Message::HealedByDrain : Message::Healed,
                       name = target.Name(), added, isWorthALine,
                       cue = EffectCue{GetEffectName("22_EffectHpUp"), target.position},
                       sound = GetSoundName("recoveryHp")] {
      if (isWorthALine) run::Scene().AddMessage(TextOf(message, name, added));
      Play(cue);
      PlaySound(sound);
      run::Scene().UpdateStatus();
      return 0.2f;
    };
    COMMAND::DATA(Message::Callback).From(target.position).With(show).Queue();
  }

 private:
  static int PlayersBonus(int points) {
    PlayerManager& player = run::PlayerSide();
    const int ofVorn = player.VornPowerCheck("CUREUP");
    const float ofSouls = player.CollectPassiveSkillSum("on_heal", true, true);
    // Both percentages are added before they are applied: 40 points with a CUREUP of 20 and a
    // skill sum of 5 give 40 * 25 / 100 = 10 more. The division is in floats, so the fraction
    // lasts until Truncate.
    return Calculation::Truncate(static_cast<float>(points) *
                                 (static_cast<float>(ofVorn) + ofSouls) / 100);
  }
};

// The caster gains what the attack would deal, even when the target had less.
class HpDrain final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (target.IsProtected("HPDRAIN", true) || target.IsRaceType("STONES")) return;
    if (target.IsDriverParam("NotDrain")) {
      SpecialUtil::ShowEffect(target.position, {}, "protected", -1,
                              TextOf(Message::EnemyResisted, target.Name()));
      return;
    }
    Attack attack;
    SpecialUtil::copyFieldsToInheritedClass(*this, attack).EffectToCharacter(target);
    // The target is hurt even without a caster; there is just nobody to heal.
    if (!fromCharacter) return;
    Heal heal;
    SpecialUtil::copyFieldsToInheritedClass(*this, heal);
    // The damage takes the place of the copied amount, so this has to come after both the attack
    // and the copy.
    heal.amount = attack.DamageNum();
    // Cleared only on the copy; this object's own fromCharacter still names who is healed. A
    // caster with HEAL_DAMAGE is hurt by the drain instead, with no attacker named.
    heal.fromCharacter = nullptr;
    heal.drain = true;
    heal.EffectToCharacter(*fromCharacter);
  }
};

// Its points are "amount" and "max_hp_rate" percent of the player's maximum.
class ShareOfMaximum : public Kind {
 protected:
  int Points(const PlayerClass& player) const {
    // An amount of 10 and a rate of 20 make 10 + 30 = 40 points at a maximum of 150.
    return Bounded(amount + PercentOf(player.maxHitPoint, maxHpRate));
  }
  static void AddToMaximum(PlayerClass& player, int points) {
    // The change is kept in the adjustment, not in maxHitPoint, so calcEquipPlayer has to follow,
    // and the status display after that.
    player.adjust.maxHP = Bounded(int64_t{player.adjust.maxHP} + points);
    run::PlayerSide().calcEquipPlayer();
    run::Scene().UpdateStatusAll();
  }
};

class MaxHpUp final : public ShareOfMaximum {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    // Taken before the maximum rises, since Points reads it; the message then shows the gain that
    // was applied.
    const int gain = Points(*player);
    AddToMaximum(*player, gain);
    QueueEffect(target.position, "40_EffectPowerup", "charge", 0.5f,
                TextOf(Message::MaxHitPointsRose, target.Name(), gain));
  }
};

class MaxHpDrain final : public ShareOfMaximum {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (target.IsProtected("HPDRAIN", true) || !player) return;
    // At least 1 hit point of the maximum remains: 50 points against a maximum of 30 take only 29.
    const int loss = std::min(Points(*player), player->maxHitPoint - 1);
    AddToMaximum(*player, -loss);
    QueueEffect(target.position, "83_EffectStatusDown", "trapPitfall", 0.8f,
                TextOf(Message::MaxHitPointsFell, target.Name(), loss));
  }
};

// Sets the hit points, and takes the rest of the defeat off the scene's queue.
class Resurrection final : public ShareOfMaximum {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    QueueEffect(target.position, "Effect131_AmaterasuLight", "22_EffectHpUp", 0.2f,
                TextOf(Message::Revived, target.Name()));
    // The points are the new value, not an addition: an amount of 0 and a rate of 50 leave 40 of
    // 80.
    player->hitPoint = std::min(Points(*player), player->maxHitPoint);
    WhenShown([](RunPort&) { COMMAND::Helper::ClearContinueBuffer(); });
  }
};

// Only with "at_least" does it stop at the maximum.
class Satiety final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    const int before = player->satiety;
    player->satiety = Bounded(int64_t{before} + amount);
    // With 30 satiety, an amount of 20 and "at_least" 60, the sum of 50 is raised to 60. The
    // maximum is applied last, so it wins over a larger "at_least".
    if (const int least = Int("at_least"); least >= 1) {
      player->satiety = std::min(std::max(player->satiety, least), player->maxSatiety);
    }
    if (Flag("no_effect")) return;
    Say(Message::SatietyRestored, target.Name(), player->satiety - before);
    QueueEffect(target.position, "45_EffectSatiety", "recoveryHp", 0.4f);
  }
};

class DisSatiety final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    // The rate, 10 if not given, is a share of the present satiety, not of the maximum: 80 with an
    // amount of 5 loses 5 + 8 = 13. The loss cannot exceed what is there, so satiety stops at 0.
    const int loss =
        std::min(Bounded(amount + PercentOf(player->satiety, Int("rate", 10))), player->satiety);
    player->satiety -= loss;
    const bool isTrap = Scope && Scope->param->contains("trap_sprite");
    if (!isTrap) WhenShown([](RunPort& scene) { scene.SetDamegeMotion(); });
    QueueEffect(target.position, "83_EffectStatusDown", "trapPitfall", 0.8f,
                TextOf(Message::SatietyFell, loss));
  }
};

// The player gets the kill, unless it is "not_drop".
class Suicide final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    EnemyClass* enemy = AsEnemy(&target);
    // An enemy already dead is passed over, so that it does not die or count as a kill twice.
    if (!enemy || enemy->IsDead()) return;
    if (Flag("not_drop")) {
      enemy->DieMessage();
      enemy->Die();
    } else if (run::InDungeon()) {
      // Outside a dungeon there is no kill to credit, and the enemy is left as it is.
      run::PlayerSide().KilledEnemy(enemy->enemyNo, true, true);
    }
  }
};

}  // namespace

SpecialKinds VitalityKinds() {
  using namespace Key;
  return {
      {Listed<Heal>("heal")},
      {Listed<HpDrain>("hpdrain"), {Number("delay"), Truth("critical"), Truth("not_dead")}},
      {Listed<MaxHpUp>("maxhpup")},
      {Listed<MaxHpDrain>("maxhpdrain")},
      {Listed<Resurrection>("resurrection")},
      {Listed<Satiety>("satiety"), {Whole("at_least"), Truth("no_effect")}},
      {Listed<DisSatiety>("dissatiety"), {Chance("rate")}},
      {Listed<Suicide>("suicide"), {Truth("not_drop")}},
  };
}

}  // namespace RogueLib::Specials
