#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace RogueLib {
class PVPEngine;
}

// How a battle stands. Taken at the end of a pass, it is what the server is told, what the result
// shows, and what another pass of the same battle must come to.
struct BattleOutcome {
  int p1hp = 0;  // the parties' totals
  int p2hp = 0;
  int turn = 0;           // from 0
  int64_t mvpVornId = 0;  // of the winning side
  std::vector<int64_t> soulInvokedVornIds;
  std::vector<std::pair<std::string, int>> stats;  // party 1's, for the missions

  static BattleOutcome Of(RogueLib::PVPEngine& engine);
  // The same at the end of the pass that counts: a win is booked on party 1 first.
  static BattleOutcome Book(RogueLib::PVPEngine& engine);

  bool IsWon() const { return p1hp >= p2hp; }  // a tie goes to party 1
};
