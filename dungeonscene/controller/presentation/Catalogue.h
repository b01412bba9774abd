#pragma once

// What the dungeon shows for each command of the engine. The kind of a command chooses one of four
// tables, each in a file of its own; a row there has a message, what is shown for it, how long the
// engine then waits, and whether the next command follows in the same frame:
//
//   {Message::PotionDrunk, Drink, 0.6f}          shows, waits 0.6 s; the next command comes later
//   {Message::StrengthFell, Groan, {}, kGoOn}    shows, and goes on at once
//
// A message without a row is left to Command.h, and else only says its text.

#include <optional>
#include <span>
#include <string>

#include "dungeon/core/commands/CommandData.h"

class EnemyManager;
class GameManager;
class PlayerDispManager;

namespace Catalogue {

using RogueLib::Message;

// Values of GameManager::reserveEffect: what follows when the player's figure has ended its motion.
enum DeferredEffect { kNothing = 0, kPause = 2, kWarpArrival = 4, kLongPause = 6, kRedrawMap = 8 };

enum Walk { kEnd, kGoOn };
inline constexpr bool kRefreshesFloor = true;

// One command while it is being shown. The last three begin as its row has them.
struct Showing {
  GameManager& gm;
  const RogueLib::COMMAND::DATA& command;
  std::optional<float> wait = {};
  Walk walk = kGoOn;
  bool refreshesFloor = false;  // items and traps are drawn anew after the walk

  PlayerDispManager& Hero() const;
  void MoveHero(void (PlayerDispManager::*motion)(int)) const;  // none in a party battle
  EnemyManager* Target() const;  // the figure of targetNo, if there is one
  std::string Text() const;
  void ShowAlone() const;     // that text, in place of the last lines
  void RedrawStatus() const;  // the player's, with the hit points of the command's moment
};

struct Row {
  Message message;
  void (*show)(Showing&) = nullptr;
  std::optional<float> wait = {};
  Walk walk = kEnd;
  bool refreshesFloor = false;
};

std::span<const Row> Steps();     // SYSTEM
std::span<const Row> Notices();   // NOTIFICATION
std::span<const Row> Attacks();   // ATTACK
std::span<const Row> Messages();  // MESSAGE, IDLE, EVENT, KNOCKOUT and NONE

bool ShowRow(std::span<const Row> table, Showing& s);  // false when it has none for the command

// What goes wrong in showing is logged; the wait and the walk of the row still hold.
void Present(Showing& showing);

std::string TextToSay(const Showing& s);  // of the kinds that have Messages; empty for some
void PlayDeferredEffect(GameManager& gm);
void ShowTrap(Showing& s);
void WarpOut(Showing& s);  // a notice as well as a message

}  // namespace Catalogue
