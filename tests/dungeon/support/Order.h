#pragma once

#include <string>
#include <string_view>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

class TestRun;

// One thing that the player asks for, as bots choose it and recordings keep it: "throw NW 3".
struct Order {
  enum class Kind {
    Wait,
    Walk,
    Attack,
    Shoot,
    Skill,  // `number` is the slot
    Use,    // from here on it is an item of the bag, and `other` a folder
    Swing,
    Throw,
    Drop,
    Swap,  // for the item underfoot
    Stow,
    StowUnderfoot,
    PickUp,
    Underfoot,
    UseUnderfoot,
    ThrowUnderfoot,
    Tap,  // the cell `number` to the east and `other` to the south
    Leave,
    Continue,
    // What only a tester can do: `number` is a row. Enemies and traps come next to the player.
    Give,
    Summon,
    SetTrap,
  };

  Kind kind = Kind::Wait;
  DIRECTION direction = DIRECTION::NONE;  // the player turns there first
  int number = 0;
  int other = 0;

  static Order Parse(std::string_view text);  // throws for what ToString cannot have written
  std::string ToString() const;

  // Gives it as the screen would, and plays until the player must decide again.
  void CarryOut(TestRun& run) const;
};

}  // namespace RogueLib
