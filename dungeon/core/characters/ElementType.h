#pragma once

#include <string>
#include <string_view>

namespace RogueLib::ELEMENT {

// What a hit or an effect is made of. Only NONE to DARK are elements; the rest are kinds of attack
// and status. Skill and item data name them by these words.
enum class TYPE : int {
  NONE = 0,
  FIRE = 1,
  WATER = 2,
  TREE = 3,
  LIGHT = 4,
  DARK = 5,
  BLESS = 11,
  DRAGONBLESS = 12,
  DEFENSEDRAIN = 13,
  LEVELDRAIN = 14,
  HPDRAIN = 15,
  MAXHPDRAIN = 16,
  EXPLOSION = 21,
  SUICIDEBOMB = 22,
  SWAP = 23,
  RETURN = 24,
  TELEPORT = 25,
  SPLIT = 26,
  TRANSFORM = 27,
  CHANGEDRAGON = 28,
  REBIRTH = 29,
  SLEEP = 31,
  DEEPSLEEP = 32,
  BIND = 33,
  STUN = 34,
  POISON = 35,
  PARALYSIS = 36,
  BLIND = 37,
  HALLUCINATORY = 38,
  CONFUSE = 39,
  PETRIFICATION = 40,
  WEAKENDED = 41,
  BERSERK = 42,
  PROTECT = 43,
  SILENCE = 44,
  SHELL = 45,
  SNEAK = 46,
  INVISIBLE = 47,
  REGEN = 48,
  HASTE = 49,
  SLOW = 50,
  DISCURSE = 51,
  NIGHTEYE = 52,
  DEATH = 53,
  RUST = 54,
  STEALGOLD = 55,
  STEALITEM = 56,
  GOLDUP = 57,
  POWERUP = 58,
  BLOWBACK = 59,
  MULTISLASH = 60,
  ACID = 61,
  MISSILE = 62,
  SLEEP_PARALYSIS = 63,
  INVINCIBLE = 64,
  ANTIDOTE = 65,
  KEEPBRAVE = 66,
};

inline constexpr int kElementCount = 6;  // NONE to DARK

constexpr bool IsElement(TYPE type) {
  return static_cast<int>(type) >= 0 && static_cast<int>(type) < kElementCount;
}

class Element {
 public:
  static TYPE GetType(std::string_view name);  // NONE for an unknown word
  static std::string_view GetName(TYPE type);  // the word of the kind; empty for no kind

  // The status that a skill's name speaks of, in the player's language; empty when it speaks of
  // none.
  static std::string GetStatusName(std::string_view name);
};

}  // namespace RogueLib::ELEMENT
