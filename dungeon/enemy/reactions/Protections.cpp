// What an enemy resists.

#include "dungeon/enemy/World.h"
#include "engine/object/Convert.h"
#include "foundation/Configure.h"

namespace RogueLib {
namespace {

using Kind = ELEMENT::TYPE;

// Beside its own name, the words after "PROTECT_" that guard against a kind, in the order in which
// they are rolled. A kind without a row is resisted only where a skill names it.
struct Protection {
  // DEEPSLEEP shows how a row works: its own name is tried first, then SLEEP, STATUS and ALL,
  // until one of them guards.
  Kind kind;
  // Places left unfilled are empty views. Resists passes over them, or it would ask about a bare
  // "PROTECT_".
  std::array<std::string_view, 3> wider;
};

// A row with no wider words still matters: EXPLOSION or FIRE can be resisted under its own name,
// but "PROTECT_ALL" does not cover it.
constexpr Protection kProtections[] = {
    {Kind::SLEEP, {"STATUS", "ALL"}},
    {Kind::DEEPSLEEP, {"SLEEP", "STATUS", "ALL"}},
    {Kind::BIND, {"STATUS", "ALL"}},
    {Kind::STUN, {"ALL"}},
    {Kind::POISON, {"STATUS", "ALL"}},
    {Kind::PARALYSIS, {"ALL"}},
    {Kind::BLIND, {"STATUS", "ALL"}},
    {Kind::HALLUCINATORY, {"STATUS", "ALL"}},
    {Kind::CONFUSE, {"STATUS", "ALL"}},
    {Kind::PETRIFICATION, {"ALL"}},
    {Kind::WEAKENDED, {"ACID", "STATUS", "ALL"}},
    {Kind::ACID, {"WEAKENDED", "STATUS", "ALL"}},
    {Kind::BERSERK, {"ALL"}},
    {Kind::PROTECT, {"ALL"}},
    {Kind::SILENCE, {"STATUS", "ALL"}},
    {Kind::SHELL, {"ALL"}},
    {Kind::SNEAK, {"ALL"}},
    {Kind::INVISIBLE, {"ALL"}},
    {Kind::REGEN, {"ALL"}},
    {Kind::HASTE, {"ALL"}},
    {Kind::SLOW, {"STATUS", "ALL"}},
    {Kind::RUST, {"ALL"}},
    {Kind::EXPLOSION, {}},
    {Kind::FIRE, {}},
    {Kind::WATER, {}},
    {Kind::TREE, {}},
    {Kind::LIGHT, {}},
    {Kind::DARK, {}},
    {Kind::TELEPORT, {}},
    {Kind::SPLIT, {"BOSS"}},
    {Kind::TRANSFORM, {"BOSS"}},
    {Kind::REBIRTH, {"BOSS"}},
    {Kind::STEALITEM, {"BOSS"}},
    {Kind::BLOWBACK, {}},
    {Kind::SLEEP_PARALYSIS, {"BOSS", "STATUS"}},
    {Kind::POWERUP, {}},
    {Kind::KEEPBRAVE, {}},
    {Kind::INVINCIBLE, {}},
};

// Kinds that invincibility does not stop. They go on to the ordinary rolls, so a "PROTECT_"
// parameter can still turn them away.
constexpr Kind kPastInvincibility[] = {Kind::SWAP, Kind::TELEPORT, Kind::HASTE, Kind::BLOWBACK,
                                       Kind::MISSILE};

// Asks about one word after another and stops at the first that guards, so every further word is
// one more chance to resist.
bool Resists(const EnemyClass& enemy, Kind kind, std::string_view namedAs) {
  if (!enemy.IsContainsDriverParam("PROTECT_")) return false;
  const auto guards = [&](std::string_view word) {
    return enemy.IsCheckDriverParamRate("PROTECT_" + std::string(word));
  };
  // Asked before the table is searched, which is what lets a kind without a row be resisted under
  // the name the skill gave it.
  if (guards(namedAs)) return true;
  const auto* row = std::ranges::find(kProtections, kind, &Protection::kind);
  if (row == std::end(kProtections)) return false;
  if (guards(ELEMENT::Element::GetName(kind))) return true;
  return std::ranges::any_of(row->wider,
                             [&](std::string_view word) { return !word.empty() && guards(word); });
}

}  // namespace

bool EnemyClass::IsProtected(std::string_view element, bool) {
  return IsProtectedForElementType(ELEMENT::Element::GetType(element), element);
}

// The first test to say yes decides: the script, then invincibility, then the parameters. Each
// answers in its own way: a script's yes shows nothing from here, invincibility shows its own
// sign, and a resisted roll shows the message.
bool EnemyClass::IsProtectedForElementType(ELEMENT::TYPE kind, std::string_view elementTypeString) {
  // Stands before all other tests, so with this setting on a name ending in "MAGIC" gets through
  // even to an invincible enemy, and its script is not asked.
  if (elementTypeString.ends_with("MAGIC") && Configure::GetBool("QT-1153")) {
    world::DevLog("Check ENEMY Protect:" + std::string(elementTypeString) + " BLOCK !!");
    return false;
  }
  if (IsDriverParam("TYPE") &&
      ExecuteScriptBool("OnProtect", {this, ELEMENT::Element::GetName(kind)})) {
    return true;
  }
  if (IsInvincible() && std::ranges::count(kPastInvincibility, kind) == 0) {
    world::ShowInvincible(*this);
    return true;
  }
  if (!Resists(*this, kind, elementTypeString)) return false;
  ShowProtectMessage(elementTypeString);
  return true;
}

// A kind without a status name gets the plain message that names the enemy alone.
void EnemyClass::ShowProtectMessage(std::string_view kindName) {
  const std::string status = ELEMENT::Element::GetStatusName(kindName);
  COMMAND::DATA command = status.empty()
                              ? COMMAND::DATA(Message::EnemyResisted, Params(Name()))
                              : COMMAND::DATA(Message::EnemyResistedKind,
                                              Params(Name(), "[FF00FF]" + status + "[FFFFFF]"));
  command.From(position).Queue();
}

}  // namespace RogueLib
