// One step of an enemy: toward which target, onto which cell, and the step itself.

#include "dungeon/enemy/World.h"
#include "engine/system/Log.h"

namespace RogueLib {

// Works out one step and writes it to the enemy's saveNewPosition and saveNewDirection; the enemy
// stays where it is until UpdateMapData carries the plan out. It keeps nothing but a reference, so
// it can be made afresh for each call but must not outlive the enemy.
class EnemyStep {
 public:
  using Mode = ENEMY::ACTION_MODE;

  explicit EnemyStep(EnemyClass& enemy) : enemy_(enemy) {}

  void Plan() {
    const Mode mode = enemy_.actionMode;
    // A target is kept until it is reached or given up. Only an angry enemy aims anew every turn,
    // because the player moves; clearing a stale route makes TowardTarget search again.
    if (enemy_.targetPosition.IsZero() || enemy_.targetPosition == enemy_.position) {
      ChooseTarget();
    } else if (mode == Mode::ANGER) {
      enemy_.SetTargetToPlayer();
      if (run::Roster().AreRoutesStale()) enemy_.routePath.clear();
    }

    if (mode == Mode::WAIT || mode == Mode::SLEEP || mode == Mode::HIDE) {
      enemy_.saveNewPosition = enemy_.position;
      // These modes plan to stay where they are, and a hiding enemy always plans to face south.
      enemy_.saveNewDirection = mode == Mode::HIDE ? DIRECTION::SOUTH : enemy_.direction;
    } else if (!TowardTarget() && mode == Mode::ANGER) {
      enemy_.MoveToTargetForPlayerDistance();
    }
    // Has to come last, since it compares the finished plan with the present position and facing.
    GlanceAtPlayer();
  }

  bool TowardTarget() {
    // Noted before a new route is stored, because the patience rule below depends on whether the
    // enemy came with one.
    const bool hadRoute = HasRoute();
    if (!hadRoute) {
      enemy_.StoreRoute(run::Roster().GeneratePath(enemy_.walkflyType, enemy_.position,
                                                   enemy_.targetPosition, false));
    }
    std::vector<POINT>& route = enemy_.routePath;
    // The first cell of a route is the enemy's own, so the next step is route[1], and a route of
    // fewer than two cells leads nowhere.
    if (route.size() >= 2 && run::Map().IsMovableEnemy(enemy_, route[1])) {
      // Dropping the old cell keeps the route usable next turn: A, B, C becomes B, C, which starts
      // where the enemy will then stand.
      route.erase(route.begin());
      StepTo(route.front());
      return true;
    }

    enemy_.saveNewPosition = enemy_.position;
    const bool waitsForEver = hadRoute && enemy_.actionMode == Mode::ACTIVEMOVE;
    // The count goes up first: three blocked tries keep the target and the fourth gives it up.
    // Only a move resets the counter, so a further blocked try gives up at once. The increment
    // must stay left of the || to count for those that wait for ever too.
    if (++enemy_.moveStopCounter < kPatience || waitsForEver) {
      enemy_.PlanFacing(enemy_.direction);
    } else {
      // A target equal to the own cell makes the next Plan choose a new one.
      enemy_.targetPosition = enemy_.position;
      enemy_.PlanFacing(DirectionHelper::InvertDirection(enemy_.direction));
    }
    return false;
  }

  void StepTo(const POINT& cell) {
    enemy_.saveNewPosition = cell;
    enemy_.PlanFacing(DirectionHelper::CalcHeadToward(enemy_.position, cell));
  }

  bool LooksAtPlayer() const {
    return !enemy_.IsDriverParam("NotDIRECTION") && !enemy_.IsDriverParam("NotLOOKPLAYER");
  }

  // Only a script can plan a step that would lose an enemy or stack two. Developers are told why,
  // and also of steps into and out of walls.
  bool IsSound() const {
    const POINT from = enemy_.position;
    const POINT to = enemy_.saveNewPosition;
    const bool isFree =
        to.InMapArray() && run::Cell(to).enemyNo == 0 && to != enemy_.PlayerData().position;
    const bool isOrdinary = run::Cell(from).enemyNo == enemy_.enemyNo &&
                            !run::Cell(from).IsSolid() && !run::Cell(to).IsSolid();
    if (isFree && isOrdinary) return true;
    // Outside development a step into or out of solid ground goes ahead if the cell is free; in
    // development it is logged and refused.
    if (!world::IsDev()) return isFree;
    engine::Log::Error(Problems(from, to) + "ENEMY UpdateMapData ERROR!");
    return false;
  }

 private:
  static constexpr int kPatience = 4;  // blocked steps before it gives its target up

  // A stored route holds only while the roster's search number is the one it was stored under and
  // its ends still match the enemy's cell and target. Any mismatch leads to a new search.
  bool HasRoute() const {
    const std::vector<POINT>& route = enemy_.routePath;
    return enemy_.routeSearchNo_ == run::Roster().SearchCount() && route.size() >= 2 &&
           route.front() == enemy_.position && route.back() == enemy_.targetPosition;
  }

  // In each chain the first choice that succeeds sets the target and the rest are not tried, so
  // their order is the order of preference. With several driver words, MOVEAROUND outranks
  // MOVEPLAYER, and that outranks MOVEROOM.
  bool ChooseTarget() {
    EnemyClass& e = enemy_;
    switch (e.actionMode) {
      case Mode::ACTIVE:
        if (e.IsDriverParam("MOVEAROUND")) return e.SetTargetToExitPathway() || ToNextRoom();
        if (e.IsDriverParam("MOVEPLAYER")) return e.SetTargetToPlayer() || e.SetTargetToInRoom();
        if (e.IsDriverParam("MOVEROOM")) return e.SetTargetToInRoom();
        return e.SetTargetToExitPathway() || e.SetTargetToInRoom();
      case Mode::SPECIAL:
        return e.SetTargetToExitPathway() ||
               (e.SeesPlayerInRoom() ? e.SetTargetToPlayer() : ToNextRoom());
      case Mode::ANGER:
      case Mode::ATTACK:
        return e.SetTargetToPlayer();
      case Mode::ESCAPE:
        return e.SetTargetToExitPathway() || e.SetTargetToFeel() || e.SetTargetToLeavePlayer() ||
               Anywhere();
      case Mode::LEAVE:
        return e.SetTargetToExitPathway() || e.SetTargetToLeavePlayer() || Anywhere();
      case Mode::RANDOM:
        return Anywhere();
      case Mode::RANDOM8:
      case Mode::ACTIVEMOVE:
        return e.SetTargetToRandom();
      default:
        return false;
    }
  }
  bool ToNextRoom() { return enemy_.SetTargetToDoor() || enemy_.SetTargetToInRoom(); }
  bool Anywhere() { return enemy_.SetTargetToRandom5() || enemy_.SetTargetToRandom(); }

  // Passing the player at a fork of a corridor, it turns its head.
  void GlanceAtPlayer() {
    const POINT next = enemy_.saveNewPosition;
    const POINT player = enemy_.PlayerData().position;
    // Only a straight walk in a corridor counts, and a squared distance of 1 means directly
    // beside: a diagonal neighbour has 2 and draws no glance.
    if (enemy_.inRoomNo == 0 && next != enemy_.position &&
        enemy_.saveNewDirection == enemy_.direction && world::SquaredDistance(next, player) == 1 &&
        LooksAtPlayer()) {
      enemy_.saveNewDirection = DirectionHelper::CalcHeadToward(next, player);
    }
  }

  // Gathers every problem, one to a line, instead of stopping at the first.
  std::string Problems(const POINT& from, const POINT& to) const {
    std::string lines;
    const auto report = [&](bool isWrong, const char* what, POINT cell, const std::string& more) {
      if (!isWrong) return;
      lines += what + (" ID=" + std::to_string(enemy_.enemyNo)) + " XY=" + cell.ToString() + more;
      lines += '\n';
    };
    const auto kind = [](POINT cell) {
      return " TYPE=" + std::to_string(static_cast<int>(run::Cell(cell).floorBit));
    };
    report(run::Cell(from).enemyNo != enemy_.enemyNo, "移動元が無い :", from, "");
    report(run::Cell(from).IsSolid(), "移動元が移動不可 :", from, kind(from));
    report(run::Cell(to).IsSolid(), "移動先が移動不可 :", to, kind(to));
    report(run::Cell(to).enemyNo != 0, "移動先に敵 :", to,
           " oldXY=" + from.ToString() + " newXY=" + to.ToString());
    report(to == enemy_.PlayerData().position, "移動先にプレイヤー :", to, "");
    return lines;
  }

  EnemyClass& enemy_;
};

// Route and search number must be set together; HasRoute discards a route with an old number.
void EnemyClass::StoreRoute(std::vector<POINT> route) {
  routePath = std::move(route);
  routeSearchNo_ = run::Roster().SearchCount();
}

// Changes the facing planned for the end of the step, while Face changes the present one.
// "NotDIRECTION" holds both still.
void EnemyClass::PlanFacing(DIRECTION facing) {
  if (!IsDriverParam("NotDIRECTION")) saveNewDirection = facing;
}

void EnemyClass::Face(DIRECTION facing) {
  if (!IsDriverParam("NotDIRECTION")) direction = facing;
}

void EnemyClass::TryMove() {
  // TurnMove only plans. The plan is carried out next, and UpdateDirection comes last because it
  // measures from the new cell.
  if (!IsExecuteMove() || !TurnMove()) return;
  UpdateMapData(false);
  ConsumptionTurnCounter(1);
  UpdateDirection();
}

bool EnemyClass::TurnMove() {
  if (!PlayerData().IsDead()) EnemyStep(*this).Plan();
  return true;
}

bool EnemyClass::MoveToTarget() { return EnemyStep(*this).TowardTarget(); }

// With no route to the player, at least no step away from him.
bool EnemyClass::MoveToTargetForPlayerDistance() {
  const POINT player = PlayerData().position;
  const uint8_t exits = run::Cell(position).walkMoveBit;
  // Starting from the present distance admits cells that are as near but none farther. With the
  // player 3 cells east the enemy has 9: the cell to the east has 4 and is taken, the one to the
  // north has 10 and is not.
  int least = world::SquaredDistance(position, player);
  std::vector<POINT> nearest;
  for (const DIRECTION open : DirectionHelper::dir8) {
    const POINT cell = position + open;
    if (!(exits & ToBit(open)) || !run::Map().IsMovableEnemy(*this, cell)) continue;
    const int distance = world::SquaredDistance(cell, player);
    if (distance > least) continue;
    // A nearer cell voids those collected so far; equals stay and are drawn among.
    if (distance < least) nearest.clear();
    least = distance;
    nearest.push_back(cell);
  }
  if (nearest.empty()) {
    PlanFacing(DirectionHelper::CalcHeadToward(position, player));
    return false;
  }
  EnemyStep(*this).StepTo(run::Dice().Lots(nearest));
  return true;
}

void EnemyClass::UpdateMapData(bool isAttacked) {
  const auto turn = [this] {
    // A plan without a direction turns the enemy south directly, bypassing the "NotDIRECTION"
    // check in Face.
    saveNewDirection == DIRECTION::NONE ? void(direction = DIRECTION::SOUTH)
                                        : Face(saveNewDirection);
  };
  if (saveNewPosition == position) {
    // After an attack the facing is sent even when unchanged; otherwise an idle enemy queues
    // nothing.
    if (!isAttacked && saveNewDirection == direction) return;
    turn();
    COMMAND::DATA(COMMAND::ACTION::DIRECTIONENEMY)
        .Target(enemyNo)
        .FromDirection(position, direction)
        .Queue();
    return;
  }

  // A dead enemy skips the check, as it only leaves its cell and does not enter another.
  if (!IsDead() && !EnemyStep(*this).IsSound()) return;
  LeaveCell();
  if (IsDead()) return;
  // Kept before StandOn changes the position, since the move command needs the cell it came from.
  const POINT from = position;
  StandOn(saveNewPosition);
  ClearBind();
  moveStopCounter = 0;
  turn();
  world::About(*this, COMMAND::ACTION::MOVEENEMY).From(from).Queue();
}

void EnemyClass::UpdateDirection() {
  if (actionMode != ENEMY::ACTION_MODE::ANGER) return;
  const DIRECTION toward = DirectionHelper::CalcAdjoinDirection(position, PlayerData().position);
  // NONE means that the player is not adjacent. An enemy that already faces him queues no turn.
  if (toward == DIRECTION::NONE || toward == direction || !EnemyStep(*this).LooksAtPlayer()) return;
  direction = toward;
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::EnemyTurned)
      .Target(enemyNo)
      .FromDirection(position, direction)
      .Queue();
}

}  // namespace RogueLib
