#pragma once

// Whom specials act on. A party battle has no player: there every character is an enemy, and what
// is meant for the player alone does nothing.

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <string>

#include "dungeon/Run.h"
#include "dungeon/core/damage/Calculation.h"

namespace RogueLib::Specials {

// None in a party battle.
inline PlayerClass* DungeonPlayer() { return run::InDungeon() ? &run::Player() : nullptr; }
inline int BraveChain() { return run::InDungeon() ? run::Player().braveChainCount : 0; }

inline bool IsPlayer(const CharacterData* character) {
  return character && character->Type() == CharacterType::Player;
}
inline PlayerClass* AsPlayer(CharacterData* character) {
  return IsPlayer(character) ? static_cast<PlayerClass*>(character) : nullptr;
}
inline EnemyClass* AsEnemy(CharacterData* character) {
  return character && !IsPlayer(character) ? static_cast<EnemyClass*>(character) : nullptr;
}
inline const EnemyClass* AsEnemy(const CharacterData* character) {
  return character && !IsPlayer(character) ? static_cast<const EnemyClass*>(character) : nullptr;
}

// Nobody is put into a shut place: he might not get out.
inline bool IsFreeToLand(const POINT& cell) {
  return run::Map().FloorIsWalkableNow(cell) && run::Map().FloorIsTeleportable(cell);
}

// Steps between two cells, diagonal ones counting as one.
inline int Reach(const POINT& a, const POINT& b) {
  return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
}

// The id of the dungeon's area as skills write it; none outside any area.
std::optional<std::string> AreaKey();

}  // namespace RogueLib::Specials
