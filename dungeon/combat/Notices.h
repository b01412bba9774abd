#pragma once

// What several rules of the player's fights tell the scene.

#include <utility>

#include "dungeon/Run.h"
#include "dungeon/core/commands/CommandHelper.h"
#include "dungeon/core/run/RunPort.h"
#include "dungeon/player/PlayerManager.h"

namespace RogueLib {
inline namespace player_side {

// Calls `step(scene)` when the scene gets here in the queue. It must hold values only.
template <class Step>
void Show(Step step) {
  COMMAND::Helper::Do([step = std::move(step)] {
    step(run::Scene());
    return 0.0f;
  });
}

// The notice that a passive skill acts.
void AnnounceSoul(const PLAYER::VORN& slot);
void AnnounceSoul(const PlayerManager::SpecialVornPair& soul);

void AnnounceInvincible();
bool AnnounceDefeat();  // false when it has been announced before
void RefreshBraveGauge();

// Of an answer of VornProtectCheck. An armament has announced itself; a vorn has not.
inline bool IsByVorn(int protection) {
  return protection != 0 && protection != PlayerManager::kProtectedByArmament;
}

// Whether a vorn or an armament protects against this kind, which the player is told.
bool WardsOff(std::string_view kind, bool checkAllFlag);
bool WardsOff(std::string_view kind, bool checkAllFlag, COMMAND::DATA notice);

}  // namespace player_side
}  // namespace RogueLib
