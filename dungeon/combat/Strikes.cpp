// What the player's vorns add to his blows, and his own explosions.

#include <algorithm>

#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/core/run/CONST.h"
#include "dungeon/paths/MapDistanceDistribution.h"
#include "dungeon/player/Tools.h"
#include "foundation/Configure.h"
#include "foundation/json/JsonUtil.h"
#include "masterdata/tables/dungeon/Item.h"

namespace RogueLib {
namespace {

// Works out what the player's equipped vorns add to a blow, which enchantment a hit sets off, and
// the damage dealt outside ordinary blows. The direct and sling corrections share one percentage
// sum and differ in the parameter word they look for. InvokeEnchantSoul asks vornEnchantCheck for
// one winning parameter, then either runs it as a skill or applies it as an element.
// explosionDamage and EnemyDamage both pass through Hurt, and take the enemy's handle beforehand
// so that BookIfDead can be asked afterwards.
int WithAmbushBonus(int damage, const EnemyClass& enemy, bool wasAsleep, std::string_view param) {
  // One of three things earns the bonus: the enemy was asleep, is bound, or DoNotSleep is false.
  if (!wasAsleep && !enemy.IsBind() && enemy.DoNotSleep()) return damage;
  int total = damage;
  for (const PLAYER::VORN& slot : run::Player().equippedVorns) {
    if (slot.PassiveType() != "ATTACK" || slot.PassiveParam() != param) continue;
    AnnounceSoul(slot);
    // The share is taken from the original damage, so slots add up and do not compound: two shares
    // of 20 on 100 make 140, not 144.
    AddTo(total, Calculation::CalcPercent(damage, slot.PassivePow()));
  }
  return total;
}

bool IsSkillText(std::string_view text) {
  return MarloxLib::Qs::JsonUtil::StartWithJsonObjectChar(text);
}

struct Enchantment {
  ELEMENT::TYPE kind;
  bool (StatusCounters::*update)(int);
  int turns;
};

void Enchant(EnemyClass& enemy, ELEMENT::TYPE kind) {
  using S = StatusCounters;
  using T = ELEMENT::TYPE;
  static constexpr Enchantment kStatuses[] = {
      {T::SLEEP, &S::UpdateSleep, 3},     {T::BIND, &S::UpdateBind, 6},
      {T::BLIND, &S::UpdateBlind, 10},    {T::HALLUCINATORY, &S::UpdateHallucinatory, 5},
      {T::CONFUSE, &S::UpdateConfuse, 5}, {T::WEAKENDED, &S::UpdateWeakened, 10},
      {T::ACID, &S::UpdateWeakened, 10},  {T::SILENCE, &S::UpdateSilence, 10},
      {T::SLOW, &S::UpdateSlow, 10},
  };
  if (enemy.IsProtectedForElementType(kind, {})) return;
  // Poison acts at once and has no row above: 7 hit points become 3, and 1 stays 1. The dead are
  // left out because max would lift their 0 to 1.
  if (kind == T::POISON && !enemy.IsDead()) enemy.hitPoint = std::max(enemy.hitPoint / 2, 1);
  if (kind == T::SLOW) enemy.RetryTurn(false);
  const auto* status = std::ranges::find(kStatuses, kind, &Enchantment::kind);
  if (status != std::end(kStatuses)) (enemy.*status->update)(status->turns);
}

void Hurt(EnemyClass& enemy, ELEMENT::TYPE kind, int damage, int turns) {
  if (enemy.AddDamaged(kind, DamageInfo(static_cast<float>(damage)), turns)) {
    enemy.AfterDamaged(false, true);
  }
}

}  // namespace

bool PlayerManager::IfAttackCriticalHit(int& damage, int) {
  const int ofSouls =
      Calculation::Truncate(CollectPassiveSkillSum("on_critical_check", false, false));
  // The sum is formed in 64 bits so that large bonuses cannot wrap before Bounded narrows it.
  const int chance =
      Bounded(int64_t{playerClass.adjust.critical} + ofSouls + CONST::CRITICAL_HIT_RATE);
  if (Configure::GetBool("Game.Debug.PassiveSkillLog")) {
    Configure::Log("Game.Debug.PassiveSkillLog",
                   "クリティカル確率:" + std::to_string(chance) +
                       "%（基本値:" + std::to_string(CONST::CRITICAL_HIT_RATE) + "%）");
  }
  if (!run::Dice().Probability(chance)) return false;
  damage = Bounded(int64_t{damage} * PLAYER::CONST::CRITICAL_MAGNIFYING_WEAPON);
  return true;
}

int PlayerManager::VornDirectAttackCorrection(int damage, const EnemyClass& enemyObject,
                                              bool sleeped) {
  return WithAmbushBonus(damage, enemyObject, sleeped, "SURPRISE");
}

int PlayerManager::VornSlingAttackCorrection(int damage, const EnemyClass& enemyObject,
                                             bool sleeped) {
  return WithAmbushBonus(damage, enemyObject, sleeped, "SNIPER");
}

// The first slot in order that passes its tests and its roll wins, so one call yields at most one
// enchantment; an empty string means none.
std::string PlayerManager::vornEnchantCheck(bool is_dead, EnemyClass& target) {
  CollectInvokePskills("on_enchant", kAllVorns, {}, &target);
  for (const PLAYER::VORN& slot : playerClass.equippedVorns) {
    if (!slot.PassiveType().starts_with("ENCHANT")) continue;
    if (slot.PassiveType() == "ENCHANT:SAMURAI" && !isSamurai()) continue;
    const std::string& param = slot.PassiveParam();
    if (IsSkillText(param)) {
      const SharedJson skill = SkillJson::Parse(param);
      // A skill that does not parse is passed over, and a dead target needs one marked for_dead.
      if (!skill || (is_dead && !FlagOf(skill.get(), "for_dead"))) continue;
    }
    if (!run::Dice().Probability(slot.PassivePow())) continue;
    AnnounceSoul(slot);
    return param;
  }
  return {};
}

void PlayerManager::InvokeEnchantSoul(EnemyClass& enemyObject, bool) {
  if (playerClass.IsDead()) return;
  // Taken before the check, which hands the enemy to the on_enchant skills; the handle then tells
  // whether the target still lives.
  const EnemyHandle target = enemyObject.Handle();
  const std::string enchant = vornEnchantCheck(enemyObject.IsDead(), enemyObject);
  if (IsSkillText(enchant)) {
    // for_dead is read again, since the target may have been alive when vornEnchantCheck looked.
    if (target.Alive() || FlagOf(SkillJson::Parse(enchant).get(), "for_dead")) {
      UseSkill(enchant, false, kAllVorns);
    }
  } else if (target.Alive() && !enchant.empty()) {
    Enchant(enemyObject, ELEMENT::Element::GetType(enchant));
  }
}

void PlayerManager::explosionDamage(int damage, int range) {
  MapDistanceDistribution blast;
  blast.GenerateDistanceFloor(playerClass.position.x, playerClass.position.y, range);
  ForEachPlayableCell([&](const POINT& cell) {
    if (blast.GetValue(cell.x, cell.y) <= 0) return;
    if (EnemyClass* enemy = run::EnemyOn(cell)) {
      const EnemyHandle target = enemy->Handle();
      Hurt(*enemy, ELEMENT::TYPE::EXPLOSION, damage, 0);
      BookIfDead(target);
    }
    // Items burn on each reached cell, with or without an enemy on it.
    if (const int burnt = run::Map().BurnItem(cell)) {
      COMMAND::DATA(ACTION::NOTIFICATION, Message::ItemBurned).Item(burnt).From(cell).Queue();
    }
  });
}

void PlayerManager::EnemyDamage(int enemyNo, ELEMENT::TYPE elementType, int damageBase,
                                int damageCount, int damageAdjust, int turn, bool isCheckDead) {
  EnemyClass* enemy = run::Enemy(enemyNo);
  // Returns before RollDice, so a missing or dead enemy costs no roll.
  if (!enemy || enemy->IsDead()) return;
  const EnemyHandle target = enemy->Handle();
  Hurt(*enemy, elementType, Calculation::RollDice(damageBase, damageCount, damageAdjust), turn);
  if (isCheckDead) BookIfDead(target);
}

}  // namespace RogueLib
