// Whether an enemy attacks now, and with what. The order of the rolls is part of every recording:
// they are made even where their result no longer matters.

#include <algorithm>

#include "dungeon/enemy/World.h"
#include "dungeon/enemy/turn/SkillReach.h"
#include "dungeon/specials/Special.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/pqMasterDataPatch.h"

namespace RogueLib {

// Fills plan_ with a skill or a direction for a direct blow, which the attack then carries out.
// Decide runs the whole course: may it, will it, is it near enough, which skill, and second
// thoughts. SkillDirection is also used alone through CalcSkillAttackToPlayer.
class EnemyAttackDecision {
 public:
  explicit EnemyAttackDecision(EnemyClass& enemy)
      : enemy_(enemy), plan_(enemy.decision), player_(enemy.PlayerData()) {}

  bool Decide(bool isCounterAttack) {
    if (PartyBattle* battle = run::Party()) {
      // During an overkill only an enemy that gets a turn may act; the others lose what is left of
      // theirs.
      if (battle->IsOverKillMode && !enemy_.TakeOverKillTurn()) {
        enemy_.turnCounter = 0;
        return false;
      }
      if ((battle->IsOverKillMode || enemy_.IsProvidedPvpSkill()) && enemy_.BootPvpSkill()) {
        return true;
      }
    }
    // A countdown that is missing reads as 0, so such an enemy goes off at once. This stands
    // before the other checks, so sleep or NotATTACK does not stop it.
    if (Has("SUICIDE") && enemy_.driverParams.Number("SUICIDE", "turn").value_or(0) < 1) {
      plan_.GatherInformation(enemy_, player_);
      plan_.isSpecialBootSkill = true;
      plan_.ForceSkill("SUICIDE");
      return true;
    }
    if (Has("BOMB") && !enemy_.IsDormant()) enemy_.SwitchBomb();

    // Read before the checks, so that it is the state at the start which decides about the skill
    // below.
    const bool isEscaping = enemy_.IsEscapePlayer;
    // The order is fixed: IsNearEnough gathers the distances and the view that all later steps
    // read, and it is reached only by an enemy that is able and willing.
    if (!IsAble() || !IsWilling(isCounterAttack) || !IsNearEnough()) return false;
    LoadSkill();
    plan_.directionAttackSkill = SkillDirection();
    if (!ThinkAgain()) return false;

    // The skill is dropped only now, after SkillDirection and ThinkAgain have made their rolls.
    // Dropping it earlier would shift the dice for everything that follows.
    if (isEscaping || plan_.bootSkillRate == 0) plan_.CancelBootSkill(false);
    if (plan_.isBootSkill() || !plan_.isTargetViewFlag) {
      plan_.directionAttackDirect = DIRECTION::NONE;
    }
    return plan_.isAttack();
  }

  // Expects gathered data and a loaded skill. It does more than aim: it may cancel or replace the
  // planned skill, switch a bomb and roll dice.
  DIRECTION SkillDirection() {
    if (!MayUseSkill()) return GiveUp();
    // Next to the player, a skill not meant for that distance gives way to a direct blow.
    if (!plan_.bootSkillHaveNothingToDoWithPlayerAdjoin && plan_.distanceToPlayer == 1) {
      plan_.CancelBootSkill(true);
      return DIRECTION::NONE;
    }
    if (plan_.IsSkillJson()) return AimSpecial();
    if (Has("DRAGON")) return AimShot("DRAGON");
    if (Has("ARCHER")) return AimShot("ARCHER");
    if (Has("BOMB")) return LightFuse();

    const DIRECTION toward = enemy_.IsAttackTargetDirection(player_);
    // Theft is rolled only if the target can be reached and the enemy is in a dungeon.
    return toward == DIRECTION::NONE || !run::InDungeon() || RollTheft() ? toward : GiveUp();
  }

 private:
  static constexpr int kAttackRange = 5;
  static constexpr int kTheftChance = 40;

  bool Has(std::string_view key) const { return enemy_.IsDriverParam(key); }
  int Number(std::string_view key) const {
    return enemy_.driverParams.Number(key, key).value_or(0);
  }

  bool IsAble() const {
    // A bomb passes even asleep or addled, because it has to be able to burst while dormant.
    // ThinkAgain sorts out the rest.
    return enemy_.turnCounter >= 1 && (Has("BOMB") || (enemy_.DoNotSleep() && !enemy_.IsAddled()));
  }

  // A fleeing enemy attacks only if it is after gold. Danger is latched here as it is for
  // movement, and it also clears the direct blow. Those that wait to be provoked pass only as a
  // counterattack.
  bool IsWilling(bool isCounterAttack) {
    if (enemy_.IsEscapePlayer && !Has("MOVEGOLD") && !Has("STEALGOLD")) return false;
    if (enemy_.IsDangerEscape || enemy_.IsInDanger()) {
      enemy_.IsDangerEscape = true;
      plan_.CancelBootSkill(false);
      plan_.directionAttackDirect = DIRECTION::NONE;
      return false;
    }
    if (enemy_.IsHiddenAsGold() || Has("NotATTACK")) return false;
    if (!isCounterAttack) return !Has("ATTACKANGER") && !Has("OnlyCOUNTERATTACK");
    enemy_.Provoke();
    return true;
  }

  bool IsNearEnough() {
    plan_.GatherInformation(enemy_, player_);
    if (!Has("BOMB") || enemy_.DoNotSleep()) {
      plan_.directionAttackDirect = enemy_.IsAttackTargetDirection(player_);
    }
    // Distance 5 is still near enough and 6 is not, unless they share a room. The script is asked
    // only after a no and may turn it into a yes.
    plan_.isCheckAttackFlag =
        enemy_.IsSameRoomTarget(player_) || plan_.rangeToPlayer <= kAttackRange || Has("BOMB");
    if (!plan_.isCheckAttackFlag) enemy_.FuncLuaWithPlayer("UpdateAttackFlag");
    return plan_.isCheckAttackFlag;
  }

  // Later sources overwrite earlier ones: the row, the combo, the test setting and finally the
  // script, which has the last word.
  void LoadSkill() {
    const Master::Enemy& row = enemy_.ExcelData();
    plan_.bootSkillCommand = Trim(row.SkillAttackCommand);
    plan_.bootSkillName = pqMasterDataPatch::pqSkillAttackName(row);
    plan_.bootSkillSound = row.SkillAttackSoundName;
    plan_.bootSkillRate = row.SkillAttackRate;

    // The limit itself counts: with COMBO_WATCHER at 3, a chain of 3 makes the skill certain.
    if (enemy_.IsContainsDriverParam("COMBO_WATCHER") && run::InDungeon() &&
        enemy_.IsSameRoomTarget(player_) &&
        run::Player().braveChainCount >= Number("COMBO_WATCHER")) {
      plan_.bootSkillRate = 100;
    }
    if (const auto test = Configure::Get("brenik.TestEnemySkillJson", ""); test.starts_with('{')) {
      plan_.ForceSkill(std::string(test));
      plan_.bootSkillName = "の[00FF00]<テスト>[FFFFFF]！";
      plan_.bootSkillSound = "monsterSkillAttack";
    }
    enemy_.FuncLuaWithPlayer("OverrideAttackSkillCommand");
  }

  // False: no attack at all.
  bool ThinkAgain() {
    // A dormant enemy has only its burst, so any other plan is wiped.
    if (enemy_.IsDormant()) {
      if (plan_.bootSkillCommand == "BOMB") return true;
      plan_.CancelBootSkill(false);
      plan_.SetIsAttack(false);
      return false;
    }
    if (enemy_.IsAddled() && Has("BOMB")) return false;
    // An enemy that can't see its target keeps the attack only if the script agrees or the skill
    // is certain. CheckKeepDistance still runs afterwards, because it rolls dice too.
    if (!enemy_.FuncLuaWithPlayer("CheckAttack") && plan_.bootSkillRate != 100 &&
        !plan_.isTargetViewFlag) {
      plan_.SetIsAttack(false);
    }
    enemy_.CheckKeepDistance();
    return true;
  }

  DIRECTION GiveUp() {
    plan_.CancelBootSkill(false);
    return DIRECTION::NONE;
  }

  bool MayUseSkill() const {
    if (enemy_.IsSilenced()) return false;
    if (!plan_.bootSkillHaveNothingToDoWithPlayerView && !plan_.isTargetViewFlag) return false;
    const bool isTogether = enemy_.inRoomNo == player_.inRoomNo;  // or both in corridors
    // Two corridors both have room number 0 and count as together, so there the range decides: 1
    // is allowed, 2 is not.
    if (Has("NotSKILL_OUT_OF_SIGHT") &&
        (!isTogether || (enemy_.inRoomNo == 0 && plan_.rangeToPlayer >= 2))) {
      return false;
    }
    return !enemy_.IsContainsDriverParam("SKILL_PLAYER_AROUND") ||
           (isTogether && plan_.rangeToPlayer <= Number("SKILL_PLAYER_AROUND"));
  }

  DIRECTION AimSpecial() {
    const SkillReach reach(enemy_, plan_.bootSkillCommand, player_.position, false);
    return reach.IsValid() && IsWorthUsing(reach)
               ? DirectionHelper::CalcHeadToward(enemy_.position, player_.position)
               : GiveUp();
  }

  // A skill on itself needs no target, and one on its own side needs just somebody in reach. Any
  // other must reach the player's cell.
  bool IsWorthUsing(const SkillReach& reach) const {
    if (reach.IsOnItself()) return true;
    const std::vector<POINT>& targets = reach.Aimed().Scope->Targets;
    if (reach.TargetWord() == "ENEMY" || reach.TargetWord() == "pvp_player")
      return !targets.empty();
    if (!reach.Finds(player_.position)) return false;

    PartyBattle* battle = run::Party();
    if (!battle || !reach.Aimed().IsMagicSquare() || !Configure::GetBool("QT-3570")) return true;
    // A magic square is worth it only if a member of another party stands in it; STONES do not
    // count.
    return std::ranges::any_of(targets, [&](const POINT& cell) {
      const EnemyClass* other = run::Roster().Find(run::Cell(cell).enemyNo);
      return other && !other->IsRaceType("STONES") &&
             battle->PartyNo(other->enemyNo) != battle->PartyNo(enemy_.enemyNo);
    });
  }

  DIRECTION AimShot(const char* skill) {
    const DIRECTION line =
        enemy_.IsLineOfFireTarget(player_, EnemyDecisionData::kFireRange, true, true, false);
    if (line == DIRECTION::NONE) return GiveUp();
    plan_.ForceSkill(skill);
    return line;
  }

  // Above the burst share the bomb only brings its dormant state up to date. At or below it the
  // burst replaces any other skill and is locked.
  DIRECTION LightFuse() {
    if (enemy_.HitPointShare() > EnemyClass::kBombBurstShare) {
      enemy_.SwitchBomb();
      return GiveUp();
    }
    plan_.ForceSkill("BOMB");
    plan_.isLockBootSkill = true;
    return enemy_.direction;
  }

  // False when it could steal and does not.
  bool RollTheft() {
    // An item is tried first, and gold only if there is none to take or the enemy does not steal
    // items. An enemy that already holds something refuses the gold without a roll, and the false
    // makes the caller cancel the skill.
    const PlayerManager& victim = run::PlayerSide();
    if (Has("STEALITEM") && enemy_.haveItemNo == 0 && victim.IsHaveItem()) {
      if (!run::Dice().Probability(kTheftChance)) return false;
      plan_.ForceSkill("STEALITEM");
    } else if (plan_.bootSkillCommand.find("STEALGOLD") != std::string::npos && !enemy_.IsSteal() &&
               victim.IsHaveGold()) {
      if (enemy_.haveItemNo != 0 || !run::Dice().Probability(kTheftChance)) return false;
      plan_.SetOption("STEALGOLD");
      plan_.ForceSkill("STEALGOLD");
    }
    return true;
  }

  EnemyClass& enemy_;
  EnemyDecisionData& plan_;
  const CharacterData& player_;
};

bool EnemyClass::IsExecuteAttack(bool isCounterAttack) {
  return !IsDead() && EnemyAttackDecision(*this).Decide(isCounterAttack);
}

// Neither gathers data nor loads a skill, so it works on the plan as the last decision left it.
DIRECTION EnemyClass::CalcSkillAttackToPlayer() {
  return EnemyAttackDecision(*this).SkillDirection();
}

void EnemyClass::CheckKeepDistance() {
  if (!IsContainsDriverParam("KEEP_DISTANCE")) return;
  int distance = 3;
  int chance = 75;
  // KEEP_DISTANCE is read last and wins, and what it lacks falls through. With d=5 under
  // KEEP_DISTANCE_ANYTIME and only p=60 under KEEP_DISTANCE, the result is 5 and 60; with neither
  // it is 3 and 75.
  for (const char* key : {"KEEP_DISTANCE_ANYTIME", "KEEP_DISTANCE"}) {
    distance = driverParams.Number(key, "d").value_or(distance);
    chance = driverParams.Number(key, "p").value_or(chance);
  }
  if (decision.rangeToPlayer > std::clamp(distance, 0, 100)) return;

  // The skill gets its chance before the enemy backs off. Once it has passed here its rate becomes
  // 100, so that the roll in the attack does not test it a second time.
  if (!decision.bootSkillCommand.empty()) {
    const int skillChance = decision.bootSkillCommand == "ARCHER"
                                ? ExcelData().AttackAdditionalTacticalPoint
                                : decision.bootSkillRate;
    if (run::Dice().Probability(skillChance)) {
      decision.bootSkillRate = 100;
      return;
    }
  }
  decision.CancelBootSkill(true);
  isTurnCompletedAttackCheckFlag = true;

  // With a chance of 75 the roll of 25 decides for approaching, and otherwise it keeps away. Only
  // KEEP_DISTANCE_ANYTIME at distance 1 is different: there success also gives up the direct blow,
  // and failure leaves the mode unchanged.
  if (!IsDriverParam("KEEP_DISTANCE_ANYTIME") || decision.distanceToPlayer != 1) {
    decision.isKeepDistanceMode = run::Dice().Probability(100 - chance)
                                      ? EnemyDecisionData::kApproach
                                      : EnemyDecisionData::kKeepAway;
  } else if (run::Dice().Probability(chance)) {
    decision.isKeepDistanceMode = EnemyDecisionData::kKeepAway;
    decision.directionAttackDirect = DIRECTION::NONE;
  }
}

}  // namespace RogueLib
