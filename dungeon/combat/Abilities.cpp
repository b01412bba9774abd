// Abilities of armaments that act by chance.

#include "account/Armament.h"
#include "dungeon/player/Tools.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

using AbilityKind = Master::AbilityTemplate::Types::Special;

// Gathers copies, so the result doesn't depend on the equipment staying unchanged while skills
// run. An ability worn twice is listed twice and gets two rolls.
std::vector<Ability> EquippedAbilities(AbilityKind kind) {
  std::vector<Ability> found;
  for (const PLAYER::ARMAMENT& slot : run::Player().equippedArmament) {
    if (!slot.armament) continue;
    for (const Ability& ability : slot.armament->AbilitiesWithEmpty()) {
      if (!ability.IsEmpty() && ability.Special() == kind) found.push_back(ability);
    }
  }
  return found;
}

void LogAbility(const Ability& ability) {
  constexpr std::string_view kSetting = "Game.DebugLog.Equip";
  if (!Configure::GetBool(kSetting)) return;
  Configure::Log(kSetting, std::string(Master::WordOf(ability.Special())) +
                               ": name:" + ability.Name() + " prob:" + FloatText(ability.Num()));
}

void AnnounceAbility(Message message, const Ability& ability) {
  Say(message, ability.Name(), ability.Template()->LogTextId);
}

// Every ability found is logged before its roll, so the debug log also shows those that then fail.
void FireAbilities(AbilityKind kind) {
  for (const Ability& ability : EquippedAbilities(kind)) {
    LogAbility(ability);
    // The roll comes before the test for an empty skill, so an ability without one still takes a
    // draw. Swapping the two would shift the later rolls of the run.
    if (!run::Dice().Probability(ability.Num()) || ability.Json().empty()) continue;
    AnnounceAbility(Message::AbilityFired, ability);
    run::PlayerSide().UseSkill(ability.Json(), false, PlayerManager::kAllVorns);
  }
}

}  // namespace

void PlayerManager::BootAbilityOnAttack() { FireAbilities(AbilityKind::ON_ATTACK); }

void PlayerManager::BootAbilityOnKilledEnemy() { FireAbilities(AbilityKind::ON_KILLED); }

void PlayerManager::BootAbilityOnDamage() { FireAbilities(AbilityKind::ON_DAMAGE); }

// True means the named effect is warded off. The first success ends the search, and showInvoke
// silences only the message, not the protection.
bool PlayerManager::BootAbilityOnProtect(std::string_view name, bool showInvoke) {
  for (const Ability& ability : EquippedAbilities(AbilityKind::PROTECT)) {
    LogAbility(ability);
    // The name is compared first, so abilities against other effects take no draw.
    if (Master::WordOf(ability.Param()) != name || !run::Dice().Probability(ability.Num()))
      continue;
    if (showInvoke) AnnounceAbility(Message::AbilityProtected, ability);
    return true;
  }
  return false;
}

}  // namespace RogueLib
