/*
 * Chooses one order per call by a fixed priority: recover from low health or hunger, fight a foe
 * in line, explore, and failing all that take a random step. Each stage returns an empty optional
 * when it has nothing to ask, which hands the turn to the next. Movement goes through a
 * breadth-first search made afresh for each order, so no route is stored. Between calls the bot
 * remembers its order count, visited cells, seen rooms and whether the floor is explored, and it
 * forgets these when it leaves a floor.
 */
#include <algorithm>
#include <array>
#include <deque>
#include <functional>

#include "account/MonsterVorn.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/player/records/PlayerConst.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "tests/dungeon/support/Bot.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

using Kind = Order::Kind;
using CellTest = std::function<bool(POINT)>;

// Orders spent on a floor before the bot heads for the goal even with rooms or items left. The
// comparison is strict, so the 251st order is the first to give up exploring.
constexpr int kOrdersForExploring = 250;

int CellKey(POINT cell) { return MAP::ROOM::DATA::KeyOf(cell); }

const EnemyClass* EnemyOn(const TestRun& run, POINT cell) {
  const int enemyNo = run.map.mapArray[cell].enemyNo;
  return enemyNo == 0 ? nullptr : &run.enemies.enemyClasses[enemyNo];
}

// Takes the null that EnemyOn gives for an empty cell, so callers need not test for it.
bool IsFoe(const EnemyClass* enemy) {
  return enemy && !enemy->IsRock() && !enemy->IsHiddenAsGold();
}

// The number of an item at the top of the bag; 0 without one.
int FindInBag(const TestRun& run, const std::function<bool(const Master::Item&)>& fits) {
  // Items inside a folder have a parentNo and are passed over. The first match in bag order wins.
  for (const PLAYER::BAG& item : run.player.bag) {
    if (item.itemNo != 0 && item.parentNo == 0 && fits(*item.ExcelData())) return item.itemNo;
  }
  return 0;
}

// Searches the raw text, so it matches only where no space follows the colon. The closing quote
// keeps a type from matching a longer one that begins with it.
bool HasEffect(const std::string& skill, const std::string& type) {
  return skill.find("\"type\":\"" + type + '"') != std::string::npos;
}

int FindWithEffect(const TestRun& run, const std::string& type) {
  return FindInBag(
      run, [&](const Master::Item& row) { return row.IsUse && HasEffect(row.Param, type); });
}

bool IsWorthKeeping(const Master::Item& row) {
  return std::ranges::any_of(std::array{"heal", "satiety", "protect", "powerup"},
                             [&](const char* type) { return HasEffect(row.Param, type); });
}

// The slot of a vorn whose skill is ready and fits.
std::optional<int> FindSkill(const TestRun& run,
                             const std::function<bool(const std::string&)>& fits) {
  // Slot 0 is a real slot, hence the optional where FindInBag can use 0 for nothing.
  for (int slot = 0; slot < std::ssize(run.player.equippedVorns); ++slot) {
    const PLAYER::VORN& place = run.player.equippedVorns[slot];
    if (place.skillReady() && !run.player.IsSilence() && fits(place.vorn->Skill->Param))
      return slot;
  }
  return std::nullopt;
}

// A trap counts only once it is in view, so the bot walks onto a hidden one as onto plain floor.
// Damaging ground counts at once.
bool IsDangerous(const MAP::FLOOR& floor) {
  return (floor.trapExcelId != 0 && floor.isViewTrapBit) || !floor.damageCommand.empty();
}

bool IsMagicCircle(const MAP::FLOOR& floor) {
  return floor.eventCommand.find("directteleport") != std::string::npos;
}

using FloorTest = bool (*)(const MAP::FLOOR&);

// The first step of a shortest way to a wanted cell. Whoever stands in the way is attacked.
std::optional<Order> StepToward(const TestRun& run, const CellTest& isWanted, FloorTest isAvoided) {
  // Doubles as the mark for reached cells: anything but NONE has been queued already. The player's
  // own cell stays NONE and is therefore excluded by position, which also means that it can never
  // be the wanted cell.
  CellGrid<DIRECTION> firstStep;
  std::deque<POINT> open = {run.player.position};
  for (; !open.empty(); open.pop_front()) {
    const POINT from = open.front();
    for (const DIRECTION direction : DirectionHelper::dir8) {
      const POINT to = from + direction;
      if (!(run.map.mapArray[from].walkMoveBit & ToBit(direction)) ||
          firstStep[to] != DIRECTION::NONE || to == run.player.position ||
          isAvoided(run.map.mapArray[to])) {
        continue;
      }
      // Cells further out inherit the step that led there. If the way goes east and then north,
      // both cells hold east, and east is what gets ordered.
      const DIRECTION first = from == run.player.position ? direction : firstStep[from];
      if (isWanted(to)) {
        return Order{EnemyOn(run, run.player.position + first) ? Kind::Attack : Kind::Walk, first};
      }
      firstStep[to] = first;
      open.push_back(to);
    }
  }
  return std::nullopt;
}

// Rather through a trap, which hurts once, than over a circle that may carry it back for ever.
std::optional<Order> GoTo(const TestRun& run, const CellTest& isWanted) {
  // Tried from strict to lax. An avoided cell is refused even as the destination, so a goal behind
  // or on such a cell is found only by a later pass.
  constexpr FloorTest kAvoided[] = {
      [](const MAP::FLOOR& floor) { return IsDangerous(floor) || IsMagicCircle(floor); },
      IsMagicCircle, [](const MAP::FLOOR&) { return false; }};
  for (const FloorTest isAvoided : kAvoided) {
    if (const auto order = StepToward(run, isWanted, isAvoided)) return order;
  }
  return std::nullopt;
}

// Looks at the five cells next to the player in that direction. The solid test comes before each
// step, so a solid cell is itself still looked at and ends the line after that.
bool HasFoeInLine(const TestRun& run, DIRECTION direction) {
  POINT cell = run.player.position;
  for (int distance = 0; distance < 5 && !run.map.mapArray[cell].IsSolid(); ++distance) {
    cell = cell + direction;
    if (IsFoe(EnemyOn(run, cell))) return true;
  }
  return false;
}

}  // namespace

Order CarefulBot::Choose(const TestRun& run) {
  using State = TestRun::State;
  if (run.state == State::Defeated) return {Kind::Continue};
  // Falling leaves no choice, but a goal is taken only when the floor is done with. Otherwise the
  // bot goes on choosing, and CarryOut declines the goal for it.
  if (run.state == State::Falling || (run.state == State::AtGoal && IsDoneWithFloor())) {
    // Cell keys and room numbers come up again on the next floor, so old entries would make new
    // places look visited. A defeat does not pass here and keeps them.
    ordersOnFloor_ = 0;
    isExplored_ = false;
    visited_.clear();
    seenRooms_.clear();
    return {Kind::Leave};
  }
  ++ordersOnFloor_;
  visited_.insert(CellKey(run.player.position));
  seenRooms_.insert(run.map.IsInRoom(run.player.position));

  if (const auto order = LookAfterItself(run)) return *order;
  if (const auto order = Fight(run)) return *order;
  if (const auto order = Explore(run)) return *order;
  return {Kind::Walk, DirectionHelper::dir8[random_.RangeInt(0, 8)]};
}

bool CarefulBot::IsDoneWithFloor() const {
  return isExplored_ || ordersOnFloor_ > kOrdersForExploring;
}

// Multiplies instead of dividing, so that nothing is rounded. With a maximum of 90, a healing item
// is used below 30 and a healing skill at 60 or less if no item was chosen. Food is looked for
// only when no healing item was.
std::optional<Order> CarefulBot::LookAfterItself(const TestRun& run) const {
  int itemNo = 0;
  if (run.player.hitPoint * 3 < run.player.maxHitPoint) itemNo = FindWithEffect(run, "heal");
  if (itemNo == 0 && run.player.satiety < 15) itemNo = FindWithEffect(run, "satiety");
  if (itemNo != 0) return Order{Kind::Use, DIRECTION::NONE, itemNo};
  if (run.player.hitPoint * 3 > run.player.maxHitPoint * 2) return std::nullopt;
  const auto healer = FindSkill(run, [](const auto& skill) { return HasEffect(skill, "heal"); });
  if (!healer) return std::nullopt;
  return Order{Kind::Skill, DIRECTION::NONE, *healer};
}

// Draughts are saved for bosses, and skills are used on whoever is in reach.
std::optional<Order> CarefulBot::Prepare(const TestRun& run, DIRECTION toFoe) {
  // Needs an enemy on the adjacent cell, as the pointer is used untested. Fight calls this only
  // with a foe in reach.
  if (EnemyOn(run, run.player.position + toFoe)->IsBoss()) {
    int draught = run.player.IsProtect() ? 0 : FindWithEffect(run, "protect");
    if (draught == 0 && !run.player.IsPowerUp()) draught = FindWithEffect(run, "powerup");
    if (draught != 0) return Order{Kind::Use, DIRECTION::NONE, draught};
  }
  // Skills on the player alone are passed over unless they protect, which leaves self-healing to
  // LookAfterItself.
  const auto slot = FindSkill(run, [](const std::string& skill) {
    return skill.find(R"("scope":"self")") == std::string::npos || HasEffect(skill, "protect");
  });
  if (!slot) return std::nullopt;
  return Order{Kind::Skill, toFoe, *slot};
}

std::optional<Order> CarefulBot::Fight(const TestRun& run) {
  const POINT here = run.player.position;
  // Each direction with a foe rolls its own whim, and the first that yields an order wins. A foe
  // three cells off with a whim of 7 is shot at if there are arrows; with a whim of 1 it is
  // skipped, and Explore may get the turn.
  for (const DIRECTION direction : DirectionHelper::dir8) {
    if (!HasFoeInLine(run, direction)) continue;
    const bool isInReach = IsFoe(EnemyOn(run, here + direction)) &&
                           (run.map.mapArray[here].directAttackBit & ToBit(direction));
    // By chance, so that an order which the rules refuse is not given for ever.
    const int whim = random_.RangeInt(0, 10);
    if (whim < 3 && isInReach) {
      if (const auto order = Prepare(run, direction)) return order;
    }
    if (whim == 3) {
      const int staff = FindInBag(run, [](const Master::Item& row) { return row.IsSwing; });
      if (staff != 0) {
        // Item numbers count from 1 and bag places from 0, hence the shift.
        const bool isSpent = run.player.bag[staff - 1].durability < 1;
        return Order{isSpent ? Kind::Throw : Kind::Swing, direction, staff};
      }
    }
    if (whim == 4) {
      const int item = FindInBag(run, [](const Master::Item& row) {
        return row.FittingType == "scrool" || row.FittingType == "stone";
      });
      if (item != 0) {
        return Order{run.player.bag[item - 1].IsUse() ? Kind::Use : Kind::Throw, direction, item};
      }
    }
    // Stands before the shot, so arrows go only to foes out of reach.
    if (isInReach) return Order{Kind::Attack, direction};
    if (whim > 5 && run.player.IsHaveArrow()) return Order{Kind::Shoot, direction};
  }
  return std::nullopt;
}

// What it puts down lies on a visited cell, so it does not come back for it.
std::optional<Order> CarefulBot::MakeRoomInBag(const TestRun& run) {
  const auto isOnTop = [](const PLAYER::BAG& item) { return item.itemNo && !item.parentNo; };
  // Only items at the top count towards the limit. The full bag is tested first, so the generator
  // is not drawn from while there is room.
  if (std::ranges::count_if(run.player.bag, isOnTop) < PLAYER::CONST::MAX_BAGSIZE ||
      random_.RangeInt(0, 4) != 0) {
    return std::nullopt;
  }
  const int itemNo = FindInBag(run, std::not_fn(IsWorthKeeping));
  if (itemNo == 0) return std::nullopt;
  return Order{Kind::Drop, DIRECTION::NONE, itemNo};
}

std::optional<Order> CarefulBot::Explore(const TestRun& run) {
  const MapManager& map = run.map;
  const auto isNew = [&](POINT cell) { return !visited_.contains(CellKey(cell)); };
  if (!IsDoneWithFloor()) {
    if (const auto order = MakeRoomInBag(run)) return order;
    const auto order = GoTo(run, [&](POINT cell) {
      // Items on dangerous cells are not wanted, since GoTo's later passes would otherwise walk
      // onto them. A room is wanted through any of its cells until the player has stood in it.
      return (map.mapArray[cell].itemNo != 0 && isNew(cell) && !IsDangerous(map.mapArray[cell])) ||
             (map.IsInRoom(cell) != 0 && !seenRooms_.contains(map.IsInRoom(cell)));
    });
    if (order) return order;
    // Holds until the floor is left, so later calls go straight to the goal and Choose takes it on
    // arrival.
    isExplored_ = true;
  }
  if (const auto order = GoTo(run, [&](POINT cell) { return map.IsGoalCommand(cell); })) {
    return order;
  }
  // The way on may open when a boss has fallen, or when the right cell has been stepped on.
  const auto isBoss = [&](POINT cell) {
    return EnemyOn(run, cell) && EnemyOn(run, cell)->IsBoss();
  };
  if (const auto order = GoTo(run, isBoss)) return order;
  if (map.IsGoalCommand(run.player.position)) return std::nullopt;  // off it, and onto it again
  return GoTo(run, [&](POINT cell) { return isNew(cell) || IsFoe(EnemyOn(run, cell)); });
}

}  // namespace RogueLib
