#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "dungeon/generation/spawn/LotsTable.h"
#include "dungeon/player/records/DropVorns.h"
#include "foundation/collections/OrderedMap.h"
#include "masterdata/tables/core/Row.h"

namespace Master {
class Enemy;
class StageSetList;
}  // namespace Master

namespace RogueLib {
class EnemyClass;
}

namespace RogueLib::MAP::Spawn {

// The row of an enemy set's entry, with the entry's rate. None unless its id has a row.
std::shared_ptr<Master::Enemy> RowOfEntry(std::string_view entry);

bool MayRespawn(const Master::Enemy& row);  // false for bosses, rocks and whoever poses or hides

// Puts enemies on the current floor, through the roster. Made for one call.
class Enemys {
 public:
  using DropVorns = Spawn::DropVorns;
  using DriverParams = OrderedMap<std::string, int>;

  // The value of an enemy point: one of the stage's ten sets, A to J, or 10 plus the id of a row.
  static constexpr int ENEMY_TYPE_A = 1;
  static constexpr int ENEMY_TYPE_G = 7;  // these points are always filled, and never again
  static constexpr int ENEMY_TYPE_J = 10;
  static constexpr int ENEMY_START = 11;

  // The weighted enemies of one set.
  struct EnemyLotsTable : LotsTable<std::shared_ptr<Master::Enemy>> {
    // Always ten. ignoreRespown leaves out who must not come again, withoutFly also who cannot fly.
    static std::vector<EnemyLotsTable> FromStageSetList(
        const Master::Rows<Master::StageSetList>& enemySet, bool ignoreRespown, bool withoutFly);

    // One draw, unless the table is empty. None: nobody comes.
    std::shared_ptr<Master::Enemy> Lots() const { return lotsMax == 0 ? nullptr : Draw(); }
  };

  // What the stage adds to the driver parameters of each set or party; [0] is common to all.
  std::array<DriverParams, ENEMY_TYPE_J + 1> margedPartyDriverParams;
  void CreateStageDriverParam();

  void Generate();               // the enemies of a new floor, and the vorns they carry
  static void CreatSpawnList();  // tells the roster which enemies this stage has
  void LotsAddVorn(const DropVorns& drop);
  void GeneratePVP();  // the monsters of a party battle that belong to no party

  // One more enemy: out of the player's sight, or next to a cell out of the set "A" to "J". They
  // return its number, or 0.
  int RespawnGenerate();
  int RespawnGenerate(POINT basePosition, std::string_view type);

 private:
  using Tables = std::vector<EnemyLotsTable>;

  void PlaceFixed(const std::vector<POINTINT>& points, const Tables& tables);
  void PlaceOnEachPoint(const std::vector<POINTINT>& points, const Tables& tables);
  void PlaceByLots(std::vector<POINTINT> points, int count, const Tables& tables);
  bool PlaceFromSet(const POINTINT& point, const Tables& tables);
  EnemyClass* Create(POINT cell, const std::shared_ptr<Master::Enemy>& row, int set);
  void HandOutVorns();

  OrderedMap<int, std::vector<int>> lotsVornList;  // by row: the enemies without a vorn
};

}  // namespace RogueLib::MAP::Spawn
