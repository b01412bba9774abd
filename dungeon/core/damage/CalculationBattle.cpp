/*
 * Works out what a hit costs, from attack and defense to a DamageInfo that keeps the element's
 * factor apart from the base. Each formula draws a spread, sends attack and defense through
 * calcDamage, applies criticals and a rate, and limits the result with Clamp. The player's attack
 * is put together from one VornHit for each filled slot. Dice, current battle and settings are
 * shared state, so the order of calls decides which draw a hit gets.
 */
#include "dungeon/core/damage/CalculationBattle.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "dungeon/Run.h"
#include "dungeon/core/damage/PartyBattleAmplifier.h"
#include "dungeon/core/run/CONST.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/dungeon/Enemy.h"

namespace RogueLib {
namespace {

using ELEMENT::TYPE;

// A missing setting gives the defaults silently, a broken one with a warning. One bad number
// discards the good ones too, and pieces after the third are ignored.
std::array<float, 3> ReadAmplifierRate() {
  constexpr std::array<float, 3> kDefault = {0.75f, 1.0f, 1.5f};
  const auto setting = Configure::Get("Game.AmplifierRate");
  if (!setting) return kDefault;

  std::array<float, 3> rates;
  const auto pieces = Split(*setting, ",");
  for (size_t i = 0; i < rates.size(); ++i) {
    const auto rate = i < pieces.size() ? ToFloat(pieces[i]) : std::nullopt;
    if (!rate) {
      engine::Log::Warning("Game.AmplifierRate needs three numbers");
      return kDefault;
    }
    rates[i] = *rate;
  }
  return rates;
}

// The factors of a weak, a neutral and a strong element, as the setting was at the first hit.
float AmplifierRate(int matchup) {
  static const std::array<float, 3> rates = ReadAmplifierRate();
  return rates[matchup];
}

PlayerPower PowerOfPlayer() { return run::PlayerSide().Power(); }
const CharacterData& Player() { return run::Player(); }

// The spread of a hit in percent. The draw is taken in any case.
int DrawSpread() {
  // The upper end is left out, so this is 90 to 110. Drawing before the setting is read keeps the
  // later draws of the run the same with and without Game.NoRandom.
  const int spread = run::Dice().RangeInt(90, 111);
  return Configure::GetBool("Game.NoRandom") ? 100 : spread;
}

// A defense of 0 counts as 1, since calcDamage divides by it.
float Defense(int defense) { return defense == 0 ? 1.0f : static_cast<float>(defense); }

float Clamp(float damage) {
  if (damage > CONST::MAX_DAMAGE_VALUE) return CONST::MAX_DAMAGE_VALUE;
  return damage < 1 ? 1 : damage;
}

// Three straight lines over attack divided by defense. The outer two pass through (threshold,
// threshold): with threshold12 0.5 and gradient1 0.5, a ratio of 0.2 gives 0.1 + 0.25 = 0.35, and
// 0.5 gives 0.5. The middle one runs through the origin, so the lines meet without a jump when
// gradient2 is 1.
struct Curve {
  float gradient1, gradient2, gradient3;
  float threshold12, threshold23;

  float At(float ratio) const {
    if (ratio <= threshold12) return ratio * gradient1 + threshold12 * (1 - gradient1);
    if (ratio <= threshold23) return ratio * gradient2;
    return ratio * gradient3 + threshold23 * (1 - gradient3);
  }
};

Curve CurrentCurve() {
  if (!Battle::Current().IsRuzUdud2) {
    return {CONST::DAMAGE_GRADIENT_1(), CONST::DAMAGE_GRADIENT_2(), CONST::DAMAGE_GRADIENT_3(),
            CONST::DAMAGE_TH_1_2(), CONST::DAMAGE_TH_2_3()};
  }
  engine::Log::Write("hell2");
  return {Configure::GetFloat("Game.Hell2DamageGradient1"),
          Configure::GetFloat("Game.Hell2DamageGradient2"),
          Configure::GetFloat("Game.Hell2DamageGradient3"),
          Configure::GetFloat("Game.Hell2DamageTh1_2"),
          Configure::GetFloat("Game.Hell2DamageTh2_3")};
}

// What the player's items do for an element.
float ItemFactor(const PlayerPower& player, bool fromPlayer, TYPE from, TYPE to) {
  // The index is the enemy's element either way: the target's when the player strikes, the
  // attacker's when the player is struck. A percentage of 120 gives 1.2.
  const TYPE other = fromPlayer ? to : from;
  if (!IsElement(other)) return 1;
  const auto& percents = fromPlayer ? player.elementAttack : player.elementDefense;
  return static_cast<float>(percents[static_cast<int>(other)]) / 100.0f;
}

// The player's own state, on the share of each vorn.
float PlayerFactors(float damage, const PlayerPower& power, const EnemyClass& enemy) {
  const TYPE element = enemy.GetElement();
  if (IsElement(element)) damage *= power.vornFactor[static_cast<int>(element)];
  const CharacterData& player = Player();
  if (Configure::GetBool("ITEM.PROPERTY.STATUS")) {
    damage *= ItemFactor(power, true, player.GetElement(), element);
  }
  // The bonus is a share on top: 0.25 makes a factor of 1.25.
  if (power.braveChainCount >= 1) damage *= power.braveChainBonus + 1;
  if (player.IsPowerUp()) damage *= 1.5f;
  if (player.IsWeakened()) damage *= 0.5f;
  return damage;
}

DamageInfo VornHit(const PlayerPower& power, const VornPower& vorn, const EnemyClass& enemy,
                   bool isCritical) {
  // Bonuses of skills and items are split over three slots, filled or not, and rounded down: 10 +
  // 4 gives 4 for each vorn. The armaments' third below keeps its fraction.
  const float adjust = std::floor(static_cast<float>(power.attack + power.attackItem) / 3.0f);
  const int spread = DrawSpread();

  float attack = static_cast<float>(vorn.attack) + adjust;
  attack += static_cast<float>(power.armamentAttack) / 3.0f;
  attack = attack * vorn.weaponBonus * vorn.attackFactor + vorn.attackPlus;
  float damage = CalculationBattle::calcDamage(attack, Defense(enemy.defense), spread);

  const float fixed = Configure::GetFloat("Game.DebugFixVornDamage");
  // Replaces the curve's result after the draw is taken; the critical, the third, the player's
  // factors and the rate still follow. Without critical or factors, 100 becomes 750, then 250,
  // then 125 at the default rate.
  if (fixed > 0) damage = fixed * 7.5f;
  if (isCritical) damage += damage;
  damage = std::max(damage / 3.0f, 1.0f);
  damage = PlayerFactors(damage, power, enemy);
  damage = Clamp(damage * Configure::GetFloat("Game.AttackRate", 0.5f));

  // Elements count in whole percent here.
  const float factor = CalculationBattle::ElementAmplifier(vorn.element, enemy.GetElement());
  // Truncation drops fractions of a percent: 1.005 becomes 100, which doesn't count as amplified.
  const int percent = static_cast<int>(factor * 100.0f);
  return DamageInfo(damage, static_cast<float>(percent) / 100.0f, vorn.element, true,
                    percent > 100);
}

}  // namespace

// The curve turns the ratio into a factor on the base: a factor of 0.8, a base of 200 and a spread
// of 95 give 152. A def of 0 has to be replaced before the call.
float CalculationBattle::calcDamage(float atk, float def, int adj_rand, int from_def) {
  const float factor = CurrentCurve().At(atk / def);
  // A negative from_def means none was given, while 0 is a real value that halves the attack. An
  // attack of 100 with an own defense of 50 gives a base of 75.
  const float base = from_def < 0 ? atk : (static_cast<float>(from_def) + atk) * 0.5f;
  return static_cast<float>(adj_rand) * (factor * base) / 100.0f;
}

int CalculationBattle::Matchup(TYPE from, TYPE to) {
  constexpr int kNeutral = 1;
  if (!IsElement(from) || !IsElement(to)) return kNeutral;
  return ELEMENT_AMPLIFIER[static_cast<int>(from)][static_cast<int>(to)];
}

float CalculationBattle::ElementAmplifier(TYPE from, TYPE to, bool toPlayer) {
  const int matchup = Matchup(from, to);
  // Party battles come first, so toPlayer has no effect in them. The usual factor is handed on as
  // their fallback.
  if (PartyBattle* battle = run::Party()) {
    return PartyBattleAmplifier::Element(*battle, from, to, AmplifierRate(matchup));
  }
  if (toPlayer && (to == TYPE::LIGHT || to == TYPE::DARK)) return 1;
  return AmplifierRate(matchup);
}

DamageInfo CalculationBattle::CalcDamagePlayerToEnemyByBurstVorn(const VornPower& vorn,
                                                                 const EnemyClass& enemy,
                                                                 bool isCritical) {
  return VornHit(PowerOfPlayer(), vorn, enemy, isCritical);
}

std::array<DamageInfo, 4> CalculationBattle::CalcDamagesToEnemy(const EnemyClass& enemy,
                                                                bool critical) {
  return CalcDamagesToEnemy(PowerOfPlayer(), enemy, critical);
}

std::array<DamageInfo, 4> CalculationBattle::CalcDamagesToEnemy(const PlayerPower& power,
                                                                const EnemyClass& enemy,
                                                                bool critical) {
  std::array<DamageInfo, 4> hits;
  DamageInfo& whole = hits[0];
  whole = DamageInfo(0);
  for (size_t slot = 0; slot < power.vorns.size(); ++slot) {
    if (!power.vorns[slot]) continue;
    // Vorns that aren't bursted are worked out too: they add to the whole and take their draw. An
    // empty slot takes none.
    DamageInfo hit = VornHit(power, *power.vorns[slot], enemy, critical);
    if (enemy.IsProtect()) hit.BaseNum *= 0.5f;
    // The whole adds up rounded points that already hold each vorn's element factor and the
    // halving by protection.
    whole.BaseNum += static_cast<float>(hit.Num());
    if (power.vorns[slot]->bursted) hits[slot + 1] = std::move(hit);
  }

  whole.Element = power.weaponElement;
  const float weapon = ElementAmplifier(power.weaponElement, enemy.GetElement());
  if (weapon > 1) {
    whole.Amplifier = Configure::GetFloat("Game.MuchElement.Weapon.Vorn.Up", 1.1f);
  } else if (weapon < 1) {
    whole.Amplifier = Configure::GetFloat("Game.MuchElement.Weapon.Vorn.Down", 0.9f);
  } else {
    whole.Amplifier = Configure::GetFloat("Game.MuchElement.Weapon.Vorn", 1.0f);
  }
  whole.IsAmplifiedByElement = whole.Amplifier > 1;

  const float fixed = Configure::GetFloat("Game.DebugFixPlayerDamage");
  // Set last, so the draws are taken as usual. The weapon's factor still applies to it.
  if (fixed > 0) whole.BaseNum = fixed;
  return hits;
}

// Works out a new attack and so takes new draws. A bursted vorn counts in the whole and again as
// its own share: shares of 30 and 40, the second bursted, give 70 + 40 = 110 at a weapon factor of
// 1.
int CalculationBattle::CalcTotalDamageToEnemy(const EnemyClass& enemy, bool critical) {
  int total = 0;
  for (const DamageInfo& hit : CalcDamagesToEnemy(enemy, critical)) total += hit.Num();
  return total;
}

DamageInfo CalculationBattle::CalcDamageEnemyToPlayer(const EnemyClass& enemy, bool isCritical) {
  return CalcDamageEnemyToPlayer(enemy, PowerOfPlayer(), isCritical);
}

DamageInfo CalculationBattle::CalcDamageEnemyToPlayer(const EnemyClass& enemy,
                                                      const PlayerPower& power, bool isCritical) {
  const CharacterData& player = Player();
  float defense = 0;
  for (const auto& vorn : power.vorns) {
    if (!vorn) continue;
    const float own = vorn->shieldBonus * static_cast<float>(vorn->defense);
    defense += vorn->defensePlus + vorn->defenseFactor * own;
  }
  defense += static_cast<float>(power.armamentDefense);
  defense += static_cast<float>(power.defense);
  defense += static_cast<float>(power.defenseItem);
  // The floor comes before the test for 0 below: a sum of 2 becomes 0 and then counts as 1.
  defense = std::floor(defense / 3.0f);

  const int spread = DrawSpread();
  float damage =
      calcDamage(static_cast<float>(enemy.attack), defense == 0 ? 1.0f : defense, spread);
  if (isCritical)
    damage = damage * static_cast<float>(enemy.ExcelData().CriticalDamageRate) / 100.0f;
  if (player.IsProtect()) damage *= 0.5f;
  damage = Clamp(damage * Configure::GetFloat("Game.DefenseRate", 0.5f));

  const TYPE element = enemy.GetElement();
  // Resistance takes the place of ElementAmplifier here, and the items' percentage divides it: a
  // resistance of 1 with items at 125 gives 0.8.
  float factor = IsElement(element) ? power.resistance[static_cast<int>(element)] : 1.0f;
  if (Configure::GetBool("ITEM.PROPERTY.STATUS")) {
    factor /= ItemFactor(power, false, element, player.GetElement());
  }
  return DamageInfo(damage, factor, element, true, factor > 1);
}

DamageInfo CalculationBattle::CalcDamage(const CharacterData& from, const CharacterData& to,
                                         bool isCritical) {
  const int spread = DrawSpread();
  PartyBattle* battle = run::Party();
  float damage = calcDamage(static_cast<float>(from.attack), Defense(to.defense), spread,
                            battle ? from.defense : -1);
  // The type is tested before the cast, as the rate belongs to EnemyClass. The driver's parameter
  // adds to the percentage: 150 and 20 give 1.7.
  if (isCritical && from.Type() == CharacterType::Enemy) {
    const auto& enemy = static_cast<const EnemyClass&>(from);
    const float rate = static_cast<float>(enemy.ExcelData().CriticalDamageRate) +
                       static_cast<float>(enemy.GetDriverParamValue("CRITICAL_DAMAGE", 0));
    damage = damage * rate / 100.0f;
  }
  if (to.IsProtect()) damage *= 0.5f;
  damage = Clamp(damage * 0.5f);
  if (!battle) return DamageInfo(damage);

  const float element = ElementAmplifier(from.GetElement(), to.GetElement());
  DamageInfo hit(damage, element, from.GetElement(), true, element > 1);
  // In a party battle both characters must be EnemyClass, since these casts rely on it. Apply
  // comes last because it multiplies the element's factor.
  PartyBattleAmplifier::Apply(*battle, static_cast<const EnemyClass&>(from),
                              static_cast<const EnemyClass&>(to), hit);
  return hit;
}

}  // namespace RogueLib
