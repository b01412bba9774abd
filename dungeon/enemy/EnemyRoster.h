#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "dungeon/core/run/CONST.h"
#include "dungeon/enemy/EnemyClass.h"

namespace RogueLib {

namespace Algorithm::AStar {
struct GridData;
}
namespace MAP::ROOM {
struct DATA;
}

// What the rosters of the dungeon (EnemyManager) and of a party battle (PVPEnemyManager) have in
// common: the slots, and the means by which their enemies find their way.
class EnemyRoster : public engine::Object {
 public:
  static EnemyRoster& Current();  // of the battle that is being fought

  ~EnemyRoster() override;

  // By enemy number. Slot 0 stands for "nobody" and the last one is never handed out.
  std::array<EnemyClass, CONST::MAX_ENEMY_FLOOR + 1> enemyClasses;
  std::vector<int> actionList;
  int nextUnusedEnemyNo = 1;

  EnemyClass* Find(int enemyNo);  // none for 0 and for numbers that are no slot
  EnemyClass* FindAlive(int enemyNo);
  int UnusedEnemyNo(int exclusionEnemyNo);  // 0 when all are taken

  virtual void Dead(int enemyNo) = 0;

  // Steps from the player's cell, from 1 on that cell itself; 0 where it is too far.
  int PlayerDistance(WALKFLY walkflyType, const POINT& cell);
  void InvalidateDistances() { distanceOrigin_.Clear(); }  // the floor has changed

  // Routes hold start and goal; an empty one means that none was found. Those "for feel" go around
  // the player where they can.
  virtual std::vector<POINT> GeneratePath(WALKFLY walkflyType, const POINT& start,
                                          const POINT& goal, bool goalObjectFlag) = 0;
  virtual std::vector<POINT> GeneratePathForFeel(WALKFLY walkflyType, const POINT& start,
                                                 const POINT& goal) = 0;
  int SearchCount() const { return searchCount_; }
  virtual bool AreRoutesStale() const = 0;  // an angry enemy searches anew

  static void Register();

 protected:
  // What a cell costs a route, and how it may be left. Asked only of the cells that a search meets.
  using GridData = Algorithm::AStar::GridData;
  using GridRule = std::function<GridData(POINT)>;
  static constexpr int kOccupiedCost = 40;  // of waiting for an enemy to make way

  explicit EnemyRoster(int distanceRange);

  void ResetSlots();
  void EmptySlot(EnemyClass& dead);

  std::vector<POINT> Search(const POINT& start, const POINT& goal, const GridRule& rule);
  static GridData Opened(WALKFLY walkflyType, const POINT& cell, int cost);
  // By its ground alone; with a room, only the cells of that one.
  static bool IsOpenTo(WALKFLY walkflyType, const POINT& cell, const MAP::ROOM::DATA* room);
  bool MayMakeWay(int enemyNo);

 private:
  struct Ways;

  // Copies, for scripts.
  std::vector<engine::Ref<EnemyClass>> Slots();
  std::vector<int> ActionOrder() const { return actionList; }

  const std::unique_ptr<Ways> ways_;
  const int distanceRange_;
  POINT distanceOrigin_;  // (0, 0) while the distances are not known
  int searchCount_ = 0;
};

}  // namespace RogueLib
