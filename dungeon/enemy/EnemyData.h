#pragma once

#include <cstdint>

#include "dungeon/core/characters/CharacterData.h"

namespace Master {
class Enemy;
}

namespace RogueLib::ENEMY {

// How an enemy moves in this turn; chosen anew before each move.
enum class ACTION_MODE : uint8_t {
  NONE = 0,
  WAIT = 1,      // stays
  ACTIVE = 2,    // roams
  ANGER = 6,     // closes in on the player
  SPECIAL = 10,  // a gold collector that sees no gold
  ATTACK = 14,   // as ANGER; only scripts set it
  ESCAPE = 18,
  LEAVE = 22,    // keeps its distance
  RANDOM8 = 32,  // any neighbour
  RANDOM = 34,   // a neighbour ahead or to a side
  HIDE = 65,
  ACTIVEMOVE = 98,  // along fixed directions
  SLEEP = 129,
};

// The plain state of one enemy: what a saved run keeps and the scenes read. Unlike the player, an
// enemy takes a new status over a running one.
class DATA : public CharacterData {
 public:
  int enemyNo = 0;  // its slot in the roster
  ELEMENT::TYPE elementType = ELEMENT::TYPE::NONE;
  int excelId = 0;         // its row; 0 while the slot is empty
  int mimeticExcelId = 0;  // the row that it is shown and named as

  // What a kill yields. The plus values count only while there is a vorn.
  int haveItemNo = 0;
  int haveExperience = 0;
  int haveVornNo = 0;
  int haveVornLevel = 0;
  int haveVornPlusHp = 0;
  int haveVornPlusAttack = 0;
  int haveVornPlusDefense = 0;

  POINT targetPosition;  // where it is heading; (0, 0) for nowhere
  int turnExecuteCount = 0;
  int moveStopCounter = 0;  // blocked steps in a row
  int moveWaitCounter = 0;
  ACTION_MODE actionMode = ACTION_MODE::NONE;

  bool IsViewPlayer = false;
  bool IsAttackedPlayer = false;  // by the player
  bool IsMinimap = false;
  bool IsEscapePlayer = false;
  bool IsDangerEscape = false;  // flees because its hit points are low

  // Free for scripts. The rules use the first flag (below) and intParam2, a count of turns.
  bool IsBitParam1 = false;
  bool IsBitParam2 = false;
  bool IsBitParam3 = false;
  bool IsBitParam4 = false;
  bool IsBitParam5 = false;
  bool IsBitParam6 = false;
  bool IsBitParam7 = false;
  bool IsBitParam8 = false;
  float floatParam1 = 0;
  float floatParam2 = 0;
  float floatParam3 = 0;
  float floatParam4 = 0;
  int intParam1 = 0;
  int intParam2 = 0;
  int intParam3 = 0;
  int intParam4 = 0;

  bool IsLastAttackedPlayer = false;  // the last hit on it was the player's

  static constexpr bool IsBossId(int id) { return id >= 5000 && id <= 5999; }
  bool IsBoss() const { return IsBossId(excelId); }

  // One flag: an enemy disguised as gold has been found out; a thief has stolen.
  bool IsRevelation() const { return IsBitParam1; }
  void RevelationFlag(bool value) { IsBitParam1 = value; }
  bool IsSteal() const { return IsBitParam1; }
  void StealFlag(bool value) { IsBitParam1 = value; }

  bool UpdateSleep(int value) override;
  bool UpdateDeepSleep(int value) override;
  bool UpdateDormant(int value) override;
  bool UpdateBind(int value) override { return Overwrite(bindRateCount, value); }
  bool UpdateStun(int value) override { return Overwrite(stunRateCount, value); }
  bool UpdatePoison(int value) override { return Overwrite(poisonRateCount, value); }
  bool UpdateParalysis(int value) override { return Overwrite(paralysisRateCount, value); }
  bool UpdateBlind(int value) override { return Overwrite(blindRateCount, value); }
  bool UpdateHallucinatory(int value) override;
  bool UpdateConfuse(int value) override { return Overwrite(confuseRateCount, value); }
  bool UpdatePetrification(int value) override { return Overwrite(petrificationRateCount, value); }
  bool UpdateWeakened(int value) override { return Overwrite(weakenedRateCount, value); }
  bool UpdatePowerUp(int value, float val) override;  // a factor of 0 means 2
  bool UpdatePowerDown(int value) override { return Overwrite(powerDownRateCount, value); }
  bool UpdateBerserk(int value) override { return Overwrite(berserkRateCount, value); }
  bool UpdateProtect(int value) override { return Overwrite(protectRateCount, value); }
  bool UpdateSilence(int value) override { return Overwrite(silenceRateCount, value); }
  bool UpdateShell(int value) override { return Overwrite(shellRateCount, value); }
  bool UpdateSneak(int value) override { return Overwrite(sneakRateCount, value); }
  bool UpdateInvisible(int value) override { return Overwrite(invisibleRateCount, value); }
  bool UpdateRegen(int value) override { return Overwrite(regenRateCount, value); }
  bool UpdateHaste(int value) override;
  bool UpdateSlow(int value) override;
  bool UpdateInvincible(int value) override { return Overwrite(invincibleRateCount, value); }
  bool UpdateSleepParalysis(int value) override;

  void Reset() override;  // an empty slot, which counts as dead

  // From its row. With `resetFlag` it starts without ailments, and in the dungeon perhaps asleep,
  // which may take two draws.
  void ResetCommonProcessing(const Master::Enemy& excelEnemyData, bool resetFlag);

  // As the other half of an enemy that splits. It keeps its cell and carries nothing.
  using CharacterData::Copy;
  void Copy(const DATA& target, const Master::Enemy& excelEnemyData);

  CharacterType Type() const final { return CharacterType::Enemy; }
  ELEMENT::TYPE GetElement() const final { return elementType; }

  virtual bool SetTargetToExitPathway() = 0;

  static void Register();

 private:
  int Number() const { return enemyNo; }  // scripts only read it
  bool Overwrite(int& counter, int value);
  void CancelHasteAndSlow();
  void RollSleep(const Master::Enemy& row);
  void ClearBelongingsAndMarks();
};

}  // namespace RogueLib::ENEMY
