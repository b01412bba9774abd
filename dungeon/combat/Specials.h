#pragma once

// How the player's side builds, runs and asks specials. One that fails is logged, and the turn goes
// on without it.

#include <memory>
#include <optional>
#include <string_view>

#include "dungeon/enemy/EnemyHandle.h"
#include "dungeon/specials/Special.h"

namespace RogueLib {
inline namespace player_side {

// A skill against enemies; none when it cannot be built.
std::shared_ptr<Special> BuildSkill(const SharedJson& skill,
                                    std::shared_ptr<MonsterVorn> owner = nullptr);

// Runs a skill that has been aimed from the player's cell, with the flash of its path if that is
// switched on.
void RunAimed(Special& special);

// On whoever is there, friend or foe. `flashSetting` switches the flash of its path on.
std::shared_ptr<Special> RunSkillAt(std::string_view skillJson, POINT cell,
                                    std::string_view flashSetting);

// The answer of a passive special to its event; none when it does not fire.
std::optional<float> AskNumber(Special& special);
std::optional<float> AskNumber(Special& special, const Json& arg);
bool AskTruth(Special& special, std::string_view about);

void FlashPath(Special& special, std::string_view setting = "FloorFlash.PlayerSkill");

// Rules that several of the player's steps share.
void BookIfDead(const EnemyHandle& enemy);
void CheckZoneSoulsOnce();           // in a turn
void FaceToward(const POINT& cell);  // unless it is his own
bool Survives();                     // gives a fallen player's vorns their chance to save him

}  // namespace player_side
}  // namespace RogueLib
