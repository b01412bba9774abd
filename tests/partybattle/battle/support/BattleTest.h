#pragma once

#include <gmock/gmock.h>

#include "tests/partybattle/battle/support/TestBattle.h"
#include "tests/support/LogLines.h"

namespace RogueLib {

using testing::ElementsAre;
using testing::IsEmpty;

class BattleTest : public testing::Test {
 protected:
  // The numbers at which the commands with this message are aimed.
  static std::vector<int> TargetsOf(const std::vector<COMMAND::DATA>& commands, Message message) {
    std::vector<int> numbers;
    for (const COMMAND::DATA& command : commands) {
      if (command.message() == message) numbers.push_back(command.targetNo);
    }
    return numbers;
  }

  TestBattle::Vorn Idler(int cost = 1) { return battle.NewVorn("NotMOVE,NotATTACK", cost); }

  // Next to each other in a row, eastward from where the first one stands.
  void LineUp(std::initializer_list<int> enemyNos) {
    POINT cell = battle.Member(*enemyNos.begin()).position;
    for (const int enemyNo : enemyNos) battle.Member(enemyNo).LeaveCell();
    for (const int enemyNo : enemyNos) {
      battle.Member(enemyNo).StandOn(std::exchange(cell, cell + DIRECTION::EAST));
    }
  }

  TestBattle battle;
  PVPEngine& pvp = battle.engine;
  RoguePVP::Match& match = battle.match;
};

}  // namespace RogueLib
