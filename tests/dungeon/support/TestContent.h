#pragma once

// The sample content as the title screen leaves it: tables, English texts and scripts, and an
// account with a party. Tests may change any row, and add rows of their own, which stay as they are
// when the game is tuned. Needs nothing of the test framework, so benchmarks use it too.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Ref.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/Trap.h"

class MonsterVorn;
namespace engine {
class SceneObject;
}

class TestContent {
 public:
  TestContent();
  ~TestContent();

  // The one that lives, or else a new one. Whoever makes many runs keeps one: loading takes time.
  static std::shared_ptr<TestContent> Shared();

  static void RegisterOnce();  // all classes up to the dungeon's

  // "Dummy": 100 hit points, attack and defense 20, always hits, never critically, drops nothing.
  std::shared_ptr<Master::Enemy> NewEnemy(std::string driverParam = {});
  // Named as its code; can be picked up, put down and used.
  Master::Item& NewItem(const std::string& code, std::string fittingType = "potion",
                        const std::string& param = {});
  Master::Trap& NewTrap(std::string driverName, std::string driverParameter = {});  // never fails

  const std::vector<int>& EnemyIds();                // of the monsters and bosses of the content
  static Master::Item& Item(std::string_view code);  // throws without a row

  // The vorns that the next run takes along; at first three of PlainVorn.
  static void SetParty(std::vector<std::shared_ptr<MonsterVorn>> vorns);
  // 40 hit points, attack and defense 20, no element, no skill, and it never bursts.
  static std::shared_ptr<MonsterVorn> PlainVorn();
  static std::shared_ptr<MonsterVorn> Vorn(int cardId, int level);

  static void SetRandomParty(int seed, int level);  // any three cards of the content

  static void RunScript(std::string_view lua);  // throws when it fails

 private:
  engine::Ref<engine::SceneObject> managers_;
  std::vector<int> enemyIds_;
  int newRows_ = 0;
};
