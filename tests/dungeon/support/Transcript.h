#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/run/RunPort.h"
#include "tests/dungeon/support/Order.h"

namespace RogueLib {

// A run as a person can read it: each order with the turn, the player's cell and hit points and
// the generator's counter after it, and below it what the message window said.
//
//   > attack E                 turn 12  (9, 20)  HP 112  draws 431
//       You dealt 9 damage to Goblin.
class Transcript : RunPort {
 public:
  explicit Transcript(TestRun& run) : run_(run) {}

  void Record(const Order& order);  // carries it out
  void Add(const std::string& line) { text_ += line + "\n"; }
  void AddFloor();  // its picture, and who the letters are
  const std::string& Text() const { return text_; }

  static std::vector<Order> OrdersIn(std::string_view transcript);

 private:
  void AddMessage(const std::string& text) override;

  TestRun& run_;
  std::string text_;
  Port<RunPort> port_{*this};
};

}  // namespace RogueLib
