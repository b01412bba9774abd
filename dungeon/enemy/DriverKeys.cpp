#include "dungeon/enemy/DriverKeys.h"

#include <algorithm>

namespace RogueLib {
namespace {

constexpr bool kPrefix = true;

// Directions are digits of a numeric keypad. A value follows a colon: "BIND2:5",
// "KEEP_DISTANCE:d=3&p=60".
constexpr DriverKey kDriverKeys[] = {
    // Moving.
    {"NotMOVE"},
    {"FLY"},
    {"MOVEAROUND"},             // roams between doors and the ends of corridors
    {"MOVEPLAYER"},             // heads for the player from anywhere
    {"MOVEROOM"},               // wanders in its room
    {"MOVERANDOM"},             // any way, in every turn
    {"MOVERANDOM50"},           // any way, now and then
    {"MOVEGOLD"},               // goes to the gold in its room and sits on it
    {"NotEXIT"},                // stays in its room
    {"FIX_DIR_MOVE"},           // steps only in these directions
    {"FIX_DIR"},                // where it faces when it is placed
    {"BORN_RANDOM_DIR"},        // faces anywhere at first
    {"NotDIRECTION"},           // never turns
    {"NotLOOKPLAYER"},          // does not turn toward the player
    {"ESCAPE"},                 // flees
    {"ATTACKESCAPE"},           // flees once it is hurt
    {"DANGER_ESCAPE"},          // req=hp&type=lessthan&rate=PERCENT&turn=TURNS
    {"KEEP_DISTANCE"},          // d=CELLS&p=PERCENT
    {"KEEP_DISTANCE_ANYTIME"},  // the same

    // Attacking.
    {"NotATTACK"},
    {"ATTACKANGER"},  // not until it is provoked
    {"OnlyCOUNTERATTACK"},
    {"NotCOUNTER"},  // turn=TURNS
    {"DOUBLEATTACK"},
    {"FIX_DIR_DATTACK"},  // strikes only in these directions
    {"ATTACK_RATE"},      // these three add percent
    {"CRITICAL_RATE"},
    {"CRITICAL_DAMAGE"},
    {"INCREASE_", kPrefix},  // percent on its skills of this attack type
    {"USE_ENCHANT"},         // its blows may bring its enchantment
    {"NotENCHANT"},          // turn=TURNS
    {"SUICIDE"},             // turn=TURNS, after which it dies
    {"BOMB"},                // dormant at half of its hit points, explodes at 30 percent

    // Skills.
    {"ARCHER"},
    {"DRAGON"},  // breathes fire
    {"STEALITEM"},
    {"STEALGOLD"},
    {"FIX_DIR_SATTACK"},        // aims only in these directions
    {"COMBO_WATCHER"},          // always uses it from this brave chain on
    {"SKILL_PLAYER_AROUND"},    // only within so many cells of the player
    {"SKILLPLAYERINVISIBLE"},   // also on an invisible player
    {"NotSKILLDIRECTATTACK"},   // not from next to him
    {"NotSKILL_OUT_OF_SIGHT"},  // not while he is out of sight
    {"NotPIERCE"},
    {"SKILL_ON_COUNTER"},  // its enchantment, as an answer to a blow
    {"SKILL_ON_DIE"},      // or as it dies
    {"SILENCE2"},          // turns without a skill: at first and after each; or s=&t=&c=&e=

    // What it is born with, and what does not work on it.
    {"AWAKE"},
    {"INVISIBLE"},
    {"BIND2"},  // turns without a step
    {"HP_UP"},  // these three raise a value by so many percent
    {"ATTACK_UP"},
    {"DEFENSE_UP"},
    {"notMagnificationHP"},  // a spawn set's rate leaves its hit points alone
    {"PROTECT_", kPrefix},   // against this kind; a value is the chance in percent
    {"SUPPRESS_", kPrefix},  // percent off skills of this attack type
    {"HEAL_DAMAGE"},         // healing hurts it
    {"POISON_DAMAGE"},       // an antidote does
    {"NotDrain", kPrefix},
    {"ExcludeScope"},  // no skill of a party battle aims at it
    {"ExcludeScope_WithoutAttack"},
    {"EXPLOSIONCENTER"},  // set while it explodes

    // What it is.
    {"TYPE"},  // the script table with its hooks
    {"BOSS", kPrefix},
    {"ROCK", kPrefix},
    {"MIMETIC"},   // looks like another enemy of the floor
    {"TRAPGOLD"},  // looks like gold
    {"TRAP"},      // unseen until it is found
    {"NotRESPAWN"},
    {"RESPAWNINFINITY", kPrefix},  // count=TURNS&enemyset=LETTER: brings others without end
    {"AUTO_IGNORE", kPrefix},      // the player's walks go around it
    {"NotLOOK"},                   // he does not turn to it by himself
    {"NotCURSOR"},
    {"NotREWORD"},     // its death pays nothing
    {"HAVE_PLUS"},     // its vorn counts as one with plus values
    {"Message"},       // Die=CODE&Destroy=CODE
    {"SERIFONESHOT"},  // the lines that it has said

    // Party battles.
    {"SPLIT", kPrefix},  // OWNER or CHILD: parts of one boss
    {"BIGBOSS"},
    {"notSTRIKER"},     // its first attack ends its turn
    {"Obje_Attacker"},  // the chance that members attack this object
    {"SOLO_DUEL_AMPLIFY_AREA"},
    {"SOLO_DUEL_AMPLIFY_DUNGEON"},
    {"SOLO_DUEL_AMPLIFY_SPLIT_OWNER"},
};

}  // namespace

std::span<const DriverKey> DriverKeys() { return kDriverKeys; }

bool IsDriverKey(std::string_view key) {
  return std::ranges::any_of(kDriverKeys, [&](const DriverKey& known) {
    return known.isPrefix ? key.starts_with(known.name) : key == known.name;
  });
}

const std::vector<std::string_view>& EnemyHooks() {
  static const std::vector<std::string_view> hooks = {
      "CreateAfter", "BeforeTurnStart", "AfterMovedPosition", "AfterAttacked", "AfterAddDamage",
      "UpdateAttackFlag", "CheckAttack", "OverrideAttackSkillCommand", "OverridePvpSkillCommand",
      "OverrideMoveAction", "BeforeSkillAttack", "OnProtect",
      // In party battles.
      "setup", "TurnStart", "AppearMotion", "AttackMotion", "DamageMotion", "DeadMotion"};
  return hooks;
}

}  // namespace RogueLib
