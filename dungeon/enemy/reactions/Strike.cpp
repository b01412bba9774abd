// The player's own strike on an enemy, and its answer.

#include <array>

#include "account/MonsterVorn.h"
#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/enemy/World.h"
#include "dungeon/specials/Special.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/pqMasterDataPatch.h"

namespace RogueLib {
namespace {

// The player's own hit, then those of his three vorns.
using Hits = std::array<DamageInfo, 4>;

// Calls `visit(passive, percent)` for each passive skill that strengthens a critical hit.
template <class Visit>
void ForEachCriticalBoost(Visit visit) {
  // A passive whose event gives back something other than a number is passed over without a word.
  // AmplifyByPassives and ShowCritical both come through here, so the souls announced are those
  // that are counted.
  for (const auto& passive :
       run::PlayerSide().CollectPassiveSkills("on_critical", PlayerManager::kAllVorns)) {
    const Json percent = passive.Special->OnEvent(nullptr);
    if (percent.is_number()) visit(passive, percent.get<float>());
  }
}

// Raises the amplifiers in place, before WasAttacked adds up the hits. hits[0] is the player's own
// and hits[slot + 1] that of the vorn in the slot.
void AmplifyByPassives(Hits& hits, EnemyClass& enemy, bool isCritical, bool wasAsleep) {
  PlayerManager& player = run::PlayerSide();
  // The count is changed for the length of this method and put back at its end. A return added in
  // between would leave the enemy with a false sleep count.
  const int sleep = enemy.sleepRateCount;
  if (wasAsleep) enemy.sleepRateCount = 1;  // for the passives that prey on sleepers

  // The correction is a percentage that starts from 100: 150 multiplies all four hits by 1.5, and
  // 100 leaves them as they are.
  const float surprise =
      static_cast<float>(player.VornDirectAttackCorrection(100, enemy, wasAsleep)) / 100.0f;
  for (DamageInfo& hit : hits) hit.Amplifier *= surprise;

  // Gathers the bonuses of all the slots and of the critical hit, and so can be applied to the
  // player's hit only after both.
  float ownFactor = 1;
  for (int slot = 0; slot < PLAYER::CONST::VORN_SLOTS; ++slot) {
    DamageInfo& hit = hits[slot + 1];
    float factor = 1;
    for (const auto& passive : player.CollectPassiveSkills("on_attack", slot)) {
      const AmplifyDamageInfo bonus = passive.Special->AmplifyDamage(enemy);
      if (bonus.ShowFlash) world::AnnounceSoul(*passive.Vorn, *passive.PSkill);
      factor += bonus.Amplifier;
      // A vorn's bonus counts in full for its own hit and by a third for the player's. Bonuses of
      // 0.3 in one slot and 0.6 in another make factors of 1.3 and 1.6 for those vorns, and 1 +
      // 0.1 + 0.2 = 1.3 for the player.
      ownFactor += bonus.Amplifier / 3;
      if (bonus.Amplifier > 0) hit.IsAmplifiedByAttribute = hits[0].IsAmplifiedByAttribute = true;
    }
    hit.Amplifier *= factor;
  }
  if (isCritical) {
    ForEachCriticalBoost([&](const auto&, float percent) {
      // Only what exceeds 100 percent counts, so 150 gives 0.5. It is added to a vorn's amplifier,
      // which already holds its factor: 1.3 becomes 1.8.
      const float more = (percent - 100) / 100;
      ownFactor += more;
      for (DamageInfo& hit : std::span(hits).subspan(1)) hit.Amplifier += more;
      for (DamageInfo& hit : hits) hit.IsAmplifiedByAttribute = true;
    });
  }
  hits[0].Amplifier *= ownFactor;
  enemy.sleepRateCount = sleep;
}

// A critical hit that takes nothing keeps its sound and its souls but gets no message.
void ShowCritical(const EnemyClass& enemy, int total) {
  if (total >= 1) world::HitOn(enemy, COMMAND::ACTION::MESSAGE, Message::PlayerCritical).Queue();
  COMMAND::Helper::AddSE("criticalHit");
  bool isFirst = true;
  ForEachCriticalBoost([&](const auto& passive, float) {
    // The step that returns 0.3 is queued once, ahead of the first soul, and not at all when no
    // passive strengthens the hit.
    if (std::exchange(isFirst, false)) COMMAND::Helper::Do([] { return 0.3f; });
    world::AnnounceSoul(*passive.Vorn, *passive.PSkill);
  });
}

// Up to the last that is bursted: one before it may not be, since an altar has changed its vorn.
int SlotsThatJoinIn() {
  // Counts down from the last slot, so if only the second of three is bursted the answer is 2.
  // Outside a dungeon it is 0.
  int slots = run::InDungeon() ? PLAYER::CONST::VORN_SLOTS : 0;
  while (slots > 0 && !run::Player().equippedVorns[slots - 1].bursted) --slots;
  return slots;
}

// Must run after the hit points are lost, since the message carries the enemy's hit points as they
// stand at this moment.
void ShowStrike(const EnemyClass& enemy, const Hits& hits, int total, bool isCritical) {
  const CharacterData& player = enemy.PlayerData();
  if (isCritical) {
    ShowCritical(enemy, total);
  } else {
    COMMAND::Helper::AddSE(player.attack < 1 ? "playerAttackPhysics" : "playerAttackWeapon");
  }
  const POINT ahead = player.position + player.direction;
  JsonText data = world::HitPoints(enemy);
  data.Add("burstCount", SlotsThatJoinIn()).Add("ATKPOSX", ahead.x).Add("ATKPOSY", ahead.y);
  world::HitOn(enemy, COMMAND::ACTION::ATTACK, Message::PlayerHit,
               Params(player.Name(), enemy.Name(), total), data)
      .With(std::vector(hits.begin(), hits.end()))
      .Queue();
}

// The roll comes first and the setting is looked at only when it fails, so forcing critical hits
// does not skip the roll. Outside a dungeon neither is asked.
bool RollCritical(const EnemyClass& enemy) {
  int unused = 1;
  return run::InDungeon() && (run::PlayerSide().IfAttackCriticalHit(unused, enemy.excelId) ||
                              Configure::GetBool("Game.CriticalFlag"));
}

// Only a fair fight charges the vorns' skills.
void ChargeVornSkills() {
  PlayerClass& player = run::Player();
  if (player.IsInvisible() || player.IsInvincible()) return;
  for (PLAYER::VORN& slot : player.equippedVorns) {
    // A cooldown stops at 0, and a slot without a vorn or without a skill is left alone.
    if (slot.vorn && slot.vorn->Skill && slot.skillCooldown >= 1) --slot.skillCooldown;
  }
}

// Decides whether the blow hits, and shows the miss itself, so the caller has nothing left to show
// when this returns false.
bool Lands(const EnemyClass& enemy) {
  CharacterData& player = enemy.PlayerData();
  // Tested before the player's promise of a sure hit is touched, so striking an invincible enemy
  // does not use that promise up.
  if (enemy.IsInvincible()) {
    COMMAND::Helper::AddSE("playerAttackMiss");
    world::ShowInvincible(enemy);
    return false;
  }
  // The dice are asked even when the hit is already sure. A blind player hits 20 times in 100.
  const bool isAimedWell = run::Dice().Probability(player.IsBlind() ? 20 : 100);
  // The flag is read and cleared first, so it is spent on this blow even if the aim alone would
  // have been enough.
  if (std::exchange(player.nextAttackMustHit, false) || isAimedWell) return true;
  COMMAND::Helper::AddSE("playerAttackMiss");
  world::HitOn(enemy, COMMAND::ACTION::ATTACK, Message::PlayerMissed, Params(player.Name()),
               world::HitPoints(enemy).Add("damage", 0))
      .Queue();
  return false;
}

}  // namespace

bool EnemyClass::CanTurnToAttacker() const {
  return DoNotSleep() && !IsDormant() && !IsParalysis() && !IsStun() && !IsPetrification();
}

// Takes the player's blow from start to end and returns true only if it landed. The enemy is
// marked as attacked and may turn round before the hit is decided, so a miss provokes it as well.
bool EnemyClass::WasAttacked(bool isDirectAttack) {
  const bool isUnmasked = IsBeforeWasAttacked();
  IsAttackedPlayer = true;
  const bool isHeld = IsBeforeWasAttackedSleepParalysis();
  // Kept from before the damage, because the passives that prey on sleepers are asked about it
  // later.
  const bool wasAsleep = IsBeforeWasAttackedSleep();
  // TurnCounterAttack picks its enemies by this flag, so one that sleeps or is held gets no
  // counterattack from this blow.
  if (DoNotSleep() && !isHeld) isTurnAttackedFromPlayerFlag = true;
  if (CanTurnToAttacker() && !isHeld) {
    PlanFacing(DirectionHelper::CalcHeadToward(position, PlayerData().position));
  }
  // An enemy that was unmasked by the blow takes no damage from it, and Lands is not even asked,
  // so a sure hit is kept for later.
  if (isUnmasked || !Lands(*this)) return false;

  const bool isCritical = RollCritical(*this);
  Hits hits = CalculationBattle::CalcDamagesToEnemy(*this, isCritical);
  if (isDirectAttack && run::InDungeon()) AmplifyByPassives(hits, *this, isCritical, wasAsleep);
  // Four hits of int size may together exceed an int, so they are added in 64 bits and then cut to
  // the range. The lower end is -INT32_MAX and not INT32_MIN, so that the total can be negated
  // without overflow.
  int64_t sum = 0;
  for (const DamageInfo& hit : hits) sum += hit.Num();
  const int total = static_cast<int>(std::clamp<int64_t>(sum, -INT32_MAX, INT32_MAX));

  LoseHitPoints(total);
  ShowStrike(*this, hits, total, isCritical);
  if (run::InDungeon()) ChargeVornSkills();
  AfterDamaged(true, true);
  return true;
}

// Returns true only if the enemy answered with its skill. The script hook runs for every survivor,
// even one that is silenced or has no such skill.
bool EnemyClass::AfterAttacked() {
  if (IsDead()) return false;
  FuncLua("AfterAttacked");
  if (!IsDriverParam("SKILL_ON_COUNTER") || IsSilenced()) return false;
  const Master::Enemy& row = ExcelData();
  if (!run::Dice().Probability(row.EnchantAttackStatusRate)) return false;

  // Turned towards the player before the skill is used, and only once the roll has succeeded.
  Face(DirectionHelper::CalcHeadToward(position, PlayerData().position));
  COMMAND::Helper::AddSE(decision.bootSkillSound);
  world::About(*this, COMMAND::ACTION::MESSAGE, Message::EnemyUsedSkill,
               Params(Name(), pqMasterDataPatch::pqEnchantAttackName(row)))
      .Queue();
  UseSkill(row.EnchantAttackCommand, nullptr, false);
  return true;
}

}  // namespace RogueLib
