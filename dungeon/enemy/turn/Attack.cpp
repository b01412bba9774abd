// The attack that an enemy has decided on: one skill, or one or two blows with all that follows.

#include "account/MonsterVorn.h"
#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/enemy/World.h"
#include "dungeon/enemy/turn/Evasion.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/pqMasterDataPatch.h"

namespace RogueLib {

// Carries out what the attack decision has left in plan_. Run repeats Attempt for each blow, and
// Attempt ends in Miss, Skill or Blow. Whether battle_ is null splits nearly every step: without
// it the target is the player and PlayerManager takes the damage, with it the target is another
// EnemyClass. The object lives only for one call of TurnAttack.
class EnemyAttack {
 public:
  using ACTION = COMMAND::ACTION;

  explicit EnemyAttack(EnemyClass& enemy)
      : enemy_(enemy),
        plan_(enemy.decision),
        player_(enemy.PlayerData()),
        row_(enemy.excelEnemyData),
        battle_(run::Party()) {}

  // False comes only from an Attempt whose skill roll failed with no direct blow to fall back on.
  // TryAttack then spends no turn. A blow that misses still counts as an attack and returns true.
  bool Run() {
    if (plan_.isSpecialBootSkill && plan_.bootSkillCommand == "SUICIDE") {
      enemy_.IsLastAttackedPlayer = false;
      battle_ ? enemy_.Die() : run::PlayerSide().KilledEnemy(enemy_.enemyNo, true, true);
      return true;
    }
    const int count = !HasSkill() && Has("DOUBLEATTACK") ? 2 : 1;
    // A blow may kill the attacker and free its slot, so the loop asks the handle before it
    // touches enemy_ again.
    const EnemyHandle self = enemy_.Handle();
    // The pair holds copies of both positions. A second blow is struck only if neither side has
    // been moved by the first.
    const std::pair cells(enemy_.position, player_.position);
    for (int blow = 0; blow < count && self.Get(); ++blow) {
      enemy_.isTurnCompletedAttackCheckFlag = true;
      if (enemy_.IsDead() || (!plan_.isSpecialBootSkill && player_.IsDead())) break;
      if (blow > 0 && (cells != std::pair(enemy_.position, player_.position) || !IsFit())) break;
      if (!Attempt(blow > 0)) return false;
    }
    return true;
  }

 private:
  bool Has(std::string_view key) const { return enemy_.IsDriverParam(key); }
  bool HasSkill() const { return !plan_.bootSkillCommand.empty(); }

  // Asked only before a second blow, because the first one may have put the enemy to sleep, addled
  // it or made the player invisible. For the first, the decision has already judged this.
  bool IsFit() const {
    return enemy_.DoNotSleep() && !enemy_.IsAddled() && !enemy_.IsSleepParalysis() &&
           !enemy_.IsEscapePlayer && !Has("NotATTACK") && !player_.IsInvisible();
  }

  bool Attempt(bool isSecondBlow) {
    const DIRECTION toward = DirectionHelper::CalcHeadToward(enemy_.position, player_.position);
    enemy_.Face(toward);
    enemy_.PlanFacing(toward);

    int chance = HitChance();
    // A skill that passes its own roll is certain to hit, so with a rate of 30 it comes in 30 of
    // 100 attacks, and the rest fall back to a direct blow at the ordinary chance. A rate of 0
    // skips this roll and leaves the skill to the ordinary chance.
    if (HasSkill() && plan_.bootSkillRate != 0) {
      if (run::Dice().Probability(plan_.bootSkillRate)) {
        chance = 100;
      } else {
        plan_.CancelBootSkill(false);
        // The decision sets the direct direction to NONE whenever a skill is planned, so it has to
        // be worked out again here.
        plan_.directionAttackDirect = enemy_.IsAttackTargetDirection(player_);
        if (plan_.directionAttackDirect == DIRECTION::NONE) return false;
      }
    }
    if (!battle_) {
      run::PlayerSide().SetResetInputWait();
      world::StopPlayer();
    }

    // Evasion is asked last, and only for a plain blow that would have hit. A skill can't be
    // avoided this way.
    if (!run::Dice().Probability(chance)) {
      Miss();
    } else if (HasSkill()) {
      Skill();
    } else if (!battle_ && Evasion::Avoids(enemy_, isSecondBlow)) {
      Miss();
    } else {
      Blow();
    }
    return true;
  }

  // The player's miss bonus can't push the chance below 1: a rate of 90 against a bonus of 95
  // gives 1. Blindness is applied last and leaves a fifth, so 90 becomes 18.
  int HitChance() const {
    int chance = row_->AttackRate;
    if (!battle_ && run::Player().adjust.miss > 0) {
      chance = std::max(1, chance - run::Player().adjust.miss);
    }
    if (battle_ && enemy_.pvpData.vorn) chance += enemy_.GetDriverParamValue("ATTACK_RATE", 0);
    return enemy_.IsBlind() ? Calculation::CalcPercent(chance, 20) : chance;
  }

  void Miss() {
    COMMAND::Helper::AddSE("playerAvoid");
    world::About(enemy_, ACTION::ATTACK, Message::EnemyMissed, Params(enemy_.Name()),
                 world::HitPoints(enemy_).Add("damage", 0))
        .Target2(battle_ ? Opponent().enemyNo : 0)
        .Queue();
    if (!battle_) world::NoteAttacker(enemy_);
  }

  // --- skills ---

  void Skill() {
    // A skill sets the points to a fixed 50, where a blow adds to them.
    enemy_.tacticalPoint = 50;
    enemy_.FuncLuaWithPlayer("BeforeSkillAttack");
    if (!plan_.bootSkillName.empty()) {
      COMMAND::Helper::AddSE(plan_.bootSkillSound);
      world::About(enemy_, ACTION::MESSAGE, Message::EnemyUsedSkill,
                   Params(enemy_.Name(), plan_.bootSkillName))
          .Queue();
    }
    const std::string command = plan_.bootSkillCommand;  // what it sets off may decide anew
    plan_.IsSkillJson() ? SpecialSkill(command) : FixedSkill(command);
    if (const auto turns = enemy_.SecondSilenceTurns("t")) enemy_.silence2RateCount = *turns;
  }

  // The use is counted before a place to cast from has been found, so a cover member whose fellows
  // are all dead has it counted without casting anything.
  void SpecialSkill(const std::string& command) {
    const bool isBoot = plan_.isSpecialBootSkill;
    if (isBoot) {
      COMMAND::DATA(ACTION::SYSTEM, Message::AssistEntered).Target(enemy_.enemyNo).Queue();
    }
    isBoot ? enemy_.pvpData.useSkillCountUp() : enemy_.pvpData.specialCountUp();
    if (!battle_ || !enemy_.pvpData.outside) return enemy_.UseSkill(command, nullptr, false);

    // A cover member has no cell of its own.
    for (const EnemyClass* member : battle_->FindInParty(enemy_.pvpData.partyNo)) {
      // The first living member of the party lends its cell, and the return below ends the search,
      // so the skill is used once.
      if (member->IsDead()) continue;
      enemy_.UseSkill(command, &member->position, false);
      if (isBoot) {
        // The number is captured by value because this object is gone once the attack returns.
        COMMAND::Helper::Do([enemyNo = enemy_.enemyNo] {
          run::Scene().ResetVornChange(enemyNo);
          return 0.0f;
        });
      }
      return;
    }
  }

  // In a party battle a command that is not in this list does nothing, though it has been counted.
  // Against the player it is passed on to PlayerManager.
  void FixedSkill(const std::string& command) {
    if (!battle_) NoteDistance();
    enemy_.pvpData.specialCountUp();
    if (command == "STEALITEM") {
      enemy_.SkillStealItem("");
    } else if (command == "STEALGOLD") {
      enemy_.SkillStealGold(plan_.bootSkillOption);
    } else if (command == "DRAGON") {
      enemy_.SkillDragonBless();
    } else if (command == "ARCHER") {
      enemy_.SkillShotArrow();
    } else if (command == "BOMB") {
      enemy_.Explode();
    } else if (!battle_) {
      run::PlayerSide().EnemySkillAttackCommand(enemy_, command);
    }
  }

  void NoteDistance() {
    PlayerClass& player = run::Player();
    const int distance = DirectionHelper::CalcRayLine(player.position, enemy_.position);
    if (distance == 1) world::NoteAttacker(enemy_);
    // The first enemy to hit from afar is kept; later ones do not replace it while the number is
    // not 0.
    if (distance > 1 && player.playerDamagedRangeEnemyNo == 0) {
      player.playerDamagedRangeEnemyNo = enemy_.enemyNo;
      player.playerDamagedRange = distance;
    }
  }

  // --- blows ---

  void Blow() {
    enemy_.AddTacticalPoint(row_->AttackAdditionalTacticalPoint);
    const bool isCritical = battle_ ? battle_->IfDefenseCriticalHit(enemy_, enemy_.excelId)
                                    : run::PlayerSide().IfDefenseCriticalHit(enemy_.excelId);
    const DamageInfo damage = Damage(isCritical);
    Tally(isCritical);
    Show(damage, isCritical);
    battle_ ? HitMember(damage) : HitPlayer(damage);
  }

  // The factors are applied in turn, with the fraction cut off after each of the first two. A base
  // of 50 with a powerUpValue of 1.5 gives 75, weakness makes that 22, and a guard of 0.5 leaves
  // 11. Changing the order changes the results.
  DamageInfo Damage(bool isCritical) const {
    DamageInfo damage = battle_ ? CalculationBattle::CalcDamage(enemy_, player_, isCritical)
                                : CalculationBattle::CalcDamageEnemyToPlayer(enemy_, isCritical);
    if (battle_) damage.Element = enemy_.GetElement();
    float& base = damage.BaseNum;
    // The fixed value is set before invincibility is checked, so an invincible target still takes
    // 0.
    if (const float fixed = Configure::GetFloat("Game.DebugFixEnemyDamage"); fixed > 0)
      base = fixed;
    if (player_.IsInvincible()) base = 0;
    if (enemy_.IsPowerUp()) base = std::trunc(base * enemy_.powerUpValue);
    if (enemy_.IsWeakened()) base = std::trunc(base * 0.3f);
    if (!battle_) {
      const float guard = run::PlayerSide().VornGuardCheck(&enemy_, nullptr);
      base *= guard;
      // The flag is only ever added to, so a guard found by CalculationBattle is kept.
      damage.IsOnGurad |= guard < 1.0f;
    }
    damage.IsDirect = true;
    return damage;
  }

  // In a party battle each hit is booked on both sides, as dealt and as suffered.
  void Tally(bool isCritical) {
    enemy_.pvpData.attackCountUp();
    if (isCritical) enemy_.pvpData.criticalCountUp();
    if (!battle_) return;
    Opponent().pvpData.damageCountUp();
    if (isCritical) Opponent().pvpData.criticalDamageCountUp();
  }

  // Has to run before the damage is applied, since it works out the remaining hit points itself.
  // Called later, it would subtract the damage twice.
  void Show(const DamageInfo& damage, bool isCritical) const {
    if (isCritical) {
      COMMAND::DATA(battle_ ? Message::PlayerCritical : Message::EnemyCritical)
          .Target(enemy_.enemyNo)
          .FromDirection(player_.position, enemy_.direction)
          .Queue();
    }
    world::PlaySound(enemy_, isCritical ? "criticalHit" : row_->AttackSoundName);

    const int amount = damage.Num();
    // A blow of 0 against an invincible target has its own message, and the guard message is held
    // back for it.
    const bool isInVain = amount == 0 && player_.IsInvincible();
    if (!isInVain && damage.IsOnGurad && amount <= 0) {
      world::About(enemy_, ACTION::MESSAGE, Message::Guarded).Target(0).Queue();
    }
    JsonText data;
    // The result is not cut off at 0: 10 hit points and 15 damage give -5.
    data.Add("playerHitPoint", player_.hitPoint - amount)
        .Add("playerMaxHitPoint", player_.maxHitPoint)
        .Add("enemyHitPoint", enemy_.hitPoint)
        .Add("damage", amount);
    world::About(enemy_, ACTION::ATTACK, isInVain ? Message::EnemyHitInvincible : Message::EnemyHit,
                 Params(enemy_.Name(), amount), data)
        .With(damage)
        .Queue();
  }

  // Each step may end the fight for the next: the abilities may kill the attacker, and the
  // enchantment may kill the player, so death is asked again before the counter.
  void HitPlayer(const DamageInfo& damage) {
    PlayerManager& player = run::PlayerSide();
    player.addDamage(damage, false);
    world::NoteAttacker(enemy_);
    player.BootAbilityOnDamage();  // which may fell the attacker
    if (player_.IsDead() || enemy_.IsDead()) return;

    // A reflected bind takes the place of the enchantment. Cool is called only if the enchantment
    // took, so a failed roll costs no pause.
    if (!ReflectsBind() && Enchants()) Cool("NotENCHANT", "e");
    if (!player_.IsDead() && !Has("NotCOUNTER") && player.CheckVornCounter(enemy_)) {
      Cool("NotCOUNTER", "c");
    }
  }

  // True means that the protection answered, even if the enemy resisted the bind; the enchantment
  // is dropped either way.
  bool ReflectsBind() {
    const int turns = run::PlayerSide().GetVornProtectBurstRefrect("BIND");
    if (turns < 1) return false;
    if (enemy_.IsProtected("BIND", true)) {
      COMMAND::DATA(Message::EnemyResisted, Params(enemy_.Name()))
          .FromDirection(enemy_.position, enemy_.direction)
          .Queue();
    } else {
      enemy_.UpdateBind(turns);
    }
    return true;
  }

  // The effect that rides on a blow; whether it took.
  bool Enchants() {
    if (enemy_.IsSilenced() || !Has("USE_ENCHANT") || Has("NotENCHANT")) return false;
    if (!run::Dice().Probability(row_->EnchantAttackStatusRate)) return false;

    // A command starting with a brace is a JSON skill, works in both kinds of fight and counts as
    // having taken. Anything else is left to PlayerManager, so a party battle gives up on it
    // below.
    if (Trim(row_->EnchantAttackCommand).starts_with('{')) {
      world::ShowEnchantName(enemy_);
      COMMAND::Helper::AddSE(row_->EnchantAttackSoundName);
      enemy_.UseSkill(row_->EnchantAttackCommand, nullptr, true);
      return true;
    }
    if (battle_) return false;
    world::About(enemy_, ACTION::MESSAGE, Message::EnemyEnchantAttack,
                 Params(enemy_.Name(), pqMasterDataPatch::pqEnchantAttackName(*row_)))
        .Queue();
    COMMAND::Helper::AddSE(row_->EnchantAttackSoundName);
    return run::PlayerSide().EnemyEnchantAttack(enemy_);
  }

  // Bars what has just happened for as long as "SILENCE2" says.
  void Cool(std::string_view bar, const std::string& occasion) {
    // The bar is a driver parameter with a number of turns, and it is the same key that Enchants
    // and the counter checks ask for. Without turns for this occasion nothing is barred.
    if (const auto turns = enemy_.SecondSilenceTurns(occasion)) {
      enemy_.UpdateDriverParam(bar, {{"turn", std::to_string(*turns)}});
    }
  }

  // --- party battles ---

  EnemyClass& Opponent() const { return static_cast<EnemyClass&>(player_); }

  // A hit on a split child is charged to its owner, so damage, death and counter all concern the
  // owner. The copies are brought into line at the end, when the owner's state is final.
  void HitMember(const DamageInfo& damage) {
    EnemyClass* owner = Opponent().IsSplitChild() ? Opponent().GetSplitOwner() : nullptr;
    EnemyClass& target = owner ? *owner : Opponent();
    target.AddDamage(damage);
    enemy_.pvpData.yoDamageAdd(damage.Num());
    target.pvpData.hiDamageAdd(damage.Num());
    target.IsBeforeWasAttackedSleepParalysis();

    if (!target.IsDead() && Enchants()) {
      enemy_.pvpData.specialCountUp();
      Cool("NotENCHANT", "e");
    }
    if (!target.IsDead() && !Has("NotCOUNTER") && target.AfterAttacked()) {
      enemy_.pvpData.specialCountUp();
      Cool("NotCOUNTER", "c");
    }
    if (target.IsDead()) {
      // If an overkill starts, the kill is not booked here and the split copies are left as they
      // are.
      if (battle_->StartOverKill(target)) return;
      // BookKill runs only if this attack gets the claim, which keeps one death from being counted
      // and shown by two callers.
      if (target.ClaimDeath()) BookKill(target);
    }
    if (target.IsSplitParam()) battle_->CopySplitAll(target);
  }

  void BookKill(EnemyClass& target) {
    enemy_.pvpData.killCountUp();
    COMMAND::Helper::AddSE(target.ExcelData().DeadSoundName);
    target.ShowDeath(target.DestroyMessageId(), 2000, enemy_.position, target.direction);
    enemy_.CheckSkillOnDie(target);
  }

  EnemyClass& enemy_;
  EnemyDecisionData& plan_;
  // In a party battle this really is an EnemyClass, which Opponent relies on for its cast.
  // Opponent may therefore be called only when battle_ is set.
  CharacterData& player_;
  // Shared ownership keeps the row alive, so the rates and sounds of one attack all come from the
  // same kind.
  const std::shared_ptr<Master::Enemy> row_;  // the attack may turn it into another kind
  PartyBattle* const battle_;
};

// An enemy without a row has nothing to attack with, and its turn counts as done.
bool EnemyClass::TurnAttack(bool) { return !excelEnemyData || EnemyAttack(*this).Run(); }

// Decides, attacks and then pays for it. The handle is taken first because enemy members must not
// be touched after its death. False means that no turn was spent, so the caller may still let it
// do something else.
bool EnemyClass::TryAttack(bool isCounterAttack) {
  const EnemyHandle self = Handle();
  if (!IsExecuteAttack(isCounterAttack) || !TurnAttack(false)) return false;
  if (!self.Get()) return true;  // it has died, and another one has its slot
  isTurnCompletedAttackFlag = true;
  UpdateMapData(true);
  IsDriverParam("notSTRIKER") ? SkipTurn(-1) : ConsumptionTurnCounter(1);
  return true;
}

}  // namespace RogueLib
