/*
 * Turns an enemy's present state into display commands, and keeps the few notes that a hit leaves
 * on the player. About and HitOn return their command unqueued, so that the caller can still add
 * to it or change its target; the Show functions and PlaySound send theirs off themselves. Nothing
 * is stored here: NoteAttacker and CountOverkill write to the run's player, and the latter expects
 * the enemy's hit points to have been lowered already.
 */
#include "dungeon/enemy/World.h"

#include <cstdlib>

#include "account/MonsterVorn.h"
#include "dungeon/specials/SpecialUtil.h"
#include "foundation/Configure.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib::world {

// Null comes back while there are no tables as well, so one test by the caller covers both cases.
std::shared_ptr<Master::Enemy> EnemyRow(int id) {
  ExcelDataManager* tables = ExcelDataManager::Instance();
  return tables ? tables->GetEnemyData(id) : nullptr;
}

bool IsDev() { return Configure::GetBool("Dev"); }
void DevLog(std::string_view line) { Configure::Log("Dev", line); }

COMMAND::DATA About(const EnemyClass& enemy, COMMAND::ACTION action, MessageCode message,
                    std::string params, std::string data) {
  COMMAND::DATA command(action, std::move(message), std::move(params), std::move(data));
  // Start and end are the same cell. A caller may name another target afterwards, as Teleport does
  // with 0.
  command.Target(enemy.enemyNo).FromToDirection(enemy.position, enemy.position, enemy.direction);
  return command;
}

COMMAND::DATA HitOn(const EnemyClass& enemy, COMMAND::ACTION action, Message message,
                    std::string params, std::string data) {
  const CharacterData& player = enemy.PlayerData();
  COMMAND::DATA command(action, message, std::move(params), std::move(data));
  // The direction is the reverse of the player's own, that of somebody who faces him.
  command.Target(enemy.enemyNo)
      .FromDirection(player.position, DirectionHelper::InvertDirection(player.direction));
  return command;
}

JsonText HitPoints(const EnemyClass& enemy) {
  const CharacterData& player = enemy.PlayerData();
  JsonText data;
  data.Add("playerHitPoint", player.hitPoint)
      .Add("playerMaxHitPoint", player.maxHitPoint)
      .Add("enemyHitPoint", enemy.hitPoint);
  return data;
}

void ShowWaking(const EnemyClass& enemy) {
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::EnemyWoke).Target(enemy.enemyNo).Queue();
}

void ShowBombSwitched(const EnemyClass& bomb) {
  COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::BombFellDormant)
      .Target(bomb.enemyNo)
      .FromDirection(bomb.position, bomb.direction)
      .Queue();
}

void ShowInvincible(const EnemyClass& enemy) {
  SpecialUtil::ShowEffect(enemy.position, {}, "protected", -1,
                          StringManager::Format(IdOf(Message::InvincibleUnharmed), {enemy.Name()}));
}

void ShowEnchantName(const EnemyClass& enemy) {
  std::string text = pqMasterDataPatch::pqEnchantAttackName(enemy.ExcelData());
  // The assignment is reached only if formatting succeeds, so after an error the text still holds
  // the unformatted name.
  try {
    const engine::Value name[] = {enemy.Name()};
    text = CompositeFormat(text, name);
  } catch (const engine::Error&) {
    // A name with stray braces is shown as it is written.
  }
  // The text moves into the closure, which may run after this function has returned.
  COMMAND::Helper::Do([text = std::move(text)] {
    run::Scene().AddMessage(text);
    return 0.0f;
  });
}

void PlaySound(const EnemyClass& enemy, std::string_view soundName) {
  if (soundName.empty()) return;
  COMMAND::DATA(COMMAND::ACTION::SOUND).SE(soundName).Target(enemy.enemyNo).Queue();
}

void AnnounceSoul(const MonsterVorn& vorn, const Master::PassiveSkill& skill) {
  run::PlayerSide().SoulInvoke(vorn.Name(), pqMasterDataPatch::pqName(skill));
}

void StopPlayer() {
  run::PlayerSide().StopDashMode();
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::ResetInputWait).Queue();
}

void NoteAttacker(const EnemyClass& enemy) {
  // Zero stands for nobody yet, so later attackers do not displace the first one.
  if (run::Player().playerDamagedEnemyNo == 0) run::Player().playerDamagedEnemyNo = enemy.enemyNo;
}

void CountOverkill(const EnemyClass& enemy, int hitPointsBefore, int damage) {
  // The test of the maximum also keeps the division below from dividing by zero.
  if (!enemy.IsDead() || enemy.maxHitPoint <= 0 || !run::InDungeon()) return;
  // With a maximum of 50, a hit of 40 on the last 10 hit points goes 30 too far: 30 * 5 / 50
  // counts 3. A hit that takes exactly what was left counts 0. The sum is done in 64 bits because
  // damage times five may not fit an int.
  const int64_t fifths = std::abs(int64_t{hitPointsBefore} - damage) * 5 / enemy.maxHitPoint;
  // The count adds up over several kills and stops at the largest int instead of wrapping.
  run::Player().overkillCount =
      static_cast<int>(std::min<int64_t>(run::Player().overkillCount + fifths, INT32_MAX));
}

}  // namespace RogueLib::world
