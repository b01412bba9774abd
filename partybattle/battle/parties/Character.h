#pragma once

#include <memory>
#include <string>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "engine/object/Ref.h"

class MonsterVorn;

namespace RogueLib {
class EnemyClass;
class PVPEnemyManager;
}  // namespace RogueLib

namespace RoguePVP {

class Characters;

// A vorn that takes part: its place in a party, and whom it fights. Its body is an enemy.
class Character final : public engine::Object {
 public:
  static constexpr int kNoRoute = 999;

  explicit Character(Characters& roster) : roster_(roster) {}

  bool outside = false;  // covers its party from off the field
  int partyNo = 0;
  int enemyNo = 0;  // 0 when no enemy could be made of it
  int searchTargetNo = 0;
  int searchRouteDistance = kNoRoute;  // 0: the target is within reach
  bool enchantOn = false;              // a soul of its has fired for the party
  std::shared_ptr<MonsterVorn> vorn;

  RogueLib::EnemyClass& enemyClass() const;
  bool IsAlive() const;
  int cost() const;
  void Initialize();
  void ResetSearchTarget();

  // Chooses a target, unless it is fleeing from one: whom it can strike, else whom its skill
  // reaches, else the nearest by route, else anybody.
  void Update();
  void UpdateTarget();
  void UpdateNearTargetForNotParty();  // the stage's monsters too
  void UpdateNearTargetForAnotherParty();
  void UpdateRandomTargetForAnotherParty();
  void SetRoute(const std::vector<RogueLib::POINT>& route);  // if it is the shortest so far

  std::string ToString() const;

  static void Register();

 private:
  std::vector<int> Visible(std::vector<int> enemyNos) const;
  bool ReachesWithSkill(const RogueLib::EnemyClass& target) const;
  void TargetNearest(const std::vector<int>& candidates);
  bool TargetOneOf(const std::vector<int>& candidates);

  Characters& roster_;
};

}  // namespace RoguePVP
