#pragma once

#include <array>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "dungeon/core/run/CONST.h"
#include "dungeon/enemy/EnemyClass.h"

namespace RogueLib {

class MapDistanceDistribution;

// What the rosters of the dungeon (EnemyManager) and of a party battle (PVPEnemyManager) have in
// common: the slots, and the means by which their enemies find their way.
class EnemyRoster {
 public:
  static EnemyRoster& Current();  // of the battle that is being fought

  virtual ~EnemyRoster();

  // By enemy number. Slot 0 stands for "nobody" and the last one is never handed out.
  std::array<EnemyClass, CONST::MAX_ENEMY_FLOOR + 1> enemyClasses;
  std::vector<int> actionList;
  int nextUnusedEnemyNo = 1;

  EnemyClass* Find(int enemyNo);  // none for 0 and for numbers that are no slot
  EnemyClass* FindAlive(int enemyNo);
  int UnusedEnemyNo(int exclusionEnemyNo);  // 0 when all are taken

  virtual void Dead(int enemyNo) = 0;

  // Steps from the player's cell, as of the last CreateTempObjectMapping; 0 where it is too far.
  void CreateTempObjectMapping();
  int PlayerDistance(WALKFLY walkflyType, const POINT& cell) const;
  void InvalidateDistances();  // the floor has changed

  // Routes hold start and goal; an empty one means that none was found. Those "for feel" go around
  // the player where they can.
  virtual std::vector<POINT> GeneratePath(WALKFLY walkflyType, const POINT& start,
                                          const POINT& goal, bool goalObjectFlag) = 0;
  virtual std::vector<POINT> GeneratePathForFeel(WALKFLY walkflyType, const POINT& start,
                                                 const POINT& goal) = 0;
  int SearchCount() const { return searchCount_; }
  virtual bool AreRoutesStale() const = 0;  // an angry enemy searches anew

  // The words after "PROTECT_" that guard against this kind, in the order in which they are tried.
  static std::span<const std::string_view> ProtectWords(ELEMENT::TYPE kind);

 protected:
  struct Ways;  // grid, path finder and distance fields

  explicit EnemyRoster(int distanceRange);

  void ResetSlots();
  void ClearDeadFromFloor();
  std::vector<POINT> Search(const POINT& start, const POINT& goal);

  const std::unique_ptr<Ways> ways_;

 private:
  int searchCount_ = 0;
};

}  // namespace RogueLib
