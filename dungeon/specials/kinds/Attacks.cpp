// Blows, bolts and breaths, and the moves of bosses.

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/specials/kinds/Attack.h"
#include "foundation/Configure.h"

namespace RogueLib::Specials {

// The damage is stored before the cases are told apart, so DamageNum has a value even after a
// critical hit, which does not use it. The first case that applies wins: fever goes before
// "critical", and "critical" before "not_dead".
void Attack::EffectToCharacter(CharacterData& target) {
  if (Find("effect") || Find("sound")) QueueEffect(target.position, {}, {}, Real("delay"));
  damage_ = CalcBasicDamage(target);
  if (IsFever()) {
    AddFever(damage_, target);
  } else if (Flag("critical")) {
    // Aims to leave one hit point: a target with 30 is dealt 29. It returns at once, so the
    // calculated damage is not dealt as well.
    target.AddDamage(fromCharacter.Get(), target.hitPoint - 1);
    return;
  } else if (Flag("not_dead")) {
    damage_.InstantDeathFlag = false;
  }
  Hurt(target, damage_);
}

bool Attack::IsFever() {
  const PartyBattle* battle = run::Party();
  return battle && battle->IsOverKillMode;
}

// Call it only while IsFever is true, since the party battle is used here without a null check.
void Attack::AddFever(DamageInfo& hit, const CharacterData& target) {
  // The count belongs to the battle, not to this attack, so it goes on rising across attackers and
  // skills. It is raised before use, so a count that stood at 0 gives 1.
  const int combo = hit.OverKillCombo = ++run::Party()->OverKillCombo;
  const float comboRate = Configure::GetFloat("SoloDuel.SkillFeverComboRate", 0.1f);
  const float levelParam = Configure::GetFloat("SoloDuel.SkillFeverLevelParam", 0.1f);
  const float compoundRate = Configure::GetFloat("SoloDuel.SkillFeverCompoundRate", 0);

  // With the default of 0.1, a target of level 5 gives 5 / 0.1 = 50. The factor never falls below
  // 1.
  const float levelFactor = std::max(1.0f, static_cast<float>(target.level) / levelParam);
  float comboFactor = 1;
  // A compound rate above zero replaces the linear rule. At 1.5 the third hit gets 1.5 * 1.5 =
  // 2.25 and the first gets 1. The linear rule comes down to comboRate * combo, so the third hit
  // gets 0.3 with the default.
  if (compoundRate > 0) {
    for (int i = 1; i < combo; ++i) comboFactor *= compoundRate;
  } else {
    comboFactor += comboRate * static_cast<float>(combo) - 1;
  }
  hit.Amplifier = hit.Amplifier * levelFactor * comboFactor;
}

namespace {

constexpr std::string_view kSpinningSlash = "18_EffectKaitenSlash";
constexpr std::string_view kFireFlash = "23_EffectFloorFlashFire";

bool IsSleepingPlayer(const CharacterData& target) { return IsPlayer(&target) && target.IsSleep(); }

class Slash final : public Kind {
  void EffectToCharacter(CharacterData& target) override { Hurt(target); }
  void ShowEffect() override {
    // A slash in all eight directions is one spinning effect around the origin with a fixed delay;
    // any other scope takes its delay from the path.
    if (HasScope(SpecialScope::ScopeType::EIGHTWAY)) {
      ShowAtOrigin(kSpinningSlash, "kaitenSlash");
      run::Scene().SetSlash();
      Delay = 0.5f;
    } else {
      Delay = ShowAlongPath("16_EffectSlash");
    }
  }
};

// "turn" hits, to which the target reacts once. Those after its death are only shown.
class MultiSlash final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    bool hasHit = false;
    for (int i = 0; i < turn; ++i) {
      COMMAND::DATA(Message::MultiSlash).From(target.position).Event(target.IsDead()).Queue();
      // Asked anew in each round, because the hit before may have killed the target.
      if (target.IsDead()) continue;
      target.AddDamageNoAfterCheck(fromCharacter.Get(), CalcBasicDamage(target));
      hasHit = true;
    }
    // The reaction is held back during the loop and comes once here. It is left out when nothing
    // was struck, because the target was dead from the start or "turn" is 0.
    if (hasHit) target.AddDamageAfterCheck(fromCharacter.Get());
  }
  void ShowEffect() override { Delay = ShowAlongPath({}); }
};

class StrongAttack final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    COMMAND::DATA(Message::StrongAttack).From(target.position).Queue();
    Hurt(target);
  }
};

class WhipAttack final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    QueueEffect(target.position, "76_EffectWhipAttack", "slash", 0);
    Hurt(target);
  }
};

// Binds whom it leaves alive. Beyond the next cells its damage is multiplied by "outside_rate".
class FenrirWhip final : public Kind {
  void BeforeExecute() override {
    run::Scene().SetSlash();
    SpecialUtil::ShowEffect(from, "Effect195_NewFenrirWhip", {}, 0.2f);
  }
  void EffectToCharacter(CharacterData& target) override {
    // "outside_rate" is read only for a target more than one cell away. At 0.5, a target three
    // cells off takes half the damage, while one in the next cell takes all of it.
    const float factor = Reach(from, target.position) > 1 ? NeededReal("outside_rate") : 1;
    DamageInfo hit = CalcBasicDamage(target);
    hit.Amplifier *= factor;
    // The order matters: Hurt has to run first, and the protection is asked last, so only a target
    // that is alive and is not the sleeping player gets that far.
    if (Hurt(target, hit) || IsSleepingPlayer(target) || target.IsProtected("BIND", true)) return;
    SpecialUtil::ShowEffect(target.position, "Effect194_NewTrapBind", {}, 1,
                            TextOf(Message::Bound, target.Name()));
    target.UpdateBind(turn);
    target.UpdateStatusIcon();
  }
};

// No damage: it may confuse, and may do so through a protection.
class JabberPunch final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (IsSleepingPlayer(target)) return;
    if (!run::Dice().Probability(NeededInt("confuse_rate"))) return;
    // This second roll is made before the protection is looked at, so it is drawn even for a
    // target that has none. Only when it fails is the protection asked.
    const bool breaksThrough = run::Dice().Probability(NeededInt("unprotect_rate"));
    if (breaksThrough || !Resists(target)) target.UpdateConfuse(turn);
  }
  // Enemies are asked by element type, everyone else by the name of the protection.
  static bool Resists(CharacterData& target) {
    EnemyClass* enemy = AsEnemy(&target);
    return enemy ? enemy->IsProtectedForElementType(ELEMENT::TYPE::CONFUSE, {})
                 : target.IsProtected("CONFUSE", true);
  }
  void ShowEffect() override {
    ShowAlongPath({});
    // The path can be empty, and front() must not be called on an empty one.
    if (!Scope->Path.empty()) Play({"58_EffectBlowbackBoss", Scope->Path.front()});
    PlaySound("plusGauge");
    PlaySound("thunder", 0.7f);
    Delay = 1;
  }
};

class Thunder final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (!target.IsProtected("NONE", true)) Hurt(target);
  }
  void ShowEffect() override {
    if (FillsRoom()) {
      Play({.name = "51_EffectThunderMulti", .root = EffectCue::Root::Screen});
      Delay = 1;
    } else {
      Delay = ShowAlongPath("47_EffectThunder");
    }
    PlaySound("thunder");
  }
};

// A boss gathers power; its script counts "turn" down in intParam2. The power comes when the update
// is over, so that the turn in which it was gathered ends without it.
class EmperorOfThunder final : public Kind {
  void BeforeExecute() override {
    const EnemyClass* caster = CastingEnemy();
    if (!caster) return;
    // Keeps a handle instead of the pointer, because the boss may be gone by the time the update
    // is over. Alive then gives null and nobody receives the power.
    Battle::Current().AfterUpdate([handle = caster->Handle()] {
      EnemyClass* boss = handle.Alive();
      if (!boss) return;
      boss->RetryTurn(true);
      boss->UpdateHaste(Calculation::ContinuousState);
      boss->UpdateInvincible(Calculation::ContinuousState);
      boss->UpdatePowerUp(Calculation::ContinuousState, 0);
      boss->AddDriverParam("MOVERANDOM50");
    });
  }
  void EffectToCharacter(CharacterData& target) override {
    Say(Message::TurnedInvincible, target.Name());
    Say(Message::ThunderPower, target.Name());
    SpecialUtil::ShowEffect(target.position, "19_EffectDefenseUp", "defenseUp", 0.8f);
    // The counter is set on the caster, even if the target is another enemy. It is not set when
    // the caster is no enemy or the target is the player.
    if (CastingEnemy() && !IsPlayer(&target)) CastingEnemy()->intParam2 = turn;
  }
  void ShowEffect() override {
    ShowAtOrigin("73_EffectEmperorOfThunder", "emperor_of_thunder");
    Delay = 1;
  }
  void AfterExecute() override { run::Scene().updateItemTrap(); }
};

// Holds what the fire skills share: the question about protection and the damage. The classes
// derived from it differ only in what they show.
class Flame : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (!target.IsProtected("FIRE", true)) Hurt(target);
  }
};

class Fire final : public Flame {
  void ShowEffect() override {
    if (!FillsRoom()) {
      Delay = ShowAlongPath(GetEffectName("10_EffectMagicFire"), kFireFlash);
      PlaySound(GetSoundName("fireBreath"));
      return;
    }
    // Three rings that grow as they follow each other: they start at 0, 0.5 and 1 second with
    // scales of 1, 1.5 and 2. The delay of 2 leaves the last one a second to play.
    for (const float after : {0.0f, 0.5f, 1.0f}) {
      Play({.name = std::string(kSpinningSlash), .cell = from, .after = after, .scale = 1 + after});
      PlaySound("fireBreath", after);
      run::Scene().Delay(after, [] { run::Scene().SetSlash(); });
    }
    Delay = 2;
  }
};

class GreatFire final : public Flame {
  void ShowEffect() override {
    Delay = ShowAlongPath("17_EffectMagicFireGreat", kFireFlash);
    PlaySound("napalm");
  }
};

// The turn before the laser: the target, as a rule the boss itself, counts "turn" in intParam2.
class WaterLaserReady final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    SpecialUtil::ShowEffect(from, kLight, "charge", 1,
                            TextOf(Message::LaserCharging, target.Name()));
    EnemyClass* enemy = AsEnemy(&target);
    if (!enemy) return;
    // Only an enemy has this counter, so any other target gets the charging message but starts no
    // countdown.
    enemy->intParam2 = turn;
    COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::FairySpeaks, Params("S:F27800"))
        .Target(enemy->enemyNo)
        .Queue();
  }
};

class WaterLaser final : public Kind {
  void EffectToCharacter(CharacterData& target) override { Hurt(target); }
  void ShowEffect() override {
    PlaySound("charge");
    PlaySound("laser", 1.2f);
    // One beam for each lane of the scope, all in the same direction, each starting from its own
    // cell beside the caster.
    for (const POINT& side : NeededScope().Lanes()) Shoot(from + side, Scope->Dir);
    Delay = 1.3f;
    if (run::InDungeon()) return;
    // In a party battle it is seen to go wherever it strikes, not only ahead.
    for (size_t i = 0; i < Scope->StraightPaths.size(); ++i) {
      // StraightPaths and IsHitStraightPathTargets belong together by index. A path in the
      // direction of the scope is left out, as the lanes above have already shown that beam.
      const auto [start, end] = Scope->StraightPaths[i];
      const DIRECTION dir = DirectionHelper::CalcDirectionLong(start, end);
      if (Scope->IsHitStraightPathTargets[i] && dir != Scope->Dir) Shoot(from, dir);
    }
  }

 private:
  // The beam is moved half a cell in its direction, so it starts at the edge of the cell and not
  // in its middle.
  static void Shoot(const POINT& cell, DIRECTION dir) {
    Play({.name = "59_EffectLaser",
          .cell = cell,
          .offset = MapVector(DIRECTIONExtension::ToPos(dir), EffectCue::kCellWidth / 2),
          .angle = FacingAngle(dir)});
  }
};

class Cutoff final : public Kind {
  void EffectToCharacter(CharacterData& target) override { Hurt(target); }
  void ShowEffect() override { Delay = ShowAlongPath("42_EffectCutoff"); }
};

// A rush at the target, in which only the effect moves.
class Charge final : public Kind {
  void EffectToCharacter(CharacterData& target) override { Hurt(target); }
  // The distance grows with the range while the time stays at 0.3 seconds, so a longer rush looks
  // faster: a range of 5 scales the direction by 100. The call without an effect name supplies the
  // delay.
  void ShowEffect() override {
    const SpecialScope& scope = NeededScope();
    Play({.name = "31_EffectCharge",
          .root = EffectCue::Root::Screen,
          .angle = FacingAngle(scope.Dir),
          .travel =
              MapVector(DIRECTIONExtension::ToPos(scope.Dir), static_cast<float>(scope.Range) * 20),
          .travelSeconds = 0.3f});
    Delay = ShowAlongPath({});
  }
};

// Brings no effect on a target of its own, only the show and the message.
class Banish final : public Kind {
  void ShowEffect() override {
    ShowAtOrigin("57_EffectBanish", "banish");
    run::Scene().AddMessage(TextOf(Message::LaserFired));
    Delay = 0.5f;
  }
};

}  // namespace

SpecialKinds AttackKinds() {
  using namespace Key;
  // The two chances of the jabber punch are marked as needed because it reads them for each target
  // that is not the sleeping player. "outside_rate" is not marked, as the whip asks for it only
  // beyond the next cells.
  return {
      {Listed<Attack>("attack"), {Number("delay"), Truth("critical"), Truth("not_dead")}},
      {Listed<Slash>("slash")},
      {Listed<MultiSlash>("multislash")},
      {Listed<StrongAttack>("strong_attack")},
      {Listed<WhipAttack>("whip_attack")},
      {Listed<FenrirWhip>("fenrir_whip"), {Number("outside_rate")}},
      {Listed<JabberPunch>("jabber_punch"),
       {Chance("confuse_rate").Needed(), Chance("unprotect_rate").Needed()}},
      {Listed<Thunder>("thunder")},
      {Listed<EmperorOfThunder>("emperor_of_thunder")},
      {Listed<Fire>("fire")},
      {Listed<GreatFire>("great_fire")},
      {Listed<WaterLaserReady>("water_laser_ready")},
      {Listed<WaterLaser>("water_laser")},
      {Listed<Cutoff>("cutoff")},
      {Listed<Charge>("charge")},
      {Listed<Banish>("banish")},
  };
}

}  // namespace RogueLib::Specials
