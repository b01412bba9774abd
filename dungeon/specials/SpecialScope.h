#pragma once

// Where a skill reaches and whom it finds there. The order of the cells is part of the result: it
// decides who is hit first, and so which draw belongs to whom.

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "dungeon/specials/SkillJson.h"
#include "engine/object/Ref.h"

namespace RogueLib {

class EnemyClass;
class IScopePathFinder;
class MapManager;
class PartyBattle;
class Special;

class SpecialScope {
 public:
  enum class ScopeType : int {
    SELF = 0,
    PLAYER = 1,
    DIRECT_ATTACK = 2,
    STRAIGHT = 3,
    THREEWAY = 4,
    FIVEWAY = 5,
    EIGHTWAY = 6,
    AROUND = 7,
    ROOM = 8,
    FLOOR = 9,  // has no cells: FindTargets throws
    BEAM = 10,
    CROSS = 11,
  };

  enum class TargetType : int {
    PLAYER = 0,
    ENEMY = 1,
    BOTH = 2,
    FLOOR = 3,       // only with the scopes SELF and PLAYER
    PVP_ENEMY = 4,   // members of the other party
    PVP_PLAYER = 5,  // members of the actor's own
  };

  static constexpr uint8_t kAllDirections = 255;

  // The words of "scope" and "target", by number.
  static std::span<const std::string_view> ScopeNames();
  static std::span<const std::string_view> TargetNames();
  static bool NeedsRange(std::string_view scope);  // else it covers at most its own cell

  // `board` is the floor, or a preview board, which has paths but no targets and must outlive the
  // last FindTargets. Throws when "target" is no target type or "next" no skill.
  SpecialScope(IScopePathFinder& board, SharedJson skill, TargetType fallback);

  engine::Ref<MapManager> map;  // none on a preview board
  SharedJson param;             // the whole skill
  TargetType targetType;
  std::string ProtectType;  // who is protected against this is passed over
  std::optional<std::string> Order;
  int Limit = 1;
  std::shared_ptr<Special> Next;  // runs after the special, from the same cell
  int UsedEnemyNo = 0;

  // Casts no line in a direction that `mask` lacks. Draws only to cut the targets to "max_num".
  // Throws for a "scope" that is missing or has no cells.
  const std::vector<POINT>& FindTargets(POINT from, DIRECTION dir, uint8_t mask = kAllDirections);

  // What the last FindTargets found.
  ScopeType Scope = ScopeType::SELF;
  int Range = 0;
  DIRECTION Dir = DIRECTION::NONE;
  POINT From;
  int TeamDir = -1;  // 1 when a member of party 2 acts
  std::vector<POINT> Path;
  std::vector<POINT2> StraightPaths;
  std::vector<bool> IsHitStraightPathTargets;  // by line: a target lies on it
  std::vector<POINT> Targets;

  // Where its lanes begin, as steps from its own cell: three side by side for a beam, else one.
  std::vector<POINT> Lanes() const;

  static void Register();

 private:
  IScopePathFinder& Board() const;
  bool Flag(std::string_view key) const;
  void ActFromLeader();

  void BuildPath(uint8_t mask);
  std::vector<POINT> Line(const POINT& start, DIRECTION dir) const;
  void AddLine(const std::vector<POINT>& line);
  void CastLines(std::initializer_list<int> turns, uint8_t mask);
  void CastBeam();
  void CoverRoom();

  void SelectTargets();
  void SelectEnemies();
  void SelectMembers(PartyBattle& battle);
  bool PassesRockKeys(const EnemyClass& enemy) const;
  void FilterByAttributes();
  void SortByPriority();
  void SortByOrder();
  void CutToMaximum();
  void MarkLines();

  // For scripts, which may keep what they get while the next search changes it.
  Json ParamCopy() const;
  std::shared_ptr<Special> GetNext() const { return Next; }
  template <auto list>
  auto CopyOf() const {
    return this->*list;
  }
  std::vector<POINT> FindTargetsCopy(POINT from, DIRECTION dir, uint8_t mask) {
    return FindTargets(from, dir, mask);
  }

  IScopePathFinder* preview_ = nullptr;
  std::vector<size_t> lineEnds_;  // by line: where its cells end in Path
};

}  // namespace RogueLib
