#pragma once

#include <string>

namespace RogueLib {

// Numbers that the whole dungeon shares.
struct CONST {
  static constexpr int HIT_POINT = 20;
  static constexpr int ATTACK_BASE = 0;
  static constexpr int DEFENSE_BASE = 0;
  static constexpr int BAG_SIZE = 8;
  static constexpr int CRITICAL_HIT_RATE = 5;
  static constexpr int PLUS_TURN_SMALL = 10;
  static constexpr int PLUS_TURN_MEDIUM = 20;
  static constexpr int ROOM_MEDIUM = 40;
  static constexpr int ENEMY_SPAWN_SLEEP = 60;
  static constexpr int MAX_ENEMY_FLOOR = 128;
  static constexpr int MAX_ENEMY_FLOOR_SPAWN = 64;
  static constexpr int WAKEUP_NEIGHBOR = 50;
  static constexpr int WAKEUP_ROOM_IN = 60;
  static constexpr int WAKEUP_ROOM_OUT = 50;
  static constexpr float RECOVERY_HP_RATE = 100.0f;
  static constexpr float DAMAGE_ARROW_RATE = 60.0f;
  static constexpr float MAX_DAMAGE_VALUE = 9999.0f;  // the most that one hit does by itself

  static std::string PLAYER_DEFAULT_NAME();

  // The damage curve: three straight pieces with their slopes, and the two ratios of attack to
  // defense at which they meet. Settings, other ones in party battles.
  static float DAMAGE_GRADIENT_1();
  static float DAMAGE_GRADIENT_2();
  static float DAMAGE_GRADIENT_3();
  static float DAMAGE_TH_1_2();
  static float DAMAGE_TH_2_3();
};

}  // namespace RogueLib
