#pragma once

namespace RogueLib::PLAYER {

struct CONST {
  static constexpr int STEPCOUNT = 100;
  static constexpr int HUNGERCOUNT = 2;  // the hunger that costs one point of satiety
  static constexpr int MAX_ARROW = 99;
  static constexpr int MAX_BAGSIZE = 8;       // items at the top of the bag
  static constexpr int MAX_BAGSIZE_BUF = 64;  // slots, with those for the contents of folders
  static constexpr int MAX_CONTINUE = 999;
  static constexpr int CRITICAL_MAGNIFYING_BAREHANDED = 2;
  static constexpr int CRITICAL_MAGNIFYING_WEAPON = 2;
  static constexpr int CRITICAL_MAGNIFYING_ENEMY = 2;
  static constexpr int BROKEN_WEAPON_RATE = 30;
  static constexpr int STAGE_MAX_GOLD = 1000000;
  static constexpr int STAGE_MAX_EXPERIENCE = 1500000;
  static constexpr int VORN_SLOTS = 3;
};

enum class DAMAGESOURCE : int { NONE = 0, ENEMY_ATTACK = 1, ENEMY_SKILL = 2, TRAP = 3, HUNGER = 4 };

}  // namespace RogueLib::PLAYER
