#pragma once

#include <string>
#include <string_view>

namespace RogueLib::MAP::Spawn {

// Decides where a new floor can be left, and where that leads. The stage's goal set has a text for
// each type of goal point:
//
//   stairs:1  STAIRS:1  magicgate:1   to the first of the next stages; with 0 to one by lot, with
//                                     -1 closed. Stairs in capitals are the great ones
//   item:K01,3,K02,1                  a treasure by lot, which ends the dungeon
//   goal                              the end of the dungeon
class Goals {
 public:
  static constexpr int GOAL_TYPE_A = 1;  // every point of this type gets its goal

  static void generate();

  // The JSON for a cell; empty when the set has no such text. May draw.
  static std::string CreateGoalCommand(std::string_view nextStageParam, int setId, int lotsType);

  static int NextStage(int paramIndex);  // counted from 1; 0 when the stage lists no such one

  static bool IsGoal(std::string_view goalText);  // any other text makes no way out
  // Whether that text makes stairs or a gate to a next stage that the list does not have.
  static bool LeadsNowhere(std::string_view goalText, std::string_view nextStageParam);
};

}  // namespace RogueLib::MAP::Spawn
