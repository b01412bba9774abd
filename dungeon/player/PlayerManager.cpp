/*
 * Makes the most recently constructed PlayerManager reachable through static calls, each new one
 * replacing the last, and counts the vorn slots in use.
 */
#include "dungeon/player/PlayerManager.h"

#include <algorithm>

#include "dungeon/player/turn/RoutePlanner.h"

namespace RogueLib {
namespace {

engine::Ref<PlayerManager> newestManager;

}  // namespace

PlayerManager::PlayerManager() : routes_(std::make_unique<RoutePlanner>()) { newestManager = this; }

// Defined here because the header only declares RoutePlanner, and unique_ptr needs the complete
// type to delete it.
PlayerManager::~PlayerManager() = default;

PlayerManager& PlayerManager::Instance() { return *newestManager; }

bool PlayerManager::HasInstance() { return static_cast<bool>(newestManager); }

int PlayerManager::equipVornCount() const {
  return static_cast<int>(std::ranges::count_if(
      playerClass.equippedVorns, [](const PLAYER::VORN& slot) { return slot.vorn != nullptr; }));
}

}  // namespace RogueLib
