/*
 * Translates between the words used in data and the kinds of hit or effect, and finds the status
 * text for a skill name. Both tables are searched from the top and the first match decides, so the
 * order of rows matters. GetType compares whole words, while GetStatusName looks for a keyword
 * anywhere in the name.
 */
#include "dungeon/core/characters/ElementType.h"

#include "masterdata/formats/StringManager.h"

namespace RogueLib::ELEMENT {
namespace {

// One spelling of a kind. Several rows may share a type, but each name should stand once, since a
// later duplicate is never reached.
struct Word {
  std::string_view name;
  TYPE type;
};

// Alternative spellings stand at the end, behind the main word of their type. "WOOD" is read as
// TREE, but GetName(TREE) answers "TREE"; with the rows swapped it would answer "WOOD". A new kind
// needs a row here, or its word is read as NONE and its name is empty.
constexpr Word kWords[] = {
    {"NONE", TYPE::NONE},
    {"FIRE", TYPE::FIRE},
    {"WATER", TYPE::WATER},
    {"TREE", TYPE::TREE},
    {"LIGHT", TYPE::LIGHT},
    {"DARK", TYPE::DARK},
    {"BLESS", TYPE::BLESS},
    {"DRAGONBLESS", TYPE::DRAGONBLESS},
    {"DEFENSEDRAIN", TYPE::DEFENSEDRAIN},
    {"LEVELDRAIN", TYPE::LEVELDRAIN},
    {"HPDRAIN", TYPE::HPDRAIN},
    {"MAXHPDRAIN", TYPE::MAXHPDRAIN},
    {"EXPLOSION", TYPE::EXPLOSION},
    {"SUICIDEBOMB", TYPE::SUICIDEBOMB},
    {"SWAP", TYPE::SWAP},
    {"RETURN", TYPE::RETURN},
    {"TELEPORT", TYPE::TELEPORT},
    {"SPLIT", TYPE::SPLIT},
    {"TRANSFORM", TYPE::TRANSFORM},
    {"CHANGEDRAGON", TYPE::CHANGEDRAGON},
    {"REBIRTH", TYPE::REBIRTH},
    {"SLEEP", TYPE::SLEEP},
    {"DEEPSLEEP", TYPE::DEEPSLEEP},
    {"BIND", TYPE::BIND},
    {"STUN", TYPE::STUN},
    {"POISON", TYPE::POISON},
    {"PARALYSIS", TYPE::PARALYSIS},
    {"BLIND", TYPE::BLIND},
    {"HALLUCINATORY", TYPE::HALLUCINATORY},
    {"CONFUSE", TYPE::CONFUSE},
    {"PETRIFICATION", TYPE::PETRIFICATION},
    {"WEAKENDED", TYPE::WEAKENDED},
    {"BERSERK", TYPE::BERSERK},
    {"PROTECT", TYPE::PROTECT},
    {"SILENCE", TYPE::SILENCE},
    {"SHELL", TYPE::SHELL},
    {"SNEAK", TYPE::SNEAK},
    {"INVISIBLE", TYPE::INVISIBLE},
    {"REGEN", TYPE::REGEN},
    {"HASTE", TYPE::HASTE},
    {"SLOW", TYPE::SLOW},
    {"DISCURSE", TYPE::DISCURSE},
    {"NIGHTEYE", TYPE::NIGHTEYE},
    {"DEATH", TYPE::DEATH},
    {"RUST", TYPE::RUST},
    {"STEALGOLD", TYPE::STEALGOLD},
    {"STEALITEM", TYPE::STEALITEM},
    {"GOLDUP", TYPE::GOLDUP},
    {"POWERUP", TYPE::POWERUP},
    {"BLOWBACK", TYPE::BLOWBACK},
    {"MULTISLASH", TYPE::MULTISLASH},
    {"ACID", TYPE::ACID},
    {"MISSILE", TYPE::MISSILE},
    {"SLEEP_PARALYSIS", TYPE::SLEEP_PARALYSIS},
    {"INVINCIBLE", TYPE::INVINCIBLE},
    {"ANTIDOTE", TYPE::ANTIDOTE},
    {"KEEPBRAVE", TYPE::KEEPBRAVE},
    {"COFUSE", TYPE::CONFUSE},
    {"WOOD", TYPE::TREE},
};

// The first word that a name contains decides, so the longer of two similar words stands first.
constexpr std::string_view kStatusCodes[][2] = {
    {"ACID", "System:STAT_ACID"},
    {"ARROW", "System:STAT_ARROW"},
    {"BIND", "System:STAT_BIND"},
    {"BLIND", "System:STAT_BLIND"},
    {"BLOWBACK", "System:STAT_BLOWBACK"},
    {"CONFUSE", "System:STAT_CONFUSE"},
    {"EXPLOSION", "System:STAT_BOMB"},
    {"FIRE", "System:STAT_FIRE"},
    {"HALLUCINATORY", "System:STAT_HALLUCINATORY"},
    {"MISSLE", "System:STAT_MISSLE"},
    {"POISON", "System:STAT_POISON"},
    {"SILENCE", "System:STAT_SILENCE"},
    {"STEAL_ITEM", "System:STAT_STALE"},
    {"STEAL_GOLD", "System:STAT_STALE"},
    {"SLEEP_PARALYSIS", "System:STAT_STAN"},
    {"PROTECT_STATUS", "System:STAT_ALL"},
    {"SLEEP", "System:STAT_SLEEP"},
    {"SLOW", "System:STAT_SLOW"},
    {"SWAP", "System:STAT_SWAP"},
};

}  // namespace

// Case counts: "fire" gives NONE. The answer for an unknown word is the same as for the word
// "NONE", so a caller cannot tell them apart.
TYPE Element::GetType(std::string_view name) {
  for (const Word& word : kWords) {
    if (word.name == name) return word.type;
  }
  return TYPE::NONE;
}

// The view points into the constant table and stays valid after the call. A number between the
// groups, such as 6, has no row and gives an empty view.
std::string_view Element::GetName(TYPE type) {
  for (const Word& word : kWords) {
    if (word.type == type) return word.name;
  }
  return {};
}

// "SLEEP_PARALYSIS" contains "SLEEP" as well, but its own row comes first and decides. A name with
// two keywords gets the one higher in the table, not the one that stands first in the name:
// "FIRE_ARROW" is answered as ARROW. The text is fetched anew on each call.
std::string Element::GetStatusName(std::string_view name) {
  for (const auto& [keyword, code] : kStatusCodes) {
    if (name.find(keyword) != name.npos) return StringManager::T(code);
  }
  return {};
}

}  // namespace RogueLib::ELEMENT
