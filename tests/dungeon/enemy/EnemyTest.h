/*
 * Shared fixture for the enemy tests: it owns one TestRun and builds scenes with a single enemy in
 * a fresh 15 by 15 room. The text form of Alone makes a row and hands it to the row form, which
 * does the work.
 */
#pragma once

#include <gmock/gmock.h>

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "tests/dungeon/support/TestRun.h"
#include "tests/support/LogLines.h"

namespace RogueLib {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

class EnemyTest : public testing::Test {
 protected:
  using Mode = ENEMY::ACTION_MODE;
  using Kind = ELEMENT::TYPE;

  // A new open room with one enemy, so far from the player.
  EnemyClass& Alone(std::string driverParam, POINT offset = {1, 0}, int seed = 1) {
    return Alone(run.content->NewEnemy(std::move(driverParam)), offset, seed);
  }
  EnemyClass& Alone(const std::shared_ptr<Master::Enemy>& row, POINT offset = {1, 0},
                    int seed = 1) {
    // Opens the new room first, so enemies of an earlier call are not to be used afterwards. The
    // 5000 hit points let the player outlast long fights.
    run.OpenRoom(15, 15, seed);
    run.player.hitPoint = run.player.maxHitPoint = 5000;
    return run.PutEnemy(run.Near(offset.x, offset.y), row);
  }

  std::shared_ptr<Master::Enemy> WithSkill(std::string driverParam, std::string skill,
                                           int rate = 100) {
    auto row = run.content->NewEnemy(std::move(driverParam));
    // Both the skill and the enchant attack get the same command and rate, whichever of them the
    // enemy picks.
    row->SkillAttackCommand = row->EnchantAttackCommand = std::move(skill);
    row->SkillAttackRate = row->EnchantAttackStatusRate = rate;
    return row;
  }

  int Count(Message message) {
    return static_cast<int>(std::ranges::count(run.TakeMessages(), message));
  }
  int Range(const EnemyClass& enemy) const { return enemy.CalcRangeTarget(run.player, false); }

  TestRun run;
};

}  // namespace RogueLib
