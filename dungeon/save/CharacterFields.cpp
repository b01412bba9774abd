// The values of the player and of an enemy, in the order of the record.

#include "dungeon/enemy/EnemyData.h"
#include "dungeon/player/records/PlayerData.h"
#include "dungeon/save/RecordLayout.h"
#include "dungeon/save/RecordStream.h"

namespace RogueLib::LOADSAVE {
namespace {

// A hitPoint below 0 goes into the record as 0: at -7 the local copy becomes 0, and the character
// keeps its -7, because the value goes back only while reading. What is read is taken as it
// stands, with no clamp after the stream.
void HitPoints(RecordStream& stream, CharacterData& character) {
  int hitPoint = std::max(character.hitPoint, 0);
  stream.Int32(hitPoint, character.maxHitPoint);
  if (stream.IsReading()) character.hitPoint = hitPoint;
}

// In a record that is older than the rate, it has the value `before`.
void Rate(RecordStream& stream, bool isInRecord, float& rate, float before) {
  if (isInRecord) {
    stream.Float(rate);
  } else {
    rate = before;
  }
}

void RatesAndPoints(RecordStream& stream, int version, PLAYER::DATA& p) {
  stream.SpareText();
  stream.Float(p.recoveryPoint, p.stepRate, p.burstRate, p.goldRate, p.expRate);
  // The order is that of the places in the record, not of the versions. A version 22 record has
  // none of these three, so they become 1, 0 and 1; version 23 has the first and the third, and
  // armRate becomes 0.
  Rate(stream, version >= 23, p.itemRate, 1);
  Rate(stream, version >= 24, p.armRate, 0);
  Rate(stream, version >= 23, p.exStackItemRate, 1);
  stream.Int32(p.experience, p.visitRoomBit, p.gold);
  stream.Int16(p.vorn);
  HitPoints(stream, p);
  stream.Int32(p.countSacrifice);
  stream.Int16(p.tacticalPoint, p.attack, p.defense);
}

void Bonuses(RecordStream& stream, int version, PLAYER::PLAYERADJUST& adjust) {
  stream.Int16(adjust.maxHP, adjust.maxHP2);
  if (version >= 22) {
    stream.Int16(adjust.attack, adjust.attackItem, adjust.defense, adjust.defenseItem);
  } else {
    // Version 21 has two values here where later ones have four. The item parts are set to 0 so
    // that they do not keep what `adjust` held before.
    stream.Int16(adjust.attack, adjust.defense);
    adjust.attackItem = adjust.defenseItem = 0;
  }
  stream.Int16(adjust.critical, adjust.miss, adjust.sneak, adjust.cureRate, adjust.getGold);
}

// The run of counters that the player and the enemies both have without a gap.
void Ailments(RecordStream& stream, StatusCounters& c) {
  stream.Byte(c.stunRateCount, c.poisonRateCount, c.paralysisRateCount, c.blindRateCount,
              c.hallucinatoryRateCount, c.confuseRateCount, c.petrificationRateCount,
              c.weakenedRateCount, c.powerUpRateCount, c.powerDownRateCount, c.berserkRateCount,
              c.protectRateCount, c.silenceRateCount);
}

// Separate from Ailments because an enemy has silence2RateCount between the two runs, while the
// player's follow each other directly. A counter added to either run moves the values of both
// kinds of character.
void Boons(RecordStream& stream, StatusCounters& c) {
  stream.Byte(c.shellRateCount, c.sneakRateCount, c.invisibleRateCount, c.regenRateCount,
              c.hasteRateCount, c.slowRateCount);
}

// The counters are single bytes with no names beside them, so two that change places are still
// read without an error, just into each other's fields.
void PlayerStatuses(RecordStream& stream, PLAYER::DATA& p) {
  stream.Byte(p.sleepRateCount, p.deepSleepRateCount, p.dormantRateCount, p.bindRateCount);
  Ailments(stream, p);
  Boons(stream, p);
  stream.Byte(p.mapEyeRateCount, p.enemyEyeRateCount, p.itemEyeRateCount, p.trapEyeRateCount,
              p.invincibleRateCount, p.sleepParalysisRateCount, p.keepBraveRateCount,
              p.damageFloorRateCount, p.attributeFireRateCount, p.attributeWaterRateCount,
              p.attributeTreeRateCount, p.attributeLightRateCount, p.attributeDarkRateCount);
  stream.Float(p.amplifierDamageFloor, p.amplifierAttributeFire, p.amplifierAttributeWater,
               p.amplifierAttributeTree, p.amplifierAttributeLight, p.amplifierAttributeDark);
}

void TurnAndTallies(RecordStream& stream, int version, PLAYER::DATA& p) {
  stream.Bool(p.nextAttackMustHit, p.nextAttackMustCritical);
  // Reading this flag from a record older than version 24 would use up the value after it and
  // shift all that follow.
  if (version >= 24) {
    stream.Bool(p.IsBraveZoneSoul);
  } else {
    p.IsBraveZoneSoul = false;
  }
  stream.Bool(p.braveChainInTurn, p.braveSkillInTurn);
  stream.Bits(p.braveSkillsInTurn[0], p.braveSkillsInTurn[1], p.braveSkillsInTurn[2]);
  stream.Int32(p.killCountInTurn, p.killChainCount, p.overkillCount, p.killType, p.killTypeParam,
               p.braveChainCount);
  stream.Bits(p.IsActiveTurn);
  stream.Bits(p.IsNightEye, p.IsCompulsionTurnRecovery, p.IsUsedItem, p.IsUsedSkill);
  stream.Int32(p.countKilledEnemy, p.countSwingStaff, p.countShotArrow, p.countReadScrool,
               p.countDrinkPotion, p.countUseSkill, p.countBootedTrap, p.countMaxCombo,
               p.countMaxHitPoint);
  stream.SpareBytes(4);
}

}  // namespace

// The same calls read and write, so the two directions cannot drift apart. RecordLayout.cpp also
// runs this on a throwaway player, so how much it passes over may depend only on the stream and
// `version`, which must be the version the bytes were written with.
void PlayerFields(RecordStream& stream, int version, PLAYER::DATA& player, std::string& getVorns) {
  RatesAndPoints(stream, version, player);
  Bonuses(stream, version, player.adjust);
  stream.Int16(player.maxCost, player.cost);
  stream.SpareBytes(2);
  stream.Int16(player.satiety, player.adjust.satiety, player.maxSatiety, player.agilityCounter,
               player.agility);
  stream.Text(player.name, getVorns);
  stream.Byte(player.position.x, player.position.y, player.direction, player.attackPercent,
              player.defensePercent, player.strengthPercent, player.inRoomNo, player.turnCounter,
              player.level, player.arrow);
  PlayerStatuses(stream, player);
  stream.Byte(player.strength, player.maxStrength, player.additionalHunger, player.hungerCounter);
  TurnAndTallies(stream, version, player);
}

// Takes no version, as an enemy's values have one layout in versions 21 to 24. A value added here
// needs a version parameter, which EnemyValues in RecordLayout.cpp would have to hand on.
void EnemyFields(RecordStream& stream, ENEMY::DATA& enemy, std::string& driverParam) {
  ENEMY::DATA& e = enemy;
  stream.SpareText();
  stream.Text(driverParam);
  stream.Float(e.powerUpValue, e.floatParam1, e.floatParam2, e.floatParam3, e.floatParam4);
  stream.Int32(e.intParam1, e.intParam2, e.intParam3, e.intParam4, e.excelId, e.mimeticExcelId);
  HitPoints(stream, e);
  stream.Int16(e.tacticalPoint, e.attack, e.defense);
  // These have 16 bits without a sign, so at most 65535, while the player's experience and gold
  // have 32 bits.
  stream.UInt16(e.haveExperience, e.gold, e.haveVornNo, e.haveVornLevel, e.haveVornPlusHp,
                e.haveVornPlusAttack, e.haveVornPlusDefense);
  stream.Int16(e.agilityCounter, e.agility);
  stream.Byte(e.enemyNo, e.position.x, e.position.y, e.targetPosition.x, e.targetPosition.y,
              e.direction, e.level, e.moveWaitCounter);

  stream.Byte(e.sleepRateCount, e.deepSleepRateCount, e.dormantRateCount, e.bindRateCount,
              e.bind2RateCount);
  Ailments(stream, e);
  stream.Byte(e.silence2RateCount);
  Boons(stream, e);
  stream.Byte(e.invincibleRateCount, e.sleepParalysisRateCount);

  stream.Byte(e.haveItemNo, e.inRoomNo, e.turnCounter, e.elementType, e.actionMode);
  stream.SignedByte(e.moveStopCounter);
  stream.Bits(e.IsActiveTurn);
  stream.Bits(e.IsViewPlayer, e.IsAttackedPlayer, e.IsMinimap, e.IsEscapePlayer, e.IsDangerEscape);
  stream.Bits(e.IsBitParam1, e.IsBitParam2, e.IsBitParam3, e.IsBitParam4, e.IsBitParam5,
              e.IsBitParam6, e.IsBitParam7, e.IsBitParam8);
}

}  // namespace RogueLib::LOADSAVE
