#pragma once

// The record of a small run, put together byte by byte as each version has it, without anything of
// dungeon/save. Records like these lie on players' devices: never change what it makes for a
// version that exists.
//
// The player stands in a corridor at (5, 8) of stage 101; east of it is a room of two cells, with a
// goblin on the first and gold on the second. Where they are free to, neighbouring values differ.

#include <cstdint>
#include <string>
#include <vector>

struct HandMadeRecord {
  int version = 24;
  int stageId = 101;
  int nextStageId = 103;
  int draws = 40;
  int cellEnemyNo = 7;
  std::string handler = "EventCommandSound";
  int delayX = 5;
  std::string targetId = "101,0";
  int playerX = 5;
  std::string getVorns = R"([{"EnemyId":12,"Level":3,"PlusHp":1,"PlusAttack":0,"PlusDefense":2}])";
  std::string lentVorn;
  int usedVornCount = 2;
  int bagSlots = 64;
  struct Enemy {
    int enemyNo = 7;
    int excelId = 101;
  };
  std::vector<Enemy> enemies = {{}};
  std::vector<int> itemNos = {192};
  int itemId = 1;
  int roomX = 6;
  std::vector<int> roomsWithEnemyPoints = {1};
  std::vector<std::string> itemNames = {"I01"};

  std::string Bytes() const;
};
