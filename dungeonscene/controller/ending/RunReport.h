#pragma once

// How a run ends for the game server: what is sent, and what becomes of the answer.

#include <functional>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "foundation/json/JsonFwd.h"

class GameManager;

class RunReport {
 public:
  static Json Loss(int dungeonId);     // the body of "game/retire"
  static Json Clear(GameManager& gm);  // of "game/result"; takes the draws for the scales

  // The indexes of those among a dungeon's missions that the run has achieved.
  static std::vector<int> AchievedMissions(const Json& missions);

  // Puts the answer to a clear into the account and ResultData. Throws, before anything has
  // changed, when it cannot be read.
  static void TakeResult(const Json& answer, int dungeonId, int itemGold);

  // Sends the call until there is an answer. After each refusal the player may give up.
  static engine::Routine Insist(std::string call, Json body,
                                std::function<void(const Json&)> onAnswer,
                                std::function<void()> onGivenUp);

  // An event for the statistics, with the area and the place of the dungeon in it.
  static void Track(const char* category, const char* name, int dungeonId, int value);
};
