#pragma once

namespace RogueLib {

// Where a turn stands. The engine moves it on; the player side, goals, the scene and scripts may
// set it. Party battles use the same values in an order of their own.
enum class PHASE : int {
  NONE = 0,
  CREATEWORLD = 1,
  PLAYER_CHANGE = 2,
  PLAYER_ALLDEAD = 3,
  GAMEOVER = 4,
  GAMEOVERING = 5,
  EXITGAME = 6,
  TURN_START = 7,
  TURN_START_2ND = 8,
  TURN_START_3RD = 9,
  PLAYER_ACTION_DECISION = 10,
  PLAYER_ACTION = 11,
  PLAYER_ATTACK = 12,
  ATTACK_ENEMY_ACTION_DECISION = 13,
  ATTACK_ENEMY_ATTACK = 14,
  PLAYER_MOVE = 15,
  TRAP = 16,
  ENEMY_ACTION_DECISION = 17,
  EVENT = 18,
  EVENT_WAIT = 19,
  ENEMY_MOVE = 20,
  ENEMY_MOVE_EXECUTE = 21,  // in the dungeon, here the enemies attack
  ENEMY_ATTACK = 22,        // and here they move
  TURN_END = 23,
  TURN_END_2ND = 24,
};

enum class MAINLOOP : int { NONE = 0, RUN = 1, PAUSE = 2 };

}  // namespace RogueLib
