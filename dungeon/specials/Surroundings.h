#pragma once

// Short names for what specials act on. A party battle has no player: there every character is an
// enemy, and what is meant for the player alone does nothing.

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <limits>
#include <optional>
#include <string>

#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/run/Battle.h"
#include "dungeon/core/run/RogueDataManager.h"
#include "dungeon/core/run/RunPort.h"
#include "dungeon/enemy/EnemyRoster.h"
#include "dungeon/map/MapManager.h"
#include "dungeon/player/PlayerManager.h"

namespace RogueLib::Specials {

inline bool InDungeon() { return Battle::Current().IsDungeon(); }
inline MapManager& Floor() { return MapManager::Instance(); }
inline RunPort& Scene() { return Port<RunPort>::Get(); }
inline Random::RandomXS& Dice() { return RogueDataManager::Random(); }

// None in a party battle.
inline PlayerClass* DungeonPlayer() {
  return InDungeon() ? &PlayerManager::Instance().playerClass : nullptr;
}
inline int BraveChain() { return InDungeon() ? DungeonPlayer()->braveChainCount : 0; }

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

// None for a cell without one, and for a number whose slot is empty.
inline EnemyClass* EnemyAt(const POINT& cell) {
  EnemyClass* enemy = EnemyRoster::Current().Find(Floor().mapArray[cell].enemyNo);
  return enemy && enemy->excelId != 0 ? enemy : nullptr;
}

// Steps between two cells, diagonal ones counting as one.
inline int Reach(const POINT& a, const POINT& b) {
  return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
}

// The id of the dungeon's area as skills write it; none outside any area.
std::optional<std::string> AreaKey();

// Sums and products of hit points are taken in 64 bits, and stop at the limits of 32.
constexpr int Narrowed(int64_t value) {
  using Limits = std::numeric_limits<int>;
  return static_cast<int>(std::clamp<int64_t>(value, Limits::min(), Limits::max()));
}
constexpr int64_t PercentOf(int whole, int percent) { return int64_t{whole} * percent / 100; }

}  // namespace RogueLib::Specials
