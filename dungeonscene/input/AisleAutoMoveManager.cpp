/*
 * Decides whether a walk along the corridor can be offered, puts the button beside the hero and
 * starts the walk on a press. CheckMoveAvailable stores the chosen side in firstStepDir, and
 * TakePlace turns it into a position, again whenever the button is enabled. The path itself is not
 * kept: the check and the press each ask PathFinder anew, from where the hero then stands and
 * looks.
 */
#include "dungeonscene/input/AisleAutoMoveManager.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeon/core/input/InputManager.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"

namespace {

struct ButtonSide {
  RogueLib::DIRECTION direction;
  engine::Vector3 offset;
};

// In the order in which they are tried.
constexpr ButtonSide kButtonSides[] = {
    {RogueLib::DIRECTION::EAST, {80, -40}},        {RogueLib::DIRECTION::SOUTH, {0, -125}},
    {RogueLib::DIRECTION::WEST, {-80, -40}},       {RogueLib::DIRECTION::NORTH, {0, 125}},
    {RogueLib::DIRECTION::SOUTHEAST, {80, -125}},  {RogueLib::DIRECTION::NORTHEAST, {80, 125}},
    {RogueLib::DIRECTION::SOUTHWEST, {-80, -125}}, {RogueLib::DIRECTION::NORTHWEST, {-80, 125}},
};

std::vector<RogueLib::POINT> CorridorAhead() {
  const auto& hero = run::Player();
  return RogueLib::PathFinder::FindOneWay2(hero.position, hero.direction);
}

}  // namespace

bool AisleAutoMoveManager::CheckMoveAvailable() {
  // Everything below reads the run, so its engine has to exist first.
  if (!RogueLib::RogueEngine::HasInstance()) return false;
  const auto& player = run::PlayerSide();
  const auto& map = run::Map();
  const RogueLib::POINT here = player.playerClass.position;
  if (RogueLib::InputManager::Instance().IsEmurateing() || !map.FloorIsOnewayable(here) ||
      CorridorAhead().empty() || player.IsEnemyAttackPosition()) {
    return false;
  }
  const auto side = std::ranges::find_if(kButtonSides, [&](const ButtonSide& candidate) {
    // A side will do if it holds no enemy and is not of type FLOOR. If east is FLOOR and south is
    // neither FLOOR nor taken by an enemy, the button goes to {0, -125}.
    const auto& cell = map.mapArray[here + candidate.direction];
    return cell.enemyNo == 0 && cell.floorBit != RogueLib::FLOOR::TYPE::FLOOR;
  });
  // With none of the eight sides free, the walk is not offered, even if there is a corridor.
  if (side == std::end(kButtonSides)) return false;
  firstStepDir = side->direction;
  TakePlace();
  return true;
}

void AisleAutoMoveManager::TakePlace() {
  const auto side = std::ranges::find(kButtonSides, firstStepDir, &ButtonSide::direction);
  // NONE is not in the table, so enabling the button before a first successful check leaves its
  // position alone.
  if (side != std::end(kButtonSides)) Owner().SetLocalPosition(side->offset);
}

void AisleAutoMoveManager::SetAutoMove() {
  run::Engine().PlayerAutoMove(CorridorAhead());
  Owner().SetActive(false);
}

RogueLib::POINT AisleAutoMoveManager::calcTargetPosition(RogueLib::POINT pos,
                                                         RogueLib::DIRECTION dir) {
  const auto path = RogueLib::PathFinder::FindOneWay2(pos, dir);
  // An empty path gives pos itself, as back() must not be called on an empty vector.
  return path.empty() ? pos : path.back();
}

void AisleAutoMoveManager::Register() {
  using C = AisleAutoMoveManager;
  engine::Registry::Class<C, engine::Component>("AisleAutoMoveManager")
      .Operations<&C::SetAutoMove>();
}
