/*
 * Carries out orders on a run and writes down the state after each, followed by the texts it
 * caused. The run's messages arrive through the port and are taken out again once the order is
 * done, so they stand below the order they belong to. The order lines can be read back into
 * orders.
 */
#include "tests/dungeon/support/Transcript.h"

#include "dungeon/core/run/RogueDataManager.h"
#include "foundation/text/Text.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {

void Transcript::Record(const Order& order) {
  constexpr size_t kOrderWidth = 24;
  run_.player.name = "You";  // tests load no translations of built-in texts
  order.CarryOut(run_);
  std::string line = "> " + order.ToString() + "  ";
  // Short orders are filled up to 24 characters: "> attack E  " has 12 and gets 12 more. A longer
  // one stays whole.
  line.resize(std::max(line.size(), kOrderWidth), ' ');
  Add(line + "turn " + std::to_string(run_.map.stageTurnCounter) + "  " +
      run_.player.position.ToString() + "  HP " + std::to_string(run_.player.hitPoint) +
      "  draws " + std::to_string(RogueDataManager::Random().Counter()));
  for (const std::string& text : run_.TakeTexts()) Add("    " + text);
}

void Transcript::AddFloor() {
  const std::string picture = run_.Picture();
  std::vector<std::string> lines;
  for (const std::string_view line : Split(picture, "\n")) {
    if (!line.empty()) lines.push_back("      " + std::string(line));
  }
  size_t at = 0;
  for (const int enemyNo : run_.enemies.actionList) {
    const EnemyClass& enemy = run_.enemies.enemyClasses[enemyNo];
    // Enemies beyond the picture's last line get lines of their own.
    if (at == lines.size()) lines.emplace_back("    ");
    lines[at++] += std::string("  ") + static_cast<char>('a' + (enemyNo - 1) % 26) + ": " +
                   enemy.TrueName() + ", HP " + std::to_string(enemy.hitPoint);
  }
  for (const std::string& line : lines) Add(line);
}

std::vector<Order> Transcript::OrdersIn(std::string_view transcript) {
  std::vector<Order> orders;
  for (const std::string_view line : Split(transcript, "\n")) {
    // In "> attack E  " the double space is at 10, so 8 characters are taken from 2 on.
    if (line.starts_with("> ")) orders.push_back(Order::Parse(line.substr(2, line.find("  ") - 2)));
  }
  return orders;
}

void Transcript::AddMessage(const std::string& text) { run_.AddLine(text); }

}  // namespace RogueLib
