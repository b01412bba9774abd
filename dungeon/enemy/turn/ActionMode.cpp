// How an enemy is going to move in this turn.

#include <optional>

#include "dungeon/enemy/World.h"

namespace RogueLib {

// The rules are asked in turn, and the first that answers decides.
class EnemyActionMode {
 public:
  using Mode = ENEMY::ACTION_MODE;

  explicit EnemyActionMode(EnemyClass& enemy) : enemy_(enemy), player_(enemy.PlayerData()) {}

  // The order of the rules is a priority, so an enemy that is held never gets to look for gold. A
  // rule that gives no answer may still have changed the enemy: Held can switch a bomb, and
  // Fleeing can set IsDangerEscape. An invisible player is dealt with before Roams, so its dice
  // are not rolled then.
  Mode Choose() {
    for (const auto rule :
         {&EnemyActionMode::Held, &EnemyActionMode::OutOfItsMind, &EnemyActionMode::Fleeing,
          &EnemyActionMode::KeepingAway, &EnemyActionMode::CollectingGold}) {
      if (const Answer mode = (this->*rule)()) return *mode;
    }
    if (player_.IsInvisible()) return WithoutSight();
    if (Roams()) return Aimless(Mode::RANDOM);
    // IsViewPlayer has to be up to date here, which is why IsExecuteMove refreshes it before it
    // asks for the mode.
    return enemy_.IsSameRoomTarget(player_) || enemy_.IsViewPlayer ? Mode::ANGER : Mode::ACTIVE;
  }

 private:
  using Answer = std::optional<Mode>;

  bool Has(std::string_view key) const { return enemy_.IsDriverParam(key); }

  Answer Held() {
    if (Has("NotMOVE")) return Mode::WAIT;
    if (!enemy_.DoNotSleep()) return Mode::SLEEP;
    // This must come before IsDormant is asked: a bomb that SwitchBomb has just made dormant then
    // sleeps in this same turn.
    if (Has("BOMB")) enemy_.SwitchBomb();
    if (enemy_.IsDormant()) return Mode::SLEEP;
    if (enemy_.IsHiddenAsGold()) return Mode::HIDE;
    if (enemy_.IsBind() || enemy_.IsBind2() || enemy_.IsStun() || enemy_.IsParalysis()) {
      return Mode::WAIT;
    }
    if (Has("FIX_DIR_MOVE")) return Mode::ACTIVEMOVE;
    return std::nullopt;
  }

  // Hallucination goes before confusion, so an enemy with both flees or loses sight of the player
  // and does not move as RANDOM8.
  Answer OutOfItsMind() {
    if (enemy_.IsHallucinatory()) {
      return player_.IsInvisible() ? WithoutSight() : NotTowardPlayer(Mode::ESCAPE);
    }
    if (enemy_.IsConfuse()) return Aimless(Mode::RANDOM8);
    return std::nullopt;
  }

  Answer Fleeing() {
    // Danger is latched: once IsInDanger has been true, the flag stays set here even if the enemy
    // regains its hit points.
    if (!enemy_.IsDangerEscape) enemy_.IsDangerEscape = enemy_.IsInDanger();
    if (!enemy_.IsEscapePlayer && !enemy_.IsDangerEscape) return std::nullopt;
    // Danger drops whatever target there was, while plain IsEscapePlayer keeps it unless it is the
    // player's own cell.
    if (enemy_.IsDangerEscape) enemy_.targetPosition.Clear();
    // Out of the player's room it first tries to get through a door that it stands at. Failing
    // that it wanders, but at distance 1 it still flees as ESCAPE.
    if (!enemy_.SeesPlayerInRoom()) {
      if (enemy_.IsDoorExitPosition() && enemy_.SetTargetToExitPathway()) return Mode::ACTIVE;
      if (enemy_.IsDoorEnterPosition() && enemy_.SetTargetToInRoom()) return Mode::ACTIVE;
      if (enemy_.decision.distanceToPlayer != 1) return Mode::RANDOM;
    }
    return NotTowardPlayer(Mode::ESCAPE);
  }

  // In a corridor it goes on the way that it has taken.
  Answer KeepingAway() {
    if (enemy_.decision.isKeepDistanceMode != EnemyDecisionData::kKeepAway) return std::nullopt;
    return enemy_.inRoomNo == 0 ? Mode::LEAVE : Aimless(Mode::LEAVE);
  }

  // The steps go from the surest gold to none: gold under its feet, flight with what it has
  // stolen, the target it already has, then the nearest gold on the floor. Only when all of these
  // fail does it act as SPECIAL.
  Answer CollectingGold() {
    if (enemy_.decision.isKeepDistanceMode != 0 || !Has("MOVEGOLD")) return std::nullopt;
    POINT& target = enemy_.targetPosition;
    if (run::Map().IsItemGold(enemy_.position.x, enemy_.position.y)) {
      target = enemy_.position;
      return Mode::HIDE;
    }
    if (enemy_.IsSteal()) return NotTowardPlayer(Mode::ESCAPE);
    if (run::Map().IsCheckCleanGold(target)) return Mode::ACTIVE;
    if (const POINT gold = enemy_.FindTargetNearFloorGoldPoint(); !gold.IsZero()) {
      target = gold;
      return Mode::ACTIVE;
    }

    // Without gold it follows the player if he is in sight. Otherwise a target chosen in an
    // earlier SPECIAL turn is kept, so that it does not pick a new way out each turn; it is
    // replaced only if it is the player's cell.
    if (enemy_.SeesPlayerInRoom()) {
      enemy_.SetTargetToPlayer();
    } else if (enemy_.actionMode != Mode::SPECIAL || target == player_.position) {
      target.Clear();
      const bool isInside =
          !enemy_.IsDoorExitPosition() && run::Map().IsInRoom(enemy_.position) != 0;
      isInside ? enemy_.SetTargetToDoor() : enemy_.SetTargetToExitPathway();
    }
    return Mode::SPECIAL;
  }

  // MOVEAROUND and MOVEPLAYER let it walk on to an old target, but not to the cell where the
  // unseen player stands, which would give him away.
  Mode WithoutSight() {
    return Has("MOVEAROUND") || Has("MOVEPLAYER") ? NotTowardPlayer(Mode::ACTIVE)
                                                  : Aimless(Mode::RANDOM);
  }

  // MOVERANDOM50 rolls a second time only if the first roll fails, which makes 25 + 75 * 0.25 =
  // 43.75 percent. The number of rolls therefore varies with the result.
  bool Roams() const {
    if (enemy_.decision.isKeepDistanceMode != 0) return false;
    if (Has("MOVERANDOM")) return true;
    if (!Has("MOVERANDOM50")) return false;
    if (run::Dice().Probability(25)) return true;
    return run::Dice().Probability(25);
  }

  Mode Aimless(Mode mode) {
    enemy_.targetPosition.Clear();
    return mode;
  }

  // Only a target equal to the player's cell is cleared; another one, such as a door, survives.
  Mode NotTowardPlayer(Mode mode) {
    return enemy_.targetPosition == player_.position ? Aimless(mode) : mode;
  }

  EnemyClass& enemy_;
  const CharacterData& player_;
};

ENEMY::ACTION_MODE EnemyClass::CalcActionMode() { return EnemyActionMode(*this).Choose(); }

// Without a turn left nothing is touched. Otherwise the order matters: the decision data feeds
// IsViewPlayer, and both feed the mode. The script comes last and finds actionMode already set.
bool EnemyClass::IsExecuteMove() {
  if (turnCounter < 1) return false;
  const CharacterData& player = PlayerData();
  decision.GatherInformation(*this, player);
  // The old value of IsViewPlayer is read on the right-hand side. An enemy that already saw the
  // player keeps him in view while he is in its visibility area, where one that did not must share
  // his room or have him in front.
  IsViewPlayer = decision.isTargetViewFlag &&
                 (decision.isSameRoomFlag || IsViewPlayerFront(2) ||
                  (IsViewPlayer &&
                   DirectionHelper::CheckVisibilityArea(position, direction, player.position)));
  actionMode = CalcActionMode();
  FuncLuaWithPlayer("OverrideMoveAction");
  return true;
}

// The border counts as danger: with 200 hit points at most and a rate of 30, it starts at 60 and
// not at 59. A missing rate is taken as 0.
bool EnemyClass::IsInDanger() const {
  constexpr std::string_view kKey = "DANGER_ESCAPE";
  if (driverParams.Entry(kKey, "req") != "hp" || driverParams.Entry(kKey, "type") != "lessthan") {
    return false;
  }
  DebugPrintThinking(kKey);
  const int rate = driverParams.Number(kKey, "rate").value_or(0);
  return Calculation::CalcPercent(maxHitPoint, rate) >= hitPoint;
}

// A bomb is dormant exactly while it is badly hurt.
void EnemyClass::SwitchBomb() {
  // A share exactly at kBombDormantShare counts as hurt. If the state already fits, nothing is
  // shown, so calling this several times in a turn is harmless.
  const bool isHurt = HitPointShare() <= kBombDormantShare;
  if (isHurt == IsDormant()) return;
  world::ShowBombSwitched(*this);
  dormantRateCount = isHurt ? Calculation::ContinuousState : 0;
}

}  // namespace RogueLib
