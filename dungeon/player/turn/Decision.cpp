// Turns the input of one frame into the player's action. The order of the tests matters: a held
// direction must not swallow a command or a button.

#include <algorithm>

#include "dungeon/combat/Notices.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/input/InputManager.h"
#include "dungeon/player/Tools.h"

namespace RogueLib {
namespace {

using Directions = std::array<DIRECTION, 8>;

// Where several are possible, the first one holds.
constexpr Directions kTurnOrder = {DIRECTION::NORTHWEST, DIRECTION::NORTHEAST, DIRECTION::SOUTHWEST,
                                   DIRECTION::SOUTHEAST, DIRECTION::NORTH,     DIRECTION::SOUTH,
                                   DIRECTION::EAST,      DIRECTION::WEST};
constexpr Directions kStepOrder = {DIRECTION::NORTHWEST, DIRECTION::SOUTHWEST, DIRECTION::NORTHEAST,
                                   DIRECTION::SOUTHEAST, DIRECTION::WEST,      DIRECTION::NORTH,
                                   DIRECTION::EAST,      DIRECTION::SOUTH};

class Decision {
 public:
  explicit Decision(PlayerManager& manager) : m_(manager), player_(manager.playerClass) {}

  // The phase with which the turn goes on.
  PHASE Make() {
    if (std::exchange(m_.isPassTillNextTurnFlag, false)) input_.ClearEmurate();
    m_.isAttackFlag = m_.isMoveFlag = m_.isSkipFlag = false;
    PlanNothing();
    if (m_.isEndOfTurn()) return Idle(PHASE::ATTACK_ENEMY_ACTION_DECISION);

    input_.OnUpdate();
    if (m_.isResetInputWaitFlag) {
      // A blow or a shot needs a new press, so its button has been let go already. "Wait" that is
      // still held would come before it.
      const bool isNewPress = !input_.IsEmurateing() && !input_.isPushSkip() &&
                              (input_.isPushAttack() || input_.isPushShot());
      input_.ClearEmurate();
      if (input_.isPushAny() && !isNewPress) return kUndecided;
      m_.isResetInputWaitFlag = false;
    }
    RunFloorStartSkills();

    if (!player_.DoNotSleep()) {
      PassInPlace();
      return LoseActions(kUndecided);
    }
    if (player_.stunRateCount != 0 || player_.paralysisRateCount != 0) {
      return LoseActions(PHASE::ATTACK_ENEMY_ACTION_DECISION);
    }
    if (m_.commandParams[0] != 0) {
      input_.ClearEmurate();
      return PHASE::PLAYER_ACTION;
    }
    if (!(player_.IsConfuse() ? ReadConfused() : Read())) return kUndecided;

    input_.NextEmurate();
    if (m_.isAttackFlag) return PHASE::PLAYER_ATTACK;
    return m_.isMoveFlag ? PHASE::ATTACK_ENEMY_ACTION_DECISION : PHASE::PLAYER_ACTION;
  }

 private:
  static constexpr PHASE kUndecided = PHASE::PLAYER_ACTION_DECISION;

  void PlanNothing() {
    player_.saveAttackPosition = player_.saveNewPosition = player_.position;
    player_.saveNewDirection = player_.direction;
  }

  static PHASE Idle(PHASE next) {
    AtPlayer(ACTION::IDLE).Queue();
    return next;
  }

  PHASE LoseActions(PHASE next) {
    input_.ClearEmurate();
    player_.turnCounter = 0;
    return Idle(next);
  }

  // The mark is a variable of the floor, so a resumed run does not run them again.
  void RunFloorStartSkills() {
    constexpr std::string_view kMark = "BOOTSTAGESTARTSKILL";
    RogueEngine& engine = run::Engine();
    if (!engine.IsMainLoop() || MapManager::GetEventCommandVariable(kMark) != 0) return;
    m_.CollectInvokePskills(engine.SystemData().stageStepCount == 0 ? "on_start2" : "on_start3");
    MapManager::SetEventCommandVariable(kMark, 1);
    PlanNothing();  // they may have moved him
  }

  // These and the choices below answer whether something was decided.
  bool Read() {
    if (ChooseSkipOrShot()) return true;
    if (input_.isPushUpPickup()) {
      m_.setItemPickUp();
      return true;
    }
    if (input_.isPushUpUnderFoot()) {
      m_.setUnderFoot();
      return true;
    }
    if (OpenMenu()) return false;
    if (input_.isPushAttack()) return ChooseAttack(player_.direction);
    if (input_.isPushDirection()) return ChooseFacing();
    if (const DIRECTION held = Held(kStepOrder); held != DIRECTION::NONE) return ChooseStep(held);

    // The tap of a player who was confused when he made it.
    if (input_.GetBuffer() == InputManager::kDash) input_.NextEmurate();
    return false;
  }

  bool ReadConfused() {
    if (ChooseSkipOrShot()) return true;
    if (OpenMenu()) return false;
    if (input_.isPushDirection()) return ChooseFacing();
    if (input_.isPushAttack())
      return ChooseAttack(DirectionHelper::dir8[run::Dice().RangeInt(0, 8)]);
    if (input_.isPushMove() || input_.isPushDash()) return ChooseStagger();
    return false;
  }

  bool OpenMenu() const {
    if (!input_.isPushInventory() && !input_.isPushStatus()) return false;
    COMMAND::DATA(ACTION::SYSTEM,
                  input_.isPushInventory() ? Message::BagRequested : Message::StatusRequested)
        .Queue();
    return true;
  }

  bool ChooseSkipOrShot() {
    if (input_.isPushSkip()) {
      PassInPlace();
      input_.SetSkipWait();
      return true;
    }
    if (!input_.isPushShot()) return false;
    m_.setItemShot(-1);
    return true;
  }

  bool ChooseAttack(DIRECTION direction) {
    m_.isAttackFlag = true;
    player_.saveNewDirection = direction;
    if (direction != DIRECTION::NONE) player_.saveAttackPosition = player_.position + direction;
    return true;
  }

  bool ChooseFacing() {
    const DIRECTION held = Held(kTurnOrder);
    if (held == DIRECTION::NONE) return false;
    player_.saveNewDirection = held;
    return true;
  }

  // A step into a wall or an enemy only turns him.
  bool ChooseStep(DIRECTION direction) {
    player_.saveNewDirection = direction;
    if (!CanStep(direction)) {
      if (EnemyClass* enemy = run::EnemyOn(player_.position + direction)) {
        input_.ClearEmurate();
        m_.isMoveFlag = enemy->Ramming();
      }
    } else if (player_.IsBind()) {
      PassInPlace();
      Say(Message::HeldByBind, player_.name);
    } else {
      m_.isMoveFlag = true;
      player_.saveNewPosition = player_.position + direction;
    }
    return true;
  }

  bool ChooseStagger() {
    if (run::Scene().IsSkipButtonPress()) return false;
    std::vector<DIRECTION> open;
    for (const DIRECTION direction : kStepOrder) {
      if (player_.bindRateCount == 0 && CanStep(direction)) open.push_back(direction);
    }
    if (!open.empty()) return ChooseStep(run::Dice().Lots(open));
    PassInPlace();
    return true;
  }

  // What is left of a walk by tap would go on from the wrong cell, past what it is to avoid.
  void PassInPlace() {
    m_.isMoveFlag = m_.isSkipFlag = true;
    input_.ClearEmurate();
  }

  bool CanStep(DIRECTION direction) const {
    const POINT to = player_.position + direction;
    const bool isDiagonal = to.x != player_.position.x && to.y != player_.position.y;
    return run::Map().isMovablePlayer(to.x, to.y) &&
           (!isDiagonal || (run::Underfoot().walkMoveBit & ToBit(direction)));
  }

  DIRECTION Held(const Directions& order) const {
    const auto held = std::ranges::find_if(order, [&](DIRECTION direction) {
      const int bits = InputManager::MoveBits(direction);
      return (input_.GetBuffer() & bits) == bits;
    });
    return held == order.end() ? DIRECTION::NONE : *held;
  }

  PlayerManager& m_;
  PlayerClass& player_;
  InputManager& input_ = InputManager::Instance();
};

}  // namespace

void PlayerManager::turnDecision() {
  PHASE& phase = run::Engine().phase;
  if (playerClass.IsDead()) {
    if (AnnounceDefeat()) AtPlayer(ACTION::KNOCKOUT).Queue();
    phase = PHASE::PLAYER_ALLDEAD;
    return;
  }
  // Left alone while he is undecided: what ran meanwhile may have set it.
  const PHASE next = Decision(*this).Make();
  if (next != PHASE::PLAYER_ACTION_DECISION) phase = next;
}

bool PlayerManager::IsCheckMoveReady() const {
  const MAP::FLOOR& cell = run::Underfoot();
  return !playerClass.position.IsZero() && cell.IsGround() && cell.isWalkBit && cell.walkMoveBit;
}

}  // namespace RogueLib
