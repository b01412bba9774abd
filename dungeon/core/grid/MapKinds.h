#pragma once

// The closed vocabularies of the floor: kinds of ground, traps, events and scopes, with the words
// that content uses for them. Floors and saves store the numbers.

#include <cstdint>
#include <string_view>

namespace RogueLib {

namespace FLOOR {

// Bit 0 is ground to stand on, bit 4 a wall.
enum class TYPE : uint8_t { NONE = 0, FLOOR = 1, WATER = 2, DOOR = 5, WALL = 16, ROCKWALL = 48 };

class Floor {
 public:
  static TYPE GetType(std::string_view name);  // lower case only
  static std::string_view GetChar(TYPE type);  // one character that pictures the kind
};

}  // namespace FLOOR

namespace MAP {

// The layers of chips that picture a cell, from the ground up.
enum class ChipLayer { Base, Back, BackFront, Front };

}  // namespace MAP

namespace MAP::TRAP {

enum class TYPE : uint8_t {
  NONE = 0,
  LANDMINE = 1,
  RUST = 2,
  SLEEPINGGAS = 3,
  POISON = 4,
  TELEPORTATION = 5,
  PIT = 6,
  BEARTRAP = 7,
  EXPLOSION = 8,
  TELEPORTATIONENSURE = 9,
  SPECIAL = 10,
  DIRECTTELEPORTATION = 11,
};

class Trap {
 public:
  static TYPE getType(std::string_view name);  // the driver name of a trap's row
};

}  // namespace MAP::TRAP

namespace MAP::EVENT {

enum class TYPE : uint8_t {
  NONE = 0,
  STAIRS = 1,
  PITFALL = 3,
  ACTION = 16,
  MESSAGE = 32,
  NOTIFICATION = 64,
  SYSTEM_DOOR = 160,
  SYSTEM_MONSTERHOUSE = 192,
};

class Event {
 public:
  static TYPE getType(std::string_view name);
};

}  // namespace MAP::EVENT

namespace SCOPE {

enum class TYPE : int {
  NONE = 0,
  FRONT = 1,
  FRONTSIDE = 2,
  PLAYER8 = 3,
  RANGE = 4,
  ROOM = 5,
  STRAIGHT = 6,
  FLOOR = 7,
  PIERCE = 8,
};

class Scope {
 public:
  static TYPE getType(std::string_view name);
};

}  // namespace SCOPE

}  // namespace RogueLib
