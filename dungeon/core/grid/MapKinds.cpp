/*
 * Turns the words of content into the enum numbers for ground, traps, events and scopes, and a
 * kind of ground back into a character for a map. Each lookup by name hands its own constant table
 * to one shared search, so an unknown word ends as NONE and not as an error. Nothing is kept
 * between calls, so they need no order.
 */
#include "dungeon/core/grid/MapKinds.h"

#include <utility>

namespace RogueLib {
namespace {

template <class Type>
using Word = std::pair<std::string_view, Type>;

// The kind of a word that is written exactly so; NONE for any other.
template <class Type, size_t kCount>
Type Find(const Word<Type> (&words)[kCount], std::string_view name) {
  // The comparison minds case: "landMine" finds its trap, "landmine" falls through to NONE, and so
  // does an empty name.
  for (const auto& [word, type] : words) {
    if (word == name) return type;
  }
  return Type::NONE;
}

// Long and short words share a kind. "w" is water, so a wall is "k".
constexpr Word<FLOOR::TYPE> kFloors[] = {
    {"floor", FLOOR::TYPE::FLOOR},   {"f", FLOOR::TYPE::FLOOR},    {"water", FLOOR::TYPE::WATER},
    {"w", FLOOR::TYPE::WATER},       {"wall", FLOOR::TYPE::WALL},  {"k", FLOOR::TYPE::WALL},
    {"rock", FLOOR::TYPE::ROCKWALL}, {"r", FLOOR::TYPE::ROCKWALL}, {"door", FLOOR::TYPE::DOOR},
    {"d", FLOOR::TYPE::DOOR},
};

constexpr Word<MAP::TRAP::TYPE> kTraps[] = {
    {"landMine", MAP::TRAP::TYPE::LANDMINE},
    {"rust", MAP::TRAP::TYPE::RUST},
    {"sleepingGas", MAP::TRAP::TYPE::SLEEPINGGAS},
    {"poison", MAP::TRAP::TYPE::POISON},
    {"teleportation", MAP::TRAP::TYPE::TELEPORTATION},
    {"pit", MAP::TRAP::TYPE::PIT},
    {"bearTrap", MAP::TRAP::TYPE::BEARTRAP},
    {"explosion", MAP::TRAP::TYPE::EXPLOSION},
    {"teleportation_ensure", MAP::TRAP::TYPE::TELEPORTATIONENSURE},
    {"special", MAP::TRAP::TYPE::SPECIAL},
    {"directTeleportation", MAP::TRAP::TYPE::DIRECTTELEPORTATION},
};

// NOTIFICATION and the two SYSTEM kinds have no word here, so their names come back as NONE.
constexpr Word<MAP::EVENT::TYPE> kEvents[] = {
    {"STAIRS", MAP::EVENT::TYPE::STAIRS},
    {"PITFALL", MAP::EVENT::TYPE::PITFALL},
    {"MESSAGE", MAP::EVENT::TYPE::MESSAGE},
    {"ACTION", MAP::EVENT::TYPE::ACTION},
};

constexpr Word<SCOPE::TYPE> kScopes[] = {
    {"FRONT", SCOPE::TYPE::FRONT},     {"FRONTSIDE", SCOPE::TYPE::FRONTSIDE},
    {"PLAYER8", SCOPE::TYPE::PLAYER8}, {"RANGE", SCOPE::TYPE::RANGE},
    {"ROOM", SCOPE::TYPE::ROOM},       {"STRAIGHT", SCOPE::TYPE::STRAIGHT},
    {"FLOOR", SCOPE::TYPE::FLOOR},     {"PIERCE", SCOPE::TYPE::PIERCE},
};

}  // namespace

FLOOR::TYPE FLOOR::Floor::GetType(std::string_view name) { return Find(kFloors, name); }

std::string_view FLOOR::Floor::GetChar(TYPE type) {
  switch (type) {
    case TYPE::FLOOR:
      return "・";
    case TYPE::WATER:
      return "〜";
    case TYPE::DOOR:
      return "○";
    case TYPE::WALL:
      return "■";
    case TYPE::ROCKWALL:
      return "□";
    // NONE and numbers outside the enum get a full-width blank, which still fills a cell's place
    // in a row. Like the others it takes several bytes in UTF-8, hence a view and not a char.
    default:
      return "　";
  }
}

MAP::TRAP::TYPE MAP::TRAP::Trap::getType(std::string_view name) { return Find(kTraps, name); }

MAP::EVENT::TYPE MAP::EVENT::Event::getType(std::string_view name) { return Find(kEvents, name); }

SCOPE::TYPE SCOPE::Scope::getType(std::string_view name) { return Find(kScopes, name); }

}  // namespace RogueLib
