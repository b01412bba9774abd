#pragma once

namespace RogueLib::PLAYER {

// What is added to the player's own values by vorns, items and effects.
struct PLAYERADJUST {
  int maxHP = 0;    // gained and drained during the run
  int maxHP2 = 0;   // the same, but it outlasts a continue
  int satiety = 0;  // for each new room
  int attack = 0;
  int attackItem = 0;
  int defense = 0;
  int defenseItem = 0;

  // In percent.
  int critical = 0;
  int miss = 0;   // off the enemies' chance to hit
  int sneak = 0;  // off their chance to wake
  int cureRate = 0;
  int getGold = 0;

  int WholeAttack() const { return attack + attackItem; }
  int WholeDefense() const { return defense + defenseItem; }

  // Always clears what vorns give in percent, and `satiety`. A reset clears `maxHP` as well, and
  // one that is no continue all the rest.
  void Reset(bool isReset, bool isContinue);

  static void Register();
};

}  // namespace RogueLib::PLAYER
