/*
 * Decides whom a member of a party fights and keeps the answer as a number and a length of route.
 * Update forgets the old target, and UpdateTarget then tries its rules in turn, each only if those
 * before it found nobody. Routes compete through searchRouteDistance, which SetRoute only ever
 * lowers, so a new search has to start from ResetSearchTarget. Positions and life are read from
 * the body in the enemy manager each time. Ties within reach are settled by the run's dice.
 */
#include "partybattle/battle/parties/Character.h"

#include "account/MonsterVorn.h"
#include "dungeon/Run.h"
#include "dungeon/enemy/turn/SkillReach.h"
#include "engine/object/Registry.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "partybattle/battle/members/PVPEnemyManager.h"
#include "partybattle/battle/parties/Characters.h"

namespace RoguePVP {

using RogueLib::EnemyClass;
using RogueLib::RogueDataManager;

EnemyClass& Character::enemyClass() const { return roster_.members.FindEnemy(enemyNo); }

// A vorn without a body has the number 0 and so looks at the empty slot, which counts as dead.
bool Character::IsAlive() const { return !enemyClass().IsDead(); }

int Character::cost() const { return vorn ? vorn->Cost() : 0; }

void Character::Initialize() {
  outside = enchantOn = false;
  partyNo = enemyNo = 0;
  ResetSearchTarget();
}

void Character::ResetSearchTarget() {
  searchTargetNo = 0;
  searchRouteDistance = kNoRoute;
}

void Character::Update() {
  // One that flees keeps its target for as long as that lives, since it must know whom to flee
  // from. Once the target is dead it chooses like the others.
  if (enemyClass().IsDangerEscape && roster_.members.FindAlive(searchTargetNo)) return;
  ResetSearchTarget();
  UpdateTarget();
}

void Character::UpdateTarget() {
  const EnemyClass& self = enemyClass();
  // Without the parameter the chance is 0. When the draw succeeds, the stage's monsters, which
  // belong to no party, become candidates too.
  const int chance = self.driverParams.Number("Obje_Attacker", "Obje_Attacker").value_or(0);
  const bool takesAnything = run::Dice().Probability(chance);
  const std::vector<int> candidates =
      Visible(takesAnything ? roster_.FindNotMyPartyAliveCharacter(partyNo)
                            : roster_.FindNotMyPartyAliveEnemy(partyNo));
  // Narrows the candidates by a test but keeps all that pass, so that the dice can choose among
  // them.
  const auto those = [&](auto isInReach) {
    std::vector<int> found;
    for (const int candidate : candidates) {
      if (isInReach(roster_.members.FindEnemy(candidate))) found.push_back(candidate);
    }
    return found;
  };

  const auto canStrike = [&](const EnemyClass& target) {
    return self.IsAttackTargetDirection(target) != RogueLib::DIRECTION::NONE;
  };
  if (TargetOneOf(those(canStrike))) return;
  if (TargetOneOf(those([this](const EnemyClass& target) { return ReachesWithSkill(target); }))) {
    return;
  }
  TargetNearest(candidates);
  // Comes to this when no route leads to a candidate, or when all of them are invisible.
  if (searchTargetNo == 0) UpdateRandomTargetForAnotherParty();
}

std::vector<int> Character::Visible(std::vector<int> enemyNos) const {
  std::erase_if(enemyNos, [this](int no) { return roster_.members.FindEnemy(no).IsInvisible(); });
  return enemyNos;
}

bool Character::ReachesWithSkill(const EnemyClass& target) const {
  EnemyClass& self = enemyClass();
  const std::string_view skill = Trim(self.ExcelData().SkillAttackCommand);
  // A command that does not begin with a brace after trimming counts as no skill here, and a
  // silenced member cannot use one.
  if (!skill.starts_with('{') || self.IsSilenced()) return false;
  const RogueLib::SkillReach reach(self, skill, target.position, true);
  return reach.IsValid() && !reach.IsOnItself() && reach.TargetWord() != "ENEMY" &&
         reach.Finds(target.position);
}

bool Character::TargetOneOf(const std::vector<int>& candidates) {
  if (candidates.empty()) return false;
  searchTargetNo = run::Dice().Lots(candidates);
  // No route is shorter than 0, so SetRoute cannot replace this target until the search is reset.
  searchRouteDistance = 0;
  return true;
}

void Character::TargetNearest(const std::vector<int>& candidates) {
  const EnemyClass& self = enemyClass();
  for (const int candidate : candidates) {
    const RogueLib::POINT goal = roster_.members.FindEnemy(candidate).position;
    // The candidate's number is not passed on: SetRoute finds out from the last cell of the route
    // who stands there.
    SetRoute(roster_.members.GeneratePath(self.walkflyType, self.position, goal, true));
  }
}

// Does not reset the search, so a target found earlier stays unless a shorter route turns up. The
// same goes for UpdateNearTargetForAnotherParty.
void Character::UpdateNearTargetForNotParty() {
  TargetNearest(Visible(roster_.FindNotMyPartyAliveCharacter(partyNo)));
}

void Character::UpdateNearTargetForAnotherParty() {
  TargetNearest(Visible(roster_.FindNotMyPartyAliveEnemy(partyNo)));
}

void Character::UpdateRandomTargetForAnotherParty() {
  // Visible is not asked here, so an invisible member can be drawn. If nobody is left alive in the
  // other parties, the target stays 0.
  searchTargetNo = searchRouteDistance = 0;
  TargetOneOf(roster_.FindNotMyPartyAliveEnemy(partyNo));
}

void Character::SetRoute(const std::vector<RogueLib::POINT>& route) {
  // From 999 a route of 5 cells is taken, another of 5 is refused and one of 3 is taken, so among
  // equals the first wins. An empty route means that there is no way.
  if (route.empty() || std::ssize(route) >= searchRouteDistance) return;
  const int found = run::Cell(route.back()).enemyNo;
  if (found == 0) return;
  searchTargetNo = found;
  searchRouteDistance = static_cast<int>(route.size());
}

std::string Character::ToString() const {
  return "[enemyNo=" + std::to_string(enemyNo) +
         ", searchTargetNo=" + std::to_string(searchTargetNo) +
         ", enemyClass=" + enemyClass().StatusToString() +
         ", vorn=" + (vorn ? vorn->ToString() : "") + "]\n";
}

void Character::Register() {
  using C = Character;
  engine::Registry::Class<C>("RoguePVP.Character")
      .ForScripts()
      .Fields<&C::outside, &C::partyNo, &C::enemyNo, &C::searchTargetNo, &C::searchRouteDistance,
              &C::enchantOn, &C::vorn>()
      .Property<&C::enemyClass>("enemyClass")
      .Property<&C::cost>("cost")
      .Operations<&C::Initialize, &C::ResetSearchTarget, &C::Update, &C::UpdateTarget,
                  &C::UpdateNearTargetForNotParty, &C::UpdateNearTargetForAnotherParty,
                  &C::UpdateRandomTargetForAnotherParty, &C::SetRoute, &C::ToString>();
}

}  // namespace RoguePVP
