#pragma once

// Builds specials from skill JSON, and shows them. Scripts use all of it, too.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/specials/Special.h"

namespace RogueLib {

enum class Message : uint64_t;
namespace Specials {
class Ailment;
}

class SpecialUtil {
 public:
  // --- building ---

  // The special of a skill with its scope and its chain; `targetType` holds unless the skill has a
  // "target". None, and a line in the log, for a skill that cannot be built; none for none.
  static std::shared_ptr<Special> CreateSpecialFromSkillJson(
      const SharedJson& param, IScopePathFinder& map, SpecialScope::TargetType targetType,
      std::shared_ptr<MonsterVorn> targetVorn = nullptr);

  // The same, but it throws.
  static std::shared_ptr<Special> BuildSpecial(const SharedJson& param, IScopePathFinder& map,
                                               SpecialScope::TargetType targetType);

  // One special for a special object, or for each in an array, without a scope. Their types count
  // as written. An entry from which none can be built is logged and left out.
  static std::vector<std::shared_ptr<Special>> CreatePassiveSpecial(const SharedJson& param,
                                                                    CharacterData* fromCharacter);

  static Special& copyFieldsToInheritedClass(const Special& source, Special& target);

  // --- rules that several kinds share ---

  static bool CheckNeedBrave(int needBrave);  // the player's brave chain is at least this long

  // A damage floor that brings an ailment: its damage if it has an "amount", then the ailment.
  static void ExecuteFloorDamageAndStatus(const Special& fromSpecial,
                                          Specials::Ailment& changeStatus, CharacterData& target);

  // --- queued for the scene. An empty name or text stands for none ---

  static void ShowMessage(Message message, const std::vector<std::string>& texts = {});
  static void ShowMessage(std::string_view code, const std::vector<std::string>& texts = {});
  static void ShowEffect(const POINT& cell, std::string_view effectName, std::string_view soundName,
                         float delay, std::string_view message = {});
  static void ShowFlashScreen(std::string_view rgba, int frame, std::string_view effectName,
                              std::string_view soundName, float delay);

  // --- shown at once, for a scope that has found its targets ---
  // Each answers the seconds that the scene is to wait, `delay` included. An empty effect name
  // stands for the usual one, a delay of -1 for 0, a speed of -1 for 1.

  // Cell by cell along the path: `panel` on the floor, then `effect`. `step` is the time from cell
  // to cell; below 0 it follows from the length of the path. In a party battle only the ways to the
  // targets are shown, all at the same time.
  static float TestEffect(const SpecialScope& scope, std::string_view effect, float step,
                          std::string_view panel);

  // The "effect" of a skill: one entry or several at once, each of a "type" below or of a script's.
  static float ShowJsonEffect(const std::shared_ptr<SpecialScope>& scope, const Json& effect);

  static float ShowSelfEffect(const SpecialScope& scope, std::string_view effect,
                              std::string_view sound, float delay);
  static float ShowRotateEffect(const SpecialScope& scope, std::string_view effect, int rotate,
                                int num, float speed, std::string_view sound, float delay);
  static float ShowWaveEffect(const SpecialScope& scope, std::string_view effect, float speed,
                              std::string_view sound, float delay);
  static float ShowThrowEffect(const SpecialScope& scope, std::string_view effect,
                               std::string_view hitEffect, bool rotate, float speed,
                               std::string_view sound, float delay);
  static float ShowRoomEffect(const SpecialScope& scope, std::string_view effect, float speed,
                              std::string_view sound, float delay);
  static float ShowAroundEffect(const SpecialScope& scope, std::string_view effect, float speed,
                                std::string_view sound, float delay);
  static float ShowTeamWaveEffect(const SpecialScope& scope, std::string_view effect, float speed,
                                  int num, std::string_view sound, float delay);
  static float ShowTeamRotateEffect(const SpecialScope& scope, std::string_view effect,
                                    std::string_view sound, float delay);

  static void Register();
};

}  // namespace RogueLib
